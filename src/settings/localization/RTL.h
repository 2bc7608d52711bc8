#pragma once

#include <cstdint>
#include <string>
#include <string_view>

struct TextStyle;

namespace RTLService {

// Makes Arabic and Hebrew texts ready for labels, which draw one character after the other from left to right.
class RTL {
public:
    // Which digits the text gets.
    enum class NumberFormat : std::uint8_t {
        Arabic,
        Farsi,
        English,
        Context // as they are written
    };

    // In a context from left to right the runs of words follow each other like that.
    static std::string Convert(std::string_view text, NumberFormat numberFormat, bool isLTRContext);
    // Also begins a new line, between two words, where one is wider than the width, in pixels.
    static std::string ConvertWordWrap(std::string_view text, int lineWidth, const TextStyle& style);
};

} // namespace RTLService
