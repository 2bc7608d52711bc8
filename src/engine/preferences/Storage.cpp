/*
 * Passes each call on to the text variable of the same key, so a blank key, or one already in use
 * with another type, throws here too.
 */
#include "engine/preferences/Storage.h"

#include "engine/preferences/PreferenceVariables.h"

namespace Kavrin::Util::EngineLib {

namespace {

class DefaultStorage final : public Storage::StorageApi {
public:
    // Asked for without isUserSpecific, so a key first used here is shared by all users.
    bool HasKey(const std::string& key) override { return PreferenceVariables::GetString(key).HasValue(); }
    void ClearKey(const std::string& key) override { PreferenceVariables::GetString(key).DeleteKey(); }
    std::string GetStringForKey(const std::string& key) override { return PreferenceVariables::GetString(key).Value(); }
    void StoreStringForKey(const std::string& key, const std::string& value) override {
        PreferenceVariables::GetString(key).SetValue(value);
    }
};

} // namespace

Storage::StorageApi& Storage::Instance() {
    static DefaultStorage storage;
    return storage;
}

} // namespace Kavrin::Util::EngineLib
