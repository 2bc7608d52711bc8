#include "platform/base/DateTime.h"

#include "platform/base/Clock.h"
#include "platform/base/Culture.h"
#include "platform/base/Exception.h"
#include "platform/base/Reflect.h"
#include "platform/base/Text.h"

#include <algorithm>
#include <atomic>
#include <chrono>
#include <cmath>
#include <memory>
#include <mutex>
#include <vector>

#include <unicode/timezone.h>

namespace {

using namespace std::chrono;

constexpr std::int64_t EpochTicks = 719'162 * TimeSpan::TicksPerDay;
constexpr std::int64_t MaxTicks = 3'652'059 * TimeSpan::TicksPerDay - 1;

std::atomic<const icu::TimeZone*> localZone = nullptr;

const icu::TimeZone& LocalZone() {
    static std::once_flag isFound;
    std::call_once(isFound, [] {
        if (!localZone)
            SetLocalTimeZone("");
    });
    return *localZone;
}

// What the device's clock is ahead of universal time, at a moment given in one or the other.
std::int64_t LocalOffset(std::int64_t ticks, bool ticksAreLocal) {
    UErrorCode status = U_ZERO_ERROR;
    std::int32_t offset = 0;
    std::int32_t daylightSaving = 0;
    LocalZone().getOffset(std::floor(double(ticks - EpochTicks) / TimeSpan::TicksPerMillisecond), ticksAreLocal, offset,
                          daylightSaving, status);
    return (offset + daylightSaving) * TimeSpan::TicksPerMillisecond;
}

void AppendPadded(std::string& text, int number, std::size_t width) {
    const std::string digits = std::to_string(number);
    if (digits.size() < width)
        text.append(width - digits.size(), '0');
    text += digits;
}

std::string StandardPattern(char letter, const Culture& culture) {
    switch (letter) {
    case 'd': return culture.ShortDatePattern();
    case 'D': return culture.LongDatePattern();
    case 't': return culture.ShortTimePattern();
    case 'T': return culture.LongTimePattern();
    case 'g': return culture.ShortDatePattern() + " " + culture.ShortTimePattern();
    case 'G': return culture.ShortDatePattern() + " " + culture.LongTimePattern();
    case 's': return "yyyy-MM-ddTHH:mm:ss";
    case 'o':
    case 'O': return "yyyy-MM-ddTHH:mm:ss.fffffffK";
    default: throw FormatException("Input string was not in a correct format.");
    }
}

// "+02:00", or less of it
std::string OffsetText(TimeSpan offset, int letters) {
    const int minutes = std::abs(int(offset.Ticks() / TimeSpan::TicksPerMinute));
    std::string text = offset < TimeSpan() ? "-" : "+";
    AppendPadded(text, minutes / 60, letters == 1 ? 1 : 2);
    if (letters >= 3) {
        text += ':';
        AppendPadded(text, minutes % 60, 2);
    }
    return text;
}

class PatternWriter {
public:
    PatternWriter(const DateTime& moment, const Culture& culture) : moment(moment), parts(moment.GetParts()), culture(culture) {}

