/*
 * Moves between pages that lie side by side and keeps a bar of buttons on the same one. Taps on
 * the bar, global tab requests and finished drags all lead to SetCurrentTab, which stores the
 * index, lets the strategy scroll, selects the button and dispatches TabChanged. The index is
 * stored first, so the event that the bar sends back finds nothing to do. The strategies work out
 * distances from the page positions; the sliding controller works out which page a drag was meant
 * for.
 */
#include "ui/navigation/WindowNavigationController.h"

#include "core/easing/EasingFunctions.h"
#include "engine/frame/MainThreadInvoker.h"
#include "platform/scene/Time.h"
#include "settings/gui/GuiAudioSettings.h"
#include "ui/input/MouseEvents.h"

using Kavrin::Util::Easing::EasingFunctions;
using Kavrin::Util::EngineLib::MainThreadInvoker;
using Kavrin::Util::EngineLib::Navigation;
using Kavrin::Util::EngineLib::SceneNavigationInstruction;
using Reason = NDraggableContentHolder::ContentMovementReason;

// The cap is reached at 300 units of way: 150 units take 0.3 seconds, 300 take 0.6, and so does
// any longer way.
static constexpr float MaxAnimationDuration = 0.6f;
static constexpr float AnimationFrequency = 0.002f; // seconds for each unit of the way

DESCRIBE(NavigationStrategy) { type.Base<BehaviourProxy>(); }
DESCRIBE(AnimatedNavigationStrategy) {
    type.Base<NavigationStrategy>().PrivateField("draggablePanel", &AnimatedNavigationStrategy::draggablePanel);
}
DESCRIBE(InstantNavigationStrategy) { type.Base<AnimatedNavigationStrategy>(); }
DESCRIBE(WindowNavigationController) {
    type.Base<BehaviourProxyEventDispatcher>()
        PRIVATE_FIELDS(WindowNavigationController, navigationList, navigationStrategy, startingTabIndex,
                       shouldIgnoreNavigationInstruction);
}
DESCRIBE(SlidingNavigationController) {
    type.Base<WindowNavigationController>()
        PRIVATE_FIELDS(SlidingNavigationController, draggablePanel, minimumVisibilityToSnapTab,
                       minimumMillimetersToSnapTab);
}

// --- Scrolling to a page ---

void AnimatedNavigationStrategy::OnStart() {
    NavigationStrategy::OnStart();
    if (draggablePanel)
        draggablePanel->SetDragEffect(NDraggableContentHolder::DragEffectType::None);
}

// Each child of the content counts as a page, so nothing else may be put there.
int AnimatedNavigationStrategy::GetTabCount() const { return draggablePanel->ContentGroup()->GetTransform().ChildCount(); }

Ref<NComponent> AnimatedNavigationStrategy::Page(int tabId) const {
    // An index outside the children throws; TabOffset clamps before it asks.
    return draggablePanel->ContentGroup()->GetTransform().Children().at(std::size_t(tabId))->GetSceneObject().GetComponent<NComponent>();
}

Vector3 AnimatedNavigationStrategy::TabOffset(int tab) const {
    // An index past either end gives the nearest page, so -1, the state before the first page,
    // leads to page 0. At least one page must exist.
    const Ref<NComponent> page = Page(std::clamp(tab, 0, GetTabCount() - 1));
    return {page->X(), page->Y(), page->Z()};
}

void AnimatedNavigationStrategy::NavigateTo(int tab) {
    const Vector3 place = TabOffset(tab);
    // How far the content can scroll before its right edge meets the panel's. With a content of
    // 2500 and a panel of 1000 that is 1500: a last page of 500 at x 2000 is shown at the right
    // edge, with no gap behind it.
    const float furthest = draggablePanel->ContentGroup()->Width() - draggablePanel->Width();
    const Vector3 now = draggablePanel->ContentOffset();
    // The content's offset is the negative of the scrolled way. At offset -1000 with a page at
    // 2000 this gives 1000 - 2000 = -1000, so the content moves left.
    const Vector3 way{-now.x - std::min(place.x, furthest), -now.y - place.y, 0};
    if (Approximately(way.x, 0) && Approximately(way.y, 0)) {
        // Already in place, but an earlier animation may still be running and would carry the
        // content away.
        draggablePanel->StopMoving();
        return;
    }
    AnimateContentSwitch(*draggablePanel, way);
}

void AnimatedNavigationStrategy::AnimateContentSwitch(NDraggableContentHolder& holder, const Vector3& distance) {
    holder.AnimateContentMovement(distance, std::min(Length(distance) * AnimationFrequency, MaxAnimationDuration),
                                  EasingFunctions::EaseOutQuartic);
}

