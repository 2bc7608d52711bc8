#pragma once

#include "platform/base/Reflect.h"

namespace Kavrin::Torvane {

// The game server's answer to what can only work or not.
struct SimpleResponse {
    bool success = false;

    REFLECT(SimpleResponse, success);
};

} // namespace Kavrin::Torvane