    std::string Write(std::string_view pattern) {
        for (std::size_t i = 0; i < pattern.size();) {
            const char letter = pattern[i];
            if (letter == '\'' || letter == '"') {
                const std::size_t end = pattern.find(letter, i + 1);
                if (end == std::string_view::npos)
                    throw FormatException("Input string was not in a correct format.");
                text += pattern.substr(i + 1, end - i - 1);
                i = end + 1;
                continue;
            }
            if (letter == '\\' || letter == '%') { // the letter behind them stands for itself, or alone
                if (i + 1 == pattern.size())
                    throw FormatException("Input string was not in a correct format.");
                if (letter == '\\')
                    text += pattern[++i];
                ++i;
                continue;
            }
            int count = 1;
            while (i + count < pattern.size() && pattern[i + count] == letter)
                ++count;
            WriteLetters(letter, count);
            i += std::size_t(count);
        }
        return std::move(text);
    }

private:
    void WriteLetters(char letter, int count) {
        const std::size_t width = count == 1 ? 1 : 2;
        switch (letter) {
        case 'd':
            if (count <= 2)
                AppendPadded(text, parts.day, width);
            else
                text += culture.DayName(parts.dayOfWeek, count == 3);
            return;
        case 'M':
            if (count <= 2)
                AppendPadded(text, parts.month, width);
            else
                text += culture.MonthName(parts.month, count == 3);
            return;
        case 'y':
            if (count <= 2)
                AppendPadded(text, parts.year % 100, width);
            else
                AppendPadded(text, parts.year, std::size_t(count));
            return;
        case 'H': return AppendPadded(text, parts.hour, width);
        case 'h': return AppendPadded(text, (parts.hour + 11) % 12 + 1, width);
        case 'm': return AppendPadded(text, parts.minute, width);
        case 's': return AppendPadded(text, parts.second, width);
        case 'f':
        case 'F': return WriteFraction(count, letter == 'F');
        case 't': {
            const std::string& half = culture.AmPm(parts.hour >= 12);
            text += count == 1 ? Substring(half, 0, 1) : half;
            return;
        }
        case 'z': text += OffsetText(moment.OffsetFromUtc(), count); return;
        case 'K':
            if (moment.Kind() == DateTimeKind::Utc)
                text += 'Z';
            else if (moment.Kind() == DateTimeKind::Local)
                text += OffsetText(moment.OffsetFromUtc(), 3);
            return;
        default: text.append(std::size_t(count), letter);
        }
    }

    void WriteFraction(int count, bool dropZeros) {
        if (count > 7)
            throw FormatException("Input string was not in a correct format.");
        std::string digits;
        AppendPadded(digits, parts.fraction, 7);
        digits.resize(std::size_t(count));
        if (dropZeros)
            digits.resize(digits.find_last_not_of('0') + 1);
        if (digits.empty() && text.ends_with('.'))
            text.pop_back();
        text += digits;
    }

    std::string text;
    const DateTime& moment;
    const DateTime::Parts parts;
    const Culture& culture;
};

// Takes parts off the front of a text.
class Scanner {
public:
    explicit Scanner(std::string_view text) : text(text) {}

    bool Take(char character) {
        if (!text.starts_with(character))
            return false;
        text.remove_prefix(1);
        return true;
    }
    // Exactly so many digits.
    bool Take(std::size_t digits, int& number) {
        if (text.size() < digits)
            return false;
        number = 0;
        for (std::size_t i = 0; i < digits; ++i) {
            if (text[i] < '0' || text[i] > '9')
                return false;
            number = number * 10 + (text[i] - '0');
        }
        text.remove_prefix(digits);
        return true;
    }
    // Any digits, as a fraction of a second.
    bool TakeFraction(int& ticks) {
        int weight = int(TimeSpan::TicksPerSecond);
        const std::size_t before = text.size();
        for (int digit; Take(1, digit);)
            ticks += digit * (weight /= 10);
        return text.size() < before;
    }
    bool IsAtEnd() const { return text.empty(); }

private:
    std::string_view text;
};

} // namespace

void SetLocalTimeZone(const std::string& name) {
    std::unique_ptr<const icu::TimeZone> zone(name.empty() ? icu::TimeZone::detectHostTimeZone()
                                                           : icu::TimeZone::createTimeZone(icu::UnicodeString::fromUTF8(name)));
    if (!name.empty() && *zone == icu::TimeZone::getUnknown())
        throw ArgumentException("There is no time zone \"" + name + "\".", "name");

    // Former ones stay, since another thread may be using them.
    static std::mutex& mutex = *new std::mutex;
    static auto& zones = *new std::vector<std::unique_ptr<const icu::TimeZone>>;
    const std::lock_guard lock(mutex);
    localZone = zones.emplace_back(std::move(zone)).get();
}

