#include "../InterfaceTest.h"

#include "platform/render/MeshRenderer.h"
#include "ui/addons/PanelAddon.h"
#include "ui/components/AddonEventDispatcher.h"
#include "ui/components/NComponent6D.h"
#include "ui/components/NRendererOf.h"
#include "ui/components/NRenderersCollection.h"
#include "ui/components/ReverseUIScalerV2.h"
#include "ui/controls/NLabel.h"
#include "ui/layout/NNoLayout.h"
#include "ui/layout/NVerticalLayout.h"
#include "ui/lists/SimpleStringRenderer.h"

namespace {

using testing::ElementsAre;

class Groups : public InterfaceTest {
protected:
    Ref<NRoot> root = MakeRoot();
    Ref<NGroup> group = Add<NGroup>(root, "Group", 0, 0, 300, 200);
};

TEST_F(Groups, BackgroundCoversAllAndTakesNoRoom) {
    group->SetLayout<NVerticalLayout>();
    group->SetContentPaddingTop(20);
    const Ref<NComponent> background = Add(group, "Ground");
    const Ref<NComponent> row = Add(group, "Row");
    group->SetBackground(background);
    EXPECT_EQ(row->Y(), 20);
    EXPECT_EQ(background->Position(), Vector2(0, 0));
    EXPECT_EQ(background->Width(), 300);
    group->SetWidth(400);
    EXPECT_EQ(background->Width(), 400);

    // It lies in the scaled group.
    group->Layout()->SetLayoutScale(0.5f);
    EXPECT_EQ(background->Width(), 800);
    EXPECT_EQ(background->Height(), 400);
}

TEST_F(Groups, HaveOneLayout) {
    EXPECT_EQ(group->Layout(), NNoLayout::Instance());
    const Ref<NVerticalLayout> vertical = group->SetLayout<NVerticalLayout>();
    EXPECT_EQ(group->SetLayout<NVerticalLayout>(), vertical);
    EXPECT_EQ(group->SetLayout<NNoLayout>(), NNoLayout::Instance());
    Step();
    EXPECT_FALSE(vertical);
    EXPECT_TRUE(NNoLayout::Instance());
    group->SetContentPaddingLeft(10);
    group->SetContentPaddingRight(5);
    group->SetContentWidth(100);
    EXPECT_EQ(group->Width(), 115);
}

TEST_F(Groups, HaveAPanelWhenTheyAskForOne) {
    const Ref<NComponent> child = Add(group, "Child");
    const Ref<PanelAddon> ofRoot = root->GetPanelAddon();
    ASSERT_TRUE(ofRoot);
    EXPECT_EQ(child->PanelThatDrawsMe(), ofRoot);
    group->SetHasPanelAddon(true);
    const Ref<PanelAddon> own = group->GetPanelAddon();
    ASSERT_TRUE(own);
    EXPECT_EQ(group->PanelThatDrawsMe(), own);
    EXPECT_EQ(Add(group, "Late")->PanelThatDrawsMe(), own);
    EXPECT_EQ(own->ClippingSize(), Vector4(150, -100, 300, 200));
    group->SetHasPanelAddon(false);
    EXPECT_EQ(group->PanelThatDrawsMe(), ofRoot);
    EXPECT_FALSE(group->GetPanelAddon());
    Step();
    EXPECT_FALSE(own);
}

TEST_F(Groups, RootsStandInTheOrderOfTheirPanels) {
    const Ref<NRoot> above = MakeRoot("Above");
    above->GetPanelAddon()->SetDepth(7);
    root->GetPanelAddon()->SetDepth(3);
    NRoot::AllInstances().ForceSort();
    const auto names = [] {
        std::string all;
        for (const Ref<NGroup>& each : NRoot::AllInstances())
            all += each->Name() + " ";
        return all;
    };
    EXPECT_EQ(names(), "Above Root ");
    above->GetSceneObject().SetActive(false);
    EXPECT_EQ(names(), "Root ");
}

class TextRenderer : public NRendererOf<std::string> {
public:
    std::vector<std::string> seen;

protected:
    using NRendererOf::DataChanged;
    void DataChanged(const std::string* item) override {
        seen.push_back(item ? *item : "none");
        if (seen.back() == "bad")
            throw Exception("No");
    }
};

TEST_F(Groups, RenderersGetTheirItems) {
    const Ref<TextRenderer> renderer = Add<TextRenderer>(root, "Row");
    renderer->SetData(std::string("one"));
    renderer->SetData(Value());
    renderer->SetData(7);
    EXPECT_THAT(renderer->seen, ElementsAre("one", "none"));
    EXPECT_EQ(renderer->Data(), Value::Of(7));
    EXPECT_TRUE(log.Contains("Exception during NRenderer.DataChanged, for data = 7 renderer name = Row"));
    log.Clear();
    renderer->SetData(std::string("bad"));
    EXPECT_TRUE(log.Contains("for data = bad"));
    EXPECT_EQ(renderer->Data().ToString(), "bad");

    NRenderersCollection both;
    both.AddSubRenderer(renderer);
    both.AddSubRenderer(renderer);
    renderer->seen.clear();
    both.SetData(Value::Of(std::string("two")));
    EXPECT_THAT(renderer->seen, ElementsAre("two", "two"));
}

TEST_F(Groups, ShowSimpleTexts) {
    const Ref<SimpleStringRenderer> row = Add<SimpleStringRenderer>(root, "Row");
    const Ref<NLabel> label = Add<NLabel>(row, "Label");
    row->SetMainLabel(label);
    row->SetData(std::string("Anna"));
    EXPECT_EQ(label->Label()->Text(), "Anna");
    row->SetData(7);
    EXPECT_EQ(label->Label()->Text(), "");

    const Ref<SimpleLocalizedStringRenderer> localized = Add<SimpleLocalizedStringRenderer>(root, "Localized");
    localized->SetData(std::string("caption_ok"));
    const Ref<NLocalizedLabel> caption = Add<NLocalizedLabel>(localized, "Label");
    localized->SetMainLabel(caption);
    localized->Refresh();
    EXPECT_EQ(caption->KeyTemplate(), "caption_ok");
}

TEST_F(Groups, TakeAScalersScaleBack) {
    const Ref<NGroup> inner = Add<NGroup>(group, "Inner");
    inner->SetLayout<NVerticalLayout>();
    group->SetLayout<NVerticalLayout>()->SetLayoutScale(1.25f);
    const auto reverse = [&](const Ref<NGroup>& scaler) {
        const Ref<ReverseUIScalerV2> added = inner->GetSceneObject().AddComponent<ReverseUIScalerV2>();
        added->reversScaleGroup = inner;
        added->uiScaler = scaler;
        Step();
        return inner->Layout()->LayoutScale();
    };
    EXPECT_FLOAT_EQ(reverse(group), 0.8f);
    EXPECT_FLOAT_EQ(reverse(root), 0.8f);
}

TEST(ItemValue, EqualsWhatIsTheSameObject) {
    const Ptr<std::string> shared = MakePtr<std::string>("card");
    EXPECT_EQ(Value::Of(shared), Value::Of(shared));
    EXPECT_FALSE(Value::Of(shared) == Value::Of(MakePtr<std::string>("card")));
    EXPECT_EQ(Value::Of(std::string("a")), Value::Of(std::string("a")));
    EXPECT_FALSE(Value::Of(1) == Value::Of(1.0f));
    EXPECT_EQ(Value(), Value());
}

class Note : public AddonEventDispatcher<NGroup> {};

TEST_F(Groups, AddonsKnowTheirComponent) {
    const Ref<Note> note = group->GetSceneObject().AddComponent<Note>();
    EXPECT_EQ(note->MyComponent(), group);
    const Ref<Note> lost = SceneObject::Create("Plain")->AddComponent<Note>();
    EXPECT_THROW(lost->MyComponent(), Exception);
    EXPECT_FALSE(lost->MyComponentExists());
    EXPECT_FALSE(lost->MyComponent());
}

TEST_F(Groups, ScaleTheirContentAlong) {
    EditorScalingParams& scaling = *group->GetSceneObject().AddComponent<EditorScalingParams>();
    EXPECT_EQ(scaling.TemplateScale(10, 10), Vector3(1, 1, 1));
    scaling.SetData(200, 100, {2, 2, 2});
    EXPECT_EQ(scaling.TemplateScale(400, 50), Vector3(4, 1, 1));
}

TEST_F(Groups, ShowAndFade3DContent) {
    AddAssets("tests/ui/components/files");
    const Ref<NComponent6D> ball = Add<NComponent6D>(root, "Ball", 0, 0, 200, 200);
    Step();
    EXPECT_FALSE(ball->InstantiateTemplate("there/is/none"));
    const Ref<SceneObject> content = ball->InstantiateTemplate("Ball");
    ASSERT_TRUE(content);
    EXPECT_EQ(content->GetTransform().LocalPosition(), Vector3(100, -100, 0));
    const Vector3 before = content->GetTransform().LocalScale();
    ball->NBaseComponent::Resize(400, 100);
    EXPECT_FLOAT_EQ(content->GetTransform().LocalScale().x, before.x * 2);
    EXPECT_FLOAT_EQ(content->GetTransform().LocalScale().y, before.y / 2);
    EXPECT_EQ(content->GetTransform().LocalPosition(), Vector3(200, -50, 0));

    const Ref<Renderer> renderer = content->GetComponentInChildren<Renderer>(true);
    ball->GetPanelAddon()->SetDepth(4);
    EXPECT_EQ(renderer->SortingOrder(), 3600);
    ball->SetAlpha(0.001f);
    EXPECT_FALSE(renderer->IsEnabled());
    ball->SetAlpha(0.5f);
    EXPECT_TRUE(renderer->IsEnabled());
    root->SetVisible(false);
    EXPECT_FALSE(renderer->IsEnabled());

    ball->DeleteContent();
    EXPECT_FALSE(ball->HasContent());
    Step();
    EXPECT_FALSE(content);
}

} // namespace
