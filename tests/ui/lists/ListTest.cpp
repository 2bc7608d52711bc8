#include "../InterfaceTest.h"

#include "ui/components/NRendererOf.h"
#include "ui/controls/NLabel.h"
#include "ui/input/MouseEvents.h"
#include "ui/lists/NList.h"
#include "ui/lists/NScrollableList.h"
#include "ui/scrolling/NDraggableContentHolder.h"

namespace {

// Remembers which number it shows.
class NumberRow final : public NRendererOf<int> {
public:
    int shown = -1;
    int selections = 0;

    void Select() override { ++selections; }

protected:
    void DataChanged(const int* item) override { shown = item ? *item : -1; }

    REFLECTED(NumberRow);
};
DESCRIBE(NumberRow) {
    type.Base<NRendererOf<int>>();
}

// Says itself how long it is.
struct TallItem final : NScrollableList::CustomRendererData {
    float Height() const override { return 70; }

    REFLECTED(TallItem);
};
DESCRIBE(TallItem) { type.Base<NScrollableList::CustomRendererData>(); }

std::vector<int> Numbers(int count) {
    std::vector<int> numbers(static_cast<std::size_t>(count));
    std::iota(numbers.begin(), numbers.end(), 0);
    return numbers;
}

class ListTest : public InterfaceTest {
protected:
    ListTest() {
        rowTemplate = SceneObject::Create("Row")->AddComponent<NumberRow>();
        rowTemplate->GetSceneObject().SetActive(false);
    }

    template <class T>
    Ref<T> MakeList(float width, float height) {
        const Ref<T> list = Add<T>(root, "List", 0, 0, width, height);
        list->SetRendererTemplate(rowTemplate);
        return list;
    }
    // 300 x 400, one row of 50 below the other, with 5 between.
    Ref<NScrollableList> MakeScrollableList() {
        const Ref<NScrollableList> list = MakeList<NScrollableList>(320, 420); // its padding is 10
        list->SetReturnRenderersToPool(true);
        Step();
        return list;
    }