TimeSpan TimeSpan::From(double count, std::int64_t ticksPerUnit) {
    if (std::isnan(count))
        throw ArgumentException("Not a number can't be a time span.");
    const double ticks = count * double(ticksPerUnit);
    if (std::abs(ticks) >= 9.2233720368547758e18)
        throw OverflowException("The time span is too long.");
    return TimeSpan(std::llround(ticks));
}

std::string TimeSpan::ToString() const {
    std::string text = ticks < 0 ? "-" : "";
    const std::uint64_t size = ticks < 0 ? 0 - std::uint64_t(ticks) : std::uint64_t(ticks);
    if (size >= TicksPerDay)
        text += std::to_string(size / TicksPerDay) + ".";
    AppendPadded(text, int(size / TicksPerHour % 24), 2);
    text += ':';
    AppendPadded(text, int(size / TicksPerMinute % 60), 2);
    text += ':';
    AppendPadded(text, int(size / TicksPerSecond % 60), 2);
    if (const int fraction = int(size % TicksPerSecond)) {
        text += '.';
        AppendPadded(text, fraction, 7);
    }
    return text;
}

DateTime::DateTime(int year, int month, int day, int hour, int minute, int second, int millisecond, DateTimeKind kind) : kind(kind) {
    const year_month_day date{std::chrono::year(year), std::chrono::month(unsigned(month)), std::chrono::day(unsigned(day))};
    // The library keeps only the lowest bits of months and days.
    if (year < 1 || year > 9999 || month < 1 || month > 12 || day < 1 || day > 31 || !date.ok() || hour < 0 || hour > 23 || minute < 0 || minute > 59 || second < 0 ||
        second > 59 || millisecond < 0 || millisecond > 999)
        throw ArgumentOutOfRangeException("", "There is no such date or time.");
    ticks = EpochTicks + sys_days(date).time_since_epoch().count() * TimeSpan::TicksPerDay +
            TimeSpan(hour, minute, second).Ticks() + millisecond * TimeSpan::TicksPerMillisecond;
    if (kind != DateTimeKind::Utc)
        ticks = std::clamp<std::int64_t>(ticks - LocalOffset(ticks, true), 0, MaxTicks);
}

DateTime DateTime::Now() {
    return UtcNow().ToLocal();
}

DateTime DateTime::UtcNow() {
    return FromUtcTicks(EpochTicks + Clock::WallMicroseconds() * (TimeSpan::TicksPerMillisecond / 1000));
}

DateTime DateTime::FromUtcTicks(std::int64_t ticks, DateTimeKind kind) {
    if (ticks < 0 || ticks > MaxTicks)
        throw ArgumentOutOfRangeException("ticks", "The date lies outside the years 1 to 9999.");
    DateTime result;
    result.ticks = ticks;
    result.kind = kind;
    return result;
}

DateTime DateTime::FromEpochMilliseconds(std::int64_t milliseconds, DateTimeKind kind) {
    constexpr std::int64_t Limit = MaxTicks / TimeSpan::TicksPerMillisecond;
    if (milliseconds < -Limit || milliseconds > Limit)
        throw ArgumentOutOfRangeException("milliseconds", "The date lies outside the years 1 to 9999.");
    return FromUtcTicks(EpochTicks + milliseconds * TimeSpan::TicksPerMillisecond, kind);
}

