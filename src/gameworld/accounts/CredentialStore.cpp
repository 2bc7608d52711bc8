#include "gameworld/accounts/CredentialStore.h"

#include "platform/device/Secrets.h"

bool CredentialStore::HasKey(const std::string& key) {
    return Secrets::Get(key).has_value();
}

std::string CredentialStore::GetStringForKey(const std::string& key) {
    return Secrets::Get(key).value_or("");
}

void CredentialStore::StoreStringForKey(const std::string& key, const std::string& value) {
    Secrets::Set(key, value);
}

void CredentialStore::ClearKey(const std::string& key) {
    Secrets::Remove(key);
}
