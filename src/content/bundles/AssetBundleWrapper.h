#pragma once

#include "content/bundles/AssetBundleConfiguration.h"
#include "content/bundles/SharedEvent.h"
#include "platform/assets/AssetBundle.h"

// One bundle of the configuration, loaded when something of it is needed.
class AssetBundleWrapper {
public:
    AssetBundleWrapper(std::string name, std::string path);

    // With the bundles that it depends on, though not with what those depend on. False when it isn't on the device.
    bool LoadBundle();
    // From memory, in place of what was loaded.
    bool LoadBundle(std::vector<std::uint8_t> data);
    // None while it isn't loaded.
    const Ref<AssetBundle>& Bundle() const { return bundle; }
    // What was loaded from it stays.
    void Unload();

    // These load the bundle first.
    bool Contains(std::string_view assetPath);
    template <class T>
    Ref<T> LoadAsset(std::string_view assetPath) {
        return TakeAsset<T>([&](const Type& type, const AssetStore::Accept& accept) { Visit(assetPath, type, accept); });
    }
    bool Visit(std::string_view assetPath, const Type& type, const AssetStore::Accept& accept);

    // A bundle is about to be loaded.
    inline static SharedEvent<const std::string&> OnTryLoadBundle;

private:
    bool LoadBundleWithoutDependencies();

    Ref<AssetBundle> bundle;
    const std::string name;
    const std::string path;
    std::vector<std::string> dependencies; // without those that the configuration ignores
};
