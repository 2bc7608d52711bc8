/*
 * Holds the sprites and the material of an atlas, or passes requests on to another atlas that
 * replaces it. Most accessors first follow the chain of replacements to its end and work on the
 * atlas there, so users of a forwarding atlas see the data of the last one. Sprites in the older
 * form are converted when the list or a sprite is first asked for. Changes of the material, pixel
 * size or replacement mark the related sprites in the scene as changed, and loading and unloading
 * act on the texture behind the material.
 */
#include "ui/render/atlas/UIAtlas.h"

#include "platform/base/Culture.h"
#include "platform/base/JsonWriter.h"
#include "platform/base/Text.h"
#include "platform/math/Scalar.h"
#include "platform/render/Material.h"
#include "platform/scene/Destruction.h"
#include "platform/scene/SceneObject.h"
#include "ui/render/core/GuiMath.h"
#include "ui/render/core/UIShaders.h"
#include "ui/render/images/UISprite.h"

using Kavrin::Util::BaseLib::BetterList;

DESCRIBE(UIAtlas) {
    type.Base<BaseAtlas>()
        PRIVATE_FIELDS(UIAtlas, sprites, mCoordinates, material, mReplacement, mainAtlas, type, textureSource);
}

// The chain must not lead back to an atlas in it, or this loop would not end. An atlas that
// doesn't forward is its own end.
UIAtlas& UIAtlas::End() {
    UIAtlas* atlas = this;
    while (atlas->IsForwarding())
        atlas = atlas->mReplacement.Get();
    return *atlas;
}

// A reference without a target counts as a failed load and throws; for other types null just means
// that nothing replaces this atlas.
Ref<UIAtlas> UIAtlas::Replacement() {
    if (type == AtlasType::Reference && !mReplacement)
        throw InvalidOperationException("Atlas failed loading texture.");
    return mReplacement;
}

// Replacing an atlas by itself means no replacement. If the new one points back here, its link is
// cut first, since two atlases that forward to each other would send End round in a circle.
void UIAtlas::SetReplacement(Ref<UIAtlas> value) {
    if (value == Ref<UIAtlas>(this))
        value = nullptr;
    if (mReplacement == value)
        return;
    if (value && value->mReplacement == Ref<UIAtlas>(this))
        value->mReplacement = nullptr;
    // Marked both before and after the change: MarkAsDirty finds sprites by following the
    // replacements, so those related through the old one can't be found once the link has moved.
    if (mReplacement)
        MarkAsDirty();
    mReplacement = value;
    MarkAsDirty();
}

Ref<Material> UIAtlas::SpriteMaterial() {
    return End().material;
}

void UIAtlas::SetSpriteMaterial(const Ref<Material>& value) {
    UIAtlas& end = End();
    if (!end.material) {
        end.mPMA = false;
        end.material = value;
        return;
    }
    end.MarkAsDirty();
    // Forgets the cached answer, so that PremultipliedAlpha asks about the new material.
    end.mPMA.reset();
    end.material = value;
    end.MarkAsDirty();
}

Ref<Texture> UIAtlas::GetTexture() {
    const Ref<Material> drawn = SpriteMaterial();
    return drawn ? drawn->MainTexture() : nullptr;
}

bool UIAtlas::PremultipliedAlpha() {
    // Found out at the first request and kept until the material changes.
    UIAtlas& end = End();
    if (!end.mPMA)
        end.mPMA = UIShaderParams::IsPremultiplied(end.material);
    return *end.mPMA;
}

void UIAtlas::SetPixelSize(float value) {
    UIAtlas& end = End();
    // Clamped before the comparison: after 5 has been stored as 4, a request for 10 also becomes 4
    // and marks nothing.
    value = Clamp(value, 0.25f, 4.0f);
    if (end.mPixelSize == value)
        return;
    end.mPixelSize = value;
    end.MarkAsDirty();
}

const BaseAtlas::Sprites& UIAtlas::SpriteList() {
    if (mSprites.empty())
        Upgrade();
    return IsForwarding() ? mReplacement->SpriteList() : mSprites;
}

void UIAtlas::SetSpriteList(Sprites value) {
    IsForwarding() ? mReplacement->SetSpriteList(std::move(value)) : BaseAtlas::SetSpriteList(std::move(value));
}

int UIAtlas::AtlasResolutionHeight() {
    return End().atlasResolutionHeight;
}

