#pragma once

#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

class Culture;
template <class T>
class TypeBuilder;

// A length of time, to 100 nanoseconds.
class TimeSpan {
public:
    static constexpr std::int64_t TicksPerMillisecond = 10'000;
    static constexpr std::int64_t TicksPerSecond = 1000 * TicksPerMillisecond;
    static constexpr std::int64_t TicksPerMinute = 60 * TicksPerSecond;
    static constexpr std::int64_t TicksPerHour = 60 * TicksPerMinute;
    static constexpr std::int64_t TicksPerDay = 24 * TicksPerHour;

    constexpr TimeSpan() = default;
    constexpr explicit TimeSpan(std::int64_t ticks) : ticks(ticks) {}
    constexpr TimeSpan(int hours, int minutes, int seconds)
        : ticks(hours * TicksPerHour + minutes * TicksPerMinute + seconds * TicksPerSecond) {}

    // Throw OverflowException when the span is too long, and ArgumentException for no number.
    static TimeSpan FromDays(double days) { return From(days, TicksPerDay); }
    static TimeSpan FromHours(double hours) { return From(hours, TicksPerHour); }
    static TimeSpan FromMinutes(double minutes) { return From(minutes, TicksPerMinute); }
    static TimeSpan FromSeconds(double seconds) { return From(seconds, TicksPerSecond); }
    static TimeSpan FromMilliseconds(double milliseconds) { return From(milliseconds, TicksPerMillisecond); }

    constexpr std::int64_t Ticks() const { return ticks; }

    // The parts of "3 days, 4:05:06.007"; all are negative in a negative span.
    constexpr int Days() const { return int(ticks / TicksPerDay); }
    constexpr int Hours() const { return int(ticks / TicksPerHour % 24); }
    constexpr int Minutes() const { return int(ticks / TicksPerMinute % 60); }
    constexpr int Seconds() const { return int(ticks / TicksPerSecond % 60); }
    constexpr int Milliseconds() const { return int(ticks / TicksPerMillisecond % 1000); }

    constexpr double TotalDays() const { return double(ticks) / TicksPerDay; }
    constexpr double TotalHours() const { return double(ticks) / TicksPerHour; }
    constexpr double TotalMinutes() const { return double(ticks) / TicksPerMinute; }
    constexpr double TotalSeconds() const { return double(ticks) / TicksPerSecond; }
    constexpr double TotalMilliseconds() const { return double(ticks) / TicksPerMillisecond; }

    // "3.04:05:06.0070000"; days and fractions only where there are some.
    std::string ToString() const;

    constexpr TimeSpan operator-() const { return TimeSpan(-ticks); }
    constexpr TimeSpan& operator+=(TimeSpan other) { return *this = *this + other; }
    constexpr TimeSpan& operator-=(TimeSpan other) { return *this = *this - other; }
    friend constexpr TimeSpan operator+(TimeSpan left, TimeSpan right) { return TimeSpan(left.ticks + right.ticks); }
    friend constexpr TimeSpan operator-(TimeSpan left, TimeSpan right) { return TimeSpan(left.ticks - right.ticks); }
    friend constexpr auto operator<=>(TimeSpan, TimeSpan) = default;

private:
    static TimeSpan From(double count, std::int64_t ticksPerUnit);

    std::int64_t ticks = 0;
};

enum class DateTimeKind { Unspecified, Utc, Local };

// A moment, and how it is looked at: in universal time, or else in that of the device's time zone. Differences and
// comparisons are those of the moments, so they are exact across daylight-saving switches.
class DateTime {
public:
    // The first moment of the year 1.
    DateTime() = default;
    // Throws ArgumentOutOfRangeException when there is no such date or time.
    DateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0, int millisecond = 0,
             DateTimeKind kind = DateTimeKind::Unspecified);
    DateTime(int year, int month, int day, DateTimeKind kind) : DateTime(year, month, day, 0, 0, 0, 0, kind) {}

    static DateTime Now();
    static DateTime UtcNow();
    // Ticks of 100 nanoseconds since the year 1. Throws ArgumentOutOfRangeException beyond the year 9999.
    static DateTime FromUtcTicks(std::int64_t ticks, DateTimeKind kind = DateTimeKind::Utc);
    static DateTime FromEpochMilliseconds(std::int64_t milliseconds, DateTimeKind kind = DateTimeKind::Utc);
    // "2016-05-14T09:30:00.5+02:00"; the time and its parts may be missing, and a blank may stand for the T. Local, unless
    // no time zone is given: then the text is taken as of the given kind.
    static std::optional<DateTime> TryParseIso(std::string_view text, DateTimeKind kind = DateTimeKind::Unspecified);

    DateTimeKind Kind() const { return kind; }
    std::int64_t UtcTicks() const { return ticks; }
    // Dropping fractions of a millisecond toward zero.
    std::int64_t EpochMilliseconds() const;
    DateTime ToUtc() const { return FromUtcTicks(ticks, DateTimeKind::Utc); }
    DateTime ToLocal() const { return FromUtcTicks(ticks, DateTimeKind::Local); }

    struct Parts {
        int year, month, day; // from 1 on
        int dayOfWeek;        // 0 is Sunday
        int hour, minute, second;
        int fraction; // of a second, in ticks
    };
    Parts GetParts() const;
    int Year() const { return GetParts().year; }
    int Month() const { return GetParts().month; }
    int Day() const { return GetParts().day; }
    int Hour() const { return GetParts().hour; }
    int Minute() const { return GetParts().minute; }
    int Second() const { return GetParts().second; }
    int Millisecond() const { return GetParts().fraction / int(TimeSpan::TicksPerMillisecond); }
    int DayOfWeek() const { return GetParts().dayOfWeek; }
    // The midnight that began the day.
    DateTime Date() const;
    TimeSpan OffsetFromUtc() const;

    DateTime AddDays(double days) const { return *this + TimeSpan::FromDays(days); }
    DateTime AddHours(double hours) const { return *this + TimeSpan::FromHours(hours); }
    DateTime AddMinutes(double minutes) const { return *this + TimeSpan::FromMinutes(minutes); }
    DateTime AddSeconds(double seconds) const { return *this + TimeSpan::FromSeconds(seconds); }
    DateTime AddMilliseconds(double milliseconds) const { return *this + TimeSpan::FromMilliseconds(milliseconds); }

    // A pattern such as "dd.MM.yyyy HH:mm:ss.fff", in which / and : stand for themselves; or one letter: d and D short and
    // long date, t and T short and long time, g and G both, o and s for programs. G when empty.
    std::string ToString(std::string_view format = {}) const; // in the current culture
    std::string ToString(std::string_view format, const Culture& culture) const;

    friend DateTime operator+(DateTime moment, TimeSpan span);
    friend DateTime operator-(DateTime moment, TimeSpan span) { return moment + -span; }
    friend TimeSpan operator-(DateTime left, DateTime right) { return TimeSpan(left.ticks - right.ticks); }
    friend auto operator<=>(DateTime left, DateTime right) { return left.ticks <=> right.ticks; }
    friend bool operator==(DateTime left, DateTime right) { return left.ticks == right.ticks; }

private:
    std::int64_t ticks = 0;
    DateTimeKind kind = DateTimeKind::Unspecified;
};

// Stored as an ISO text.
void DescribeType(TypeBuilder<DateTime>& type);

// The device's time zone, "Europe/Berlin". That of the machine until one is set; an empty name asks the machine again.
void SetLocalTimeZone(const std::string& name);
