#pragma once

#include "platform/base/DateTime.h"

#include <string>

// Durations as the player reads them.
struct TimeUtilsZu {
    static std::string GetRemainingTimeWithSpaces(TimeSpan time);        // "2d 3h", "3h 20m", "20m", "45s"
    static std::string GetRemainingTimeWithSpacesOneUnit(TimeSpan time); // "2d"
    static std::string GetRemainingTime(TimeSpan time);                  // "2d3h"
    static std::string GetRemainingTimeFull(TimeSpan time);              // "2d 3h 20m 45s"
    static std::string GetSignificantRemainingTime(TimeSpan time);
    static std::string GetRemainingTimeColonSeparated(TimeSpan time); // hours and minutes, else minutes and seconds
    static std::string GetDescriptiveTime(TimeSpan time);             // how long ago
    static std::string ToFormattedString(TimeSpan time);              // "03:20"
};
