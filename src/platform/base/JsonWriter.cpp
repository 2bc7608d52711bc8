/*
 * Builds JSON by appending to one string, with no tree in between. Keys and values first pass
 * through BeforeValue, which decides from depth, isFirst and isAfterKey whether a comma and a line
 * break are due. Callers must pair each Begin with its End and follow each key with one value, as
 * calls are written in the order they come.
 */
#include "platform/base/JsonWriter.h"

#include "platform/base/Utf8.h"

#include <charconv>
#include <cmath>

namespace {

constexpr int IndentWidth = 4;

} // namespace

void JsonWriter::Key(std::string_view key) {
    BeforeValue();
    Quoted(key);
    text += isIndented ? ": " : ":";
    isAfterKey = true;
}

void JsonWriter::Integer(std::int64_t number) {
    char digits[24];
    Scalar({digits, std::to_chars(digits, std::end(digits), number).ptr});
}

void JsonWriter::Integer(std::uint64_t number) {
    char digits[24];
    Scalar({digits, std::to_chars(digits, std::end(digits), number).ptr});
}

// A float keeps its own type down to to_chars: 0.1f gives 0.1, but widened to double it would give
// 0.10000000149011612.
void JsonWriter::Number(float number) {
    ShortestNumber(number);
}

void JsonWriter::Number(double number) {
    ShortestNumber(number);
}

void JsonWriter::Text(std::string_view value) {
    BeforeValue();
    Quoted(value);
}

std::string JsonWriter::Take() {
    ReplaceInvalidUtf8(text);
    return std::move(text);
}

void JsonWriter::Begin(char bracket) {
    BeforeValue();
    text += bracket;
    ++depth;
    isFirst = true;
}

void JsonWriter::End(char bracket) {
    // Lowered before the line break, so that the bracket is indented like the line that opened it.
    // An empty list stays [].
    --depth;
    if (!isFirst)
        NewLine();
    text += bracket;
    isFirst = false;
}

void JsonWriter::BeforeValue() {
    // Key has already written the comma and line break for this pair.
    if (isAfterKey) {
        isAfterKey = false;
        return;
    }
    if (!isFirst)
        text += ',';
    if (depth > 0)
        NewLine();
    isFirst = false;
}

void JsonWriter::NewLine() {
    if (isIndented)
        text.append(1, '\n').append(std::size_t(depth) * IndentWidth, ' ');
}

void JsonWriter::Scalar(std::string_view written) {
    BeforeValue();
    text += written;
}

void JsonWriter::Quoted(std::string_view value) {
    text += '"';
    for (const char c : value) {
        switch (c) {
        case '"': text += "\\\""; break;
        case '\\': text += "\\\\"; break;
        case '\b': text += "\\b"; break;
        case '\f': text += "\\f"; break;
        case '\n': text += "\\n"; break;
        case '\r': text += "\\r"; break;
        case '\t': text += "\\t"; break;
        default:
            if (static_cast<unsigned char>(c) < 0x20) {
                text += "\\u00";
                text += c < 0x10 ? '0' : '1';
                text += "0123456789abcdef"[c & 0xF];
            } else {
                text += c;
            }
        }
    }
    text += '"';
}

template <class T>
void JsonWriter::ShortestNumber(T number) {
    if (!std::isfinite(number))
        throw ArgumentException("JSON has no text for the number " + std::to_string(number));
    char digits[32];
    const std::string_view written(digits, std::to_chars(digits, std::end(digits), number).ptr);
    Scalar(written);
    // to_chars turns 5.0 into 5, which gets its fraction here; 1e+30 stays as it is.
    if (written.find_first_of(".e") == std::string_view::npos)
        text += ".0"; // so that it reads as a fraction again
}
