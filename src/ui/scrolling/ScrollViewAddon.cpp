/*
 * Ties the position of a content holder to scroll bars, in both directions. A move of the content
 * goes through OnContentMoved to FollowContent, which sets position and slider size of each bar; a
 * move of a bar goes through OnBarMoved to SetRelativePosition, which moves the content. Both ways
 * share isSyncing, so that a change made by one isn't answered by the other. The dynamic addon
 * builds on this and works with the alpha of the bars: a swipe shows them, an animation fades
 * them. CreateContent makes such a group by code and adds the addon after the children it looks
 * for.
 */
#include "ui/scrolling/ScrollViewAddon.h"

#include "core/easing/EasingFunctions.h"
#include "platform/base/Temporarily.h"
#include "ui/components/GuiUtil.h"
#include "ui/input/MouseEvents.h"
#include "ui/layout/NAbsoluteLayout.h"
#include "ui/layout/NLayoutSettings.h"
#include "ui/scrolling/NDraggableContentHolder.h"

using Holder = NDraggableContentHolder;
using Kavrin::Events::DragArgs;
using Kavrin::Events::PressArgs;
using Kavrin::Util::Easing::EasingFunctions;

namespace {

// Pulled beyond its end by a tenth of the holder's length, the content makes the slider 5 %
// shorter.
constexpr float OverDragShrinking = 0.5f;
constexpr float VisibilityTolerance = 0.0001f;
constexpr float SmallestSlider = 4; // times its thickness
constexpr float FadeOutTime = 1;
constexpr float FadeOutDelay = 1;

// Those directly below the group.
template <class T>
std::vector<Ref<T>> ChildrenOf(const NGroup& group) {
    std::vector<Ref<T>> found;
    for (const Transform* const child : group.GetTransform().Children())
        if (const Ref<T> component = child->GetSceneObject().GetComponent<T>())
            found.push_back(component);
    return found;
}

// Axis 0 is x and axis 1 is y, here as in the indexes of Size(), Min() and movement below.
float Along(const Vector2& v, int axis) { return axis == 0 ? v.x : v.y; }

} // namespace

DESCRIBE(ScrollViewAddon) {
    type.Base<Addon<NGroup>>()
        PRIVATE_FIELDS(ScrollViewAddon, horizontalBar, verticalBar, draggableContentHolder, scrollBarVisibilityLimit);
}

// --- Its parts ---

Ref<NScrollBar> ScrollViewAddon::FindBar(Ref<NScrollBar>& bar, bool& wasSearched, NBaseBar::BarOrientation orientation,
                                         const char* name) {
    // The exchange marks the search as done on the first call, so the children are looked through
    // once, even if there is no such bar. A bar that joins the group later has to be set by hand.
    if (bar || std::exchange(wasSearched, true))
        return bar;
    std::vector<Ref<NScrollBar>> found = ChildrenOf<NScrollBar>(*MyComponent());
    // Both kinds of bar are children of the same type, so the orientation tells them apart.
    std::erase_if(found, [&](const Ref<NScrollBar>& one) { return one->Orientation() != orientation; });
    if (!found.empty())
        bar = found.front();
    if (found.size() > 1)
        throw Exception(std::string("ScrollViewAddon must have only one ") + name + " ScrollBar");
    return bar;
}

Ref<NScrollBar> ScrollViewAddon::HorizontalBar() {
    return FindBar(horizontalBar, wasHorizontalBarSearched, NBaseBar::BarOrientation::Horizontal, "horizontal");
}

Ref<NScrollBar> ScrollViewAddon::VerticalBar() {
    return FindBar(verticalBar, wasVerticalBarSearched, NBaseBar::BarOrientation::Vertical, "vertical");
}

Ref<NDraggableContentHolder> ScrollViewAddon::DraggableContentHolder() {
    if (draggableContentHolder || std::exchange(wasHolderSearched, true))
        return draggableContentHolder;
    const std::vector<Ref<Holder>> found = ChildrenOf<Holder>(*MyComponent());
    if (!found.empty())
        draggableContentHolder = found.front();
    if (found.size() > 1)
        throw Exception("ScrollViewAddon must have only one NDraggableContentHolder");
    return draggableContentHolder;
}