    const Ref<NRoot> root = MakeRoot();
    Ref<NumberRow> rowTemplate;
};

TEST_F(ListTest, RenderersAreKeptForTheNextItems) {
    const Ref<NList> list = MakeList<NList>(300, 400);
    Step();
    list->SetDataProvider(Numbers(5));
    list->SetDataProvider(Numbers(2));
    EXPECT_EQ(list->AllRenderersIncludingDisabled().size(), 5u);
    EXPECT_EQ(list->Renderers().size(), 2u);
    list->SetDataProvider(Numbers(4));
    EXPECT_EQ(list->AllRenderersIncludingDisabled().size(), 5u);
    EXPECT_EQ(list->GetRenderer<NumberRow>(3)->shown, 3);
    EXPECT_EQ(list->GetRenderer<NumberRow>(3)->Name(), "ItemRenderer003");
    EXPECT_TRUE(list->GetRendererForIndex(3)->IsLast());
}

TEST_F(ListTest, FixedRenderersShowWhatComes) {
    AddAssets("tests/ui/lists/files");
    const Ref<NFixedList> list = GuiUtil::InstantiateNComponent(root, "Fixed").As<NFixedList>();
    const auto shown = [&] { return list->GetRendererForIndex(1)->MainLabel()->Label()->Text(); };
    list->SetDataProvider(std::vector<std::string>{"A", "B"});
    Step();
    EXPECT_EQ(shown(), "B");
    list->SetDataProvider(std::vector<std::string>{"C", "D"});
    EXPECT_EQ(shown(), "D");
}

TEST_F(ListTest, TapsSelectAndTellTheIndex) {
    const Ref<NList> list = MakeList<NList>(300, 400);
    Step();
    list->SetDataProvider(Numbers(3));
    std::vector<std::string> told;
    list->Subscribe(NBaseList::SelectionChanged, Callback<void(NBaseList::EventArgs&)>(Bind(this, [&](NBaseList::EventArgs& args) {
        const auto& change = dynamic_cast<NBaseList::SelectionChangedEventArgs&>(args);
        told.push_back(std::to_string(change.OldIndex) + " to " + std::to_string(change.NewIndex));
    })));
    list->Subscribe(NBaseList::ItemRendererClicked, Callback<void(NBaseList::EventArgs&)>(Bind(this, [&](NBaseList::EventArgs& args) {
        told.push_back("click " + std::to_string(dynamic_cast<NBaseList::ItemRendererEventArgs&>(args).Index));
    })));
    const auto tap = [&](int index) {
        const Ref<NRenderer> row = list->GetRendererForIndex(index);
        Kavrin::Events::PressArgs press{Ref<Kavrin::Events::IEventDispatcher>(row), true, {}};
        row->Dispatch(MouseEvents::OnPress, press);
        Kavrin::Events::ClickArgs click{Ref<Kavrin::Events::IEventDispatcher>(row), false};
        row->Dispatch(MouseEvents::OnClick, click);
    };
    list->SetDeselectOnDoubleSelect(true);
    tap(1);
    tap(2);
    tap(2);
    EXPECT_THAT(told, testing::ElementsAre("-1 to 1", "click 1", "1 to 2", "click 2", "2 to -1", "click 2"));
    EXPECT_EQ(list->GetRenderer<NumberRow>(2)->selections, 1);
}

TEST_F(ListTest, ALongListOnlyHasTheRowsThatCanBeSeen) {
    const Ref<NScrollableList> list = MakeScrollableList();
    list->SetDataProvider(Numbers(10000));
    EXPECT_EQ(list->ContentGroupSize(), 10000 * 55 - 5);
    for (const float place : {0.0f, -1000.0f, -1027.0f, -300000.0f, -549595.0f}) {
        list->SetCurrentContentOffset(place);
        EXPECT_LE(list->Renderers().size(), 9u) << place;
        for (const Ref<NRenderer>& row : list->Renderers())
            EXPECT_EQ(row.As<NumberRow>()->shown, row->Index()) << place;
        const int first = list->FirstVisibleRendererIndex();
        EXPECT_LE(list->RendererPrimaryPosition(first), -place + 50) << place;
        EXPECT_TRUE(list->GetRendererForIndex(first));
    }
    EXPECT_EQ(list->LastVisibleRendererIndex(), 9999);
    list->SetDataProvider(Numbers(3));
    EXPECT_EQ(list->Renderers().size(), 3u);
    EXPECT_EQ(list->CurrentContentOffset(), 0) << "it doesn't stay beyond the end";
    list->SetDataProvider(nullptr);
    EXPECT_EQ(list->FirstVisibleRendererIndex(), -1);
    EXPECT_EQ(list->ContentGroupSize(), 0);
}

TEST_F(ListTest, RowsAndGapsFollowTheSettings) {
    const Ref<NScrollableList> list = MakeScrollableList();
    using Strategy = NScrollableList::SecondaryAxisResizeStrategyType;
    list->SetDataProvider(Numbers(5));
    list->SetSecondaryAxisResizeStrategy(Strategy::DoNotResize);
    list->SetRenderersPerSecondaryAxis(0);
    EXPECT_EQ(list->RendererPrimaryPosition(2), 55) << "two fit beside each other";
    EXPECT_EQ(list->ContentGroupSize(), 160);
    list->SetSecondaryAxisResizeStrategy(Strategy::ResizeRenderers);
    list->SetRenderersPerSecondaryAxis(3);
    EXPECT_NEAR(list->GetRendererForIndex(0)->Width(), 96.67f, 0.01f);

    list->SetRenderersPerSecondaryAxis(1);
    auto items = MakePtr<ListItems>();
    items->push_back(Value::Of(1));
    items->push_back(Value::Of(NScrollableList::GapBetweenRenderers(20)));
    items->push_back(Value::Of(2));
    list->SetDataProvider(items);
    EXPECT_EQ(list->RendererPrimaryPosition(2), 75);
    EXPECT_EQ(list->Renderers().size(), 2u);

    list->SetDataProvider(std::vector<TallItem>(3));
    EXPECT_EQ(list->RendererPrimaryPosition(2), 2 * (70 + 5));
    EXPECT_EQ(list->GetRendererForIndex(1)->Height(), 70);

    // One that is too wide has a row of its own, and is named once.
    list->SetSecondaryAxisResizeStrategy(Strategy::DoNotResize);
    list->SetRenderersPerSecondaryAxis(0);
    log.Clear();
    list->SetDesiredRendererSize({310, 50});
    list->SetDataProvider(Numbers(2));
    EXPECT_EQ(list->RendererPrimaryPosition(1), 55);
    EXPECT_TRUE(log.Contains("Renderer size you set for index 1 is bigger that entire list."));
}

TEST_F(ListTest, ScrollingByCodeBringsRowsIntoView) {
    using Focus = NScrollableList::FocusPosition;
    const Ref<NScrollableList> list = MakeScrollableList();
    list->SetLeadingContentOffset(30);
    list->SetDataProvider(Numbers(100));
    list->FocusOnIndex(10, Focus::Beginning, true, false);
    EXPECT_EQ(list->CurrentContentOffset(), -550) << "with the air before it";
    list->FocusOnIndex(10, Focus::End, true, false);
    EXPECT_EQ(list->CurrentContentOffset(), -(30 + 550 + 50 - 400));
    list->ScrollToBottom(false);
    EXPECT_EQ(list->LastFullyVisibleRendererIndex(), 99);
    bool arrived = false;
    list->FocusOnIndex(0, Focus::Beginning, true, true, 0.2f, Bind(this, [&] { arrived = true; }));
    Step(30);
    EXPECT_TRUE(arrived);
    EXPECT_EQ(list->FirstVisibleRendererIndex(), 0);
}

} // namespace
