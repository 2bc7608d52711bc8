/*
 * Builds the inside of a JSON string from UTF-16 units, with short escapes for some characters and
 * IntToHex for the rest.
 */
#include "core/text/JsonUtil.h"

#include "platform/base/Text.h"

namespace Kavrin::Util::BaseLib {

std::string JsonUtil::EscapeJsonString(std::string_view value) {
    std::string result;
    for (const char16_t character : ToUtf16(value)) {
        switch (character) {
        case u'\b': result += "\\b"; break;
        case u'\t': result += "\\t"; break;
        case u'\n': result += "\\n"; break;
        case u'\f': result += "\\f"; break;
        case u'\r': result += "\\r"; break;
        case u'"': result += "\\\""; break;
        case u'\\': result += "\\\\"; break;
        default:
            if (character >= 0x20 && character < 0x7F) {
                result += char(character);
            } else {
                std::array<char, 4> hex;
                IntToHex(character, hex);
                result.append("\\u").append(hex.data(), hex.size());
            }
        }
    }
    return result;
}

void JsonUtil::IntToHex(int n, std::array<char, 4>& hex) {
    // The shift runs 12, 8, 4, 0, so the highest digit comes first and 0xE9 gives 00E9.
    for (int i = 0; i < 4; ++i)
        hex[std::size_t(i)] = "0123456789ABCDEF"[unsigned(n) >> (12 - 4 * i) & 15];
}

} // namespace Kavrin::Util::BaseLib