void AnimatedNavigationStrategy::InstantNavigateTo(int tab) {
    draggablePanel->StopMoving();
    // The first part takes the content back to zero, the second on to the page, in a single move.
    // Any running animation has to be stopped first, or it would go on from there.
    draggablePanel->MoveContent(-draggablePanel->ContentOffset() - TabOffset(tab), Reason::NotUserInput);
}

std::vector<NavigationStrategy::TabInfo> AnimatedNavigationStrategy::GetVisibleTabs() const {
    std::vector<TabInfo> visible;
    const float room = draggablePanel->Width();
    for (int i = 0; i < GetTabCount(); ++i) {
        // With a panel of 1000 at offset -400 and pages of 1000, page 0 spans -400 to 600 and is
        // seen by 0.6, page 1 spans 600 to 1600 and is seen by 0.4, and page 2 begins at 1600,
        // which gives -600 and drops out.
        const float left = draggablePanel->ContentOffset().x + GetTabX(i);
        const float right = left + GetTabWidth(i);
        const float seen = std::min(right, room) - std::max(left, 0.0f);
        // A page that just touches the edge is listed too, with a share of 0. The list is in page
        // order, on which OnDragFinished relies.
        if (seen >= 0)
            visible.push_back({i, seen / GetTabWidth(i)});
    }
    return visible;
}

// Only the last step differs from the animated strategy: the way, its limit at the right edge and
// the early exit come from NavigateTo.
void InstantNavigationStrategy::AnimateContentSwitch(NDraggableContentHolder& holder, const Vector3& distance) {
    holder.MoveContent(distance, Reason::NotUserInput);
}

// --- The pages and their bar ---

void WindowNavigationController::HandleWake() {
    BehaviourProxyEventDispatcher::HandleWake();
    if (navigationList)
        SafeSubscribe(navigationList, NBaseList::SelectionChanged,
                      Bind<&WindowNavigationController::OnSelectionChanged>(this));
    SafeSubscribe(&Navigation::Instance(), Navigation::ChangeTab,
                  Bind<&WindowNavigationController::OnChangeTab>(this));
    // Comes after the subscriptions, so a tab chosen in an override already passes through them.
    OnAwake();
}

void WindowNavigationController::OnSelectionChanged(EventArgs& args) {
    // A cleared selection has a negative index and leaves the page as it is.
    if (const int index = dynamic_cast<NBaseList::SelectionChangedEventArgs&>(args).NewIndex; index >= 0)
        SetCurrentTab(index);
}

void WindowNavigationController::OnChangeTab(EventArgs& args) {
    if (const auto* change = dynamic_cast<const Navigation::ChangeTabArgs*>(&args))
        SetCurrentTab(change->tabId);
}

void WindowNavigationController::SetCurrentTab(int value) {
    // Ends the circle between bar and controller: selecting the button raises SelectionChanged,
    // which arrives here with the index already stored. It also keeps the sound to real changes.
    if (value == currentTab)
        return;
    SetCurrentTabWithoutSound(value);
    GuiAudioSettings::Instance().PlaySound(GuiAudioSettings::Instance().PageTurnSound);
}

// Doesn't compare: for the current tab it scrolls again and dispatches TabChanged with equal
// indices. InstantNavigateToWithoutSound needs this when the tab is already current.
void WindowNavigationController::SetCurrentTabWithoutSound(int value) {
    const int old = std::exchange(currentTab, value);
    NavigateTo(value);
    if (navigationList)
        navigationList->SetSelectedIndex(currentTab);
    TabChangedEventArgs args(Ref<IEventDispatcher>(this), currentTab, old);
    Dispatch(TabChanged, args);
}

// Jumps first. The NavigateTo that follows then finds no way left, unless the page lies beyond the
// furthest scroll position, and so doesn't animate.
void WindowNavigationController::InstantNavigateToWithoutSound(int tab) {
    if (navigationStrategy)
        navigationStrategy->InstantNavigateTo(tab);
    SetCurrentTabWithoutSound(tab);
}

void WindowNavigationController::NavigateTo(int tab) {
    if (navigationStrategy)
        navigationStrategy->NavigateTo(tab);
}

void WindowNavigationController::ShowNavigation(bool show) {
    if (navigationList)
        navigationList->SetVisibleAndEnabled(show);
}

void WindowNavigationController::SetupNavigation(Ptr<ListItems> tabs) {
    if (navigationList)
        navigationList->SetDataProvider(std::move(tabs));
    if (navigationStrategy) {
        // An instruction switches the page right here; the call below then goes to the same index,
        // without animation.
        ChooseStartingPage();
        // The index is read when the call runs, not when it is queued, so SetStartingTabIndex
        // still counts in between.
        MainThreadInvoker::Invoke([self = Ref<WindowNavigationController>(this)] {
            if (self)
                self->InstantNavigateToWithoutSound(self->startingTabIndex);
        });
    }
    OnSetupNavigation();
}

