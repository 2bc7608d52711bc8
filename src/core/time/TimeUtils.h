#pragma once

#include "platform/base/DateTime.h"

#include <cstdint>

namespace Kavrin::Util::BaseLib {

// Timestamps count milliseconds since 1970 in universal time.
class TimeUtils {
public:
    static constexpr int MilisecondsInSecond = 1000;
    static constexpr int SecondsInMinute = 60;
    static constexpr int MinutesInHour = 60;
    static constexpr int HoursInDay = 24;
    static constexpr int SecondsInHour = SecondsInMinute * MinutesInHour;
    static constexpr int SecondsInDay = SecondsInHour * HoursInDay;
    static constexpr int MilisecondsInMinute = MilisecondsInSecond * SecondsInMinute;
    static constexpr int MilisecondsInHour = MilisecondsInSecond * SecondsInHour;
    static constexpr int MilisecondsInDay = MilisecondsInSecond * SecondsInDay;

    static DateTime EpochUtc() { return DateTime::FromEpochMilliseconds(0); }

    // Throws ArgumentOutOfRangeException outside the years 1 to 9999.
    static DateTime EpochToLocal(std::int64_t epochTimestamp) {
        return DateTime::FromEpochMilliseconds(epochTimestamp, DateTimeKind::Local);
    }
    static std::int64_t ToEpochTimestamp(DateTime dateTime) { return dateTime.EpochMilliseconds(); }
    // Positive when the end is the later one.
    static TimeSpan TimeSpanBetweenEpochs(std::int64_t endTimestamp, std::int64_t startTimestamp) {
        return EpochToLocal(endTimestamp) - EpochToLocal(startTimestamp);
    }

    // By the calendar each date is shown with, whatever their kinds.
    static bool IsSameDay(DateTime thisDate, DateTime otherDate);
    // By the device's clock.
    static bool IsToday(DateTime date);

    // The parts of a duration: hours from 0 to 23 and minutes from 0 to 59, negative in a negative one.
    static int HoursInTimestamp(std::int64_t timestamp) { return int(timestamp / MilisecondsInHour) % HoursInDay; }
    static int MinutesInTimestamp(std::int64_t timestamp) { return int(timestamp / MilisecondsInMinute) % MinutesInHour; }

    // Toward 1970.
    static std::int64_t FloorToHour(std::int64_t timestamp) { return timestamp - timestamp % MilisecondsInHour; }
    static std::int64_t FloorToHour(DateTime dateTime) { return FloorToHour(ToEpochTimestamp(dateTime)); }
    static std::int64_t FloorToDay(std::int64_t timestamp) { return timestamp - timestamp % MilisecondsInDay; }
    static std::int64_t FloorToDay(DateTime dateTime) { return FloorToDay(ToEpochTimestamp(dateTime)); }

    // Throws OverflowException when there is no such number.
    static std::int64_t ToMiliseconds(float seconds);
};

} // namespace Kavrin::Util::BaseLib
