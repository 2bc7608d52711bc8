/*
 * Turns text into numbers and booleans. Read does the work for all number types and reports one of
 * three outcomes, which TryParse folds into a value or none and Parse into a value or one of two
 * exceptions. Booleans have their own specializations.
 */
#include "platform/base/Parse.h"

#include "platform/base/Exception.h"
#include "platform/base/Text.h"

#include <charconv>

namespace {

enum class Outcome { Done, NoNumber, TooLarge };

template <class T>
Outcome Read(std::string_view text, const Culture& culture, T& result) {
    text = Trim(text);
    // Declared out here because text goes on to view it after the block below.
    std::string plain;
    if constexpr (std::floating_point<T>) {
        // Group separators are allowed in front of the decimal one.
        const std::size_t point = std::min(text.find(culture.DecimalSeparator()), text.size());
        // With ',' for groups and '.' for decimals, "1,234.5" becomes "1234.5". A group separator
        // after the decimal one stays in and makes the text no number.
        plain = ReplaceAll(text.substr(0, point), culture.GroupSeparator(), "");
        if (point < text.size())
            plain.append(".").append(text.substr(point + culture.DecimalSeparator().size()));
        text = plain;
    }
    if (text.starts_with('+')) {
        // from_chars takes no leading plus. Once it is cut off, "+-5" would pass as -5, hence the
        // check that follows.
        text.remove_prefix(1);
        if (text.starts_with('-'))
            return Outcome::NoNumber;
    }
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), result);
    // Leftover characters are tested before the range: for std::uint8_t "300" is too large, but
    // "300x" is no number.
    if (error == std::errc::invalid_argument || end != text.data() + text.size())
        return Outcome::NoNumber;
    return error == std::errc() ? Outcome::Done : Outcome::TooLarge;
}

} // namespace

template <class T>
    requires(std::integral<T> || std::floating_point<T>)
std::optional<T> TryParse(std::string_view text, const Culture& culture) {
    // Stays unset unless Read returns Done, so it may be read only then.
    T result;
    return Read(text, culture, result) == Outcome::Done ? std::optional(result) : std::nullopt;
}

template <class T>
    requires(std::integral<T> || std::floating_point<T>)
T Parse(std::string_view text, const Culture& culture) {
    T result;
    switch (Read(text, culture, result)) {
    case Outcome::Done: return result;
    case Outcome::TooLarge: throw OverflowException("Value was either too large or too small.");
    default: throw FormatException("Input string was not in a correct format.");
    }
}

// The templates are defined in this file, so other files can link only to the types listed below.
// A further type needs its own line.
#define PARSE(Type) \
    template std::optional<Type> TryParse<Type>(std::string_view, const Culture&); \
    template Type Parse<Type>(std::string_view, const Culture&)

PARSE(std::int8_t);
PARSE(std::uint8_t);
PARSE(std::int16_t);
PARSE(std::uint16_t);
PARSE(std::int32_t);
PARSE(std::uint32_t);
PARSE(std::int64_t);
PARSE(std::uint64_t);
PARSE(float);
PARSE(double);

template <>
std::optional<bool> TryParse<bool>(std::string_view text, const Culture&) {
    text = Trim(text);
    if (EqualsIgnoreCase(text, "True"))
        return true;
    return EqualsIgnoreCase(text, "False") ? std::optional(false) : std::nullopt;
}

template <>
bool Parse<bool>(std::string_view text, const Culture& culture) {
    if (const auto value = TryParse<bool>(text, culture))
        return *value;
    throw FormatException("String was not recognized as a valid Boolean.");
}
