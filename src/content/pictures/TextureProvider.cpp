#include "content/pictures/TextureProvider.h"

#include "engine/frame/NEngineEvents.h"
#include "platform/scene/Destruction.h"
#include "settings/gui/GuiSettings.h"

using Kavrin::Util::EngineLib::NEngineEvents;

static const NLogger logger("TextureProvider");

TextureProvider::TextureProvider()
    : currentlyUnusedTextures(
          MaxUnusedTextures,
          [](const Ref<Texture>& texture) {
              return texture ? float(texture->Width()) * float(texture->Height()) * 8 : 0;
          },
          [](const Ref<Texture>& texture) { Destroy(texture); }) {
    NEngineEvents::ApplicationQuit().Subscribe(Bind<&TextureProvider::ApplicationQuitHandler>(this));
}

bool TextureProvider::Acquire(const Ptr<Url>& url, const Listener& listener) {
    if (!listener || UrlExtensions::IsNullOrWhiteSpace(url))
        return true;
    const bool isNew = !textureDictionary.contains(url->URL());
    TextureInfo& info = textureDictionary[url->URL()];
    ++info.ReferenceCount;
    if (isNew)
        info.Texture = currentlyUnusedTextures.Remove(url->URL());
    if (const Ref<Texture> texture = info.Texture) {
        listener(texture);
        return true;
    }
    info.Listeners.push_back(listener);
    if (!info.IsDownloading)
        Download(url);
    return false;
}

void TextureProvider::Download(const Ptr<Url>& url) {
    textureDictionary[url->URL()].IsDownloading = true;
    GuiSettings::Instance().DownloadAndGetTexture(
        url, Bind(this, [this, address = url->URL()](const Ref<Texture>& texture) { Finish(address, texture); }));
}

void TextureProvider::Finish(const std::string& url, const Ref<Texture>& texture) {
    const auto found = textureDictionary.find(url);
    if (found == textureDictionary.end()) {
        KeepUnused(url, texture);
        return;
    }
    TextureInfo& info = found->second;
    info.IsDownloading = false;
    if (info.ReferenceCount == 0) {
        textureDictionary.erase(found);
        KeepUnused(url, texture);
        return;
    }
    info.Texture = texture;
    // They may acquire and release this very picture.
    for (const Listener& listener : std::exchange(info.Listeners, {})) {
        try {
            listener(texture);
        } catch (...) {
            logger.CurrentFatalError("Who waited for the picture " + url + " failed");
        }
    }
}

void TextureProvider::KeepUnused(const std::string& url, const Ref<Texture>& texture) {
    if (texture && !currentlyUnusedTextures.Put(url, texture))
        Destroy(texture);
}

void TextureProvider::Release(const Ptr<Url>& url, const Listener& listener) {
    if (!listener || UrlExtensions::IsNullOrWhiteSpace(url))
        return;
    const auto found = textureDictionary.find(url->URL());
    if (found == textureDictionary.end())
        return;
    TextureInfo& info = found->second;
    --info.ReferenceCount;
    const auto waiting = std::find(info.Listeners.begin(), info.Listeners.end(), listener);
    if (waiting != info.Listeners.end())
        info.Listeners.erase(waiting);
    if (info.ReferenceCount > 0)
        return;
    const TextureInfo last = std::move(info);
    textureDictionary.erase(found);
    if (last.Texture)
        KeepUnused(url->URL(), last.Texture);
    else if (last.IsDownloading)
        GuiSettings::Instance().StopDownload(url);
}

void TextureProvider::ClearTextureDictionary() {
    for (const auto& [url, info] : std::exchange(textureDictionary, {}))
        Destroy(info.Texture);
}

void TextureProvider::ClearAll() {
    ClearTextureDictionary();
    ClearListOfUnusedTextures();
}

void TextureProvider::ApplicationQuitHandler() {
    NEngineEvents::ApplicationQuit().Unsubscribe(Bind<&TextureProvider::ApplicationQuitHandler>(this));
    ClearAll();
}

static constexpr auto KeepOnly = [](const Ref<Texture>&) {};

void TextureProviderLock::HoldOnTexture(const std::string& url) {
    if (heldTextures.size() < MaxHeldTextures && heldTextures.insert(url).second)
        TextureProvider::Instance().Acquire(Url::Create(url), KeepOnly);
}

void TextureProviderLock::Clear() {
    for (const std::string& url : std::exchange(heldTextures, {}))
        TextureProvider::Instance().Release(Url::Create(url), KeepOnly);
}
