#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>

// How texts for the player follow the habits of a language and country. Digits are always 0 to 9 and the calendar is
// the Gregorian one. Cultures live as long as the process.
class Culture {
public:
    struct Match {
        std::size_t start; // both in bytes
        std::size_t length;
    };

    static const Culture& Invariant();
    // Of the device; "en-US" until it is set. May change while the game runs.
    static const Culture& Current();
    static void SetCurrent(std::string_view name);
    // "de-DE" and "de_DE" are the same.
    static const Culture& Get(std::string_view name);

    const std::string& Name() const { return name; } // "de-DE", empty for the invariant one

    std::string ToUpper(std::string_view text) const;
    std::string ToLower(std::string_view text) const;
    std::string ToTitleCase(std::string_view text) const;

    // Below, at or above 0, as a dictionary would sort them.
    int Compare(std::string_view left, std::string_view right, bool ignoreCase = false) const;
    bool StartsWith(std::string_view text, std::string_view prefix) const;
    std::optional<Match> Find(std::string_view text, std::string_view pattern, bool ignoreCase = false) const;
    // Finds "Jose" in "José".
    std::optional<Match> FindIgnoringCaseAndDiacritics(std::string_view text, std::string_view pattern) const;

    const std::string& DecimalSeparator() const { return decimalSeparator; }
    const std::string& GroupSeparator() const { return groupSeparator; }

    // From 1 on for months, from 0, which is Sunday, on for days.
    const std::string& MonthName(int month, bool abbreviated) const { return names.months[abbreviated][month - 1]; }
    const std::string& DayName(int day, bool abbreviated) const { return names.days[abbreviated][day]; }
    const std::string& AmPm(bool isAfternoon) const { return names.amPm[isAfternoon]; }
    // In the letters of DateTime formats: "d. MMMM yyyy".
    const std::string& LongDatePattern() const { return names.longDate; }
    const std::string& ShortDatePattern() const { return names.shortDate; }
    const std::string& ShortTimePattern() const { return names.shortTime; }
    const std::string& LongTimePattern() const { return names.longTime; }

private:
    struct Names {
        std::string months[2][12];
        std::string days[2][7];
        std::string amPm[2];
        std::string longDate, shortDate, shortTime, longTime;
    };
    struct Library;

    explicit Culture(std::string name);
    void ReadSeparators();
    void ReadNames();

    std::string name;
    std::string decimalSeparator = ".";
    std::string groupSeparator = ",";
    Names names;
    std::shared_ptr<const Library> library;
};
