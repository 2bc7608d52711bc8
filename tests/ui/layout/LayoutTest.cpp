/*
 * Checks where layouts put the children of a group of 300 by 200 and how the autofit helpers
 * resize groups and children. A test usually picks a layout with Use, adds children, hangs
 * settings on them with Settings and compares the rectangles through IsAt. Changes to settings and
 * alignments are followed by ForceResize before anything is compared, while a new size, padding or
 * scale of the group reaches the children by itself. Many tests go on with the same group, so
 * later numbers build on earlier changes.
 */
#include "../InterfaceTest.h"

#include "engine/device/SafeArea.h"
#include "ui/addons/SyncSizeAddon.h"
#include "ui/layout/AutofitUtil.h"
#include "ui/layout/LayoutSettingsUtil.h"
#include "ui/layout/NAbsoluteLayout.h"
#include "ui/layout/NAspectRatioLayout.h"
#include "ui/layout/NFillAllLayout.h"
#include "ui/layout/NGridLayout.h"
#include "ui/layout/NHorizontalLayout.h"
#include "ui/layout/NIsometricGridLayout.h"
#include "ui/layout/NNoLayout.h"
#include "ui/layout/NVerticalLayout.h"
#include "ui/layout/UIScalerV2.h"
#include "ui/screen/DisplayChangeMonitor.h"

using testing::ElementsAre;
using testing::FloatNear;

namespace {

using Horizontal = NLayout::HorizontalAlignType;
using Vertical = NLayout::VerticalAlignType;

// The tolerance of 0.01 lets thirds be written with two decimals. The actual rectangle goes to the
// listener, so a failure shows all four numbers and not just that they differ.
MATCHER_P4(IsAt, x, y, width, height, "") {
    const Vector2 place = arg->Position();
    *result_listener << "(" << place.x << ", " << place.y << ", " << arg->Width() << ", " << arg->Height() << ")";
    return std::abs(place.x - x) < 0.01f && std::abs(place.y - y) < 0.01f && std::abs(arg->Width() - width) < 0.01f &&
           std::abs(arg->Height() - height) < 0.01f;
}

class LayoutTest : public InterfaceTest {
protected:
    // root has its initializer and is declared before group, so it exists when this body runs.
    LayoutTest() { group = Add<NGroup>(root, "Group", 0, 0, 300, 200); }

    template <class T>
    T& Use() {
        // A second call on the same group puts another layout in place of the first, while the
        // children and their settings stay.
        return *group->SetLayout<T>();
    }
    // The children all start in the same corner, so positions that differ come from the layout.
    std::vector<Ref<NComponent>> AddChildren(int count, float width = 100, float height = 40) {
        std::vector<Ref<NComponent>> children;
        for (int i = 0; i < count; ++i)
            children.push_back(Add(group, "Child" + std::to_string(i), 0, 0, width, height));
        return children;
    }
    template <class T = NLayoutSettings>
    static T& Settings(const Ref<NComponent>& component) {
        return *component->AddSettings<T>();
    }

