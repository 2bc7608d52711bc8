#pragma once

#include <cstdio>
#include <string>
#include <string_view>

// "08 01"
inline std::string ToHex(std::string_view bytes) {
    std::string text;
    for (const char byte : bytes) {
        char digits[4];
        std::snprintf(digits, sizeof digits, text.empty() ? "%02X" : " %02X", unsigned(static_cast<unsigned char>(byte)));
        text += digits;
    }
    return text;
}

inline std::string FromHex(const std::string& text) {
    std::string bytes;
    for (std::size_t at = 0; at < text.size(); at += 3)
        bytes += char(std::stoi(text.substr(at, 2), nullptr, 16));
    return bytes;
}
