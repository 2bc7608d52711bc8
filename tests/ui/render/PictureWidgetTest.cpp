#include "../InterfaceTest.h"

#include "platform/render/Material.h"
#include "settings/gui/GuiSettings.h"
#include "settings/modules/OptionalModulesSettings.h"
#include "ui/addons/SpriteNameAnimation.h"
#include "ui/render/atlas/TextureData.h"
#include "ui/render/atlas/UIAtlas.h"
#include "ui/render/core/GuiTools.h"
#include "ui/render/core/UIDrawCall.h"
#include "ui/render/images/UISprite.h"
#include "ui/render/images/UITexture.h"
#include "ui/render/images/UIVideo.h"

using testing::ElementsAre;

class PictureWidgetTest : public InterfaceTest {
protected:
    PictureWidgetTest() : root(MakeRoot()), component(Add(root, "Picture")) {}

    static Ref<Texture> MakeTexture(int width, int height) { return MakeObject<Texture>(Image(width, height)); }
    static Ref<UIAtlas> MakeAtlas(const std::vector<std::string>& names) {
        const Ref<UIAtlas> atlas = MakeObject<UIAtlas>();
        const Ref<Material> material = MakeObject<Material>(Shader::Find("Kavrin/GUI/Unified"));
        material->SetMainTexture(MakeTexture(64, 64));
        atlas->SetSpriteMaterial(material);
        for (const std::string& name : names) {
            const Ptr<UISpriteData> sprite = MakePtr<UISpriteData>();
            sprite->name = name;
            sprite->SetRect(0, 0, 8, 8);
            atlas->AddSprite(sprite);
        }
        return atlas;
    }

    Ref<NRoot> root;
    Ref<NComponent> component;
};

TEST_F(PictureWidgetTest, ASpriteFindsItsAtlasAndItsPicture) {
    const Ref<UISprite> sprite = component->SetWidget<UISprite>();
    EXPECT_EQ(sprite->Atlas(), GuiSettings::Instance().CommonAtlas());

    sprite->SetSpriteName("no such picture");
    Step();
    EXPECT_FALSE(sprite->IsDrawable());
    sprite->SetAtlas(MakeAtlas({"first", "second"}));
    sprite->SetSpriteName("second");
    Step();
    EXPECT_TRUE(sprite->IsDrawable());
    EXPECT_EQ(sprite->GetSpriteData()->name, "second");

    // Without a name it takes the first one.
    sprite->SetSpriteName("");
    sprite->SetAtlas(MakeAtlas({"other"}));
    EXPECT_EQ(sprite->SpriteName(), "other");
    EXPECT_THROW(sprite->SetAtlasName("missing"), Exception);
}

TEST_F(PictureWidgetTest, AFlipBookGoesThroughNumberedSprites) {
    const Ref<UISprite> sprite = component->SetWidget<UISprite>();
    sprite->SetAtlas(MakeAtlas({"coin_03", "coin_04", "coin_05", "coin_06", "coin_08", "spin1", "spin2", "spin3"}));
    EXPECT_THAT(SpriteNameTemplateAnimation(sprite, "coin_05").SpriteNames(),
                ElementsAre("coin_03", "coin_04", "coin_05", "coin_06"));
    EXPECT_THAT(SpriteNameTemplateAnimation(sprite, "coin_01").SpriteNames(), ElementsAre("coin_01"));
    EXPECT_THAT(SpriteNameTemplateAnimation(sprite, "spin1", true).SpriteNames(),
                ElementsAre("spin1", "spin2", "spin3", "spin2"));

    const auto animation = MakePtr<SpriteNameAnimation>(sprite, std::vector<std::string>{"spin1", "spin2", "spin3"});
    animation->SetFrameRate(10);
    sprite->SetSpriteNameAnimation(animation);
    animation->StartAnimation();
    std::vector<std::string> shown;
    for (int i = 0; i < 60; ++i) {
        Step();
        if (shown.empty() || shown.back() != sprite->SpriteName())
            shown.push_back(sprite->SpriteName());
    }
    ASSERT_GE(shown.size(), 9);
    shown.erase(shown.begin(), std::ranges::find(shown, "spin1"));
    shown.resize(4);
    EXPECT_THAT(shown, ElementsAre("spin1", "spin2", "spin3", "spin1"));
    animation->InvalidateSpriteNames(); // it has no way to find them again
    Step(10);

    Destroy(&sprite->GetSceneObject());
    Step(2);
    EXPECT_FALSE(animation->IsPlaying());
}

