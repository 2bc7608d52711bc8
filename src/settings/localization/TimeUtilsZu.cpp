/*
 * Turns durations into localized text. Most methods test the total days, hours and minutes from
 * the largest down, and the first that reaches 1 picks the units; the number then goes to
 * NLocalization as a parameter. Time left is rounded up where seconds are the only unit, while the
 * age in GetDescriptiveTime is cut down to whole units. Nothing is stored, so the methods can be
 * called in any order.
 */
#include "settings/localization/TimeUtilsZu.h"

#include "platform/base/Format.h"
#include "platform/math/Scalar.h"
#include "settings/localization/NLocalization.h"

namespace {

std::string Days(int value) { return NLocalization::Get("leaderboard_labelDays", {std::to_string(value)}); }
std::string Hours(int value) { return NLocalization::Get("leaderboard_labelHours", {std::to_string(value)}); }
std::string Minutes(int value) { return NLocalization::Get("leaderboard_labelMinutes", {std::to_string(value)}); }
std::string Seconds(int value) { return NLocalization::Get("loginRewardPopup_labelSeconds", {std::to_string(value)}); }
// Rounds up, so that a countdown shows 1 rather than 0 until the time has run out: 0.3 seconds
// gives 1, and 44.2 gives 45.
std::string WholeSeconds(TimeSpan time) { return Seconds(CeilToInt(float(time.TotalSeconds()))); }

// As two digits.
std::string Digits(int value) { return Format("{0:00}", value); }

} // namespace

std::string TimeUtilsZu::GetRemainingTimeWithSpaces(TimeSpan time) {
    // The smaller units are dropped, not rounded: 2 days, 3 hours and 59 minutes give 2 and 3.
    // Hours are shown after days even when they are 0.
    if (time.TotalDays() >= 1)
        return Days(time.Days()) + " " + Hours(time.Hours());
    if (time.TotalHours() >= 1)
        return time.Minutes() >= 1 ? Hours(time.Hours()) + " " + Minutes(time.Minutes()) : Hours(time.Hours()) + " ";
    return time.TotalMinutes() >= 1 ? Minutes(time.Minutes()) : WholeSeconds(time);
}

std::string TimeUtilsZu::GetRemainingTimeWithSpacesOneUnit(TimeSpan time) {
    if (time.TotalDays() >= 1)
        return Days(time.Days());
    if (time.TotalHours() >= 1)
        return Hours(time.Hours());
    return time.TotalMinutes() >= 1 ? Minutes(time.Minutes()) : WholeSeconds(time);
}

std::string TimeUtilsZu::GetRemainingTime(TimeSpan time) {
    if (time.TotalDays() >= 1)
        return Days(time.Days()) + Hours(time.Hours());
    // Minutes are left out when they are 0, so exactly 3 hours shows the hours alone.
    if (time.TotalHours() >= 1)
        return Hours(time.Hours()) + (time.Minutes() >= 1 ? Minutes(time.Minutes()) : "");
    return time.TotalMinutes() >= 1 ? Minutes(time.Minutes()) : WholeSeconds(time);
}

std::string TimeUtilsZu::GetRemainingTimeFull(TimeSpan time) {
    if (time.TotalMinutes() < 1)
        return WholeSeconds(time);
    // Built from the small units to the large. For 3:20:45 it starts with 20 and 45 and then puts
    // 3 in front; from one day on, the hours are there even when they are 0.
    std::string text = Minutes(time.Minutes()) + " " + Seconds(time.Seconds());
    if (time.TotalHours() >= 1)
        text = Hours(time.Hours()) + " " + text;
    return time.TotalDays() >= 1 ? Days(time.Days()) + " " + text : text;
}

std::string TimeUtilsZu::GetSignificantRemainingTime(TimeSpan time) {
    // The localized text is itself the format string. Days and hours reach it with their fraction,
    // 36 hours as 1.5 days, so the text decides on the decimals; minutes and seconds come as whole
    // numbers, rounded up.
    const auto text = [](const char* unit, const auto& value) {
        return Format(NLocalization::Get(std::string("remaining_time_significant_") + unit), value);
    };
    if (time.TotalDays() >= 1)
        return text("days", time.TotalDays());
    if (time.TotalHours() >= 1)
        return text("hours", time.TotalHours());
    if (time.TotalMinutes() >= 1)
        return text("minutes", CeilToInt(float(time.TotalMinutes())));
    return text("seconds", CeilToInt(float(time.TotalSeconds())));
}

std::string TimeUtilsZu::GetRemainingTimeColonSeparated(TimeSpan time) {
    // Chooses both numbers together: 3:20:45 gives 03 and 20, while 20 minutes and 45 seconds give
    // 20 and 45.
    const bool hasHours = time.TotalHours() >= 1;
    return NLocalization::Get("main_screen_remaining_time_colon_separated",
                              {Digits(hasHours ? time.Hours() : time.Minutes()),
                               Digits(hasHours ? time.Minutes() : time.Seconds())});
}

std::string TimeUtilsZu::GetDescriptiveTime(TimeSpan time) {
    const double seconds = time.TotalSeconds();
    const auto text = [](const char* key, double count) {
        return NLocalization::Get(std::string("descriptive_time_") + key, {std::to_string(int(count))});
    };
    // The limits rise, so each test relies on those above it having failed. The cast in the lambda
    // cuts the fraction off: 150 seconds are 2 minutes, and 5.9 hours are 5.
    if (seconds < 30)
        return NLocalization::Get("descriptive_time_just_now");
    if (seconds < 60)
        return NLocalization::Get("descriptive_time_minut_ago");
    if (time.TotalHours() < 1)
        return text("minuts_ago", time.TotalMinutes());
    if (time.TotalHours() < 2)
        return NLocalization::Get("descriptive_time_hour_ago");
    if (time.TotalDays() < 1)
        return text("hours_ago", time.TotalHours());
    if (time.TotalDays() < 2)
        return NLocalization::Get("descriptive_time_day_ago");
    return text("days_ago", time.TotalDays());
}

// Uses the minute and second parts: 200 seconds give 03:20.
std::string TimeUtilsZu::ToFormattedString(TimeSpan time) { return Digits(time.Minutes()) + ":" + Digits(time.Seconds()); }
