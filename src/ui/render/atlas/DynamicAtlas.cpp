/*
 * Collects pictures in one render texture at run time and counts their uses. Acquire looks for a
 * picture by the name of its texture and adds a use, or passes the missing ones to AddTextures,
 * where a derived atlas packs them and draws through DrawOldAtlas and DrawNewTextures. Release
 * only lowers the count; the picture itself stays. numberOfUnused must follow each change between
 * used and unused, since UsedSpriteCount relies on it. When the texture is lost, the sprites keep
 * their places and are drawn again as they are acquired.
 */
#include "ui/render/atlas/DynamicAtlas.h"

#include "engine/frame/NEngineEvents.h"
#include "platform/base/Text.h"
#include "platform/render/Graphics.h"
#include "platform/render/Material.h"
#include "platform/render/Mesh.h"
#include "platform/scene/Destruction.h"
#include "platform/scene/SceneObject.h"
#include "ui/render/core/UIShaders.h"

using Kavrin::Util::EngineLib::NEngineEvents;
using EventArgs = Kavrin::Util::EventManagement::EventManager::EventArgs;

const NLogger DynamicAtlas::logger("DynamicAtlas");

namespace {

// What is drawn at once goes there.
class DrawingInto {
public:
    explicit DrawingInto(const Ref<RenderTexture>& target) { RenderTexture::SetActive(target.Get()); }
    DrawingInto(const DrawingInto&) = delete;
    // Leaves no target at all rather than the previous one, so two of these must not be nested.
    ~DrawingInto() { RenderTexture::SetActive(nullptr); }
};

// Pieces of one picture on their way into a texture.
class Quads {
public:
    // The cell is in pixels of the target from the top, the source in texture coordinates of the picture.
    void Add(const Rect& cell, const Texture& target, const Rect& source) {
        // Pixels become clip coordinates from -1 to 1: in a target 256 wide, 64 gives -0.5 and 192
        // gives 0.5. The vertical axis is turned round, so pixel 0 from the top gives 1.
        const float left = 2 * cell.XMin() / float(target.Width()) - 1;
        const float right = 2 * cell.XMax() / float(target.Width()) - 1;
        const float top = 1 - 2 * cell.YMin() / float(target.Height());
        const float bottom = 1 - 2 * cell.YMax() / float(target.Height());
        // Indices count on from the vertices already there, so that many quads fit into one mesh:
        // those of the second start at 4.
        const int first = int(positions.size());
        positions.insert(positions.end(), {{left, top, 0}, {right, top, 0}, {left, bottom, 0}, {right, bottom, 0}});
        uvs.insert(uvs.end(), {{source.XMin(), source.YMax()},
                               {source.XMax(), source.YMax()},
                               {source.XMin(), source.YMin()},
                               {source.XMax(), source.YMin()}});
        for (const int corner : {0, 1, 2, 1, 2, 3})
            indices.push_back(first + corner);
    }

    void Draw(const Ref<Texture>& picture) const {
        Mesh mesh;
        mesh.SetPositions(positions);
        mesh.SetUV1(uvs);
        mesh.SetIndices(indices);
        const Ref<Material> material = DynamicAtlas::AtlasingMaterial();
        material->SetMainTexture(picture);
        Graphics::Draw(mesh, Matrix4x4(), *material);
        material->SetMainTexture(nullptr);
    }

private:
    std::vector<Vector3> positions;
    std::vector<Vector2> uvs;
    std::vector<int> indices;
};

Rect CellOf(const UISpriteData& sprite) {
    constexpr float Padding = DynamicAtlas::Padding;
    // The sprite's own rectangle is the picture alone, so the padding is added back on each side:
    // 30 wide becomes 30 + 2 * Padding.
    return {float(sprite.x) - Padding, float(sprite.y) - Padding, float(sprite.width) + 2 * Padding,
            float(sprite.height) + 2 * Padding};
}

// With one more pixel on each side, where its edge is repeated.
void DrawPicture(const Ref<Texture>& picture, const Rect& cell, const Texture& target) {
    // A picture 50 wide has pixelX = 0.02, so the source goes from -0.02 to 1.02.
    const float pixelX = 1 / float(picture->Width());
    const float pixelY = 1 / float(picture->Height());
    Quads quads;
    quads.Add(cell, target, {-pixelX, -pixelY, 1 + 2 * pixelX, 1 + 2 * pixelY});
    quads.Draw(picture);
}

} // namespace

