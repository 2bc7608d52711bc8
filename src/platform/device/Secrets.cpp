/*
 * Encrypts texts by name and keeps them as Base64 in a JSON file, with the key in a second file
 * that is made when first needed. Nothing stays in memory: each call reads the files anew, and Set
 * and Remove write the whole map back. No lock guards that reading and writing, so two calls at
 * once could lose a change.
 */
#include "platform/device/Secrets.h"

#include "platform/base/Encoding.h"
#include "platform/base/Exception.h"
#include "platform/base/Json.h"
#include "platform/base/Log.h"
#include "platform/device/Folders.h"
#include "platform/device/PrivateFile.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

#include <fstream>
#include <map>
#include <memory>

namespace {

constexpr std::size_t KeyLength = 32;
// The length that OpenSSL uses for GCM unless told otherwise, which is why Cipher sets none.
constexpr std::size_t NonceLength = 12;
constexpr std::size_t TagLength = 16;

using Values = std::map<std::string, std::string>; // encrypted, as Base64

std::filesystem::path KeyPath() {
    return Folders::Get().gameData / "secrets.key";
}
std::filesystem::path ValuesPath() {
    return Folders::Get().gameData / "secrets.json";
}

std::string ReadFile(const std::filesystem::path& path) {
    std::ifstream file(path, std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
}

unsigned char* Bytes(std::string& text) {
    return reinterpret_cast<unsigned char*>(text.data());
}
const unsigned char* Bytes(const std::string& text) {
    return reinterpret_cast<const unsigned char*>(text.data());
}

std::string RandomBytes(std::size_t length) {
    std::string bytes(length, '\0');
    if (RAND_bytes(Bytes(bytes), int(length)) != 1)
        throw InvalidOperationException("The device gives no random numbers");
    return bytes;
}

std::string GetKey() {
    std::string key = ReadFile(KeyPath());
    // A missing file reads as empty and so gets a new key, as does one of the wrong length. Values
    // encrypted with an earlier key can't be read with the new one, and Get returns none for them.
    if (key.size() != KeyLength) {
        key = RandomBytes(KeyLength);
        WritePrivateFile(KeyPath(), key);
    }
    return key;
}

Values ReadValues() {
    const std::string text = ReadFile(ValuesPath());
    if (text.empty())
        return {};
    try {
        return ReadJson<Values>(text);
    } catch (const FormatException& exception) {
        EngineLog::Error(ValuesPath().string() + " isn't used. " + exception.Message());
        return {};
    }
}

void WriteValues(const Values& values) {
    WritePrivateFile(ValuesPath(), WriteRecordJson(values));
}

// AES-256 in Galois counter mode, which notices changes; the name belongs to the value.
struct Cipher {
    std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context{EVP_CIPHER_CTX_new(), &EVP_CIPHER_CTX_free};

    Cipher(bool encrypts, const std::string& key, const std::string& nonce, const std::string& name) {
        int length = 0;
        Require(EVP_CipherInit_ex(context.get(), EVP_aes_256_gcm(), nullptr, Bytes(key), Bytes(nonce), encrypts));
        // Without an output buffer the library takes the name only into the tag. A value moved to
        // another name in the file therefore fails in Finish.
        Require(EVP_CipherUpdate(context.get(), nullptr, &length, Bytes(name), int(name.size())));
    }
    std::string Run(const std::string& text) {
        std::string result(text.size(), '\0');
        int length = 0;
        Require(EVP_CipherUpdate(context.get(), Bytes(result), &length, Bytes(text), int(text.size())));
        return result;
    }
    bool Finish() {
        // GCM has no padding and leaves nothing to write here, but the call wants a buffer.
        unsigned char none[TagLength];
        int length = 0;
        return EVP_CipherFinal_ex(context.get(), none, &length) == 1;
    }
    static void Require(int success) {
        if (success != 1)
            throw InvalidOperationException("The encryption library refuses its work");
    }
};

} // namespace

std::optional<std::string> Secrets::Get(const std::string& name) {
    const Values values = ReadValues();
    const auto found = values.find(name);
    if (found == values.end())
        return std::nullopt;
    try {
        const std::string stored = FromBase64(found->second);
        if (stored.size() < NonceLength + TagLength)
            throw FormatException("It is too short");
        // Stored are the nonce, the tag, then the encrypted text, which is as long as the plain
        // one: a secret of 5 bytes takes 12 + 16 + 5 = 33 bytes, 44 characters in Base64.
        std::string tag = stored.substr(NonceLength, TagLength);
        Cipher cipher(false, GetKey(), stored.substr(0, NonceLength), name);
        const std::string text = cipher.Run(stored.substr(NonceLength + TagLength));
        // The tag has to be set before Finish, which compares it. Until then the text is unproven,
        // so it is returned only when Finish agrees.
        Cipher::Require(EVP_CIPHER_CTX_ctrl(cipher.context.get(), EVP_CTRL_GCM_SET_TAG, TagLength, tag.data()));
        if (cipher.Finish())
            return text;
    } catch (const FormatException&) {
    }
    EngineLog::Error("A kept secret can't be decrypted: " + name);
    return std::nullopt;
}

void Secrets::Set(const std::string& name, const std::string& value) {
    // New for each call, even for the same name: GCM loses its protection when a nonce is used
    // twice with one key.
    const std::string nonce = RandomBytes(NonceLength);
    Cipher cipher(true, GetKey(), nonce, name);
    const std::string encrypted = cipher.Run(value);
    Cipher::Require(cipher.Finish());
    std::string tag(TagLength, '\0');
    // The tag exists only after Finish.
    Cipher::Require(EVP_CIPHER_CTX_ctrl(cipher.context.get(), EVP_CTRL_GCM_GET_TAG, TagLength, tag.data()));
    Values values = ReadValues();
    values[name] = ToBase64(nonce + tag + encrypted);
    WriteValues(values);
}

void Secrets::Remove(const std::string& name) {
    Values values = ReadValues();
    if (values.erase(name) > 0)
        WriteValues(values);
}