void UIAtlas::SetAtlasResolutionHeight(int value) {
    End().atlasResolutionHeight = value;
}

float UIAtlas::AtlasResolutionScale() {
    return End().BaseAtlas::AtlasResolutionScale();
}

// True for the atlas itself and for those further down its chain of replacements; null is not
// referenced by anything.
bool UIAtlas::References(const BaseAtlas* atlas) {
    return atlas && (atlas == this || (IsForwarding() && mReplacement->References(atlas)));
}

Ptr<UISpriteData> UIAtlas::GetSprite(std::string_view name) {
    if (IsForwarding())
        return mReplacement->GetSprite(name);
    if (name.empty())
        return nullptr;
    if (mSprites.empty())
        Upgrade();
    return BaseAtlas::GetSprite(name);
}

void UIAtlas::RemoveSprite(const Ptr<UISpriteData>& sprite) {
    // The base method is named explicitly, here and in the methods below, because a plain call on
    // the end of the chain would come back to this override and recurse without end.
    End().BaseAtlas::RemoveSprite(sprite);
}

void UIAtlas::ClearAllSpriteData() {
    End().BaseAtlas::ClearAllSpriteData();
}

void UIAtlas::RemoveAllSpriteData(const std::function<bool(const UISpriteData&)>& match) {
    End().BaseAtlas::RemoveAllSpriteData(match);
}

void UIAtlas::RenameSprite(std::string_view oldName, const std::string& newName) {
    End().BaseAtlas::RenameSprite(oldName, newName);
}

bool UIAtlas::AddSprite(const Ptr<UISpriteData>& sprite) {
    return End().BaseAtlas::AddSprite(sprite);
}

std::set<std::string> UIAtlas::AllAtlasSpriteNames() {
    std::set<std::string> names;
    for (const Ptr<UISpriteData>& sprite : SpriteList())
        names.insert(sprite->name);
    return names;
}

// A missing sprite or one without height gives 0, so callers must not divide by the result
// unchecked.
float UIAtlas::GetSpriteAspectRatio(std::string_view name) {
    const Ptr<UISpriteData> sprite = GetSprite(name);
    return sprite && sprite->height != 0 ? float(sprite->width) / float(sprite->height) : 0;
}

// Looks for sprites whose names contain all words of the search text, in any order and case: "red
// btn" finds "Btn_Red_2". An empty text has no words and so finds every sprite with a name.
BetterList<std::string> UIAtlas::GetListOfSprites(std::string_view match) {
    const Sprites& all = End().SpriteList();
    std::vector<std::string> words;
    for (std::size_t start = 0; start < match.size();) {
        // At the last word no space is found, and the minimum turns that into the end of the text.
        // Several spaces in a row give empty pieces, which are skipped.
        const std::size_t end = std::min(match.find(' ', start), match.size());
        if (end > start)
            words.push_back(FoldCase(match.substr(start, end - start)));
        start = end + 1;
    }
    BetterList<std::string> names;
    for (const Ptr<UISpriteData>& sprite : all) {
        if (!sprite || sprite->name.empty())
            continue;
        // A sprite named exactly like the whole text, apart from case, is the sole result; partial
        // hits collected before it are dropped.
        if (!match.empty() && EqualsIgnoreCase(sprite->name, match)) {
            names.Clear();
            names.Add(sprite->name);
            return names;
        }
        const std::string folded = FoldCase(sprite->name);
        if (std::all_of(words.begin(), words.end(), [&](const std::string& word) { return folded.find(word) != std::string::npos; }))
            names.Add(sprite->name);
    }
    return names;
}

// Orders this atlas's own list by the rules of the current culture, without following a
// replacement. Equal names keep their order.
void UIAtlas::SortAlphabetically() {
    std::stable_sort(mSprites.begin(), mSprites.end(), [](const Ptr<UISpriteData>& a, const Ptr<UISpriteData>& b) {
        return Culture::Current().Compare(a->name, b->name) < 0;
    });
}

// The relation holds in both directions: it is enough that one of the two leads to the other.
bool UIAtlas::CheckIfRelated(const Ref<UIAtlas>& a, const Ref<UIAtlas>& b) {
    return a && b && (a == b || a->References(b.Get()) || b->References(a.Get()));
}

