/*
 * Measures the children that take part in a layout and sizes their container to them, adding gaps,
 * paddings and offsets. Further functions scroll a holder by the amount its content hangs over an
 * edge, and convert sizes between world and local space. The last group tells which sizes of a
 * component are free: LayoutAllowsChangingAspectRatio gives the basic answer, and the aspect ratio
 * functions and LayoutAllowsSizeChanges build on it.
 */
#include "ui/layout/AutofitUtil.h"

#include "core/math/MathUtil.h"
#include "ui/addons/SyncSizeAddon.h"
#include "ui/components/NGroup.h"
#include "ui/layout/NGridLayout.h"
#include "ui/layout/NHorizontalLayout.h"
#include "ui/layout/NLayoutSettings.h"
#include "ui/layout/NVerticalLayout.h"
#include "ui/scrolling/NDraggableContentHolder.h"

namespace {

using namespace AutofitUtil;
namespace MathUtil = Kavrin::Util::BaseLib::MathUtil;

// So that rounding leaves no child outside.
constexpr float Reserve = 0.001f;

// A given layout wins over a search. Without a container it comes back as it is, so callers check
// both afterwards.
template <class T>
Ref<T> FindLayout(const Ref<NGroup>& container, const Ref<T>& layout) {
    return layout || !container ? layout : container->template GetComponentInChildren<T>(true);
}

template <class Visitor>
void ForEachLaidOut(const NTransform& parent, const Visitor& visit) {
    for (NComponent* child : parent)
        if (NLayout::ShouldLayoutComponent(child))
            visit(*child);
}

// The length of a row or a stack. A child whose length is a share of it adds nothing.
float LengthOfChildren(const NLayout& layout, float gap, NLayoutSize NRelativeSettings::* setting,
                       float (NBaseComponent::* own)() const) {
    // Children 100 and 50 long and a third with a relative length, at a gap of 10, give 150 + 2 *
    // 10 + 0.001. The third adds no length but still needs its gap.
    float sum = 0;
    int count = 0;
    ForEachLaidOut(layout.GetNTransform(), [&](const NComponent& child) {
        ++count;
        const auto settings = child.LayoutSettings().As<NRelativeSettings>();
        // Without an initialized setting the child's present size counts. An absolute setting
        // counts by its value, even if the child has another size at the moment. A relative one
        // would make the container depend on itself.
        if (!settings || !((*settings).*setting).IsInitialized())
            sum += (child.*own)();
        else if (((*settings).*setting).IsAbsolute())
            sum += ((*settings).*setting).Value();
    });
    // Without children the count less one would subtract a gap, hence the lower bound of 0.
    return sum + float(std::max(count - 1, 0)) * gap + Reserve;
}

// What a layout on an object of its own keeps free at its edges.
float OwnOffsets(const NLayout& layout, const NGroup& container, NLayoutSize NLayoutSettings::* start,
                 NLayoutSize NLayoutSettings::* end) {
    // Settings on the container's own object describe its place in its parent, not room inside it.
    if (&layout.GetSceneObject() == &container.GetSceneObject())
        return 0;
    const auto settings = layout.GetComponent<NLayoutSettings>();
    if (!settings)
        return 0;
    float sum = 0;
    // Offsets that aren't absolute add nothing.
    for (const auto offset : {start, end})
        if (((*settings).*offset).IsAbsolute())
            sum += ((*settings).*offset).Value();
    return sum;
}

// Its own parent would otherwise give it the old length again.
void UpdateAbsoluteSetting(const NGroup& container, NLayoutSize NRelativeSettings::* setting, float pixels) {
    const auto settings = container.LayoutSettings().As<NRelativeSettings>();
    if (settings && ((*settings).*setting).IsAbsolute())
        ((*settings).*setting).SetAbsoluteDimension(Dimension(pixels));
}

float WidestChild(const NGroup& container) {
    float widest = 0;
    ForEachLaidOut(container.GetNTransform(),
                   [&widest](const NComponent& child) { widest = std::max(widest, child.Width()); });
    return widest;
}

} // namespace

void AutofitUtil::FitToHorizontalLayout(const Ref<NGroup>& container, Ref<NHorizontalLayout> layout) {
    layout = FindLayout(container, layout);
    if (!container || !layout)
        return;
    // Paddings of 8 on both sides and children that need 170.001 give 186.001, if the layout has
    // no offsets of its own.
    const float width =
        container->ContentPaddingLeft() + container->ContentPaddingRight() +
        LengthOfChildren(*layout, layout->HorizontalGap(), &NRelativeSettings::Width, &NBaseComponent::Width) +
        OwnOffsets(*layout, *container, &NLayoutSettings::LeftOffset, &NLayoutSettings::RightOffset);
    container->SetWidth(width);
    UpdateAbsoluteSetting(*container, &NRelativeSettings::Width, width);
}

void AutofitUtil::FitToVerticalLayout(const Ref<NGroup>& container, Ref<NVerticalLayout> layout) {
    layout = FindLayout(container, layout);
    if (!container || !layout)
        return;
    const float height = HeightNeededForVerticalLayout(container, layout);
    container->SetHeight(height);
    UpdateAbsoluteSetting(*container, &NRelativeSettings::Height, height);
}

