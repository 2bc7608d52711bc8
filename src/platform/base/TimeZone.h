#pragma once

#include "platform/base/DateTime.h"

// How far the device's clock is from universal time.
struct TimeZone {
    TimeSpan offset;          // at that moment
    TimeSpan daylightSaving;  // what the zone adds in summer; 0 when it has none
    bool isDaylightSaving = false;

    static TimeZone At(DateTime moment);
};
