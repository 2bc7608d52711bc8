/*
 * Converts server moments to local dates, out of line because ServerTime.h only forward-declares
 * ServerClock.
 */
#include "engine/clocks/ServerClock.h"

namespace Kavrin::Communication {

DateTime ServerTime::ToLocalTime(const ServerClock& clock) const {
    return Util::BaseLib::TimeUtils::EpochToLocal(clock.GetLocalTime(*this));
}

} // namespace Kavrin::Communication
