#pragma once

#include "platform/base/Format.h"
#include "platform/base/Text.h"

#include <concepts>
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>

namespace Kavrin::Util::BaseLib {

enum class StringComparison { CurrentCulture, CurrentCultureIgnoreCase, Ordinal, OrdinalIgnoreCase };

// Indexes count UTF-16 units.
namespace StringExtensions {

inline bool IsNullOrWhiteSpace(std::string_view value) { return IsWhiteSpace(value); }
inline bool EqualsIgnoreCase(std::string_view first, std::string_view second) { return ::EqualsIgnoreCase(first, second); }
// By English rules, so 'e' finds 'é'. -1 when it isn't there.
int IndexOfIgnoreCaseAndDiacritics(std::string_view first, std::string_view second);
bool Contains(std::string_view source, std::string_view toCheck, StringComparison comparison);
// Without overlaps.
int CountStringOccurrences(std::string_view text, std::string_view pattern);

int NumberOfLines(std::string_view value);
bool IsMultiline(std::string_view value);
// Keeps so many lines; all of them for 0 and less.
std::string TrimLines(std::string_view value, int maxNumberOfLines);

std::optional<std::string> TrimIfNotNull(const std::optional<std::string>& value,
                                         const std::optional<std::string>& resultIfNull = std::nullopt);
template <std::convertible_to<std::string_view> T>
std::string TrimIfNotNull(const T& value) {
    return std::string(Trim(value));
}

std::string ToPasswordString(std::string_view stringToConvert, bool showLastCharacter);
std::string RemoveHTMLTags(std::string_view source);
std::string ToMD5(std::string_view source);
// False for letters without case, too.
bool IsLowerCase(std::string_view text);

// Puts values into "{0}", "{1:0.00}" and so on; numbers follow the player's culture.
template <class... T>
std::string SwapPlaceholders(std::string_view format, const T&... arguments) {
    return Format(format, arguments...);
}
inline std::string SwapPlaceholders(std::string_view format, std::span<const FormatArgument> arguments) {
    return FormatValues(Culture::Current(), format, arguments);
}
inline std::string SwapPlaceholders(std::string_view format, const std::vector<FormatArgument>& arguments) {
    return FormatValues(Culture::Current(), format, arguments);
}

// The number at the start index, up to what can't belong to it: 12.5 in "12.5kg", 7.1 in "7.1.2". Throws when there is none.
float ParseFloat(std::string_view input, int startIndex = 0);
bool TryParseFloat(std::string_view input, float& result, int startIndex = 0);

// "+5", "-5" and "+0".
std::string ToStringWithSign(std::int32_t amount);
std::string ToStringWithSign(std::int64_t amount);

inline void Clear(std::string& builder) { builder.clear(); }

bool IsRightToLeftCharacter(char32_t character);
bool HasRightToLeftCharacters(std::string_view stringForChecking);
// Makes Arabic and Hebrew texts ready for labels, which draw from left to right. They may stand in a line that is read so, too.
std::string FixRightToLeftCharactersOrder(std::string_view stringForFixing, bool isLineLeftToRight = false);
// Turns the order of the words in each line.
std::string FixRightToLeftWordOrderPerLine(std::string_view stringForFixing);

// What joins and reorders the characters; start-up sets it. Without it texts stay as they are.
using RightToLeftConverter = std::string (*)(std::string_view text, bool isLineLeftToRight);
void SetRightToLeftConverter(RightToLeftConverter converter);

} // namespace StringExtensions

} // namespace Kavrin::Util::BaseLib
