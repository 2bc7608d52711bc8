#pragma once

#include <string>

struct LoginConstants {
    static constexpr const char* LastIdKey = "LAST_ID";
    static constexpr const char* LastValidationDataKey = "LAST_VALIDATION_DATA";
};

// Texts that open accounts, kept encrypted between runs. The key lies in a file of its own; only the player's own user of
// the machine can read both. For the main thread.
class CredentialStore {
public:
    static bool HasKey(const std::string& key);
    // Empty when there is none, or it can't be decrypted.
    static std::string GetStringForKey(const std::string& key);
    static void StoreStringForKey(const std::string& key, const std::string& value);
    static void ClearKey(const std::string& key);
};