DynamicAtlas::DynamicAtlas(std::string atlasName, const Vector2& maxSize)
    : atlasName(std::move(atlasName)), maxSize(maxSize) {
    NEngineEvents::Update().Subscribe(Bind<&DynamicAtlas::UpdateHandler>(this));
}

DynamicAtlas::~DynamicAtlas() {
    if (!uiAtlas)
        return;
    const Ref<Material> material = uiAtlas->SpriteMaterial();
    ::Destroy(AtlasTexture());
    ::Destroy(material);
    ::Destroy(uiAtlas);
}

UIAtlas& DynamicAtlas::NeededUIAtlas() {
    if (!uiAtlas) {
        uiAtlas = MakeObject<UIAtlas>();
        uiAtlas->SetSpriteMaterial(MakeObject<Material>(GUIShader::KavrinUnified.EngineShader()));
    }
    return *uiAtlas;
}

Ref<Material> DynamicAtlas::AtlasingMaterial() {
    static Ref<Material> material;
    if (!material)
        material = MakeObject<Material>(GUIShader::AtlasingShader.EngineShader());
    return material;
}

Ref<SceneObject> DynamicAtlas::DynamicAtlasGO() {
    if (!dynamicAtlasGO)
        dynamicAtlasGO = SceneObject::Find(DynamicAtlasGOName);
    if (!dynamicAtlasGO)
        dynamicAtlasGO = SceneObject::Create(DynamicAtlasGOName);
    return dynamicAtlasGO;
}

Ref<RenderTexture> DynamicAtlas::AtlasTexture() const {
    return uiAtlas ? uiAtlas->GetTexture().As<RenderTexture>() : nullptr;
}

void DynamicAtlas::SetAtlasTexture(const Ref<RenderTexture>& texture) {
    NeededUIAtlas().SpriteMaterial()->SetMainTexture(texture);
}

Vector2 DynamicAtlas::TextureSize() const {
    const Ref<RenderTexture> texture = AtlasTexture();
    return {float(texture->Width()), float(texture->Height())};
}

int DynamicAtlas::UsedSpriteCount() const {
    return uiAtlas ? int(uiAtlas->SpriteList().size()) - numberOfUnused : 0;
}

Ptr<DynamicSpriteData> DynamicAtlas::FindSprite(std::string_view name) const {
    if (!uiAtlas || IsWhiteSpace(name))
        return nullptr;
    const Ptr<UISpriteData> sprite = uiAtlas->GetSprite(name);
    // GetSprite answers an unknown name with the default sprite, so the names are compared to tell
    // a real find from the replacement.
    return sprite && sprite->name == name ? sprite.As<DynamicSpriteData>() : nullptr;
}

void DynamicAtlas::Use(DynamicSpriteData& sprite) {
    // Asked before Acquire, after which it couldn't be seen that the sprite had no user until now.
    if (!sprite.IsUsed())
        --numberOfUnused;
    sprite.Acquire();
}

bool DynamicAtlas::AcquireByName(std::string_view name) {
    const Ptr<DynamicSpriteData> sprite = FindSprite(name);
    // A name isn't enough for a lost sprite: its pixels must be drawn again, and that needs the
    // texture.
    if (!sprite || sprite->SpriteLost)
        return false;
    Use(*sprite);
    return true;
}

bool DynamicAtlas::Acquire(const Ref<Texture>& texture) {
    Textures textures{texture};
    return Acquire(textures);
}