void ScrollViewAddon::SetHorizontalBar(const Ref<NScrollBar>& value) {
    // Unsubscribe drops the subscriptions to the holder and the other bar as well, which is why
    // the whole Subscribe follows and not just the part for this bar.
    Unsubscribe();
    horizontalBar = value;
    // Counts as searched, so that setting null means no bar and doesn't start a search among the
    // children.
    wasHorizontalBarSearched = true;
    Subscribe();
}

void ScrollViewAddon::SetVerticalBar(const Ref<NScrollBar>& value) {
    Unsubscribe();
    verticalBar = value;
    wasVerticalBarSearched = true;
    Subscribe();
}

void ScrollViewAddon::SetDraggableContentHolder(const Ref<NDraggableContentHolder>& value) {
    // The same holder again leaves the subscriptions and bars as they are.
    if (value == draggableContentHolder)
        return;
    Unsubscribe();
    draggableContentHolder = value;
    wasHolderSearched = true;
    Subscribe();
}

void ScrollViewAddon::HandleStart() {
    Addon<NGroup>::HandleStart();
    // Virtual, so the dynamic addon's Subscribe runs here and adds its own events.
    Subscribe();
}

void ScrollViewAddon::Subscribe() {
    if (const Ref<Holder> holder = DraggableContentHolder()) {
        SafeSubscribe(holder, Holder::OnDraggableContentMoved, Bind<&ScrollViewAddon::OnContentMoved>(this));
        // A pointer to a virtual method calls the override, so in the dynamic addon a change of
        // bounds also reaches its version.
        SafeSubscribe(holder, Holder::OnContentBoundsChanged,
                      Bind<&ScrollViewAddon::RecalculateContentBounds>(this));
    }
    for (const Ref<NScrollBar>& bar : {VerticalBar(), HorizontalBar()})
        if (bar) {
            bar->SetScrollIncrement(0); // the wheel is the content's
            SafeSubscribe(bar, NBaseBar::BarPositionChanged, Bind<&ScrollViewAddon::OnBarMoved>(this));
        }
    // The bar itself no longer scrolls by the wheel, so a wheel turned over it is handed on to the
    // content by OnWheel.
    if (VerticalBar())
        SafeSubscribe(VerticalBar(), MouseEvents::OnScroll, Bind<&ScrollViewAddon::OnWheel>(this));
    // Brings the bars in line with the content as it is now, since no event tells of what happened
    // before the subscription.
    RecalculateContentBounds();
}

void ScrollViewAddon::Unsubscribe() { UnsubscribeAll(); }

// --- Content and bars ---

float ScrollViewAddon::RelativePosition(int axis) {
    const Ref<Holder> holder = DraggableContentHolder();
    if (!holder)
        return 0;
    const Bounds& box = holder->ContentBounds();
    // The length that doesn't fit into the holder. Content of 1000 in a holder of 400 hides 600;
    // with its start at -150 the position is 150 / 600 = 0.25.
    const float hidden = box.Size()[axis] - Along({holder->Width(), holder->Height()}, axis);
    // Content that just fits would divide by zero and counts as unscrolled. The clamp keeps
    // content pulled beyond an end at 0 or 1.
    return Approximately(hidden, 0) ? 0 : Clamp01(-box.Min()[axis] / hidden);
}

void ScrollViewAddon::SetRelativePosition(int axis, float value) {
    const Ref<Holder> holder = DraggableContentHolder();
    // The share still to go. Without a holder it is 0, so the return below also keeps the null
    // holder from being used.
    const float way = holder ? Clamp01(value) - RelativePosition(axis) : 0;
    if (Approximately(way, 0))
        return;
    const float hidden = holder->ContentBounds().Size()[axis] - Along({holder->Width(), holder->Height()}, axis);
    Vector3 movement;
    // Content moves against the position: from 0.25 to 0.5 with 600 hidden is a movement of -150,
    // which takes the start from -150 to -300.
    movement[axis] = -way * hidden;
    // While this is set, OnContentMoved ignores the move made below and doesn't write a position
    // back into the bar that asked for it.
    const Temporarily syncing(isSyncing, true);
    // Ends a motion still under way before the content is put in its new place.
    holder->StopMoving();
    holder->MoveContent(movement, Holder::ContentMovementReason::NotUserInput);
}