    const Ref<NRoot> root = MakeRoot();
    Ref<NGroup> group;
};

// The arguments are the parent's length, the present position and the child's own length. Without
// offsets the position stays as it is, here 7.
TEST_F(LayoutTest, OffsetsPinAndStretch) {
    NLayoutSettings& settings = Settings(Add(group, "Child"));
    EXPECT_EQ(settings.CalculateX(300, 7, 50), 7);
    settings.RightOffset.SetAbsolute(20);
    // Pinned to the right: 300 - 20 - 50 = 230.
    EXPECT_EQ(settings.CalculateX(300, 0, 50), 230);
    EXPECT_EQ(settings.CalculateWidth(300, 50), 50);
    settings.LeftOffset.SetAbsolute(10);
    EXPECT_EQ(settings.CalculateX(300, 0, 50), 10);
    // Offsets on both sides stretch the child: 300 - 10 - 20 = 270, whatever its own width.
    EXPECT_EQ(settings.CalculateWidth(300, 50), 270);
    settings.CenterHorizontalOffset.SetRelative(0.1f);
    // The offset from the centre wins over those from the sides: (200 - 50) / 2 = 75, plus a tenth
    // of 200.
    EXPECT_EQ(settings.CalculateX(200, 0, 50), 95);

    // Left becomes top and right becomes bottom, and the old sides are left unset.
    settings.RotateClockwise();
    EXPECT_EQ(settings.TopOffset.Value(), 10);
    EXPECT_EQ(settings.BottomOffset.Value(), 20);
    EXPECT_FALSE(settings.LeftOrRightOffsetSet());
    settings.RotateCounterClockwise();
    EXPECT_EQ(settings.LeftOffset.Value(), 10);
}

TEST_F(LayoutTest, LengthsAreWrittenShort) {
    NLayoutSize size;
    EXPECT_TRUE(NLayoutSize::ParseShortForm("50%", &size));
    EXPECT_TRUE(size.IsRelative());
    EXPECT_EQ(NLayoutSize::CalculateValue(size, 300), 150);
    EXPECT_TRUE(NLayoutSize::ParseShortForm("-12.5", &size));
    EXPECT_EQ(size.AbsoluteSizeValue.NominalInSp, -12.5f);
    // A number is required, and nothing but a percent sign may follow it.
    for (const char* wrong : {"", "%", "12px", "a"})
        EXPECT_FALSE(NLayoutSize::ParseShortForm(wrong, &size)) << wrong;
    size.SetInactive();
    // An inactive length equals a new one, so nothing of the -12.5 may remain in the comparison.
    EXPECT_EQ(size, NLayoutSize());
}

TEST_F(LayoutTest, AStackSharesWhatFixedLengthsLeave) {
    NVerticalLayout& layout = Use<NVerticalLayout>();
    layout.SetVerticalGap(10);
    const auto children = AddChildren(4);
    Settings<NRelativeSettings>(children[0]).Height.SetAbsolute(50);
    Settings<NRelativeSettings>(children[1]).Height.SetRelative(1);
    Settings<NRelativeSettings>(children[2]).Height.SetRelative(2);
    // Left out of the layout, this child keeps its place and size and costs neither a share nor a
    // gap.
    children[3]->SetIncludeInLayout(false);
    group->SetHeight(500);
    // 500 less the fixed 50 and two gaps of 10 leaves 430, shared one to two: 143.33 and 286.67.
    // The third child starts at 60 + 143.33 + 10 = 213.33.
    EXPECT_THAT(children, ElementsAre(IsAt(0, 0, 100, 50), IsAt(0, 60, 100, 143.33f), IsAt(0, 213.33f, 100, 286.67f),
                                      IsAt(0, 0, 100, 40)));
    // Nothing is left for them.
    group->SetHeight(60);
    // 60 - 50 - 20 would be negative, so the share stops at 0. The gaps remain, which puts the
    // child at 70, beyond the end of the group.
    EXPECT_THAT(children[2], IsAt(0, 70, 100, 0));
}

TEST_F(LayoutTest, RowsAndStacksAlignEachChildAndAllTogether) {
    NHorizontalLayout& row = Use<NHorizontalLayout>();
    row.SetHorizontalGap(10);
    row.SetVerticalAlignOfChildren(Vertical::Center);
    row.SetHorizontalAlignOfChildren(Horizontal::Right);
    group->SetContentPaddingRight(20);
    const auto children = AddChildren(2);
    group->ForceResize();
    // The padding leaves 280, and the row takes 100 + 10 + 100 = 210, so it starts at 70. Each
    // child is centred in the height: (200 - 40) / 2 = 80.
    EXPECT_THAT(children, ElementsAre(IsAt(70, 80, 100, 40), IsAt(180, 80, 100, 40)));

    row.SetReverseSort(true);
    row.SetHorizontalAlignOfChildren(Horizontal::Center);
    group->ForceResize();
    // Centred, the row starts at (280 - 210) / 2 = 35, now with the second child in front.
    EXPECT_THAT(children, ElementsAre(IsAt(145, 80, 100, 40), IsAt(35, 80, 100, 40)));

    // As wide as the widest child, not as the group.
    group->SetContentPaddingRight(0);
    children[1]->SetWidth(60);
    // The gap of 10 is taken over from the row; a new vertical layout would have none.
    NVerticalLayout& stack = Use<NVerticalLayout>().Initialize(row);
    stack.SetReverseSort(false);
    stack.SetVerticalAlignOfChildren(Vertical::Bottom);
    stack.SetMaxAbsoluteWidthStrategy(NVerticalLayout::MaxAbsoluteWidthStrategyType::JustChildren);
    group->ForceResize();
    // The stack is 40 + 10 + 40 = 90 high and ends at the bottom, so it starts at 110. The narrow
    // child is centred within the widest: (100 - 60) / 2 = 20, where the group's width would give
    // 120.
    EXPECT_THAT(children, ElementsAre(IsAt(0, 110, 100, 40), IsAt(20, 160, 60, 40)));
}

TEST_F(LayoutTest, OneLengthFollowsFromTheOther) {
    Use<NVerticalLayout>();
    const auto children = AddChildren(2);
    NRelativeSettings& settings = Settings<NRelativeSettings>(children[0]);
    settings.Width.SetAbsolute(100);
    settings.AspectRatio = 2;
    group->ForceResize();
    EXPECT_THAT(children, ElementsAre(IsAt(0, 0, 100, 50), IsAt(0, 50, 100, 40)));
    // The height of the first child follows from its width and ratio, so autofit must not change
    // it; the second has no such tie.
    EXPECT_FALSE(AutofitUtil::LayoutAllowsSizeChanges(children[0].Get()).height);
    EXPECT_TRUE(AutofitUtil::LayoutAllowsSizeChanges(children[1].Get()).height);

    Use<NAbsoluteLayout>();
    NLayoutSettings& free = Settings(children[0]);
    free.LeftOffset.SetAbsolute(0);
    free.RightOffset.SetAbsolute(0);
    free.AspectRatio = 2;
    group->ForceResize();
    // Pinned on both sides, the child is 300 wide and therefore 150 high, centred at (200 - 150) /
    // 2 = 25. The child without settings is centred both ways.
    EXPECT_THAT(children, ElementsAre(IsAt(0, 25, 300, 150), IsAt(100, 80, 100, 40)));
    free.BottomOffset.SetAbsolute(0);
    group->ForceResize();
    // The offset at the bottom moves the child to 200 - 150 = 50 and leaves its derived height
    // alone.
    EXPECT_THAT(children[0], IsAt(0, 50, 300, 150));
}

TEST_F(LayoutTest, GridsFillRows) {
    using H = NGridLayout::GridHorizontalAlignType;
    using V = NGridLayout::GridVerticalAlignType;
    NGridLayout& grid = Use<NGridLayout>();
    grid.SetCellWidth(90);
    grid.SetCellHeight(30);
    grid.SetHorizontalGap(10);
    grid.SetVerticalGap(10);
    const auto children = AddChildren(4);
    struct Case {
        H horizontal;
        V vertical;
        Vector2 first;
        Vector2 last;
    };
    // Three cells fit, since 3 * 90 + 2 * 10 = 290, and the fourth child opens a second row. Right
    // and bottom fill from that corner, so the second row lies above the first. In the centre each
    // row is centred by itself: the full one starts at 5, the single cell at (300 - 90) / 2 = 105,
    // and both rows together at (200 - 70) / 2 = 65.
    for (const Case& expected : {Case{H::Left, V::Top, {0, 0}, {0, 40}}, Case{H::Right, V::Bottom, {210, 170}, {210, 130}},
                                 Case{H::Center, V::Middle, {5, 65}, {105, 105}}}) {
        grid.SetHorizontalAlign(expected.horizontal);
        grid.SetVerticalAlign(expected.vertical);
        group->ForceResize();
        EXPECT_THAT(children[0], IsAt(expected.first.x, expected.first.y, 90, 30));
        EXPECT_THAT(children[3], IsAt(expected.last.x, expected.last.y, 90, 30));
    }
    AutofitUtil::FitToGridLayout(group);
    // Two rows and a gap: 30 + 10 + 30.
    EXPECT_THAT(group->Height(), FloatNear(70, 0.01f));
    AutofitUtil::FitToGridLayoutHorizontally(group);
    // All four children side by side: 4 * 90 + 3 * 10.
    EXPECT_EQ(group->Width(), 390);

    // The cells share the width, also those that nobody stands in.
    grid.SetRelativeToWidth(true);
    group->SetWidth(600);
    // At 600 there is room for six cells, so each gets (600 - 5 * 10) / 6 although just four are
    // filled.
    EXPECT_THAT(children[0]->Width(), FloatNear(550 / 6.0f, 0.01f));
    grid.SetCellWidth(0);
    grid.SetHorizontalGap(0);
    // With neither width nor gap there is nothing to divide by, so the count falls back to one
    // cell per row.
    EXPECT_EQ(grid.CellsFor(4, 300, 200).perRow, 1);
    grid.SetCellsPerWidth(2);
    grid.SetKeepAspectRatio(true);
    grid.SetAspectRatio(1.5f);
    // Two cells share 300, and 150 / 1.5 gives the height.
    EXPECT_EQ(grid.CellsFor(4, 300, 200).height, 100);
}

TEST_F(LayoutTest, SquaresOnTheirCorners) {
    NIsometricGridLayout& grid = Use<NIsometricGridLayout>();
    grid.SetCellsPerWidth(2);
    const auto children = AddChildren(6);
    group->SetWidth(200);
    // Each diagonal is 200 / 2 = 100, so a side is 100 / 1.4142 = 70.71. Rows lie half a diagonal
    // apart and hold two and three squares in turn; the longer ones begin half a square further
    // left, at -50.
    EXPECT_THAT(children, ElementsAre(IsAt(0, 0, 70.71f, 70.71f), IsAt(100, 0, 70.71f, 70.71f),
                                      IsAt(-50, 50, 70.71f, 70.71f), IsAt(50, 50, 70.71f, 70.71f),
                                      IsAt(150, 50, 70.71f, 70.71f), IsAt(0, 100, 70.71f, 70.71f)));
}

TEST_F(LayoutTest, ShapesFitOrCover) {
    Use<NAspectRatioLayout>();
    const Ref<NComponent> child = Add(group, "Child");
    NAspectRatioLayoutSettings& settings = Settings<NAspectRatioLayoutSettings>(child);
    settings.SetAspectRatioValue(2);
    group->ForceResize();
    // The width limits a shape of two to one: 300 by 150, with the remaining 50 split above and
    // below.
    EXPECT_THAT(child, IsAt(0, 25, 300, 150));
    settings.SetMaxWidth(200);
    settings.SetPivot(Pivot::BottomRight);
    group->ForceResize();
    // The limit brings it down to 200 by 100, and the pivot puts it into the lower right corner.
    EXPECT_THAT(child, IsAt(100, 100, 200, 100));
    // Zero lifts the limit again.
    settings.SetMaxWidth(0);
    settings.SetPivot(Pivot::Center);
    settings.SetRatioType(NAspectRatioLayoutSettings::AspectRatioType::Fill);
    group->ForceResize();
    // To cover the group the height counts: 200 high means 400 wide, so 50 stick out on either
    // side.
    EXPECT_THAT(child, IsAt(-50, 0, 400, 200));
    settings.SetAspectRatioValue(0);
    // The ratio is kept above zero, since it is divided by when a height follows from a width.
    EXPECT_EQ(settings.AspectRatioValue(), 0.001f);

    Use<NFillAllLayout>();
    Settings<NFillAllLayoutSettings>(child).SetWidthRatio(0.5f);
    group->SetContentPaddingLeft(10);
    // Half of what the padding leaves: (300 - 10) / 2 = 145.
    EXPECT_THAT(child, IsAt(10, 0, 145, 200));
}

TEST_F(LayoutTest, WhatLiesBehindIgnoresPaddingsAndScale) {
    group->SetContentPaddingTop(10);
    NAbsoluteLayout& layout = Use<NAbsoluteLayout>();
    const Ref<NComponent> behind = Add(group, "Behind");
    Settings(behind).SetShouldLayoutLikeBackground(true);
    layout.SetLayoutScale(2);
    // At a scale of 2, 150 by 100 covers the whole group again, and the top padding of 10 does not
    // push it down.
    EXPECT_THAT(behind, IsAt(0, 0, 150, 100));
    EXPECT_EQ(group->GetTransform().LocalScale().x, 2);
    layout.SetLayoutScale(0);
    // A scale of 0 is refused and the former one stays.
    EXPECT_EQ(layout.LayoutScale(), 2);
}

TEST_F(LayoutTest, ContainersFitTheirChildren) {
    Use<NVerticalLayout>().SetVerticalGap(10);
    group->SetContentPaddingTop(20);
    group->SetContentPaddingBottom(20);
    const auto children = AddChildren(3);
    children[0]->SetHeight(100);
    children[1]->SetWidth(150);
    AutofitUtil::FitToVerticalLayout(group);
    // Children 100 + 40 + 40, two gaps of 10 and paddings of 20 + 20 make 240; the fitted height
    // is a thousandth more.
    EXPECT_THAT(group->Height(), FloatNear(240.001f, 0.001f));
    AutofitUtil::FitToWidestChild(group);
    EXPECT_EQ(group->Width(), 150);
    AutofitUtil::FitChildrenToWidestChild(group);
    EXPECT_EQ(children[0]->Width(), 150);

    // There and back: a size measured in world space and set on a child has to give the same width
    // again.
    const Vector2 size = AutofitUtil::ContentSizeWorldSpace(*group, true);
    AutofitUtil::SetSizeWorldSpace(*children[2], size);
    EXPECT_NEAR(children[2]->Width(), 150, 0.1f);
}

// A list that is hidden twice takes its room only once.
TEST_F(LayoutTest, AWindowClosesUpAroundItsList) {
    const Ref<NGroup> list = Add<NGroup>(group, "List", 0, 0, 100, 90);
    list->SetLayout<NVerticalLayout>()->SetVerticalGap(10);
    for (int i = 0; i < 2; ++i)
        Add(list, "Item")->SetHeight(50);
    // The list needs 50 + 10 + 50 = 110 but starts at 90, so the window grows from 200 to 220.
    // Hiding the list takes off the 110, a second call changes nothing, and showing it again
    // brings the 220 back.
    for (const auto& [isShown, height] : {std::pair(true, 220), {false, 110}, {false, 110}, {true, 220}}) {
        list->SetIncludeInLayout(isShown);
        AutofitUtil::FitWindowToList(group, list);
        EXPECT_NEAR(group->Height(), height, 0.01f);
    }
}

TEST_F(LayoutTest, SettingsSuitTheLayout) {
    const Ref<NComponent> child = Add(group, "Child");
    Settings(child);
    // The plain settings already suit the group as it is, so nothing is added and the present ones
    // stay.
    EXPECT_FALSE(LayoutSettingsUtil::AddAppropriateLayoutSettings(*child));
    EXPECT_TRUE(child->LayoutSettings());
    Use<NVerticalLayout>();
    EXPECT_TRUE(LayoutSettingsUtil::AddAppropriateLayoutSettings(*child).As<NRelativeSettings>());
    // The new settings take the place of the old ones and do not join them.
    EXPECT_EQ(child->GetSceneObject().GetComponents<NLayoutSettings>().size(), 1u);
    // This layout is one shared instance, so setting it must not create another.
    EXPECT_EQ(group->SetLayout<NNoLayout>(), NNoLayout::Instance());
}

TEST_F(LayoutTest, AFollowerTakesTheOthersSize) {
    const Ref<NComponent> leader = Add(group, "Leader", 0, 0, 250, 60);
    const Ref<NComponent> follower = Add(group, "Follower");
    const Ref<SyncSizeAddon> sync = follower->GetSceneObject().AddComponent<SyncSizeAddon>();
    follower->SetSyncSizeAddon(sync);
    sync->SetComponentToSyncWith(leader);
    Step();
    EXPECT_THAT(follower, IsAt(0, 0, 250, 60));
    leader->SetWidth(350);
    // The follower is told at once, without a frame in between, but stops at the 300 of its group.
    EXPECT_EQ(follower->Width(), 300);
    sync->SetSyncWidth(false);
    leader->SetWidth(120);
    // With the width released it keeps its last value and does not return to an older one.
    EXPECT_EQ(follower->Width(), 300);
    Destroy(sync);
    Step();
    leader->SetHeight(80);
    EXPECT_EQ(follower->Height(), 60);
}

TEST_F(LayoutTest, ScreensOfOtherShapesScaleTheirPage) {
    int changes = 0;
    DisplayChangeMonitor::Instance().OnScreenSizeChange += Bind([&changes] { ++changes; });
    Use<NAbsoluteLayout>();
    const Ref<UIScalerV2> scaler = group->GetSceneObject().AddComponent<UIScalerV2>();
    scaler->ScaleOverOne = false;
    Step();
    // Whatever the first frame reported does not count.
    changes = 0;
    Screen::SetResolution(1080, 2340, false);
    Step();
    EXPECT_EQ(changes, 1);
    // 1080 / 2340 is about 0.4615, narrower than the reference shape, so the page shrinks to about
    // 0.82.
    EXPECT_NEAR(group->Layout()->LayoutScale(), 1080.0f / 2340 / 0.5625879f, 1e-4f);
    EXPECT_EQ(root->Width(), 1080);
    // A turned device is on its way back.
    Screen::SetResolution(2340, 1080, false);
    Step();
    EXPECT_EQ(changes, 1);
    Screen::SetResolution(1536, 2048, false);
    Step();
    // 1536 / 2048 = 0.75 is wider than the reference and would scale the page up; ScaleOverOne is
    // off, so it stays at 1.
    EXPECT_EQ(group->Layout()->LayoutScale(), 1);
    Kavrin::Util::EngineLib::SafeArea::SetEditorDefaultRect(0, 60, 0, 110);
    Step();
    // The first upright size, the second one and the safe area; the turned screen in between was
    // not counted.
    EXPECT_EQ(changes, 3);
    // Both insets come off the height: 60 + 110 = 170.
    EXPECT_EQ(DisplayChangeMonitor::SafeAreaHeight(), 2048 - 170);
}

} // namespace