bool DynamicAtlas::Acquire(Textures& textures) {
    if (textures.empty())
        return false;
    // Pictures that are there already get their use here and leave the caller's list, so only the
    // missing ones remain in it.
    std::erase_if(textures, [this](const Ref<Texture>& texture) {
        const Ptr<DynamicSpriteData> sprite = FindSprite(texture->Name());
        if (sprite && sprite->SpriteLost)
            OverwriteOldTexture(texture);
        else if (sprite)
            Use(*sprite);
        return bool(sprite);
    });
    if (textures.empty())
        return true;
    // One name may stand in the list twice.
    Textures missing;
    std::vector<std::string> again;
    for (const Ref<Texture>& texture : textures) {
        const auto isSame = [&](const Ref<Texture>& other) { return other->Name() == texture->Name(); };
        // For A, B, A only A and B are placed, and the second A is acquired by name afterwards.
        // Placing it twice would ask for two cells under one name.
        if (std::any_of(missing.begin(), missing.end(), isSame))
            again.push_back(texture->Name());
        else
            missing.push_back(texture);
    }
    if (!AddTextures(missing))
        return false;
    for (const std::string& name : again)
        AcquireByName(name);
    return true;
}

void DynamicAtlas::OverwriteOldTextures(const Textures& textures) {
    const Ref<RenderTexture> target = AtlasTexture();
    if (!target)
        return;
    const DrawingInto drawing(target);
    for (const Ref<Texture>& texture : textures) {
        const Ptr<DynamicSpriteData> sprite = FindSprite(texture->Name());
        if (!sprite)
            continue;
        Use(*sprite);
        // The exchange clears the mark, so a name listed twice gets two uses but one drawing. The
        // sprite still has its old cell, so nothing is packed.
        if (std::exchange(sprite->SpriteLost, false))
            DrawPicture(texture, CellOf(*sprite), *target);
    }
}

void DynamicAtlas::Release(std::string_view name) {
    const Ptr<DynamicSpriteData> sprite = FindSprite(name);
    // A release too many is ignored, which keeps numberOfUnused from being raised twice for one
    // sprite.
    if (!sprite || !sprite->IsUsed())
        return;
    sprite->Release();
    // The sprite stays in the list and in the texture, so AcquireByName can bring it back without
    // drawing.
    if (!sprite->IsUsed())
        ++numberOfUnused;
}

void DynamicAtlas::Release(const std::vector<std::string>& names) {
    for (const std::string& name : names)
        Release(name);
}

void DynamicAtlas::Clear() {
    if (!uiAtlas)
        return;
    for (const Ptr<UISpriteData>& data : uiAtlas->SpriteList()) {
        const Ptr<DynamicSpriteData> sprite = data.As<DynamicSpriteData>();
        if (!sprite || !sprite->IsUsed())
            continue;
        sprite->Reset();
        ++numberOfUnused;
    }
}

void DynamicAtlas::Destroy() {
    if (!uiAtlas)
        return;
    numberOfUnused = 0;
    uiAtlas->ClearAllSpriteData();
    ::Destroy(AtlasTexture());
    // Takes the destroyed texture out of the material, which lives on with uiAtlas for the next
    // pictures.
    SetAtlasTexture(nullptr);
}

// Notices when the graphics chip has dropped the texture.
void DynamicAtlas::UpdateHandler() {
    const Ref<RenderTexture> texture = AtlasTexture();
    if (!texture || texture->IsCreated())
        return;
    {
        // Ends before the event goes out, so a listener can open a drawing of its own into the
        // texture.
        const DrawingInto drawing(texture);
        Graphics::Clear(true, true, Color::Clear);
    }
    // Earlier uses no longer count: each holder has to acquire its picture again, which also gets
    // it drawn.
    for (const Ptr<UISpriteData>& data : uiAtlas->SpriteList()) {
        const Ptr<DynamicSpriteData> sprite = data.As<DynamicSpriteData>();
        sprite->ReferenceCount = 0;
        sprite->SpriteLost = true;
    }
    numberOfUnused = int(uiAtlas->SpriteList().size());
    EventArgs args(this, false);
    Dispatch(TextureLost, args);
}

