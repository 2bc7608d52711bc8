#pragma once

#include "core/containers/BetterList.h"
#include "platform/base/Ref.h"
#include "platform/math/Rect.h"
#include "ui/render/atlas/BaseAtlas.h"

#include <set>

class Material;
class Texture;

// What sprites are drawn from: one picture, and the list of those in it. One of type Reference leaves everything to the
// atlas that replaces it.
class UIAtlas : public BaseAtlas {
public:
    enum class AtlasType { Normal = 0, Reference = 1 };
    enum class AtlasTextureSource { Serialized = 0, BytesFile = 1, TextureProvider = 2 };
    enum class Coordinates { Pixels = 0, TexCoords = 1 };

    // How old atlases list their pictures.
    struct Sprite {
        std::string name = "Sprite";
        Rect outer{0, 0, 1, 1};
        Rect inner{0, 0, 1, 1}; // within the borders
        bool rotated = false;
        float paddingLeft = 0;
        float paddingRight = 0;
        float paddingTop = 0;
        float paddingBottom = 0;

        bool HasPadding() const { return paddingLeft != 0 || paddingRight != 0 || paddingTop != 0 || paddingBottom != 0; }

        REFLECT(Sprite, name, outer, inner, rotated, paddingLeft, paddingRight, paddingTop, paddingBottom);
    };

    // Of the atlas at the end of the chain of replacements.
    Ref<Material> SpriteMaterial();
    void SetSpriteMaterial(const Ref<Material>& value);
    Ref<Texture> GetTexture();
    bool PremultipliedAlpha();
    float PixelSize() { return End().mPixelSize; }
    void SetPixelSize(float value); // 0.25 to 4

    // Throws when an atlas that refers to another one has none.
    Ref<UIAtlas> Replacement();
    void SetReplacement(Ref<UIAtlas> value);
    AtlasType GetType() const { return type; }
    void SetType(AtlasType value) { type = value; }
    const Ref<UIAtlas>& MainAtlas() const { return mainAtlas; }
    void SetMainAtlas(const Ref<UIAtlas>& value) { mainAtlas = value; }

    const Sprites& SpriteList() override;
    void SetSpriteList(Sprites value) override;
    int AtlasResolutionHeight() override;
    void SetAtlasResolutionHeight(int value) override;
    float AtlasResolutionScale() override;
    bool References(const BaseAtlas* atlas) override;
    // None for an empty name.
    Ptr<UISpriteData> GetSprite(std::string_view name) override;
    void RemoveSprite(const Ptr<UISpriteData>& sprite) override;
    void ClearAllSpriteData() override;
    void RemoveAllSpriteData(const std::function<bool(const UISpriteData&)>& match) override;
    void RenameSprite(std::string_view oldName, const std::string& newName) override;
    bool AddSprite(const Ptr<UISpriteData>& sprite) override;

    std::set<std::string> AllAtlasSpriteNames();
    float GetSpriteAspectRatio(std::string_view name); // 0 without a sprite
    // The names in their order; with words the one sprite of that name, else those that contain all of the words.
    Kavrin::Util::BaseLib::BetterList<std::string> GetListOfSprites(std::string_view match = {});
    void SortAlphabetically();

    // Every sprite that is drawn from the atlas or a relative of it is drawn anew.
    void MarkAsDirty();
    // One refers to the other.
    static bool CheckIfRelated(const Ref<UIAtlas>& a, const Ref<UIAtlas>& b);

    // Takes over the old list, when that is all there is.
    bool Upgrade();

    // The texture gives its memory back, and is there again when it is drawn.
    void UnloadFromMemory();
    void LoadToMemory();
    void ConvertToEmptyReferenceAtlas();
    void TextureAcquired(const Ref<Texture>& texture);

    void WriteToJson(JsonWriter& writer);
    // A faulty document throws FormatException and changes nothing.
    void ReadFromJson(const Json& value);

private:
    bool IsForwarding() { return type == AtlasType::Reference && Replacement(); }
    UIAtlas& End();

    std::vector<Sprite> sprites;
    Coordinates mCoordinates = Coordinates::Pixels; // of the old list
    Ref<Material> material;
    Ref<UIAtlas> mReplacement;
    Ref<UIAtlas> mainAtlas;
    AtlasType type = AtlasType::Normal;
    AtlasTextureSource textureSource = AtlasTextureSource::Serialized;
    std::optional<bool> mPMA; // unknown until somebody asks

    REFLECT_NESTED_ENUM(AtlasType, Normal, Reference);
    REFLECT_NESTED_ENUM(AtlasTextureSource, Serialized, BytesFile, TextureProvider);
    REFLECT_NESTED_ENUM(Coordinates, Pixels, TexCoords);
    REFLECTED(UIAtlas);
};
