/*
 * Checks the sprite data, the texture data and the atlas that looks sprites up by name, stands in
 * for another atlas and goes through JSON. Sprites are placed in pixels from the top of the
 * texture, while texture coordinates count from the bottom, so the expected values turn the
 * vertical axis over. The later atlas tests build on lookup: a reference passes it on to its
 * replacement, and a document has to give back the same sprites. The last test applies the same
 * lookup to the atlas that the game's settings deliver.
 */
#include "platform/base/JsonWriter.h"
#include "platform/render/Material.h"
#include "platform/scene/Destruction.h"
#include "settings/fonts/AtlasSettings.h"
#include "ui/render/atlas/TextureData.h"
#include "ui/render/atlas/UIAtlas.h"

#include <gmock/gmock.h>

using ::testing::ElementsAre;

namespace {

// The default place is twice as wide as high, which gives the aspect ratio 2 expected below.
Ptr<UISpriteData> Sprite(const char* name, Rect place = {0, 0, 40, 20}) {
    const Ptr<UISpriteData> sprite = MakePtr<UISpriteData>();
    sprite->name = name;
    sprite->SetRect(place);
    return sprite;
}

std::string Written(UIAtlas& atlas) {
    JsonWriter writer(JsonLayout::Compact);
    atlas.WriteToJson(writer);
    return writer.Take();
}

TEST(UISpriteData, LiesInATextureWhoseCoordinatesGrowUpwards) {
    const Texture texture(Image(64, 64));
    UISpriteData sprite = *Sprite("a", {0, 0, 32, 32});
    // The sprite ends 32 pixels below the top, so its lower edge is at 1 - 32 / 64 = 0.5.
    EXPECT_EQ(sprite.GetOuterUV(texture), (Rect{0, 0.5f, 0.5f, 0.5f}));

    sprite.SetBorder(8, 4, 8, 12);
    sprite.trimmedLeft = 20; // more than the border
    sprite.trimmedTop = 4;
    // Trimming eats into the border but not beyond it: left 8 - 20 becomes 0, top 12 - 4 = 8.
    // Right 8 and bottom 4 stay, so the inside runs from 0 to 24 across and from 8 to 28 down,
    // which makes it 24 by 20.
    EXPECT_EQ(sprite.GetInnerUV(texture), (Rect{0, 1 - 28 / 64.0f, 24 / 64.0f, 20 / 64.0f}));

    sprite.SetRect(Rect{2.5f, 3.5f, 10.5f, 11.5f});
    // Halves go to the even neighbour: 2.5 becomes 2 and 3.5 becomes 4.
    EXPECT_EQ(sprite.GetRect(), (Rect{2, 4, 10, 12}));
}

TEST(TextureData, TellsTheWidgetWhatToShow) {
    const Ref<TextureData> data = MakeObject<TextureData>();
    const Ref<Texture> texture = MakeObject<Texture>(Image(100, 50));
    data->SetTexture(texture);
    data->SetCropRect({0.25f, 0.5f, 0.5f, 0.25f});
    UISpriteData sprite = *Sprite("picture");
    data->UpdateSpriteData(sprite);
    // The crop is a fraction of 100 by 50 pixels: x 25, y 25, width 50, and a height of 12.5 that
    // goes up to 13. The name is left alone.
    EXPECT_EQ(sprite.GetRect(), (Rect{25, 25, 50, 13}));
    EXPECT_EQ(sprite.name, "picture");
    // The ratio is that of the whole texture, 100 / 50, not of the crop.
    EXPECT_EQ(data->OriginalTextureAspectRatio(), 2);
}

TEST(UIAtlas, FindsSpritesByName) {
    const Ref<UIAtlas> atlas = MakeObject<UIAtlas>();
    atlas->SetSpriteList({Sprite("button"), Sprite("button_big"), Sprite("icon")});
    EXPECT_EQ(atlas->GetSprite("icon")->name, "icon");
    EXPECT_FALSE(atlas->GetSprite("missing"));
    EXPECT_EQ(atlas->GetSpriteAspectRatio("icon"), 2);
    EXPECT_EQ(atlas->GetSpriteAspectRatio("missing"), 0);

    const auto named = [&](const char* match) {
        std::vector<std::string> names;
        for (const std::string& name : atlas->GetListOfSprites(match))
            names.push_back(name);
        return names;
    };
    // Case does not count, and a full match wins alone: "button_big" contains the word as well but
    // is not listed.
    EXPECT_THAT(named("Button"), ElementsAre("button"));
    // Without a full match, the words may be parts of the name and stand in any order.
    EXPECT_THAT(named("big but"), ElementsAre("button_big"));
    EXPECT_THAT(named(""), ElementsAre("button", "button_big", "icon"));

    EXPECT_TRUE(atlas->AddSprite(Sprite("default")));
    EXPECT_FALSE(atlas->AddSprite(Sprite("icon")));
    // Once there is a sprite called "default", it answers for unknown names, which gave null
    // before.
    EXPECT_EQ(atlas->GetSprite("missing")->name, "default");
    EXPECT_EQ(atlas->GetSprite(" ")->name, "default");
    EXPECT_FALSE(atlas->GetSprite(""));

    atlas->RenameSprite("icon", "star");
    EXPECT_EQ(atlas->GetSprite("star")->name, "star");
    // A name that is taken is refused, and the sprite stays findable under its old one.
    EXPECT_THROW(atlas->RenameSprite("star", "button"), ArgumentException);
    EXPECT_EQ(atlas->GetSprite("star")->name, "star");
    atlas->RemoveAllSpriteData([](const UISpriteData& sprite) { return sprite.name.starts_with("button"); });
    EXPECT_EQ(atlas->AllAtlasSpriteNames(), (std::set<std::string>{"default", "star"}));
    // A new list replaces the old one, and the lookup by name has to follow it.
    atlas->SetSpriteList({Sprite("moon")});
    EXPECT_TRUE(atlas->GetSprite("moon"));
    EXPECT_FALSE(atlas->GetSprite("star"));
}

TEST(UIAtlas, LeavesEverythingToItsReplacement) {
    const Ref<UIAtlas> a = MakeObject<UIAtlas>();
    const Ref<UIAtlas> b = MakeObject<UIAtlas>();
    b->SetReplacement(a);
    a->SetReplacement(b);
    // Two atlases may not replace each other: making b the replacement of a undoes the opposite
    // link, or a lookup would go round in circles.
    EXPECT_FALSE(b->Replacement());
    a->SetType(UIAtlas::AtlasType::Reference);

    b->SetSpriteList({Sprite("ball")});
    const Ref<Material> material = MakeObject<Material>(Ref<Shader>());
    b->SetSpriteMaterial(material);
    EXPECT_EQ(a->GetSprite("ball"), b->GetSprite("ball"));
    EXPECT_EQ(a->SpriteMaterial(), material);
    a->SetPixelSize(10);
    // The setter is passed on as well: it is called on a, and b shows the value, held at 4 instead
    // of 10.
    EXPECT_EQ(b->PixelSize(), 4);
    EXPECT_TRUE(UIAtlas::CheckIfRelated(b, a));

    a->SetReplacement(a);
    // An atlas may be named as its own replacement without an error, but the next lookup throws.
    EXPECT_THROW(a->GetSprite("ball"), InvalidOperationException);
}

TEST(UIAtlas, WritesAndReadsItsDocumentWhole) {
    const Ref<UIAtlas> atlas = MakeObject<UIAtlas>();
    // An empty place shows that fields at zero are left out of the document, while the negative
    // height of the second sprite is written as it is.
    const Ptr<UISpriteData> sprite = Sprite("a", {});
    sprite->trimmedLeft = 3;
    sprite->borderTop = 5;
    atlas->SetSpriteList({sprite, Sprite("b", {0, 0, 7, -2})});
    const std::string document = Written(*atlas);
    EXPECT_EQ(document, R"({"AtlasResolutionHeight":800,"mSprites":[{"name":"a","trimmedLeft":3,"borderTop":5},)"
                        R"({"name":"b","width":7,"height":-2}]})");

    const Ref<UIAtlas> copy = MakeObject<UIAtlas>();
    copy->ReadFromJson(Json::Parse(document));
    EXPECT_EQ(Written(*copy), document);
    // Covers a wrong root, either key missing, a sprite without a name, a fraction, a number
    // beyond 32 bits and a text in place of a number. Reading is all or nothing: the fourth has a
    // good sprite before the bad one, and still nothing of it may show in the copy.
    for (const char* fault : {
             R"([])",
             R"({"mSprites":[]})",
             R"({"AtlasResolutionHeight":800})",
             R"({"AtlasResolutionHeight":800,"mSprites":[{"name":"c"},{"x":1}]})",
             R"({"AtlasResolutionHeight":800,"mSprites":[{"name":"c","x":1.5}]})",
             R"({"AtlasResolutionHeight":800,"mSprites":[{"name":"c","x":3000000000}]})",
             R"({"AtlasResolutionHeight":"800","mSprites":[]})",
         }) {
        EXPECT_THROW(copy->ReadFromJson(Json::Parse(fault)), FormatException) << fault;
        EXPECT_EQ(Written(*copy), document) << fault;
    }
}

TEST(UIAtlas, HoldsTheGamesSprites) {
    AtlasSettingsTX settings;
    EXPECT_FALSE(settings.GetAtlas(""));
    EXPECT_THROW(settings.GetAtlas("Missing"), Exception);
    const Ref<UIAtlas> atlas = settings.GetAtlas("NewUIAtlas");
    EXPECT_EQ(atlas->AtlasResolutionHeight(), 2844);
    const Ref<Texture> texture = atlas->GetTexture();
    ASSERT_TRUE(texture);
    EXPECT_GT(atlas->SpriteList().size(), 190u);
    for (const Ptr<UISpriteData>& sprite : atlas->SpriteList()) {
        // Compares the objects themselves: if two sprites shared a name, one of them would get the
        // other back.
        EXPECT_EQ(atlas->GetSprite(sprite->name), sprite);
        EXPECT_GT(std::min(sprite->width, sprite->height), 0) << sprite->name;
        EXPECT_LE(sprite->x + sprite->width, texture->Width()) << sprite->name;
        EXPECT_LE(sprite->y + sprite->height, texture->Height()) << sprite->name;
    }
}

} // namespace