// Converts the old sprites once: it does nothing when new ones exist, and clears the old list at
// the end. Needs a material if there are old sprites.
bool UIAtlas::Upgrade() {
    if (!mSprites.empty() || sprites.empty())
        return false;
    const Ref<Texture> texture = material->MainTexture();
    const int textureWidth = texture ? texture->Width() : 512;
    const int textureHeight = texture ? texture->Height() : 512;
    const auto toPixels = [&](const Rect& rect) {
        return mCoordinates == Coordinates::Pixels ? rect
                                                   : GuiMath::ConvertToPixels(rect, textureWidth, textureHeight, true);
    };
    for (const Sprite& old : sprites) {
        const Rect outer = toPixels(old.outer);
        const Rect inner = toPixels(old.inner);
        const Ptr<UISpriteData> sprite = MakePtr<UISpriteData>();
        sprite->name = old.name;
        sprite->SetRect(outer);
        // Borders are the gaps between the outer and inner rectangles: an outer (0, 0, 100, 50)
        // with an inner (10, 5, 80, 35) gives 10, 10, 10 and 5, where the second is the gap at the
        // greatest y.
        sprite->SetBorder(RoundToInt(inner.XMin() - outer.XMin()), RoundToInt(outer.YMax() - inner.YMax()),
                          RoundToInt(outer.XMax() - inner.XMax()), RoundToInt(inner.YMin() - outer.YMin()));
        mSprites.push_back(sprite);
    }
    sprites.clear();
    return true;
}

// Follows references to the atlas that holds the texture and stops at an empty one. A texture from
// a bytes file is destroyed, and its atlas becomes an empty reference that needs a new
// replacement; a serialized one is just unloaded, so LoadToMemory can bring it back.
void UIAtlas::UnloadFromMemory() {
    UIAtlas* atlas = this;
    while (atlas->type == AtlasType::Reference) {
        if (!atlas->mReplacement)
            return;
        atlas = atlas->mReplacement.Get();
    }
    const Ref<Texture> texture = atlas->GetTexture();
    if (atlas->textureSource == AtlasTextureSource::BytesFile) {
        Destroy(texture);
        atlas->ConvertToEmptyReferenceAtlas();
    } else if (atlas->textureSource == AtlasTextureSource::Serialized && texture) {
        texture->Unload();
    }
}

void UIAtlas::LoadToMemory() {
    if (textureSource != AtlasTextureSource::Serialized)
        return;
    if (const Ref<Texture> texture = GetTexture())
        texture->Load();
}

void UIAtlas::ConvertToEmptyReferenceAtlas() {
    // Must come before the material is let go, since others who hold the same material would
    // otherwise still reach the texture.
    material->SetMainTexture(nullptr);
    type = AtlasType::Reference;
    material = nullptr;
    mReplacement = nullptr;
}

void UIAtlas::TextureAcquired(const Ref<Texture>& texture) {
    if (!texture)
        throw InvalidOperationException("Texture loaded is null");
    material->SetMainTexture(texture);
}

void UIAtlas::WriteToJson(JsonWriter& writer) {
    writer.BeginObject();
    if (const int height = AtlasResolutionHeight()) {
        writer.Key("AtlasResolutionHeight");
        writer.Integer(std::int64_t(height));
    }
    writer.Key("mSprites");
    writer.BeginList();
    for (const Ptr<UISpriteData>& sprite : mSprites)
        sprite->WriteToJson(writer);
    writer.EndList();
    writer.EndObject();
}

void UIAtlas::ReadFromJson(const Json& value) {
    if (!value.Contains("AtlasResolutionHeight") || !value["mSprites"].IsList())
        throw FormatException("An atlas needs \"AtlasResolutionHeight\" and \"mSprites\"");
    const int height = value["AtlasResolutionHeight"].As<int>();
    // Items are read into a separate list, so a malformed one that throws leaves the present
    // sprites and height untouched.
    Sprites read;
    for (const Json& item : value["mSprites"].Items()) {
        read.push_back(MakePtr<UISpriteData>());
        read.back()->ReadFromJson(item);
    }
    ClearAllSpriteData();
    SetAtlasResolutionHeight(height);
    mSprites = std::move(read);
}

// Searches through the sprites that FindAll returns at each call, which is why the setters return
// early when a value stays the same.
void UIAtlas::MarkAsDirty() {
    for (const Ref<UISprite>& sprite : FindAll<UISprite>())
        if (CheckIfRelated(this, sprite->Atlas()))
            sprite->MarkAsChanged(true);
}
