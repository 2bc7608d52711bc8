/*
 * Reckons the time from one reading of the device's date and of a running counter, adding the
 * seconds counted since to that date.
 */
#include "core/time/NTime.h"

#include "platform/base/Clock.h"

namespace Kavrin::Util::BaseLib {

namespace {

struct Start {
    double seconds = Clock::SinceStart();
    DateTime date = DateTime::UtcNow();
};

const Start& AppStart() {
    // Made once, by whichever method is called first, so TimeSinceStartup counts from that call.
    static const Start start;
    return start;
}

} // namespace

TimeSpan NTime::TimeSinceStartup() {
    const Start& start = AppStart();
    return TimeSpan::FromSeconds(Clock::SinceStart() - start.seconds);
}

DateTime NTime::Now() {
    return UtcNow().ToLocal();
}

DateTime NTime::UtcNow() {
    const Start& start = AppStart();
    return start.date + TimeSinceStartup();
}

} // namespace Kavrin::Util::BaseLib
