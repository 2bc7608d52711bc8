#include "../../platform/video/MakeVideo.h"
#include "../InterfaceTest.h"

#include "platform/render/Material.h"
#include "platform/render/Mesh.h"
#include "settings/gui/GuiSettings.h"
#include "settings/modules/OptionalModulesSettings.h"
#include "ui/addons/PanelAddon.h"
#include "ui/render/core/UIClipper.h"
#include "ui/render/core/UIDrawCall.h"
#include "ui/render/core/UIPanelRefresher.h"
#include "ui/render/images/UISprite.h"
#include "ui/render/images/UITexture.h"
#include "ui/render/images/UIVideo.h"

// Of the sanitizers, whose header isn't installed; without them allocations aren't counted.
extern "C" [[gnu::weak]] int __sanitizer_install_malloc_and_free_hooks(void (*onMalloc)(const volatile void*, std::size_t),
                                                                       void (*onFree)(const volatile void*));

using Clipping = UIDrawCall::Clipping;

// Coloured squares on a screen whose pixels are those of the interface.
class PanelTest : public InterfaceTest {
protected:
    PanelTest() : InterfaceTest(Screen::Options{.width = 300, .height = 200, .headless = true}), root(MakeRoot()) {
        Step();
        panel = Ref<UIPanel>(root->GetPanelAddon());
    }

    // Sprites share a material, textures have one each.
    static Ref<UISprite> AddSprite(const Ref<NGroup>& parent, const Color& color, float x, float y, float size = 100) {
        const Ref<UISprite> sprite = Add(parent, "Sprite", x, y, size, size)->SetWidget<UISprite>();
        sprite->SetAtlas(GuiSettings::Instance().CommonAtlas());
        sprite->SetSpriteName("White1x1");
        sprite->SetColor(color);
        return sprite;
    }
    static Ref<UITexture> AddTexture(const Ref<NGroup>& parent, const Color& color, float x, float y,
                                     float size = 100) {
        const Ref<UITexture> texture = Add(parent, "Texture", x, y, size, size)->SetWidget<UITexture>();
        texture->SetMainTexture(MakeObject<Texture>(Image(1, 1, {255, 255, 255, 255})));
        texture->SetColor(color);
        return texture;
    }

    // Counted from the upper left corner.
    void ExpectColor(float x, float y, const Color& expected, const std::string& what = {}) {
        const Image image = Screen::Capture();
        const Color32 actual = image.At(int(x), image.height - 1 - int(y));
        const Color32 wanted = ToColor32(expected);
        const int distance = std::abs(actual.r - wanted.r) + std::abs(actual.g - wanted.g) + std::abs(actual.b - wanted.b);
        EXPECT_LE(distance, 9) << what << " at " << x << " " << y << ": " << int(actual.r) << " " << int(actual.g) << " "
                               << int(actual.b);
    }

    Ref<NRoot> root;
    Ref<UIPanel> panel;
};

TEST_F(PanelTest, WidgetsNextToOneAnotherShareADrawCall) {
    AddSprite(root, Color::Red, 0, 0);
    AddSprite(root, Color::Green, 50, 0);
    AddTexture(root, Color::Blue, 100, 0);
    const Ref<UISprite> last = AddSprite(root, Color::White, 150, 0);
    Step();
    EXPECT_EQ(panel->DrawCallCount(), 3);
    ExpectColor(40, 50, Color::Red);
    ExpectColor(90, 50, Color::Green);
    ExpectColor(140, 50, Color::Blue);
    ExpectColor(240, 50, Color::White);

    static int changes = 0;
    panel->Subscribe(UIPanel::DepthChanged, [] { ++changes; });
    panel->SetDepth(2);
    panel->SetDepth(2);
    EXPECT_EQ(changes, 1);
    EXPECT_EQ(last->DrawCall()->GetRenderer()->SortingOrder(), 3302);

    // The draw call goes with its last widget, and a widget with its scene object.
    last->MyComponent()->SetVisible(false);
    Step();
    EXPECT_EQ(panel->DrawCallCount(), 2);
    EXPECT_EQ(panel->ChildWidgets().size(), 4);
    Destroy(&last->GetSceneObject());
    Step();
    EXPECT_EQ(panel->ChildWidgets().size(), 3);
}