void DynamicAtlas::DispatchTextureChanged() {
    EventArgs args(this, false);
    Dispatch(TextureChanged, args);
}

DynamicAtlas::Positions DynamicAtlas::Listed(std::vector<Rect> cells) {
    return [cells = std::move(cells)](int index, const Texture&) { return cells.at(std::size_t(index)); };
}

Ref<RenderTexture> DynamicAtlas::CreateRenderTexture(const Vector2& size) const {
    const Ref<RenderTexture> texture = MakeObject<RenderTexture>(int(size.x), int(size.y), 0);
    texture->SetName(atlasName);
    const DrawingInto drawing(texture);
    Graphics::Clear(true, false, Color::Clear);
    return texture;
}

void DynamicAtlas::DrawOldAtlas(const Ref<RenderTexture>& newTexture, const Positions& positions) {
    const Ref<RenderTexture> oldTexture = AtlasTexture();
    const BaseAtlas::Sprites& sprites = NeededUIAtlas().SpriteList();
    if (!sprites.empty()) {
        Quads quads;
        for (std::size_t i = 0; i < sprites.size(); ++i) {
            UISpriteData cell;
            cell.SetRect(CellOf(*sprites[i]));
            // Worked out from the old rectangle, so it must come before SetRect below gives the
            // sprite its new one. The padding is part of it and moves along.
            const Rect source = cell.GetOuterUV(*oldTexture);
            const Rect target = positions(int(i), *newTexture);
            quads.Add(target, *newTexture, source);
            sprites[i]->SetRect(target, Padding);
        }
        const DrawingInto drawing(newTexture);
        quads.Draw(oldTexture);
    }
    ::Destroy(oldTexture);
    SetAtlasTexture(newTexture);
}

void DynamicAtlas::DrawNewTextures(const Textures& textures, const Positions& positions, int indexOfFirstTexturePosition,
                                   bool fillUnusedPlaces) {
    const Ref<RenderTexture> target = AtlasTexture();
    const DrawingInto drawing(target);
    int reused = 0; // where to look for the next place
    int place = indexOfFirstTexturePosition;
    for (const Ref<Texture>& texture : textures) {
        Rect cell = positions(place, *target);
        Ptr<DynamicSpriteData> sprite;
        // A cell beyond the edge means that the texture is full, and then the place of an unused
        // sprite is taken over. That place was made for another picture, so this needs cells that
        // suit either; AbsoluteAtlas, whose cells differ, passes false.
        if (fillUnusedPlaces && (cell.XMax() > float(target->Width()) || cell.YMax() > float(target->Height())))
            sprite = FindFirstUnusedSprite(reused);
        if (sprite) {
            // Done by hand, as the count is set to 1 directly below and not through Use.
            --numberOfUnused;
            uiAtlas->RenameSprite(sprite->name, texture->Name());
            // reused already points past the sprite found, so its own place is one before. This
            // needs the n-th sprite of the list to stand at the n-th position.
            cell = positions(reused - 1, *target);
        } else {
            sprite = MakePtr<DynamicSpriteData>();
            sprite->name = texture->Name();
            uiAtlas->AddSprite(sprite);
            ++place;
        }
        sprite->SetRect(cell, Padding);
        sprite->ReferenceCount = 1;
        // An unused sprite that is taken over may still carry the mark of a lost texture; its
        // pixels are drawn right after this.
        sprite->SpriteLost = false;
        DrawPicture(texture, cell, *target);
    }
}

// Leaves index just past the sprite found, so the next call goes on from there and doesn't start
// over. At the end of the list it gives null.
Ptr<DynamicSpriteData> DynamicAtlas::FindFirstUnusedSprite(int& index) const {
    const BaseAtlas::Sprites& sprites = uiAtlas->SpriteList();
    while (index < int(sprites.size())) {
        const Ptr<DynamicSpriteData> sprite = sprites[std::size_t(index++)].As<DynamicSpriteData>();
        if (sprite && !sprite->IsUsed())
            return sprite;
    }
    return nullptr;
}