// Pulled beyond an end, the content presses the slider together.
void ScrollViewAddon::CalculateSliderSize(int axis) {
    const Ref<Holder> holder = DraggableContentHolder();
    const Ref<NScrollBar> bar = Bar(axis);
    if (!holder || !bar)
        return;
    const Bounds& box = holder->ContentBounds();
    const float room = Along({holder->Width(), holder->Height()}, axis);
    const float length = box.Size()[axis];
    // The visible share of the content, 400 / 1000 = 0.4. Empty content gives a full slider, which
    // at the default limit hides the bar.
    float size = length > 0 ? Clamp01(room / length) : 1;
    // Content that fits isn't shrunk, however far it is pulled, so its slider stays full.
    if (room > 0 && length > room) {
        const float start = box.Min()[axis];
        // A start above 0 is a pull beyond the beginning. Otherwise it is what goes past the end:
        // a start of -650 with 600 hidden gives 50. In between, the result is negative and becomes
        // 0.
        const float beyond = std::max(start > 0 ? start : -start - (length - room), 0.0f);
        // With 50 beyond, a room of 400 and a size of 0.4 the slider loses 0.4 * 50 / 400 * 0.5 =
        // 0.025 and becomes 0.375.
        size -= size * beyond / room * OverDragShrinking;
    }
    // In a list of thousands it still is something to see.
    const float track = bar->SliderParentSize();
    const float thickness = axis == 0 ? bar->Height() : bar->Width();
    // The least size is four times the thickness, but no more than a tenth of the track: a
    // thickness of 10 gives 0.05 on a track of 800, and 0.1 instead of 0.13 on one of 300. A track
    // without length would divide by zero, so there the size is taken as it is.
    bar->SetSliderSize(track > 0 ? std::max(size, std::min(SmallestSlider * thickness / track, 0.1f)) : size);
}

void ScrollViewAddon::FollowContent(int axis) {
    const Ref<NScrollBar> bar = Bar(axis);
    if (!bar)
        return;
    // Goes through the virtual methods, so a subclass that overrides a position or slider size is
    // heeded here.
    bar->SetPosition(axis == 0 ? RelativeHorizontalPosition() : RelativeVerticalPosition());
    axis == 0 ? CalculateHorizontalSliderSize() : CalculateVerticalSliderSize();
}

void ScrollViewAddon::RecalculateContentBounds() {
    if (isSyncing)
        return;
    // Setting the position of a bar may raise BarPositionChanged; with this set, OnBarMoved
    // doesn't turn that into a move of the content.
    const Temporarily syncing(isSyncing, true);
    for (int axis = 0; axis < 2; ++axis) {
        FollowContent(axis);
        // Decided after FollowContent, which sets the slider size compared here. With a limit of 1
        // a full slider isn't below 0.9999 and its bar is hidden, while 0.4 shows it.
        // OnContentMoved leaves visibility alone, so a bar doesn't come or go during a drag.
        if (const Ref<NScrollBar> bar = Bar(axis))
            bar->SetVisibleAndEnabled(bar->SliderSize() < scrollBarVisibilityLimit - VisibilityTolerance);
    }
}

void ScrollViewAddon::OnContentMoved(EventArgs& args) {
    // The target has to be our own holder, so an event that began at another one, such as a holder
    // nested in the content, doesn't move these bars.
    if (isSyncing || args.OriginalTarget() != Ref<IEventDispatcher>(DraggableContentHolder()))
        return;
    const Temporarily syncing(isSyncing, true);
    FollowContent(0);
    FollowContent(1);
}

