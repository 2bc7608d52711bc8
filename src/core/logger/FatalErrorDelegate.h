#pragma once

#include "platform/base/Callback.h"

#include <string>

namespace Kavrin::Util::Logger {

using FatalErrorDelegate = Callback<void(const std::string& message, const std::string& stackTrace,
                                         const std::string& tag, const Object* context)>;

} // namespace Kavrin::Util::Logger
