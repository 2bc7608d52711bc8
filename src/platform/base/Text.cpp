/*
 * Converts, measures, cuts and compares UTF-8 texts with ICU, one code point at a time. Walks
 * forward go through NextCharacter, which moves a byte index on, so bytes that don't decode are
 * treated alike in lengths, cuts and comparisons. Positions in UTF-16 units become byte positions
 * in ByteIndexOf before Substring cuts. No state is kept; Trim returns a view into the caller's
 * text, which must outlive it.
 */
#include "platform/base/Text.h"

#include "platform/base/Exception.h"

#include <unicode/uchar.h>
#include <unicode/utf16.h>
#include <unicode/utf8.h>

namespace {

constexpr char32_t ReplacementCharacter = 0xFFFD;

// Moves the index behind the character that it stands at.
char32_t NextCharacter(std::string_view text, std::size_t& index) {
    UChar32 character;
    U8_NEXT_OR_FFFD(text.data(), index, text.size(), character);
    return char32_t(character);
}

void Append(std::string& text, char32_t character) {
    char bytes[U8_MAX_LENGTH];
    int length = 0;
    U8_APPEND_UNSAFE(bytes, length, UChar32(character));
    text.append(bytes, std::size_t(length));
}

char32_t Fold(char32_t character) {
    return char32_t(u_foldCase(UChar32(character), U_FOLD_CASE_DEFAULT));
}

} // namespace

std::u16string ToUtf16(std::string_view text) {
    std::u16string result;
    // Enough for any input: one to three bytes become one unit, four bytes become two.
    result.reserve(text.size());
    for (std::size_t i = 0; i < text.size();) {
        const char32_t character = NextCharacter(text, i);
        if (character < 0x10000) {
            result += char16_t(character);
        } else {
            result += char16_t(U16_LEAD(character));
            result += char16_t(U16_TRAIL(character));
        }
    }
    return result;
}

std::string ToUtf8(std::u16string_view text) {
    std::string result;
    result.reserve(text.size());
    for (std::size_t i = 0; i < text.size();) {
        UChar32 character;
        U16_NEXT_OR_FFFD(text.data(), i, text.size(), character);
        Append(result, char32_t(character));
    }
    return result;
}

std::string ToUtf8(char32_t character) {
    std::string result;
    // Append encodes without checking, so halves of pairs and numbers beyond Unicode must be
    // replaced before it.
    Append(result, character > 0x10FFFF || U_IS_SURROGATE(character) ? ReplacementCharacter : character);
    return result;
}

int Utf16Length(std::string_view text) {
    return Utf16IndexOf(text, text.size());
}

// With "a😀b", index 2 is the second half of the pair: the count jumps from 1 to 3, so the byte
// where the emoji starts, 1, is returned. Index 3 gives byte 5.
std::size_t ByteIndexOf(std::string_view text, int utf16Index) {
    int units = 0;
    std::size_t index = 0;
    while (units < utf16Index && index < text.size()) {
        const std::size_t start = index;
        units += U16_LENGTH(NextCharacter(text, index));
        if (units > utf16Index)
            return start;
    }
    // A negative index skips the loop, and one beyond the end leaves the count short. The end
    // itself is allowed.
    if (utf16Index < 0 || units < utf16Index)
        throw ArgumentOutOfRangeException("index");
    return index;
}

// A byte inside a character counts that whole character; a byte beyond the end gives the full
// length.
int Utf16IndexOf(std::string_view text, std::size_t byteIndex) {
    int units = 0;
    for (std::size_t i = 0; i < byteIndex && i < text.size();)
        units += U16_LENGTH(NextCharacter(text, i));
    return units;
}

std::string Substring(std::string_view text, int start) {
    return std::string(text.substr(ByteIndexOf(text, start)));
}

std::string Substring(std::string_view text, int start, int length) {
    if (start < 0 || length < 0)
        throw ArgumentOutOfRangeException(start < 0 ? "start" : "length");
    const std::size_t from = ByteIndexOf(text, start);
    // Added in 64 bits, since start + length may exceed an int. Both ends round down to a pair's
    // start: in "a😀b", start 2 and length 1 give the whole emoji.
    const std::size_t to = ByteIndexOf(text, int(std::int64_t(start) + length > INT32_MAX ? INT32_MAX : start + length));
    return std::string(text.substr(from, to - from));
}

bool IsWhiteSpace(char32_t character) {
    return u_isUWhiteSpace(UChar32(character));
}

bool IsDigit(char32_t character) {
    return u_isdigit(UChar32(character));
}

bool IsLetter(char32_t character) {
    return u_isalpha(UChar32(character));
}

bool IsLower(char32_t character) {
    return u_islower(UChar32(character));
}

bool IsWhiteSpace(std::string_view text) {
    return Trim(text).empty();
}

std::string_view Trim(std::string_view text) {
    std::size_t start = 0;
    while (start < text.size()) {
        std::size_t next = start;
        if (!IsWhiteSpace(NextCharacter(text, next)))
            break;
        start = next;
    }
    text.remove_prefix(start);
    while (!text.empty()) {
        int last = int(text.size());
        UChar32 character;
        // Steps back over one whole character and leaves its first byte in last.
        U8_PREV_OR_FFFD(text.data(), 0, last, character);
        if (!IsWhiteSpace(char32_t(character)))
            break;
        text = text.substr(0, std::size_t(last));
    }
    return text;
}

// Folds one character to one character, so "ß" doesn't equal "SS". Two indexes are needed because
// equal characters can differ in byte length.
bool EqualsIgnoreCase(std::string_view left, std::string_view right) {
    std::size_t i = 0;
    std::size_t j = 0;
    while (i < left.size() && j < right.size())
        if (Fold(NextCharacter(left, i)) != Fold(NextCharacter(right, j)))
            return false;
    return i == left.size() && j == right.size();
}

std::string FoldCase(std::string_view text) {
    std::string result;
    result.reserve(text.size());
    for (std::size_t i = 0; i < text.size();)
        Append(result, Fold(NextCharacter(text, i)));
    return result;
}

// Goes from left to right and doesn't search what it has inserted: "aaa" with "aa" replaced by "b"
// gives "ba". An empty search text would be found at the same place forever.
std::string ReplaceAll(std::string_view text, std::string_view from, std::string_view to) {
    if (from.empty())
        throw ArgumentException("String cannot be of zero length.", "from");
    std::string result;
    std::size_t copied = 0;
    for (std::size_t found; (found = text.find(from, copied)) != std::string_view::npos; copied = found + from.size())
        result.append(text, copied, found - copied).append(to);
    return result.append(text, copied);
}
