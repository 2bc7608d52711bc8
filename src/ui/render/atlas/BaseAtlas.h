#pragma once

#include "platform/assets/DataAsset.h"
#include "platform/base/Ptr.h"
#include "ui/render/atlas/UISpriteData.h"

#include <functional>
#include <optional>
#include <string_view>
#include <unordered_map>
#include <vector>

// Sprites by their names.
class BaseAtlas : public DataAsset {
public:
    using Sprites = std::vector<Ptr<UISpriteData>>;

    virtual const Sprites& SpriteList() { return mSprites; }
    virtual void SetSpriteList(Sprites value);

    // Of the screen that the pictures were made for.
    virtual int AtlasResolutionHeight() { return atlasResolutionHeight; }
    virtual void SetAtlasResolutionHeight(int value) { atlasResolutionHeight = value; }
    // Pixels of this screen for one of that.
    virtual float AtlasResolutionScale();

    virtual bool References(const BaseAtlas* atlas) { return atlas == this; }

    // The default sprite when there is none of that name, or none when that is missing, too. Throws when two sprites have
    // the same name.
    virtual Ptr<UISpriteData> GetSprite(std::string_view name);
    Ptr<UISpriteData> GetReplacementSprite() { return Find(defaultSpriteName); }

    virtual void RemoveSprite(const Ptr<UISpriteData>& sprite);
    virtual void ClearAllSpriteData();
    virtual void RemoveAllSpriteData(const std::function<bool(const UISpriteData&)>& match);
    // Throws when the new name is taken.
    virtual void RenameSprite(std::string_view oldName, const std::string& newName);
    // False when its name is taken.
    virtual bool AddSprite(const Ptr<UISpriteData>& sprite);

    // Those whose name contains the text, whatever its case.
    Sprites GetListOfSprites(std::string_view text = {}) const;

protected:
    Ptr<UISpriteData> Find(std::string_view name);

    Sprites mSprites;
    float mPixelSize = 1; // of one pixel of the atlas, in units of the interface
    std::string defaultSpriteName = "default";
    int atlasResolutionHeight = 800;

private:
    struct Hash : std::hash<std::string_view> {
        using is_transparent = void;
    };
    using Index = std::unordered_map<std::string, Ptr<UISpriteData>, Hash, std::equal_to<>>;
    Index& SpriteDictionary();

    std::optional<Index> spriteDictionary; // none until a sprite is looked up

    REFLECTED(BaseAtlas);
};