// Leaves the starting index alone unless the last navigation asked for a tab and gave its id.
void WindowNavigationController::ChooseStartingPage() {
    const auto& instruction = Navigation::Instance().lastNavigationInstruction;
    if (shouldIgnoreNavigationInstruction || !instruction ||
        instruction->SceneInstructionType() != SceneNavigationInstruction::InstructionType::GoToTab ||
        instruction->SceneInstructionId() == std::numeric_limits<int>::max())
        return;
    // Stored as well as applied: otherwise the queued call in SetupNavigation would go back to the
    // former starting page.
    startingTabIndex = instruction->SceneInstructionId();
    SetCurrentTab(startingTabIndex);
}

// --- By the finger ---

void SlidingNavigationController::HandleStart() {
    WindowNavigationController::HandleStart();
    const Ref<IEventDispatcher> holder(draggablePanel);
    SafeSubscribe(holder, NDraggableContentHolder::OnDragFinished, Bind<&SlidingNavigationController::OnDragFinished>(this));
    // Any scroll event sends the content back to the current page, so it doesn't rest between two.
    SafeSubscribe(holder, NDraggableContentHolder::DraggableContentHolderScrolled,
                  Bind(this, [this] { NavigateTo(CurrentTab()); }));
    SafeSubscribe(holder, NDraggableContentHolder::DraggableContentHolderPressed,
                  Bind<&SlidingNavigationController::OnPressed>(this));
    SafeSubscribe(holder, MouseEvents::OnDrag, Bind<&SlidingNavigationController::OnDrag>(this));
}

void SlidingNavigationController::OnPressed(EventArgs& args) {
    if (const auto* press = dynamic_cast<const Kavrin::Events::PressArgs*>(&args); press && press->IsDown)
        slidingStartedTime = Time::Now();
    // Press and release both steer to the current page; a drag that was long or quick enough is
    // then judged by OnDragFinished.
    NavigateTo(CurrentTab());
}

void SlidingNavigationController::OnDrag(EventArgs& args) {
    args.Consume();
    // Needs a strategy, unlike NavigateTo, which does nothing without one.
    MovedContentArgs moved(Ref<IEventDispatcher>(this), NavigationStrategy()->GetVisibleTabs());
    Dispatch(UserMovedContent, moved);
}

// The bar decides when there is one, even if the content has more children. An empty bar counts as
// page 0.
int SlidingNavigationController::LastTab() const {
    return NavigationList() ? std::max(NavigationList()->Count() - 1, 0)
                            : draggablePanel->ContentGroup()->GetTransform().ChildCount() - 1;
}

void SlidingNavigationController::OnDragFinished(EventArgs& args) {
    const auto* finished = dynamic_cast<const NDraggableContentHolder::DraggableContentMovedArgs*>(&args);
    if (!finished)
        return;
    const Vector3& scale = draggablePanel->MovementScale();
    // Both axes are added up, weighted by the holder's scale, so one number serves for either
    // direction. Below zero the content moved towards the later pages.
    const float way = finished->Offset.x * scale.x + finished->Offset.y * scale.y;
    if (Approximately(way, 0)) {
        NavigateTo(CurrentTab());
        return;
    }
    std::vector<TabInfo> visible = NavigationStrategy()->GetVisibleTabs();
    // Either is enough: more than the minimum distance on the glass, or a drag that ended soon
    // after the press.
    const bool isDecisive = std::abs(Dimension::ScaledPixelsToMillimeters(way)) > minimumMillimetersToSnapTab ||
                            Time::Now() - slidingStartedTime < MinTimeToSnap;
    const bool isForward = way < 0;
    // The search starts at the far end in the direction of the finger. Going forward with page 0
    // seen by 0.55 and page 1 by 0.45, a threshold of 0.4 picks page 1, though page 0 shows more.
    if (isForward)
        std::reverse(visible.begin(), visible.end());
    const auto found = std::find_if(visible.begin(), visible.end(),
                                    [this](const TabInfo& tab) { return tab.Visibility >= minimumVisibilityToSnapTab; });
    // When no page shows enough of itself, the drag goes to the end that it was heading for.
    int candidate = found != visible.end() ? found->TabIndex : isForward ? LastTab() : 0;
    // A page that is still on its way counts as reached: nothing turns against the finger.
    candidate = isForward ? std::max(candidate, CurrentTab()) : std::min(candidate, std::max(CurrentTab(), 0));
    // A decisive drag turns one page even if the next was barely seen: page 0 at 0.9 and page 1 at
    // 0.1 gives candidate 0, which becomes 1. On the last page the clamp holds it there.
    if (candidate == CurrentTab() && isDecisive)
        candidate = std::clamp(candidate + (isForward ? 1 : -1), 0, LastTab());
    // SetCurrentTab returns at once for the current page and would leave the content where the
    // finger let go, so it is scrolled back directly.
    if (candidate == CurrentTab())
        NavigateTo(candidate);
    else
        SetCurrentTab(candidate);
}
