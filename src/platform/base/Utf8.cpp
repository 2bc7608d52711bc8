#include "platform/base/Utf8.h"

#include <cstdint>
#include <cstring>
#include <string_view>

namespace {

struct Sequence {
    std::size_t length; // at least 1
    bool isValid;
};

// The character at the start of the text, or as much of a broken one as could have begun a valid one.
Sequence FirstSequence(std::string_view text) {
    const auto byte = [&](std::size_t index) { return index < text.size() ? std::uint8_t(text[index]) : 0; };
    const std::uint8_t first = byte(0);
    if (first < 0x80)
        return {1, true};
    if (first < 0xC2 || first > 0xF4)
        return {1, false};
    const std::size_t length = first < 0xE0 ? 2 : first < 0xF0 ? 3 : 4;

    // The second byte also tells overlong forms, surrogates and what lies beyond the last character.
    const std::uint8_t lowest = first == 0xE0 ? 0xA0 : first == 0xF0 ? 0x90 : 0x80;
    const std::uint8_t highest = first == 0xED ? 0x9F : first == 0xF4 ? 0x8F : 0xBF;
    if (byte(1) < lowest || byte(1) > highest)
        return {1, false};
    for (std::size_t i = 2; i < length; ++i)
        if (byte(i) < 0x80 || byte(i) > 0xBF)
            return {i, false};
    return {length, true};
}

bool IsAscii(std::string_view text) {
    constexpr std::uint64_t HighBits = 0x8080808080808080;
    std::size_t at = 0;
    for (; at + 8 <= text.size(); at += 8) {
        std::uint64_t eight;
        std::memcpy(&eight, text.data() + at, 8);
        if (eight & HighBits)
            return false;
    }
    for (; at < text.size(); ++at)
        if (text[at] & 0x80)
            return false;
    return true;
}

} // namespace

void ReplaceInvalidUtf8(std::string& text) {
    if (IsAscii(text))
        return;
    std::string result;
    std::size_t copied = 0;
    for (std::size_t at = 0; at < text.size();) {
        const Sequence sequence = FirstSequence(std::string_view(text).substr(at));
        if (!sequence.isValid) {
            result.append(text, copied, at - copied).append("\uFFFD");
            copied = at + sequence.length;
        }
        at += sequence.length;
    }
    if (copied > 0)
        text = result.append(text, copied);
}