void ScrollViewAddon::OnBarMoved(EventArgs& args) {
    if (isSyncing)
        return;
    const Ref<NScrollBar> horizontal = HorizontalBar();
    // Both bars share this handler, and the target tells which one moved. Whatever isn't the
    // horizontal bar is taken for the vertical one.
    if (horizontal && args.OriginalTarget() == Ref<IEventDispatcher>(horizontal))
        SetRelativeHorizontalPosition(horizontal->Position());
    else if (VerticalBar())
        SetRelativeVerticalPosition(VerticalBar()->Position());
}

void ScrollViewAddon::OnWheel(EventArgs& args) {
    const Ref<Holder> holder = DraggableContentHolder();
    if (!holder)
        return;
    // A new event with the holder as its target and the same Delta. The cast to a reference throws
    // if the arguments are of another type.
    Kavrin::Events::ScrollArgs scroll(Ref<IEventDispatcher>(holder), dynamic_cast<Kavrin::Events::ScrollArgs&>(args).Delta);
    holder->Dispatch(MouseEvents::OnScroll, scroll);
    // The holder has had its own copy, so the original is used up here and shouldn't scroll
    // something else as well.
    args.Consume();
}

// --- Bars that come and go ---

DESCRIBE(ScrollViewDynamicAddon) {
    type.Base<ScrollViewAddon>()
        PRIVATE_FIELDS(ScrollViewDynamicAddon, touchModeScrollBarSize, touchModeMinScrollBarEdgeOffset, header,
                       reorganizeLayoutsForTouchDevices);
}

void ScrollViewDynamicAddon::HandleStart() {
    ScrollViewAddon::HandleStart();
    SetupScrollBarForInputType();
}

void ScrollViewDynamicAddon::SetupScrollBarForInputType() {
    const Ref<Holder> holder = DraggableContentHolder();
    // PlaceBar uses the holder without a check, so it mustn't be reached without one.
    if (!holder)
        return;
    PlaceBar(HorizontalBar(), false);
    PlaceBar(VerticalBar(), true);
    const Ref<NLayoutSettings> place = header ? header->LayoutSettings() : nullptr;
    // Has to follow PlaceBar, which may have set the right offset of the content to 0; the header
    // takes it over and so ends where the content does.
    if (const Ref<NLayoutSettings> own = holder->LayoutSettings(); place && own) {
        place->RightOffset = own->RightOffset;
        header->Parent()->ForceResize();
    }
    // The offsets changed above take effect with a new layout of the group.
    MyComponent()->ForceResize();
}

// In the middle of the group's margin.
void ScrollViewDynamicAddon::PlaceBar(const Ref<NScrollBar>& bar, bool isVertical) {
    if (!bar)
        return;
    if (bar->Background())
        bar->Background()->SetVisible(false);
    // In this mode the bar shows the position and isn't there to be gripped, so neither it nor its
    // slider takes clicks.
    bar->SetClickable(false);
    if (bar->SliderComponent())
        bar->SliderComponent()->SetClickable(false);
    const float size = touchModeScrollBarSize;
    isVertical ? bar->SetWidth(size) : bar->SetHeight(size);
    // Invisible until a swipe, a changed slider size or ShowScrollBars raises it to 1.
    bar->SetAlpha(0);
    const Ref<NLayoutSettings> content = DraggableContentHolder()->LayoutSettings();
    const Ref<NLayoutSettings> own = bar->LayoutSettings();
    // What is above applies in any case; moving the bar into the margin needs the switch and the
    // layout settings of both.
    if (!reorganizeLayoutsForTouchDevices || !content || !own)
        return;
    (isVertical ? content->RightOffset : content->BottomOffset).SetAbsolute(0);
    (isVertical ? own->LeftOffset : own->TopOffset).SetInactive();
    const float margin = isVertical ? MyComponent()->ContentPaddingRight() : MyComponent()->ContentPaddingBottom();
    // A margin of 20 and a size of 5 give 12.5: the bar then covers 7.5 to 12.5 of the margin,
    // with 7.5 free on either side. A least edge offset of 10 would lower that to 10.
    const float outside = std::min((margin + size) / 2, margin - touchModeMinScrollBarEdgeOffset.ActualValue());
    bar->SetContentPaddingLeft(0);
    bar->SetContentPaddingRight(0);
    bar->SetContentPaddingTop(0);
    bar->SetContentPaddingBottom(0);
    (isVertical ? own->RightOffset : own->BottomOffset).SetAbsolute(-outside);
}

