#pragma once

#include "engine/singletons/GenericSingleton.h"
#include "platform/assets/AssetStore.h"

class AssetSource;

namespace Kavrin::Util::EngineLib {

// The one way by which the game loads an asset by its logical path, wherever it comes from. This one knows the asset
// store only; start-up registers the one that also knows the build's listings and the bundles.
class NResources : public Singleton::GenericSingleton<NResources> {
public:
    virtual ~NResources() = default;

    // None when it is missing. A component is taken from the root of the template at the path.
    template <class T>
    static Ref<T> Load(std::string_view assetPath) {
        return TakeAsset<T>([&](const Type& type, const AssetStore::Accept& accept) {
            Instance().LoadImpl(assetPath, type, accept);
        });
    }
    template <class T>
    static Ref<T> Load(const AssetSource& source) {
        return TakeAsset<T>([&](const Type& type, const AssetStore::Accept& accept) {
            Instance().LoadImpl(source, type, accept);
        });
    }
    static bool IsValid(std::string_view path) { return Instance().IsValidImpl(path); }

    // The text asset with the paths of "Resources", "StreamingAssets" or "AssetBundles".
    static std::string GetListingFileName(const std::string& id) { return "All" + id + "Files"; }

    // Whatever the upper and lower case.
    virtual bool ResourcesContainFile(std::string_view filePath) { return AssetStore::Get().Contains(filePath); }
    virtual bool StreamingAssetsContainFile([[maybe_unused]] std::string_view filePath) { return false; }

protected:
    // Show what is there until something is accepted.
    virtual void LoadImpl(std::string_view assetPath, const Type& type, const AssetStore::Accept& accept) {
        AssetStore::Get().Visit(assetPath, type, accept);
    }
    virtual void LoadImpl(const AssetSource&, const Type&, const AssetStore::Accept&) {
        throw NotImplementedException("Only the game's own resources know sources");
    }
    virtual bool IsValidImpl(std::string_view path) { return ResourcesContainFile(path); }
};

} // namespace Kavrin::Util::EngineLib
