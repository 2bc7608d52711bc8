#pragma once

#include <string>
#include <string_view>

// "08 01"
inline std::string ToHex(std::string_view bytes) {
    constexpr char Digits[] = "0123456789ABCDEF";
    std::string text;
    for (const char byte : bytes) {
        if (!text.empty())
            text += ' ';
        text += Digits[byte >> 4 & 15];
        text += Digits[byte & 15];
    }
    return text;
}

// Blanks are skipped.
inline std::string FromHex(std::string_view text) {
    std::string bytes;
    int half = -1;
    for (const char character : text) {
        if (character == ' ')
            continue;
        const int digit = character <= '9' ? character - '0' : (character | 0x20) - 'a' + 10;
        if (half < 0) {
            half = digit;
        } else {
            bytes += char(half << 4 | digit);
            half = -1;
        }
    }
    return bytes;
}