void ScrollViewDynamicAddon::Subscribe() {
    if (const Ref<Holder> holder = DraggableContentHolder()) {
        const Ref<IEventDispatcher> source(holder);
        SafeSubscribe(source, Holder::OnDragFinished, Bind<&ScrollViewDynamicAddon::OnDragFinished>(this));
        SafeSubscribe(source, Holder::DraggableContentHolderDragged, Bind<&ScrollViewDynamicAddon::OnDragged>(this));
        SafeSubscribe(source, Holder::DraggableContentHolderPressed, Bind<&ScrollViewDynamicAddon::OnPressed>(this));
        SafeSubscribe(source, Holder::DraggingEnabledEvent, Bind<&ScrollViewDynamicAddon::OnDraggingEnabled>(this));
    }
    // Comes last because it ends in RecalculateContentBounds, which in this class may already
    // start a flash.
    ScrollViewAddon::Subscribe();
}

void ScrollViewDynamicAddon::SetBarAlpha(const Ref<NScrollBar>& bar, float alpha) {
    if (bar)
        bar->SetAlpha(alpha);
}

void ScrollViewDynamicAddon::StopCurrentScrollBarAnimation() {
    // The field is emptied before Stop is called, and FlashScrollBar needs it empty to start the
    // next fade.
    for (Ptr<NAnimation>* animation : {&currentHorizontalBarAnimation, &currentVerticalBarAnimation})
        if (*animation)
            std::exchange(*animation, nullptr)->Stop(true);
}

void ScrollViewDynamicAddon::OnDragged(EventArgs& args) {
    // A fade still running would go on lowering the alpha set below.
    StopCurrentScrollBarAnimation();
    const DragArgs::DragType type = dynamic_cast<DragArgs&>(args).Type;
    const Vector3& scale = DraggableContentHolder()->MovementScale();
    // A bar appears for a swipe along its own axis, and not if the content can't move that way.
    if (!Approximately(scale.x, 0) && type == DragArgs::DragType::SwipeHorizontal)
        SetBarAlpha(HorizontalBar(), 1);
    if (!Approximately(scale.y, 0) && type == DragArgs::DragType::SwipeVertical)
        SetBarAlpha(VerticalBar(), 1);
}

void ScrollViewDynamicAddon::OnDragFinished() {
    // Both are tried whichever way the swipe went; FlashScrollBar passes over a bar that isn't
    // fully shown.
    FlashScrollBar(HorizontalBar(), currentHorizontalBarAnimation);
    FlashScrollBar(VerticalBar(), currentVerticalBarAnimation);
}

void ScrollViewDynamicAddon::OnPressed(EventArgs& args) {
    if (!dynamic_cast<PressArgs&>(args).IsDown)
        OnDragFinished();
}

void ScrollViewDynamicAddon::OnDraggingEnabled(EventArgs& args) {
    const bool isEnabled = dynamic_cast<Holder::DraggingEnabledArgs&>(args).Enabled;
    // The qualified call runs SetEnabled of NComponent itself, even if a bar class overrides it.
    for (const Ref<NScrollBar>& bar : {HorizontalBar(), VerticalBar()})
        if (bar)
            bar->NComponent::SetEnabled(isEnabled);
}

void ScrollViewDynamicAddon::FlashScrollBar(const Ref<NScrollBar>& bar, Ptr<NAnimation>& animation) {
    // Starts nothing while the field holds an animation, or for a bar whose alpha isn't 1 and so
    // has nothing to fade from.
    if (!bar || animation || !Approximately(bar->Alpha(), 1))
        return;
    // The lambda holds its own Ref to the bar, so a later change of the bar field doesn't redirect
    // a running fade.
    animation = AddAnimation(Bind(this, [bar](float value) { SetBarAlpha(bar, value); }), EasingFunctions::EaseOutSine, 1.0f, 0.0f,
                             FadeOutTime, FadeOutTime, FadeOutDelay);
}