TEST_F(PanelTest, AWidgetKeepsItsPlaceAmongItsNeighbours) {
    const Ref<UISprite> lower = AddSprite(root, Color::Red, 0, 0);
    AddSprite(root, Color::Blue, 80, 0);
    Step();
    // Between the two in the tree, though it came last.
    const Ref<UISprite> middle = AddSprite(root, Color::Green, 40, 0);
    Step();
    ExpectColor(100, 50, Color::Green);
    middle->MyComponent()->SetSiblingIndex(1);
    Step();
    ExpectColor(60, 50, Color::Green);
    ExpectColor(100, 50, Color::Blue, "the last one covers the middle one");
    EXPECT_EQ(panel->DrawCallCount(), 1);

    for (const Ref<UISprite>& sprite : {lower, middle}) {
        sprite->MyComponent()->SetVisible(false);
        Step();
        sprite->MyComponent()->SetVisible(true);
        Step();
        ExpectColor(60, 50, Color::Green, "hidden and shown again");
        ExpectColor(100, 50, Color::Blue, "hidden and shown again");
    }
    lower->SetDepth(5);
    Step();
    ExpectColor(60, 50, Color::Red, "depth counts more than the tree");
    // One that gets another depth while it is hidden comes back at the new one.
    lower->MyComponent()->SetVisible(false);
    lower->SetDepth(-1);
    Step();
    lower->MyComponent()->SetVisible(true);
    Step();
    ExpectColor(60, 50, Color::Green);
    middle->MyComponent()->SetParent(Add<NGroup>(root, "Last"));
    Step();
    ExpectColor(100, 50, Color::Green, "moved into a group that comes after the others");
    EXPECT_EQ(panel->DrawCallCount(), 1);
}

TEST_F(PanelTest, WhatWasNeverShownMayGo) {
    const Ref<UITexture> picture = AddTexture(root, Color::Green, 100, 0);
    const Ref<UISprite> original = AddSprite(root, Color::Red, 0, 0);
    original->GetSceneObject().SetActive(false);
    const Ref<NComponent> copy = GuiUtil::InstantiateNComponent(root, original->MyComponent());
    Step();
    picture->MyComponent()->SetVisible(false);
    Destroy(&copy->GetSceneObject());
    Step();
    picture->MyComponent()->SetVisible(true);
    Step();
    ExpectColor(150, 50, Color::Green);
}

TEST_F(PanelTest, ListsInListsAreClippedWithSoftEdges) {
    const auto addList = [](const Ref<NGroup>& parent, float x, float y, float width, float height) {
        const Ref<NGroup> list = Add<NGroup>(parent, "List", x, y, width, height);
        list->SetHasPanelAddon(true);
        list->GetPanelAddon()->SetClippingType(Clipping::AlphaClip);
        return list;
    };
    const Ref<NGroup> outer = addList(root, 50, 50, 200, 100);
    const Ref<NGroup> inner = addList(outer, 100, 50, 200, 100);
    outer->GetPanelAddon()->SetClippingSoftness({40, 0});
    AddSprite(outer, Color::Red, -50, -50, 400);
    const Ref<UITexture> picture = AddTexture(inner, Color::Green, -50, -50, 400);
    Step();
    ExpectColor(45, 100, Color::Black, "left of the outer list");
    ExpectColor(70, 100, {0.5f, 0, 0}, "on its soft edge");
    ExpectColor(120, 70, Color::Red);
    ExpectColor(145, 120, Color::Red, "left of the inner list");
    ExpectColor(160, 120, Color::Green);
    ExpectColor(245, 120, Color::Green, "the inner edge is hard");
    ExpectColor(255, 120, Color::Black, "right of both");
    ExpectColor(160, 155, Color::Black, "below the outer one");

    // A material of its own doesn't know the list yet.
    const Ref<Material> material = MakeObject<Material>(Shader::Find("Kavrin/GUI/Unified"));
    material->SetMainTexture(picture->MainTexture());
    picture->SetMaterial(material);
    Step();
    ExpectColor(160, 120, Color::Green);
    ExpectColor(255, 120, Color::Black, "clipped with another material");

    // The soft edge keeps its width when the list grows.
    outer->Resize(240, 100);
    Step();
    ExpectColor(70, 70, {0.5f, 0, 0}, "after a resize");
    // Nothing is left to see of a list that was moved out of the other one.
    inner->MoveTo(300, 0);
    Step();
    ExpectColor(160, 120, Color::Red);
}

