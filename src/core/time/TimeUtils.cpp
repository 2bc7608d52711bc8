/*
 * Compares dates by calendar day and turns seconds into whole milliseconds.
 */
#include "core/time/TimeUtils.h"

#include "platform/base/Exception.h"

#include <cmath>

namespace Kavrin::Util::BaseLib {

bool TimeUtils::IsSameDay(DateTime thisDate, DateTime otherDate) {
    const DateTime::Parts one = thisDate.GetParts();
    const DateTime::Parts other = otherDate.GetParts();
    return one.year == other.year && one.month == other.month && one.day == other.day;
}

bool TimeUtils::IsToday(DateTime date) {
    return IsSameDay(date, DateTime::Now());
}

std::int64_t TimeUtils::ToMiliseconds(float seconds) {
    const double miliseconds = std::nearbyint(double(seconds * MilisecondsInSecond)); // halves go to the even neighbour
    // Negated so that NaN, which fails every comparison, throws too. The bound is 2^63, one more
    // than the largest Int64, and casting a number that doesn't fit would be undefined.
    if (!(std::abs(miliseconds) < 9.2233720368547758e18))
        throw OverflowException("Value was either too large or too small for an Int64.");
    return std::int64_t(miliseconds);
}

} // namespace Kavrin::Util::BaseLib