float AutofitUtil::HeightNeededForVerticalLayout(const Ref<NGroup>& container, Ref<NVerticalLayout> layout) {
    // Only measures and changes nothing. The result is 0 when there is no container or no layout
    // to be found.
    layout = FindLayout(container, layout);
    if (!container || !layout)
        return 0;
    return container->ContentPaddingTop() + container->ContentPaddingBottom() +
           LengthOfChildren(*layout, layout->VerticalGap(), &NRelativeSettings::Height, &NBaseComponent::Height) +
           OwnOffsets(*layout, *container, &NLayoutSettings::TopOffset, &NLayoutSettings::BottomOffset);
}

void AutofitUtil::FitToGridLayout(const Ref<NGroup>& container, Ref<NGridLayout> layout) {
    layout = FindLayout(container, layout);
    if (!container || !layout)
        return;
    // The number of rows depends on the present content width, so a new width must be set before
    // this call.
    const NGridLayout::Cells cells =
        layout->CellsFor(layout->CountLaidOutChildren(), container->ContentWidth(), container->ContentHeight());
    float height = 0;
    // Three rows of 40 with a gap of 5 need 3 * 40 + 2 * 5 = 130, plus the reserve. Without rows
    // the formula would go below zero by one gap.
    if (cells.rows > 0) {
        const float cellHeight = layout->KeepAspectRatio() ? cells.height : layout->CellHeight();
        height = float(cells.rows) * cellHeight + float(cells.rows - 1) * layout->VerticalGap() + Reserve;
    }
    container->SetContentHeight(height);
}

void AutofitUtil::FitToGridLayoutHorizontally(const Ref<NGroup>& container, Ref<NGridLayout> layout) {
    layout = FindLayout(container, layout);
    if (!container || !layout)
        return;
    int count = 0;
    ForEachLaidOut(container->GetNTransform(), [&count](const NComponent&) { ++count; });
    // A limit of 0 means none. Seven children at a limit of 4, cells 50 wide and a gap of 10 give
    // 4 * 50 + 3 * 10 = 230.
    if (layout->CellsPerWidth() > 0)
        count = std::min(count, layout->CellsPerWidth());
    container->SetContentWidth(float(count) * layout->CellWidth() + float(std::max(count - 1, 0)) * layout->HorizontalGap());
}

// Needs a container, unlike the functions that look for a layout. Without children the content
// width becomes 0.
void AutofitUtil::FitToWidestChild(const Ref<NGroup>& container) {
    container->SetContentWidth(WidestChild(*container));
    container->ForceResize();
}

void AutofitUtil::FitWindowToList(const Ref<NGroup>& window, const Ref<NGroup>& list) {
    // Kept from before the change, because the window grows by the difference only: a list going
    // from 100 to 160 takes a window from 300 to 360.
    const float before = list->Height();
    list->SetHeight(list->IncludeInLayout() ? HeightNeededForVerticalLayout(list) : 0);
    window->SetHeight(window->Height() + list->Height() - before);
    window->Parent()->ForceResize();
}

void AutofitUtil::FitChildrenToWidestChild(const Ref<NGroup>& container) {
    // Measured before the first child changes, so all get the same width.
    const float widest = WidestChild(*container);
    ForEachLaidOut(container->GetNTransform(), [widest](NComponent& child) { child.SetWidth(widest); });
    container->ForceResize();
}

Vector2 AutofitUtil::ContentSizeWorldSpace(const NComponent& component, bool onlyVisible) {
    const Vector3 origin = component.GetTransform().Position();
    Vector2 size;
    for (const NComponent* below :
         NTransform::StaticLevelOrderTraversal(&component.GetNTransform(), nullptr, false, true)) {
        // Only this component is passed over; those below it are still visited and asked for
        // themselves.
        if (onlyVisible && !below->GlobalVisible())
            continue;
        const Vector3 corner = below->PivotPosition(1, 1);
        // World y points upwards, so the reach downwards is origin less corner: from (2, 5) to (6,
        // 1) it is 4 by 4.
        size = {std::max(size.x, corner.x - origin.x), std::max(size.y, origin.y - corner.y)};
    }
    return size;
}

void AutofitUtil::MakeSureContentIsVisible(NDraggableContentHolder& holder, const NComponent& content) {
    // An axis with a movement scale of 0 doesn't scroll and is left alone.
    if (holder.MovementScale().x != 0)
        MakeSureContentIsVisibleHorizontal(holder, content);
    if (holder.MovementScale().y != 0)
        MakeSureContentIsVisibleVertical(holder, content);
}

// Where a corner of the content lies in the holder.
static Vector3 PlaceIn(const NDraggableContentHolder& holder, const NComponent& content, const Vector3& corner) {
    // The way through world space makes it unimportant how many levels lie between content and
    // holder.
    return holder.GetTransform().InverseTransformPoint(content.GetTransform().TransformPoint(corner));
}