void ScrollViewDynamicAddon::RecalculateContentBounds() {
    const auto sizeOf = [](const Ref<NScrollBar>& bar) { return bar ? bar->SliderSize() : 0; };
    // Read before the base method sets new sizes, since the difference decides below whether a bar
    // flashes. A missing bar counts as 0 and is passed over later.
    const float horizontalSize = sizeOf(HorizontalBar());
    const float verticalSize = sizeOf(VerticalBar());
    ScrollViewAddon::RecalculateContentBounds();
    const auto flash = [&](const Ref<NScrollBar>& bar, float oldSize, Ptr<NAnimation>& animation) {
        if (!bar || Approximately(oldSize, bar->SliderSize()) || !bar->IsVisibleAndNotTransparent())
            return;
        // FlashScrollBar fades from full alpha only, so the bar is raised to it first.
        bar->SetAlpha(1);
        FlashScrollBar(bar, animation);
    };
    flash(HorizontalBar(), horizontalSize, currentHorizontalBarAnimation);
    flash(VerticalBar(), verticalSize, currentVerticalBarAnimation);
}

void ScrollViewDynamicAddon::ShowScrollBars() {
    StopCurrentScrollBarAnimation();
    SetBarAlpha(HorizontalBar(), 1);
    SetBarAlpha(VerticalBar(), 1);
}

void ScrollViewDynamicAddon::FlashScrollBars() {
    // Stops a fade and sets both alphas to 1, which is just what FlashScrollBar asks for before it
    // starts another.
    ShowScrollBars();
    OnDragFinished();
}

// --- Made by code ---

Ref<NGroup> NDraggableContentHolderWithScrollbars::CreateContent(const Ref<NGroup>& parent, const std::string& objectName) {
    const Ref<NGroup> group = GuiUtil::InstantiateNComponent<NGroup>(parent, objectName);
    group->SetLayout<NAbsoluteLayout>();
    const Ref<Holder> holder = GuiUtil::InstantiateNComponent<Holder>(group, "DraggableContentHolder");
    const Ref<NScrollBar> horizontal = GuiUtil::InstantiateNComponent<NScrollBar>(group, "HorizontalScrollbar");
    horizontal->SetOrientation(NBaseBar::BarOrientation::Horizontal);
    // The height of the horizontal bar serves as the thickness of both, so the vertical bar and
    // the corner get the same measure.
    const float thickness = horizontal->Height();
    const Ref<NScrollBar> vertical = GuiUtil::InstantiateNComponent<NScrollBar>(group, "VerticalScrollbar");

    const auto pin = [](const Ref<NComponent>& component) { return component->AddSettings<NLayoutSettings>(); };
    const Ref<NLayoutSettings> below = pin(horizontal);
    below->LeftOffset.SetAbsolute(0);
    below->BottomOffset.SetAbsolute(0);
    // Ends one thickness before the right edge, as the vertical bar ends before the lower one, so
    // the corner stays free and the bars don't overlap.
    below->RightOffset.SetAbsolute(thickness);
    const Ref<NLayoutSettings> beside = pin(vertical);
    beside->TopOffset.SetAbsolute(0);
    beside->RightOffset.SetAbsolute(0);
    beside->BottomOffset.SetAbsolute(thickness);
    const Ref<NLayoutSettings> inside = pin(holder);
    inside->LeftOffset.SetAbsolute(0);
    inside->TopOffset.SetAbsolute(0);
    // Leaves the strips of the two bars free: with a thickness of 10 the holder gets 790 by 390 of
    // the size below.
    inside->RightOffset.SetAbsolute(thickness);
    inside->BottomOffset.SetAbsolute(thickness);
    group->NBaseComponent::Resize(800, 400);
    // Added after the children, because the addon searches for each of them just once.
    group->GetSceneObject().AddComponent<ScrollViewAddon>();
    return group;
}
