#pragma once

#include "content/addresses/Url.h"
#include "core/containers/LimitedSizeDictionary.h"
#include "core/logger/NLog.h"
#include "engine/singletons/GenericSingleton.h"
#include "platform/base/Callback.h"
#include "platform/base/Ref.h"
#include "platform/render/Texture.h"

#include <map>
#include <set>

// Pictures of the network, one texture for each address however many show it. What nobody shows any more is kept for a
// while, so that a screen that opens again has its pictures at once.
class TextureProvider final : public Kavrin::Util::Singleton::GenericSingleton<TextureProvider> {
public:
    // Gets none when the picture can't be had.
    using Listener = Callback<void(const Ref<Texture>& texture)>;

    static constexpr float MaxUnusedTextures = 4194304; // 8 for each pixel

    TextureProvider();

    // True when the listener was called with the picture, or there was nothing to do. False when it waits for a download,
    // which may have called it already.
    bool Acquire(const Ptr<Url>& url, const Listener& listener);
    // With the same listener. Once for each Acquire.
    void Release(const Ptr<Url>& url, const Listener& listener);

    void ClearListOfUnusedTextures() { currentlyUnusedTextures.Clear(); }
    void ClearTextureDictionary();
    void ClearAll();

private:
    struct TextureInfo {
        Ref<::Texture> Texture;
        int ReferenceCount = 0;
        bool IsDownloading = false;
        std::vector<Listener> Listeners;
    };

    void Download(const Ptr<Url>& url);
    void Finish(const std::string& url, const Ref<Texture>& texture);
    void KeepUnused(const std::string& url, const Ref<Texture>& texture);
    void ApplicationQuitHandler();

    std::map<std::string, TextureInfo> textureDictionary;
    Kavrin::Util::BaseLib::LimitedSizeDictionary<std::string, Ref<Texture>> currentlyUnusedTextures;
};

// Keeps pictures from being forgotten while somebody may show them again: the rows of a list, for instance.
class TextureProviderLock {
public:
    static constexpr std::size_t MaxHeldTextures = 150; // further ones aren't held

    TextureProviderLock() = default;
    TextureProviderLock(const TextureProviderLock&) = delete;
    ~TextureProviderLock() { Clear(); }

    void HoldOnTexture(const std::string& url);
    void Clear();

private:
    std::set<std::string> heldTextures;
};
