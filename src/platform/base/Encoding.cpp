/*
 * Turns bytes into Base64, hexadecimal MD5 or percent-encoded text, and Base64 back into bytes.
 * OpenSSL does the Base64 and digest work; the functions share no state.
 */
#include "platform/base/Encoding.h"

#include "platform/base/Exception.h"

#include <openssl/evp.h>

namespace {

const unsigned char* BytesOf(std::string_view text) {
    return reinterpret_cast<const unsigned char*>(text.data());
}

} // namespace

std::string ToBase64(std::string_view bytes) {
    // Each started group of 3 bytes takes 4 letters, so 1 byte needs 4 and the closing zero.
    // EVP_EncodeBlock returns the length without that zero.
    std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0'); // the library ends it with a zero
    text.resize(std::size_t(EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()), BytesOf(bytes), int(bytes.size()))));
    return text;
}

std::string FromBase64(std::string_view text) {
    std::string plain(text);
    std::erase_if(plain, [](char c) { return c == ' ' || c == '\t' || c == '\r' || c == '\n'; });
    // Counts from the first "=" to the end, so an "=" in the middle makes the tail too long or
    // leaves other letters in it, and the text is refused.
    const std::size_t padding = plain.size() - std::min(plain.find('='), plain.size());
    const bool paddingIsRight = padding <= 2 && plain.find_first_not_of('=', plain.size() - padding) == std::string::npos;

    std::string bytes(plain.size() / 4 * 3, '\0');
    if (plain.size() % 4 != 0 || !paddingIsRight ||
        EVP_DecodeBlock(reinterpret_cast<unsigned char*>(bytes.data()), BytesOf(plain), int(plain.size())) < 0)
        throw FormatException("The input is not a valid Base-64 string.");
    // EVP_DecodeBlock writes 3 bytes for every 4 letters, padding included: "TQ==" gives 3, of
    // which 1 is real.
    bytes.resize(bytes.size() - padding);
    return bytes;
}

std::string Md5Of(std::string_view bytes) {
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned length = 0;
    if (!EVP_Digest(bytes.data(), bytes.size(), digest, &length, EVP_md5(), nullptr))
        throw NotSupportedException("This machine computes no MD5.");
    std::string text;
    for (unsigned i = 0; i < length; ++i) {
        text += "0123456789abcdef"[digest[i] >> 4];
        text += "0123456789abcdef"[digest[i] & 15];
    }
    return text;
}

std::string EncodeUrl(std::string_view text) {
    constexpr std::string_view Kept = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-._~";
    constexpr char Digits[] = "0123456789ABCDEF";
    std::string result;
    for (const char letter : text) {
        // A plain char may be negative, and shifting it would give an index outside Digits.
        const auto byte = static_cast<unsigned char>(letter);
        if (Kept.find(letter) != Kept.npos)
            result += letter;
        else
            result += {'%', Digits[byte >> 4], Digits[byte & 15]};
    }
    return result;
}
