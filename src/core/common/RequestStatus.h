#pragma once

#include "platform/base/Reflect.h"

namespace Kavrin::Util::BaseLib {

enum class ActionRequestStatus { NotProcessing = 0, Processing = 1 };
REFLECT_ENUM(ActionRequestStatus, NotProcessing, Processing);

enum class FetchingRequestStatus { NotFetched = 0, Fetching = 1, Fetched = 2 };
REFLECT_ENUM(FetchingRequestStatus, NotFetched, Fetching, Fetched);

} // namespace Kavrin::Util::BaseLib
