#pragma once

#include "platform/base/Type.h"

namespace Kavrin::Util::Localization {

// Marks a text field that holds the key of a text.
struct LocalizationKeyAttribute : Attribute {};

} // namespace Kavrin::Util::Localization
