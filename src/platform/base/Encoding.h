#pragma once

#include <string>
#include <string_view>

// The standard Base64 form, without line breaks.
std::string ToBase64(std::string_view bytes);
// Blanks don't count. Throws FormatException.
std::string FromBase64(std::string_view text);

// 32 hexadecimal digits in lower case.
std::string Md5Of(std::string_view bytes);

// For a part of a web address or of a form: everything but letters, digits, "-", ".", "_" and "~" becomes "%XX".
std::string EncodeUrl(std::string_view text);