std::optional<DateTime> DateTime::TryParseIso(std::string_view text, DateTimeKind kind) {
    Scanner scanner(text);
    int year, month, day;
    int hour = 0, minute = 0, second = 0, fraction = 0;
    if (!scanner.Take(4, year) || !scanner.Take('-') || !scanner.Take(2, month) || !scanner.Take('-') || !scanner.Take(2, day))
        return std::nullopt;
    if (scanner.Take('T') || scanner.Take(' ')) {
        if (!scanner.Take(2, hour) || !scanner.Take(':') || !scanner.Take(2, minute))
            return std::nullopt;
        if (scanner.Take(':') && !scanner.Take(2, second))
            return std::nullopt;
        if (scanner.Take('.') && !scanner.TakeFraction(fraction))
            return std::nullopt;
    }

    bool hasZone = scanner.Take('Z');
    TimeSpan offset;
    if (!hasZone) {
        const bool behind = scanner.Take('-');
        if (behind || scanner.Take('+')) {
            int hours, minutes = 0;
            if (!scanner.Take(2, hours) || (!scanner.IsAtEnd() && (scanner.Take(':'), !scanner.Take(2, minutes))))
                return std::nullopt;
            offset = TimeSpan(hours, minutes, 0);
            if (behind)
                offset = -offset;
            hasZone = true;
        }
    }
    if (!scanner.IsAtEnd())
        return std::nullopt;

    try {
        const DateTime moment(year, month, day, hour, minute, second, 0, hasZone ? DateTimeKind::Utc : kind);
        const DateTime exact = moment + TimeSpan(fraction) - offset;
        return hasZone ? exact.ToLocal() : exact;
    } catch (const ArgumentOutOfRangeException&) {
        return std::nullopt;
    }
}

std::int64_t DateTime::EpochMilliseconds() const {
    return (ticks - EpochTicks) / TimeSpan::TicksPerMillisecond;
}

TimeSpan DateTime::OffsetFromUtc() const {
    return TimeSpan(kind == DateTimeKind::Utc ? 0 : LocalOffset(ticks, false));
}

DateTime::Parts DateTime::GetParts() const {
    const std::int64_t shown = std::clamp<std::int64_t>(ticks + OffsetFromUtc().Ticks(), 0, MaxTicks);
    const sys_days days{std::chrono::days((shown - shown % TimeSpan::TicksPerDay - EpochTicks) / TimeSpan::TicksPerDay)};
    const year_month_day date(days);
    const std::int64_t time = shown % TimeSpan::TicksPerDay;
    return {
        .year = int(date.year()),
        .month = int(unsigned(date.month())),
        .day = int(unsigned(date.day())),
        .dayOfWeek = int(weekday(days).c_encoding()),
        .hour = int(time / TimeSpan::TicksPerHour),
        .minute = int(time / TimeSpan::TicksPerMinute % 60),
        .second = int(time / TimeSpan::TicksPerSecond % 60),
        .fraction = int(time % TimeSpan::TicksPerSecond),
    };
}

DateTime DateTime::Date() const {
    const Parts parts = GetParts();
    return DateTime(parts.year, parts.month, parts.day, kind);
}

std::string DateTime::ToString(std::string_view format) const {
    return ToString(format, Culture::Current());
}

std::string DateTime::ToString(std::string_view format, const Culture& culture) const {
    if (format.size() > 1)
        return PatternWriter(*this, culture).Write(format);
    const char letter = format.empty() ? 'G' : format[0];
    const bool forPrograms = letter == 's' || letter == 'o' || letter == 'O';
    return PatternWriter(*this, forPrograms ? Culture::Invariant() : culture).Write(StandardPattern(letter, culture));
}

DateTime operator+(DateTime moment, TimeSpan span) {
    std::int64_t ticks;
    if (__builtin_add_overflow(moment.ticks, span.Ticks(), &ticks))
        throw ArgumentOutOfRangeException("span", "The date lies outside the years 1 to 9999.");
    return DateTime::FromUtcTicks(ticks, moment.kind);
}

void DescribeType(TypeBuilder<DateTime>& type) {
    type.Text({
        .parse = [](std::string_view text, void* value) {
            const std::optional<DateTime> moment = DateTime::TryParseIso(text);
            if (moment)
                *static_cast<DateTime*>(value) = *moment;
            return moment.has_value();
        },
        .print = [](const void* value) {
            return static_cast<const DateTime*>(value)->ToString("yyyy-MM-ddTHH:mm:ss.FFFFFFFK", Culture::Invariant());
        },
    });
}
