/*
 * Keeps a list of sprites and an index from name to sprite over the same objects. The index is
 * built at the first lookup; from then on adding, removing and renaming keep it in step, while
 * replacing or clearing the list throws it away. Names must be unique, as the index holds one
 * sprite for each.
 */
#include "ui/render/atlas/BaseAtlas.h"

#include "core/text/StringExtensions.h"
#include "platform/render/Screen.h"

using namespace Kavrin::Util::BaseLib;

DESCRIBE(BaseAtlas) {
    type.Base<DataAsset>()
        PRIVATE_FIELDS(BaseAtlas, mSprites, mPixelSize, defaultSpriteName, atlasResolutionHeight);
}

void BaseAtlas::SetSpriteList(Sprites value) {
    spriteDictionary.reset();
    mSprites = std::move(value);
}

float BaseAtlas::AtlasResolutionScale() {
    // A screen 1600 high with the default of 800 gives 2.
    return float(Screen::Height()) / float(atlasResolutionHeight);
}

BaseAtlas::Index& BaseAtlas::SpriteDictionary() {
    if (spriteDictionary)
        return *spriteDictionary;
    // Built aside and stored only when complete, so a duplicate name that throws leaves no
    // half-filled index behind.
    Index index;
    index.reserve(mSprites.size());
    for (const Ptr<UISpriteData>& sprite : mSprites)
        if (!index.emplace(sprite->name, sprite).second)
            throw ArgumentException("The atlas " + Name() + " has two sprites named " + sprite->name);
    return spriteDictionary.emplace(std::move(index));
}

Ptr<UISpriteData> BaseAtlas::Find(std::string_view name) {
    const Index& index = SpriteDictionary();
    const auto found = index.find(name);
    return found == index.end() ? nullptr : found->second;
}

Ptr<UISpriteData> BaseAtlas::GetSprite(std::string_view name) {
    Ptr<UISpriteData> sprite = IsWhiteSpace(name) ? nullptr : Find(name);
    return sprite ? sprite : GetReplacementSprite();
}

void BaseAtlas::RemoveSprite(const Ptr<UISpriteData>& sprite) {
    if (!sprite)
        return;
    SpriteDictionary().erase(sprite->name);
    std::erase(mSprites, sprite);
}

void BaseAtlas::ClearAllSpriteData() {
    spriteDictionary.reset();
    mSprites.clear();
}

void BaseAtlas::RemoveAllSpriteData(const std::function<bool(const UISpriteData&)>& match) {
    if (!match)
        return;
    Index& index = SpriteDictionary();
    std::erase_if(mSprites, [&](const Ptr<UISpriteData>& sprite) {
        const bool goes = match(*sprite);
        // Taken out of the index here, while the sprite and its name are still at hand.
        if (goes)
            index.erase(sprite->name);
        return goes;
    });
}

void BaseAtlas::RenameSprite(std::string_view oldName, const std::string& newName) {
    Index& index = SpriteDictionary();
    const auto found = index.find(oldName);
    if (found == index.end() || oldName == newName)
        return;
    if (index.contains(newName))
        throw ArgumentException("The atlas " + Name() + " already has a sprite named " + newName);
    const Ptr<UISpriteData> sprite = found->second;
    index.erase(found);
    // oldName may be a view of this very string, as when DynamicAtlas::DrawNewTextures calls, so
    // it must not be read from here on.
    sprite->name = newName;
    index.emplace(newName, sprite);
}

bool BaseAtlas::AddSprite(const Ptr<UISpriteData>& sprite) {
    // A taken name makes the insertion fail and keeps its sprite, so the list isn't touched
    // either.
    if (!sprite || !SpriteDictionary().emplace(sprite->name, sprite).second)
        return false;
    mSprites.push_back(sprite);
    return true;
}

BaseAtlas::Sprites BaseAtlas::GetListOfSprites(std::string_view text) const {
    Sprites found;
    for (const Ptr<UISpriteData>& sprite : mSprites)
        if (sprite && !sprite->name.empty() &&
            StringExtensions::Contains(sprite->name, text, StringComparison::OrdinalIgnoreCase))
            found.push_back(sprite);
    return found;
}
