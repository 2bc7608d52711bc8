/*
 * Searches, trims, masks, hashes and parses UTF-8 text, and reorders right-to-left scripts for
 * display. Searches that depend on language go through Culture, while the ordinal ones compare
 * bytes. Where a character position or length is taken or returned, the text is measured in UTF-16
 * units, so byte offsets must not be mixed with them. The only shared state is the right-to-left
 * converter: FixRightToLeftCharactersOrder returns its input until one is set, whereas
 * FixRightToLeftWordOrderPerLine works without it.
 */
#include "core/text/StringExtensions.h"

#include "platform/base/Encoding.h"
#include "platform/base/Exception.h"
#include "platform/base/Parse.h"

#include <algorithm>
#include <atomic>

namespace Kavrin::Util::BaseLib {

namespace {

// Atomic, so that one thread may set it while others read it. Null means that there is no
// converter.
std::atomic<StringExtensions::RightToLeftConverter> rightToLeftConverter = nullptr;

bool NeedsReordering(std::string_view text) {
    return !IsWhiteSpace(text) && StringExtensions::HasRightToLeftCharacters(text);
}

// Copies the words from the last to the first, so "a b c" becomes "c b a". Each blank is copied
// too, so the length stays the same and double blanks survive.
std::string ReverseWords(std::string_view line) {
    std::string result;
    for (std::size_t end = line.size();;) {
        // rfind includes the position it is given, so end - 1 keeps it from finding the same blank
        // again. With a leading blank or an empty line end reaches 0, where end - 1 would wrap
        // round and search the whole line anew.
        const std::size_t blank = end == 0 ? std::string_view::npos : line.rfind(' ', end - 1);
        const std::size_t start = blank == std::string_view::npos ? 0 : blank + 1;
        result += line.substr(start, end - start);
        if (blank == std::string_view::npos)
            return result;
        result += ' ';
        end = blank;
    }
}

} // namespace

int StringExtensions::IndexOfIgnoreCaseAndDiacritics(std::string_view first, std::string_view second) {
    static const Culture& english = Culture::Get("en-US");
    const auto match = english.FindIgnoringCaseAndDiacritics(first, second);
    // The match starts at a byte offset, but callers count UTF-16 units: in "éa" the 'a' is at
    // byte 2 and at index 1.
    return match ? Utf16IndexOf(first, match->start) : -1;
}

bool StringExtensions::Contains(std::string_view source, std::string_view toCheck, StringComparison comparison) {
    switch (comparison) {
    case StringComparison::CurrentCulture: return Culture::Current().Find(source, toCheck).has_value();
    case StringComparison::CurrentCultureIgnoreCase: return Culture::Current().Find(source, toCheck, true).has_value();
    // An empty toCheck is found at 0, so the answer is true.
    case StringComparison::Ordinal: return source.find(toCheck) != std::string_view::npos;
    case StringComparison::OrdinalIgnoreCase: return FoldCase(source).find(FoldCase(toCheck)) != std::string::npos;
    }
    // Reached only by a value outside the four named ones, such as a cast number.
    throw ArgumentException("The string comparison type passed in is currently not supported.", "comparison");
}

int StringExtensions::CountStringOccurrences(std::string_view text, std::string_view pattern) {
    // An empty match would take nothing off the text, and the loop below might never end.
    if (pattern.empty())
        throw ArgumentException("An empty text can't be counted.", "pattern");
    int count = 0;
    while (const auto match = Culture::Current().Find(text, pattern)) {
        // Drops the match with all that precedes it, so "aaa" holds "aa" once. The length is that
        // of the match, because by a culture's rules it may differ from the pattern's.
        text.remove_prefix(match->start + match->length);
        ++count;
    }
    return count;
}

int StringExtensions::NumberOfLines(std::string_view value) {
    // Counts breaks, not filled lines: an empty text has one line and "a\n" has two.
    return 1 + int(std::ranges::count(value, '\n'));
}

bool StringExtensions::IsMultiline(std::string_view value) {
    return value.find('\n') != std::string_view::npos;
}

std::string StringExtensions::TrimLines(std::string_view value, int maxNumberOfLines) {
    // Stays npos when the loop doesn't run, and substr then takes the whole text.
    std::size_t end = std::string_view::npos;
    for (int i = 0; i < maxNumberOfLines; ++i) {
        // Goes on behind the last break found. For two lines of "a\nb\nc" end is 1, then 3, and
        // the result is "a\nb" without the closing break.
        end = value.find('\n', i == 0 ? 0 : end + 1);
        if (end == std::string_view::npos)
            break;
    }
    return std::string(value.substr(0, end));
}

std::optional<std::string> StringExtensions::TrimIfNotNull(const std::optional<std::string>& value,
                                                           const std::optional<std::string>& resultIfNull) {
    // An empty text isn't null and stays empty. The replacement is returned untrimmed.
    return value ? std::string(Trim(*value)) : resultIfNull;
}

std::string StringExtensions::ToPasswordString(std::string_view stringToConvert, bool showLastCharacter) {
    if (IsNullOrWhiteSpace(stringToConvert))
        return {};
    const int length = Utf16Length(stringToConvert);
    const std::string last = showLastCharacter ? Substring(stringToConvert, length - 1) : "";
    // One star for each UTF-16 unit that isn't shown, not for each byte: "né7" has length 3 and
    // gives "**7".
    return std::string(std::size_t(length - Utf16Length(last)), '*') + last;
}

std::string StringExtensions::RemoveHTMLTags(std::string_view source) {
    std::string result;
    bool inTag = false;
    // Going byte by byte is enough, since UTF-8 never uses the bytes of '<' and '>' inside a
    // longer character. The brackets themselves are never copied.
    for (const char character : source) {
        if (character == '<')
            inTag = true;
        else if (character == '>')
            inTag = false;
        else if (!inTag)
            result += character;
    }
    return result;
}

std::string StringExtensions::ToMD5(std::string_view source) {
    return Md5Of(source);
}

bool StringExtensions::IsLowerCase(std::string_view text) {
    // Only letters can fail the test, so "abc 1" and an empty text pass.
    return std::ranges::none_of(ToUtf16(text), [](char16_t character) { return IsLetter(character) && !IsLower(character); });
}

float StringExtensions::ParseFloat(std::string_view input, int startIndex) {
    const std::u16string characters = ToUtf16(input);
    if (characters.empty())
        throw Exception("Input string cannot be empty");
    // The index counts UTF-16 units. A negative one would become a huge size_t in the cast below.
    if (startIndex < 0 || startIndex >= int(characters.size()))
        throw IndexOutOfRangeException("Index was outside the bounds of the array.");

    std::u16string number;
    bool hasPoint = false;
    for (const char16_t character : std::u16string_view(characters).substr(std::size_t(startIndex))) {
        if (!IsDigit(character)) {
            // A second separator ends the number, as does a sign, so "-5" has no number at index 0
            // but gives 5 at index 1.
            if (hasPoint || (character != u'.' && character != u','))
                break;
            hasPoint = true;
        }
        // A comma is read as the decimal point, never as a thousands separator: "1,234.5" gives
        // 1.234.
        number += character == u',' ? u'.' : character;
    }
    // A lone point gets past this check, and Parse decides what becomes of it.
    if (number.empty())
        throw Exception(FormatInvariant("No digits found in input string '{0}' at starting index {1}", input, startIndex));
    return Parse<float>(ToUtf8(number));
}

bool StringExtensions::TryParseFloat(std::string_view input, float& result, int startIndex) {
    // Set first, so that a failure leaves 0 and not the caller's old value.
    result = 0;
    try {
        result = ParseFloat(input, startIndex);
        return true;
    } catch (const Exception&) {
        return false;
    }
}

std::string StringExtensions::ToStringWithSign(std::int32_t amount) {
    return ToStringWithSign(std::int64_t(amount));
}

std::string StringExtensions::ToStringWithSign(std::int64_t amount) {
    // to_string writes the minus itself.
    return (amount < 0 ? "" : "+") + std::to_string(amount);
}

bool StringExtensions::IsRightToLeftCharacter(char32_t character) {
    constexpr struct {
        char32_t first, last;
    } Ranges[] = {{0x0590, 0x06FF}, {0x0750, 0x077F}, {0x08A0, 0x08FF}, {0xFB50, 0xFDFF}, {0xFE70, 0xFEFF}};
    // The ranges stand in rising order, so a character below the first, such as 'a', is in none of
    // them and needs no search.
    return character >= Ranges[0].first &&
           std::ranges::any_of(Ranges, [&](const auto& range) { return character >= range.first && character <= range.last; });
}

bool StringExtensions::HasRightToLeftCharacters(std::string_view stringForChecking) {
    // All of them are longer than a byte, which most texts never have.
    return std::ranges::any_of(stringForChecking, [](char c) { return c & 0x80; }) &&
           std::ranges::any_of(ToUtf16(stringForChecking), [](char16_t c) { return IsRightToLeftCharacter(c); });
}

std::string StringExtensions::FixRightToLeftCharactersOrder(std::string_view stringForFixing, bool isLineLeftToRight) {
    // Read once, so that the check and the call use the same pointer even if another thread
    // changes it in between.
    const RightToLeftConverter converter = rightToLeftConverter;
    return converter && NeedsReordering(stringForFixing) ? converter(stringForFixing, isLineLeftToRight) : std::string(stringForFixing);
}

std::string StringExtensions::FixRightToLeftWordOrderPerLine(std::string_view stringForFixing) {
    if (!NeedsReordering(stringForFixing))
        return std::string(stringForFixing);
    std::string result;
    for (std::string_view rest = stringForFixing;;) {
        const std::size_t end = rest.find('\n');
        std::string_view line = rest.substr(0, end);
        // Otherwise the '\r' would stick to the last word and move to the front with it. Only '\n'
        // is put back, so "\r\n" becomes "\n".
        if (end != std::string_view::npos && line.ends_with('\r'))
            line.remove_suffix(1);
        result += ReverseWords(line);
        // The last line has no break of its own. After a closing break it is an empty line, so
        // that break is kept.
        if (end == std::string_view::npos)
            return result;
        result += '\n';
        rest.remove_prefix(end + 1);
    }
}

void StringExtensions::SetRightToLeftConverter(RightToLeftConverter converter) {
    // Null switches the converter off again.
    rightToLeftConverter = converter;
}

} // namespace Kavrin::Util::BaseLib