TEST_F(PanelTest, AFadingPanelFadesAsAWholeWithoutWritingMeshes) {
    const Ref<NGroup> group = Add<NGroup>(root, "Group", 0, 0, 200, 200);
    group->SetHasPanelAddon(true);
    const Ref<UISprite> sprite = AddSprite(group, Color::White, 0, 0);
    sprite->MyComponent()->SetAlpha(0.5f);
    Step();
    ExpectColor(50, 50, Color::Gray);
    const Ref<Mesh> mesh = sprite->DrawCall()->CurrentMesh();
    for (const float alpha : {0.9f, 0.7f, 0.3f, 0.1f, 0.5f}) {
        group->SetAlpha(alpha);
        Step();
    }
    ExpectColor(50, 50, {0.25f, 0.25f, 0.25f});
    EXPECT_EQ(sprite->DrawCall()->CurrentMesh(), mesh);
}

TEST_F(PanelTest, WhatMovesIntoAFadedPanelFadesOnce) {
    const Ref<NGroup> group = Add<NGroup>(root, "Group", 0, 0, 200, 200);
    group->SetHasPanelAddon(true);
    group->SetAlpha(0.5f);
    const Ref<UISprite> sprite = AddSprite(root, Color::White, 0, 0);
    Step();
    sprite->MyComponent()->SetParent(group);
    Step();
    ExpectColor(50, 50, Color::Gray);
    sprite->MyComponent()->SetParent(root);
    Step();
    ExpectColor(50, 50, Color::White);

    // Another camera shows another layer.
    root->SetLayer(7);
    Step();
    EXPECT_EQ(sprite->DrawCall()->GetSceneObject().Layer(), 7);
}

TEST_F(PanelTest, AnotherMaterialKeepsGreyAndColour) {
    const Ref<UITexture> picture = AddTexture(root, Color::Green, 0, 0);
    picture->SetGrayOut(1);
    Step();
    ExpectColor(50, 50, {0.587f, 0.587f, 0.587f});
    const Ref<Material> material = MakeObject<Material>(*picture->GetMaterial());
    picture->SetMaterial(material);
    Step();
    ExpectColor(50, 50, {0.587f, 0.587f, 0.587f});
}

TEST_F(PanelTest, AStencilClipperHidesWhatLiesOutsideIt) {
    const Ref<UIClipper> clipper = Add(root, "Clipper", 50, 50, 50, 50)->SetWidget<UIClipper>();
    clipper->SetDepth(1);
    const Ref<UITexture> clipped = AddTexture(root, Color::Red, 0, 0, 200);
    clipped->SetDepth(2);
    const Ref<Material> material = MakeObject<Material>(*clipped->GetMaterial());
    material->SetFloat("HARDWARE_StencilRef", float(clipper->StencilRefValue()));
    clipped->SetMaterial(material);
    AddSprite(root, Color::Blue, 150, 0, 50);
    Step();
    ExpectColor(75, 75, Color::Red);
    ExpectColor(40, 75, Color::Black);
    ExpectColor(170, 20, Color::Blue, "others aren't clipped");
    clipper->SetStencilRefValue(30);
    Step();
    ExpectColor(75, 75, Color::Black, "another number");
}

TEST_F(PanelTest, AVideoIsSeenWhereItsWidgetLies) {
    OptionalModulesSettings::Instance().VideoPlaybackEnabled = true;
    const Ref<NComponent> component = Add(root, "Video", 100, 50);
    const Ref<VideoPlayer> player = component->GetSceneObject().AddComponent<VideoPlayer>();
    const Ref<UIVideo> video = component->SetWidget<UIVideo>();
    Step();
    video->SetVideoClip(MakeObject<VideoClip>(MakeVideo({126, 235, 16})));
    Step(1, 0.1);
    ExpectColor(150, 100, Color::Gray, "the first picture");
    Step(1, 0.1);
    ExpectColor(150, 100, Color::White, "the second one");
    AddTexture(root, Color::Red, 0, 0, 50);
    Step(1, 0.01);
    ExpectColor(150, 100, Color::White, "after all draw calls were made anew");
    ExpectColor(90, 100, Color::Black);
    video->SetVideoClip(nullptr);
    EXPECT_FALSE(player->IsPlaying());
}

