/*
 * Asks ICU for the device's default zone anew at each call and splits its offset at a moment into
 * standard time and daylight saving.
 */
#include "platform/base/TimeZone.h"

#include "platform/base/Exception.h"

#include <memory>
#include <unicode/timezone.h>

TimeZone TimeZone::At(DateTime moment) {
    const std::unique_ptr<icu::TimeZone> zone(icu::TimeZone::createDefault());
    UErrorCode error = U_ZERO_ERROR;
    std::int32_t raw = 0;
    std::int32_t saving = 0;
    // False says that the moment is universal time, not local time.
    zone->getOffset(double(moment.EpochMilliseconds()), false, raw, saving, error);
    if (U_FAILURE(error))
        throw InvalidOperationException("The device's time zone can't be read");
    return {.offset = TimeSpan::FromMilliseconds(raw + saving),
            .daylightSaving = TimeSpan::FromMilliseconds(zone->useDaylightTime() ? zone->getDSTSavings() : 0),
            .isDaylightSaving = saving != 0};
}
