#pragma once

#include <string>

namespace Kavrin::Util::EngineLib {

// Texts that the device keeps between runs. They share their keys with the text variables of PreferenceVariables.
class Storage {
public:
    class StorageApi {
    public:
        virtual ~StorageApi() = default;

        virtual bool HasKey(const std::string& key) = 0;
        virtual void ClearKey(const std::string& key) = 0;
        // Empty when there is none.
        virtual std::string GetStringForKey(const std::string& key) = 0;
        virtual void StoreStringForKey(const std::string& key, const std::string& value) = 0;
    };

    static StorageApi& Instance();
};

} // namespace Kavrin::Util::EngineLib