TEST_F(PanelTest, ColoursOverAndGreySharesADrawCall) {
    const Ref<UISprite> over = AddSprite(root, Color::Red, 0, 0);
    const Ref<UISprite> gray = AddSprite(root, Color::Green, 100, 0);
    AddSprite(root, Color::Red, 200, 0);
    over->SetColorOver({0, 0, 255, 128});
    gray->SetGrayOut(1);
    Step();
    EXPECT_EQ(panel->DrawCallCount(), 1);
    ExpectColor(50, 50, {0.5f, 0, 0.5f});
    ExpectColor(150, 50, {0.587f, 0.587f, 0.587f});
    ExpectColor(250, 50, Color::Red);
    over->SetColorOver({0, 0, 0, 0});
    gray->SetGrayOut(0);
    Step();
    ExpectColor(50, 50, Color::Red);
    ExpectColor(150, 50, Color::Green);
}

TEST_F(PanelTest, NothingIsWrittenOrAllocatedWhileNothingChanges) {
    std::vector<Ref<UISprite>> sprites;
    for (int i = 0; i < 40; ++i) {
        sprites.push_back(AddSprite(root, Color::Red, float(i) * 5, 0, 50));
        AddTexture(root, Color::Green, float(i) * 5, 100, 50)->SetDepth(1);
    }
    Step(2);
    const std::vector<Ref<UIDrawCall>> drawCalls = panel->GeneratedDrawCalls();
    std::vector<Ref<Mesh>> meshes;
    for (const Ref<UIDrawCall>& drawCall : drawCalls)
        meshes.push_back(drawCall->CurrentMesh());

    static int allocations = 0;
    if (__sanitizer_install_malloc_and_free_hooks) {
        __sanitizer_install_malloc_and_free_hooks([](const volatile void*, std::size_t) { ++allocations; },
                                                  [](const volatile void*) {});
        sprites.reserve(sprites.capacity() + 1);
        ASSERT_GT(std::exchange(allocations, 0), 0);
    }
    for (int i = 0; i < 100; ++i)
        UIPanelRefresher::Instance().LateFrame();
    EXPECT_EQ(allocations, 0);
    EXPECT_EQ(panel->GeneratedDrawCalls(), drawCalls);
    for (std::size_t i = 0; i < meshes.size(); ++i)
        EXPECT_EQ(drawCalls[i]->CurrentMesh(), meshes[i]);

    // One that changes again and again reuses what there is.
    const auto moveOne = [&sprites](int frames) {
        for (int i = 0; i < frames; ++i) {
            sprites[7]->MyComponent()->MoveBy(1, 0);
            UIPanelRefresher::Instance().LateFrame();
        }
    };
    moveOne(3);
    allocations = 0;
    moveOne(20);
    EXPECT_EQ(allocations, 0);
    EXPECT_EQ(panel->GeneratedDrawCalls(), drawCalls);
}

TEST_F(PanelTest, WhatOnlyMovesKeepsTheColoursOfItsNeighbours) {
    const Ref<UISprite> moving = AddSprite(root, Color::Red, 0, 0, 50);
    const Ref<UISprite> still = AddSprite(root, Color::Green, 200, 0, 50);
    Step(3);
    still->SetColor(Color::Blue);
    // The two meshes that are written in turn get the colour one after the other.
    for (int i = 1; i <= 4; ++i) {
        Step();
        ExpectColor(220, 20, Color::Blue, std::to_string(i));
        ExpectColor(float(i) * 20 - 10, 20, Color::Red, std::to_string(i));
        moving->MyComponent()->MoveBy(20, 0);
    }
    moving->MyComponent()->RotateTo(-45);
    Step();
    ExpectColor(80, 40, Color::Red, "turned about its upper left corner");
    ExpectColor(120, 5, Color::Black, "turned about its upper left corner");
}

TEST_F(PanelTest, AGroupGetsAPanelAndLosesItAgain) {
    const Ref<NGroup> group = Add<NGroup>(root, "Group", 0, 0, 100, 100);
    const Ref<UISprite> below = AddSprite(group, Color::Red, 0, 0);
    AddSprite(root, Color::Blue, 0, 0);
    Step();
    ExpectColor(50, 50, Color::Blue);
    GuiUtil::SetPanel(group, 70, true);
    Step();
    ExpectColor(50, 50, Color::Red, "lifted above its neighbours");
    EXPECT_EQ(GuiUtil::FindMaxPanelDepth(*group), 70);
    GuiUtil::RemovePanel(group);
    Step();
    ExpectColor(50, 50, Color::Blue, "back in its place");
    EXPECT_EQ(below->Panel(), panel);

    below->SetDepth(4);
    EXPECT_EQ(GuiUtil::GetSensibleDepthFor(*Add(root, "New")), 5);
    EXPECT_EQ(GuiUtil::GetNComponentsInChildren(*root).size(), 3);
}