TEST_F(PictureWidgetTest, ATextureShowsAPartOfItsPicture) {
    const Ref<UITexture> picture = component->SetWidget<UITexture>();
    picture->SetMainTexture(MakeTexture(256, 128));
    EXPECT_TRUE(picture->HasDynamicMaterial());
    struct Case {
        Rect part;
        Rect pixels;
    };
    for (const Case& c : {Case{{0.5f, 0, 0.5f, 1}, {128, 0, 128, 128}}, Case{{0, 0.25f, 1, 0.5f}, {0, 32, 256, 64}}}) {
        picture->SetUvRect(c.part);
        EXPECT_EQ(picture->GetSpriteData()->GetRect(), c.pixels);
    }

    const Ref<Material> material = MakeObject<Material>(Shader::Find("Kavrin/GUI/Premultiplied Unified"));
    material->SetMainTexture(MakeTexture(4, 4));
    const Ref<Material> generated = picture->GetMaterial();
    picture->SetMaterial(material);
    EXPECT_TRUE(picture->UsePremultipliedAlpha());
    EXPECT_EQ(picture->MainTexture()->Width(), 4);
    Step(2);
    EXPECT_FALSE(generated) << "the material that it had made goes with it";
    picture->SetMaterial(nullptr);
    EXPECT_FALSE(picture->UsePremultipliedAlpha());
    EXPECT_EQ(picture->MainTexture()->Width(), 256);
}

TEST_F(PictureWidgetTest, AnotherPictureNeedsNoNewDrawCall) {
    const Ref<UITexture> picture = component->SetWidget<UITexture>();
    picture->SetMainTexture(MakeTexture(8, 8));
    Step();
    const Ref<UIDrawCall> drawCall = picture->DrawCall();
    const Ref<Material> copy = drawCall->GetMaterial();
    const Ref<Texture> other = MakeTexture(4, 4);
    picture->SetMainTexture(other);
    Step();
    EXPECT_EQ(picture->DrawCall(), drawCall);
    EXPECT_EQ(drawCall->GetMaterial(), copy);
    EXPECT_EQ(copy->MainTexture(), other);
}

TEST_F(PictureWidgetTest, AVideoPlaysOnlyWhereTheSettingsAllowIt) {
    const Ref<UIVideo> video = component->SetWidget<UIVideo>();
    video->SetUrl("https://example.com/video.ivf");
    EXPECT_TRUE(log.Contains("can't play video - no videoPlayer component attached!"));
    const Ref<VideoPlayer> player = component->GetSceneObject().AddComponent<VideoPlayer>();
    video->SetUrl("https://example.com/video.ivf");
    Step();
    EXPECT_FALSE(player->IsPlaying());
    EXPECT_FALSE(player->IsEnabled());
    EXPECT_EQ(video->Geometry->verts.size, 4);
}

TEST_F(PictureWidgetTest, ANewWidgetGoesInFrontOfAllOthersOfItsComponent) {
    EXPECT_EQ(GuiTools::CalculateNextHighestDepth(*component), 1);
    EXPECT_EQ(GuiTools::CalculateNextLowestDepth(*component), -1);
    const Ref<NGroup> group = Add<NGroup>(root, "Group");
    for (const int depth : {3, 7, 5})
        Add(group, "Part")->SetWidget<UISprite>()->SetDepth(depth);
    EXPECT_EQ(GuiTools::CalculateNextHighestDepth(*group), 8);
    EXPECT_EQ(GuiTools::CalculateNextLowestDepth(*group), 2);
    EXPECT_EQ(GuiTools::GetHierarchy(*component), "Root\\Picture");
}
