#include "../InterfaceTest.h"

#include "platform/base/Reflect.h"

namespace {

using testing::ElementsAre;
using testing::FloatEq;

// Writes down what happens to it.
class Witness : public NGroup {
public:
    std::vector<std::string> Take() { return std::exchange(events, {}); }

    inline static std::vector<std::string> enabledOrder;

protected:
    void WidthChanged() override { events.push_back("width"); }
    void SizeChanged() override { events.push_back("size"); }
    void OnGlobalEnabledChanged() override {
        NGroup::OnGlobalEnabledChanged();
        enabledOrder.push_back(Name());
    }

private:
    std::vector<std::string> events;

    REFLECTED(Witness);
};

DESCRIBE(Witness) {
    type.Base<NGroup>();
}

class ComponentTree : public InterfaceTest {
protected:
    Ref<NRoot> root = MakeRoot();
};

TEST_F(ComponentTree, SaysWhenAnObjectHasTwo) {
    Add<NGroup>(root, "Page");
    EXPECT_EQ(log.Count(LogLevel::Error), 0);
    Add<NGroup>(root, "Twice")->GetSceneObject().AddComponent<Witness>();
    EXPECT_TRUE(log.Contains("Root/Twice has two components that place it: Witness is one too many"));
}

TEST_F(ComponentTree, TellsOfNewSizesOnly) {
    const Ref<Witness> component = Add<Witness>(root, "A", 0, 0, 100, 50);
    component->Take();
    std::vector<std::string> told;
    component->AddResizeWidthAction(Bind(&*component, [&](float width) { told.push_back("w" + std::to_string(int(width))); }));
    component->AddResizeHeightAction(Bind(&*component, [&](float height) { told.push_back("h" + std::to_string(int(height))); }));
    component->AddResizeAction(Bind(&*component, [&] { told.push_back("any"); }));

    component->SetWidth(100.00005f);
    EXPECT_THAT(component->Take(), ElementsAre());
    component->SetWidth(120);
    EXPECT_THAT(component->Take(), ElementsAre("size", "width"));
    EXPECT_THAT(std::exchange(told, {}), ElementsAre("w120", "any"));
    component->NBaseComponent::Resize(120, 60);
    EXPECT_THAT(std::exchange(told, {}), ElementsAre("h60", "any"));

    component->Take();
    component->ResizeThatIgnoresApproximatelyChecks(120, 60);
    EXPECT_THAT(component->Take(), ElementsAre("size"));
    EXPECT_THAT(told, ElementsAre());
    EXPECT_FALSE(NBaseComponent::IgnoreApproximatelyChecks());
}

TEST_F(ComponentTree, IgnoresNoChecksAfterAnException) {
    const Ref<NComponent> component = Add(root, "A");
    component->AddResizeAction(Bind(&*component, [] { throw Exception("No"); }));
    EXPECT_THROW(component->ResizeThatIgnoresApproximatelyChecks(1, 1), Exception);
    EXPECT_FALSE(NBaseComponent::IgnoreApproximatelyChecks());
}

TEST_F(ComponentTree, CombinesAlphaVisibilityAndEnabledState) {
    const Ref<NGroup> group = Add<NGroup>(root, "Group");
    const Ref<NComponent> child = Add(group, "Child");
    const Ref<NComponent> hidden = Add(group, "Hidden");
    hidden->SetVisible(false);
    group->SetAlpha(0.5f);
    child->SetAlpha(0.5f);
    EXPECT_FLOAT_EQ(child->GlobalAlpha(), 0.25f);
    int changes = 0;
    child->OnAlphaChanged += Bind(&*child, [&] { ++changes; });
    group->SetAlpha(7);
    EXPECT_FLOAT_EQ(group->Alpha(), 1);
    EXPECT_FLOAT_EQ(child->GlobalAlpha(), 0.5f);
    EXPECT_EQ(changes, 1);

    group->SetVisible(false);
    EXPECT_FALSE(child->GlobalVisible());
    EXPECT_TRUE(child->Visible());
    EXPECT_FALSE(child->VisibleAndEnabled());
    group->SetVisible(true);
    EXPECT_TRUE(child->GlobalVisible());
    EXPECT_FALSE(hidden->GlobalVisible());

    group->SetEnabled(false);
    EXPECT_EQ(child->CurrentUIState(), NComponent::UIState::Disabled);
    group->SetEnabled(true);
    EXPECT_EQ(child->CurrentUIState(), NComponent::UIState::Normal);
}

TEST_F(ComponentTree, TellsParentsFirstThatTheyAreDisabled) {
    const Ref<Witness> top = Add<Witness>(root, "Top");
    const Ref<Witness> first = Add<Witness>(top, "First");
    Add<Witness>(first, "Deep");
    Add<Witness>(top, "Off")->SetEnabled(false);
    Witness::enabledOrder.clear();
    top->SetEnabled(false);
    EXPECT_THAT(Witness::enabledOrder, ElementsAre("Top", "First", "Deep"));
}

TEST_F(ComponentTree, TakesOverWhatItsNewGroupShows) {
    const Ref<NGroup> from = Add<NGroup>(root, "From");
    const Ref<NGroup> to = Add<NGroup>(root, "To");
    to->SetAlpha(0.5f);
    to->SetVisible(false);
    const Ref<NGroup> moved = Add<NGroup>(from, "Moved");
    const Ref<NComponent> below = Add(moved, "Below");
    below->SetAlpha(0.5f);
    moved->SetParent(to);
    EXPECT_EQ(moved->Parent(), to);
    EXPECT_EQ(moved->GetTransform().Parent(), &to->GetTransform());
    EXPECT_EQ(from->GetNTransform().Count(), 0);
    EXPECT_FLOAT_EQ(below->GlobalAlpha(), 0.25f);
    EXPECT_FALSE(below->GlobalVisible());

    moved->SetParent(nullptr);
    EXPECT_TRUE(log.Contains("Must nest inside NGroup"));
    EXPECT_EQ(moved->Parent(), to);

    // Into a part of a copy that was never switched on.
    const Ref<NGroup> original = Add<NGroup>(root, "Original");
    Add<NGroup>(original, "Inner");
    original->GetSceneObject().SetActive(false);
    const Ref<NGroup> copy = GuiUtil::InstantiateNComponent(to, original);
    moved->SetParent(copy->GetTransform().Child(0).GetSceneObject().GetComponent<NGroup>());
    copy->GetSceneObject().SetActive(true);
    EXPECT_FLOAT_EQ(below->GlobalAlpha(), 0.25f);
    EXPECT_FALSE(below->GlobalVisible());
}

template <class Walk>
std::string Names(const Walk& walk) {
    std::string names;
    for (const NComponent* component : walk)
        names += component->Name();
    return names;
}

TEST_F(ComponentTree, IsWalkedInBothOrders) {
    const Ref<NGroup> a = Add<NGroup>(root, "A");
    const Ref<NGroup> b = Add<NGroup>(a, "B");
    const Ref<NGroup> c = Add<NGroup>(a, "C");
    Add(b, "D");
    NTransform* const top = &a->GetNTransform();
    const auto notB = [](const NComponent& component) { return component.Name() != "B"; };
    EXPECT_EQ(Names(NTransform::StaticLevelOrderTraversal(top)), "BCD");
    EXPECT_EQ(Names(NTransform::StaticLevelOrderTraversal(top, nullptr, false, true)), "ABCD");
    EXPECT_EQ(Names(NTransform::StaticLevelOrderTraversal(top, notB)), "C");
    EXPECT_EQ(Names(NTransform::StaticPostOrderTraversal(top, nullptr, false, true)), "DBCA");
    EXPECT_EQ(Names(NTransform::StaticPostOrderTraversal(top, nullptr, true, true)), "CDBA");
    EXPECT_EQ(Names(NTransform::StaticPostOrderTraversal(top, notB)), "C");
    const auto notA = [](const NComponent& component) { return component.Name() != "A"; };
    EXPECT_EQ(Names(NTransform::StaticLevelOrderTraversal(top, notA, false, true)), "");

    c->SetAsFirstSibling();
    EXPECT_EQ(Names(a->GetNTransform()), "CB");
    c->SetAsLastSibling();
    EXPECT_EQ(Names(a->GetNTransform()), "BC");
}

TEST_F(ComponentTree, MayChangeWhileItIsWalked) {
    const Ref<NGroup> top = Add<NGroup>(root, "Top");
    const Ref<NGroup> a = Add<NGroup>(top, "A");
    const Ref<NGroup> b = Add<NGroup>(top, "B");
    Add(b, "C");
    std::string seen;
    for (NComponent* component : NTransform::StaticLevelOrderTraversal(&top->GetNTransform())) {
        seen += component->Name();
        if (component == a.Get())
            DestroyImmediate(&b->GetSceneObject());
    }
    EXPECT_EQ(seen, "A");
    EXPECT_EQ(top->GetNTransform().Count(), 1);
}

TEST_F(ComponentTree, FindsChildrenByPathWhateverTheirCase) {
    const Ref<NGroup> page = Add<NGroup>(root, "Page");
    const Ref<NComponent> title = Add(page, "Title");
    const std::vector<std::string> path{"page", "TITLE"};
    EXPECT_EQ(root->FindChildByPath(path), title);
    EXPECT_EQ(root->FindChildByPath({}), root);
    EXPECT_EQ(root->FindChildByPath(std::span(path).last(1)), nullptr);
}

TEST_F(ComponentTree, ReportsWhatHasNoGroupAboveIt) {
    const Ref<SceneObject> plain = SceneObject::Create("Plain", &root->GetTransform());
    const Ref<NComponent> lost = SceneObject::Create("Lost", &plain->GetTransform())->AddComponent<NComponent>();
    EXPECT_EQ(lost->Parent(), nullptr);
    EXPECT_TRUE(log.Contains("Root/Plain/Lost"));
}

TEST_F(ComponentTree, LeavesNothingBehind) {
    const Ref<NGroup> page = Add<NGroup>(root, "Page");
    const Ref<NComponent> child = Add(page, "Child");
    Destroy(&page->GetSceneObject());
    EXPECT_EQ(child->Parent(), page);
    Step();
    EXPECT_FALSE(child);
    EXPECT_EQ(root->GetNTransform().Count(), 0);

    // A group that never woke ends without its callback.
    const Ref<NGroup> original = Add<NGroup>(root, "Original");
    original->GetSceneObject().SetActive(false);
    const Ref<NGroup> copy = GuiUtil::InstantiateNComponent(root, original);
    EXPECT_EQ(root->GetNTransform().Count(), 2);
    Destroy(&copy->GetSceneObject());
    Step();
    EXPECT_EQ(root->GetNTransform().Count(), 1);
}

TEST_F(ComponentTree, CopiesKeepWhatTheyWereTold) {
    const Ref<NGroup> original = Add<NGroup>(root, "Row", 0, 0, 300, 80);
    original->SetAlpha(0.5f);
    Add(original, "Icon")->SetVisible(false);
    root->SetAlpha(0.5f);
    const Ref<NGroup> copy = root->InstantiateChild(original);
    EXPECT_EQ(copy->Parent(), root);
    EXPECT_EQ(copy->Width(), 300);
    EXPECT_FLOAT_EQ(copy->GlobalAlpha(), 0.25f);
    ASSERT_EQ(copy->GetNTransform().Count(), 1);
    EXPECT_FALSE(copy->GetNTransform()[0]->GlobalVisible());
    EXPECT_FLOAT_EQ(copy->GetNTransform()[0]->GlobalAlpha(), 0.25f);
}

TEST_F(ComponentTree, FilesBringCompleteComponents) {
    AddAssets("tests/ui/components/files");
    const Ref<NGroup> page = root->InstantiateChild<NGroup>("Page");
    ASSERT_TRUE(page);
    EXPECT_FLOAT_EQ(page->GlobalAlpha(), 0.5f);
    const Ref<NComponent> hidden = page->GetNTransform()[0];
    const Ref<NComponent> child = hidden->GetNTransform()[0];
    EXPECT_FALSE(hidden->GlobalVisible());
    EXPECT_FALSE(child->GlobalVisible());
    EXPECT_FALSE(child->GlobalIsEnabled());
    EXPECT_FLOAT_EQ(child->GlobalAlpha(), 0.5f);
    Step();
    EXPECT_EQ(child->CurrentUIState(), NComponent::UIState::Disabled);
    const Ref<NComponent> button = page->GetNTransform()[1];
    EXPECT_TRUE(NComponent::GetPanelAddon(*button));
    EXPECT_EQ(log.Count(LogLevel::Error), 0);
}

} // namespace
