#pragma once

#include "core/events/EventDispatcher.h"
#include "core/logger/NLog.h"
#include "platform/math/Vector2.h"
#include "platform/render/RenderTexture.h"
#include "ui/render/atlas/UIAtlas.h"

class Material;
class SceneObject;

// A sprite that is drawn while the game runs.
class DynamicSpriteData final : public UISpriteData {
public:
    int ReferenceCount = 0; // how many show it
    bool SpriteLost = false; // its pixels are gone

    bool IsUsed() const { return ReferenceCount > 0; }
    void Acquire() { ReferenceCount = std::max(0, ReferenceCount) + 1; }
    void Release() { ReferenceCount = std::max(0, ReferenceCount - 1); }
    void Reset() {
        ReferenceCount = 0;
        SpriteLost = false;
    }
};

// Packs pictures that come while the game runs into one texture, so that their sprites are drawn together. Each is known
// by its texture's name and counted by those who show it; what nobody shows keeps its place until that is needed. The
// kinds of atlases decide where a picture goes.
class DynamicAtlas : public Kavrin::Util::EventManagement::EventDispatcher {
public:
    using Textures = std::vector<Ref<Texture>>;

    static constexpr const char* DynamicAtlasGOName = "DynamicAtlas";
    static constexpr float Padding = 1; // around every sprite, filled with its outermost pixels

    // The atlas has another texture now.
    inline static const EventType TextureChanged =
        Kavrin::Util::EventManagement::EventManager::CreateEventType("Dynamic atlas texture changed.");
    // All pictures are gone and must be acquired again.
    inline static const EventType TextureLost =
        Kavrin::Util::EventManagement::EventManager::CreateEventType("Dynamic atlas texture lost");

    DynamicAtlas(std::string atlasName, const Vector2& maxSize);
    ~DynamicAtlas() override;

    const std::string& AtlasName() const { return atlasName; }
    const Vector2& MaxSize() const { return maxSize; }
    void SetMaxSize(const Vector2& value) { maxSize = value; }
    // What sprites draw from. None until the first picture came.
    const Ref<UIAtlas>& GetUIAtlas() const { return uiAtlas; }
    Ref<RenderTexture> AtlasTexture() const;
    Vector2 TextureSize() const;
    bool IsEmpty() const { return !AtlasTexture(); }
    int UsedSpriteCount() const;
    bool ContainsTexture(std::string_view name) const { return bool(FindSprite(name)); }

    // False when the picture isn't there or was lost: then it must be acquired itself.
    bool AcquireByName(std::string_view name);
    // False when there is no room.
    bool Acquire(const Ref<Texture>& texture);
    bool Acquire(Textures& textures); // those that are in the atlas leave the list
    // Draws pictures that were lost, at their old places.
    void OverwriteOldTexture(const Ref<Texture>& texture) { OverwriteOldTextures({texture}); }
    void OverwriteOldTextures(const Textures& textures);
    void Release(std::string_view name);
    void Release(const std::vector<std::string>& names);
    // Nobody shows anything any more. The pictures stay.
    void Clear();
    void Destroy();

    static Ref<Material> AtlasingMaterial();
    static Ref<SceneObject> DynamicAtlasGO();
    static const Ref<SceneObject>& GetDynamicAtlasGO() { return dynamicAtlasGO; } // none until somebody needed it

protected:
    // Places of sprites with their padding, in pixels of the texture from the top.
    using Positions = std::function<Rect(int index, const Texture& texture)>;
    static Positions Listed(std::vector<Rect> cells);

    virtual bool AddTextures(const Textures& textures) = 0;

    UIAtlas& NeededUIAtlas();
    void SetAtlasTexture(const Ref<RenderTexture>& texture);
    Ref<RenderTexture> CreateRenderTexture(const Vector2& size) const;
    // Moves all sprites into another texture, which takes the place of the old one.
    void DrawOldAtlas(const Ref<RenderTexture>& newTexture, const Positions& positions);
    // The first goes to the given place. With fillUnusedPlaces those that would lie outside take places of unused ones.
    void DrawNewTextures(const Textures& textures, const Positions& positions, int indexOfFirstTexturePosition,
                         bool fillUnusedPlaces);
    // From the index on, which then points behind it.
    Ptr<DynamicSpriteData> FindFirstUnusedSprite(int& index) const;
    void DispatchTextureChanged();

    static const NLogger logger;

    int numberOfUnused = 0;

private:
    Ptr<DynamicSpriteData> FindSprite(std::string_view name) const;
    void Use(DynamicSpriteData& sprite);
    void UpdateHandler();

    const std::string atlasName;
    Vector2 maxSize;
    Ref<UIAtlas> uiAtlas;

    inline static Ref<SceneObject> dynamicAtlasGO;
};