void AutofitUtil::MakeSureContentIsVisibleHorizontal(NDraggableContentHolder& holder, const NComponent& content) {
    const float left = PlaceIn(holder, content, {}).x;
    const float right = PlaceIn(holder, content, {content.Width(), 0, 0}).x;
    // In a holder 200 wide, content from 180 to 230 moves by 200 - 230 = -30. When it hangs over
    // on both sides, the right edge decides.
    if (right > holder.Width())
        holder.MoveContent({holder.Width() - right, 0, 0}, NDraggableContentHolder::ContentMovementReason::NotUserInput);
    else if (left < 0)
        holder.MoveContent({-left, 0, 0}, NDraggableContentHolder::ContentMovementReason::NotUserInput);
}

void AutofitUtil::MakeSureContentIsVisibleVertical(NDraggableContentHolder& holder, const NComponent& content) {
    const float top = PlaceIn(holder, content, {}).y;
    const float bottom = PlaceIn(holder, content, {0, -content.Height(), 0}).y;
    // Local y falls downwards: in a holder 300 high, a bottom at -350 gives -350 + 300 = -50, and
    // a top at 20 gives 20. When both hang over, the bottom decides.
    if (-bottom > holder.Height())
        holder.MoveContent({0, bottom + holder.Height(), 0}, NDraggableContentHolder::ContentMovementReason::NotUserInput);
    else if (top > 0)
        holder.MoveContent({0, top, 0}, NDraggableContentHolder::ContentMovementReason::NotUserInput);
}

void AutofitUtil::SetSizeWorldSpace(NComponent& component, const Vector2& size) {
    const Transform& transform = component.GetTransform();
    // Taking the opposite corner into local space removes the scale: at scale 2, a world size of
    // 100 by 60 becomes 50 by 30. The corner's y is negative, so its sign is turned for the
    // height.
    const Vector3 corner = transform.InverseTransformPoint(transform.Position() + Vector3{size.x, -size.y, 0});
    component.Resize(corner.x, -corner.y);
}

bool AutofitUtil::IncludedInParentLayout(const NComponent* component) {
    if (!component || !component->IncludeInLayout())
        return false;
    const Ref<NGroup> parent = component->Parent();
    // A parent whose layout is of the kind NoLayout counts like no parent at all.
    return parent && parent->Layout()->LayoutType() != NLayout::LayoutTypes::NoLayout;
}

FreeSizes AutofitUtil::LayoutAllowsChangingAspectRatio(const NComponent* component) {
    if (!component || NLayout::ShouldLayoutLikeBackground(*component))
        return {false, false};
    // Past this check the component has a parent with a layout, which the switch below relies on.
    if (!IncludedInParentLayout(component))
        return {true, true};
    const SyncSizeAddon* sync = component->GetSyncSizeAddon().Get();
    // A size that the addon synchronizes is not free under any of the layouts below.
    const FreeSizes free{!sync || !sync->SyncWidth(), !sync || !sync->SyncHeight()};
    const Ref<NLayoutSettings> settings = component->LayoutSettings();
    switch (component->Parent()->Layout()->LayoutType()) {
    case NLayout::LayoutTypes::Absolute:
        // Offsets on both opposite sides fix the size between them; one alone leaves it free.
        return {free.width && !(settings && settings->LeftAndRightOffsetSet()),
                free.height && !(settings && settings->TopAndBottomOffsetSet())};
    case NLayout::LayoutTypes::Horizontal:
    case NLayout::LayoutTypes::Vertical: {
        const auto relative = settings.As<NRelativeSettings>();
        return {free.width && !(relative && relative->UseWidthFromLayout()),
                free.height && !(relative && relative->UseHeightFromLayout())};
    }
    case NLayout::LayoutTypes::AspectRatio:
        // Here settings of any content bind both sizes.
        return {free.width && !settings, free.height && !settings};
    // Other kinds count as deciding both sizes, so a new kind that leaves one free needs its own
    // case.
    default:
        return {false, false};
    }
}

FreeSizes AutofitUtil::LayoutAllowsSizeChanges(const NComponent* component) {
    FreeSizes free = LayoutAllowsChangingAspectRatio(component);
    // Here just one size was free, and the ratio derives it from the other, so none is left.
    if (LayoutShouldUseAspectRatio(component))
        free = {false, false};
    return free;
}

bool AutofitUtil::LayoutCanUseAspectRatio(const NComponent* component) {
    const FreeSizes free = LayoutAllowsChangingAspectRatio(component);
    // One size must be given and the other free: with both free there is nothing to derive from,
    // with none free nothing to derive.
    return free.width != free.height;
}

bool AutofitUtil::LayoutShouldUseAspectRatio(const NComponent* component) {
    const Ref<NLayoutSettings> settings = component ? component->LayoutSettings() : nullptr;
    // A ratio of about 0 or less means none is set. This must not ask LayoutAllowsSizeChanges,
    // which calls this function and would recurse without end.
    return settings && MathUtil::GreaterAndNotApproximatelyEqual(settings->AspectRatio, 0) &&
           LayoutCanUseAspectRatio(component);
}
