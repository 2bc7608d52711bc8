#pragma once

#include "platform/base/DateTime.h"

namespace Kavrin::Util::BaseLib {

// The game's own clock. It reads the device's date at its first use and counts on from there, so that nobody moves it by
// setting the device's clock.
class NTime {
public:
    static TimeSpan TimeSinceStartup();
    static DateTime Now();
    static DateTime UtcNow();
};

} // namespace Kavrin::Util::BaseLib
