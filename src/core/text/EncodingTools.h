#pragma once

#include "platform/base/Encoding.h"
#include "platform/base/Utf8.h"

namespace Kavrin::Util::BaseLib::EncodingTools {

inline std::string StringToBase64(std::string_view stringToEncode) { return ToBase64(stringToEncode); }

// Throws FormatException for what is no Base64.
inline std::string Base64ToString(std::string_view base64String) {
    std::string text = FromBase64(base64String);
    ReplaceInvalidUtf8(text);
    return text;
}

} // namespace Kavrin::Util::BaseLib::EncodingTools
