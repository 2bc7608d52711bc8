/*
 * Turns raw pointer events into presses, drags, swipes, clicks, scrolls and holds. A down tests
 * what lies under the point and opens a press in currentEventContext, drags move that context on
 * and settle the kind of gesture, and an up tells the end and resets it. A coroutine watches the
 * same context to raise holds. Handlers run in the midst of these steps and may start or end a
 * press, so the longer methods work on a copy of the context.
 */
#include "ui/input/CameraEventManager.h"

#include "core/logger/NLog.h"
#include "core/math/MathUtil.h"
#include "engine/device/PlatformInfo.h"
#include "engine/extensions/EngineEventExtensions.h"
#include "platform/render/Camera.h"
#include "platform/scene/Time.h"
#include "settings/gui/GuiSettings.h"
#include "ui/components/NComponent.h"
#include "ui/input/EventManagementHelper.h"
#include "ui/input/EventManagerRaycastUtils.h"
#include "ui/input/InputEventManager.h"

using namespace Kavrin::Events;
namespace MathUtil = Kavrin::Util::BaseLib::MathUtil;
using Kavrin::Util::EngineLib::EngineEventExtensions::FirstButton;
using DragType = EventContext::DragType;

DESCRIBE(CameraEventManager) {
    type.Base<BehaviourProxyEventDispatcher>()
        PRIVATE_FIELDS(CameraEventManager, eventLayer, swipeVerticalMaxXToYRatio, swipeHorizontalMaxYToXRatio);
}

const Dimension& CameraEventManager::DragThreshold() {
    static const Dimension threshold(10.0f);
    return threshold;
}

void CameraEventManager::HandleWake() {
    // -1 means that no layer was chosen; one that was set before waking stays.
    if (eventLayer == -1)
        eventLayer = GetSceneObject().Layer();
    dragThreshold = DragThreshold();
    holdTimeThreshold = GuiSettings::Instance().HoldTimeThreshold;
    holdPeriod = GuiSettings::Instance().HoldPeriod;
}

void CameraEventManager::HandleStart() {
    InputEventManager& input = InputEventManager::Instance();
    input.Subscribe(GuiEventType::ScrollWheel, Bind<&CameraEventManager::ProcessMouseScroll>(this));
    input.Subscribe(GuiEventType::MouseDown, Bind<&CameraEventManager::OnDown>(this));
    input.Subscribe(GuiEventType::MouseUp, Bind<&CameraEventManager::OnUp>(this));
    input.Subscribe(GuiEventType::MouseDrag, Bind<&CameraEventManager::OnDrag>(this));
    input.Subscribe(GuiEventType::MouseMove, Bind<&CameraEventManager::OnMove>(this));
    SafeSubscribe(&input, InputEventManager::OnDeviceTypeChange, Bind<&CameraEventManager::OnDeviceTypeChange>(this));
    // The routine reads holdTimeThreshold for its first wait, which HandleWake has filled in by
    // now.
    StartRoutine(RaiseHoldEvents());
}

void CameraEventManager::HandleDestroy() {
    BehaviourProxyEventDispatcher::HandleDestroy();
    const Ref<InputEventManager> input = InputEventManager::PeekInstance();
    // Without an input manager there is nothing left to unsubscribe from.
    if (!input)
        return;
    input->Unsubscribe(GuiEventType::ScrollWheel, Bind<&CameraEventManager::ProcessMouseScroll>(this));
    input->Unsubscribe(GuiEventType::MouseDown, Bind<&CameraEventManager::OnDown>(this));
    input->Unsubscribe(GuiEventType::MouseUp, Bind<&CameraEventManager::OnUp>(this));
    input->Unsubscribe(GuiEventType::MouseDrag, Bind<&CameraEventManager::OnDrag>(this));
    input->Unsubscribe(GuiEventType::MouseMove, Bind<&CameraEventManager::OnMove>(this));
}

const Ref<Camera>& CameraEventManager::Camera() {
    // A failed search is not remembered, so a camera that is added later is still found.
    if (!cachedCamera)
        cachedCamera = GetComponent<::Camera>();
    return cachedCamera;
}

void CameraEventManager::ForceRaycast() {
    InputEventManager::Instance().SendFakeMouseEvent(GuiEventType::MouseMove, false);
}

// A handler may raise further events, so each delivery has targets of its own.
std::array<Ref<CameraEventManager::IEventDispatcher>, 2> CameraEventManager::GetDispatchersForNotifying(
    const Ref<IEventDispatcher>& target) {
    return {Ref<IEventDispatcher>(this), target};
}

void CameraEventManager::Notify(EventType type, EventArgs&& args) {
    EventManagementHelper::Notify(GetDispatchersForNotifying(args.OriginalTarget()), type, args);
}

Ref<NComponent> CameraEventManager::HitObject(const Vector2& position) {
    // A fake event hits nothing and leaves the last position and the cached hit as they were.
    if (InputEventManager::Instance().LastEventIsFake())
        return nullptr;
    lastMousePosition = position;
    const Ref<::Camera>& camera = Camera();
    const Ref<NComponent> hit =
        camera ? EventManagerRaycastUtils::FindHitNComponent(position, *camera, eventLayer, lastCastedRay) : nullptr;
    if (DebugRaycastingEnabled)
        NLog::Logger().Info("newHitComponent = " + (hit ? hit->Name() : "none"), "CameraEventManager",
                            hit ? &hit->GetSceneObject() : nullptr);
    // Scrolls and holds go by this one. It changes with each real hit test, while a drag moves
    // lastHitNComponent on only after comparing the two.
    cachedNewHitDispatchable = hit;
    return hit;
}

void CameraEventManager::OnDown(const NEvent& event) {
    if (!FirstButton(event))
        return;
    // Its release was lost, and the component would stay pressed.
    if (currentEventContext.Initialized() && !isReleasing)
        EndPress(event, nullptr, false);
    // If a handler of a release led here, this tells the waiting OnUp that a new press has taken
    // over, and OnUp then leaves the new context alone.
    isReleasing = false;
    const Ref<NComponent> hit = HitObject(event.mousePosition);
    currentEventContext = EventContext(event.mousePosition, hit);
    // What is left of a pinch presses nothing, and so it clicks nothing.
    shouldConsumeNextClickEvent = InputEventManager::Instance().LastEventIsFake();
    Notify(MouseEvents::OnPress, PressArgs(hit, true, event.mousePosition));
    Notify(MouseEvents::OnPressHover, PressHoverArgs(hit, true));
    // Needs the context set above: the gain of focus is told only while a press is under way.
    SetFocusedObject(hit);
    lastHitNComponent = hit;
}

bool CameraEventManager::IsSwipeFromScreenEdge(const NEvent& event) const {
    // Only a movement to the right that is now within the left border counts; a resting finger
    // does not.
    return Kavrin::Util::EngineLib::PlatformInfo::IsMobilePlatform &&
           GuiSettings::Instance().UseHorizontalSwipingFromScreenEdge &&
           event.mousePosition.x < ScreenEdgeBorder.ActualValue() && event.delta.x > 0;
}

void CameraEventManager::OnDrag(const NEvent& event) {
    if (!FirstButton(event))
        return;
    const Ref<NComponent> hit = HitObject(event.mousePosition);
    const bool swipesFromEdge = IsSwipeFromScreenEdge(event);
    if (!currentEventContext.Initialized()) {
        // Without a press only a swipe from the edge is followed; otherwise the hit is just
        // remembered.
        if (!swipesFromEdge) {
            lastHitNComponent = hit;
            return;
        }
        // No component was told of a press, so none is kept here that would have to be released.
        currentEventContext = EventContext(event.mousePosition, nullptr);
        currentEventContext.SetCurrentDragType(DragType::SwipeHorizontalFromScreenEdge);
    } else if (!currentEventContext.IsInScreenSwipeGesture()) {
        const Ref<NComponent> pressed = currentEventContext.InitialNComponent();
        if (swipesFromEdge) {
            // The press becomes a swipe, so hover and press are taken back here. EndPress leaves
            // early for such swipes and would not do it.
            currentEventContext.SetCurrentDragType(DragType::SwipeHorizontalFromScreenEdge);
            Notify(MouseEvents::OnPressHover, PressHoverArgs(pressed, false));
            Notify(MouseEvents::OnPress, PressArgs(pressed, false, event.mousePosition));
        } else if (hit != lastHitNComponent) {
            // Hover is told only on leaving or re-entering the pressed component. With A pressed,
            // going from A to B tells false, B to C tells nothing, and C to A tells true.
            if (lastHitNComponent == pressed)
                Notify(MouseEvents::OnPressHover, PressHoverArgs(pressed, false));
            else if (hit == pressed)
                Notify(MouseEvents::OnPressHover, PressHoverArgs(pressed, true));
        }
    }
    // Must come before ProcessDrag, which takes both deltas from the context.
    currentEventContext.SetCurrentPosition(event.mousePosition);
    ProcessDrag();
    lastHitNComponent = hit;
}

static DragArgs::DragType ToEventType(DragType type) {
    return type == DragType::SwipeHorizontal ? DragArgs::DragType::SwipeHorizontal
           : type == DragType::SwipeVertical ? DragArgs::DragType::SwipeVertical
                                             : DragArgs::DragType::Drag;
}

void CameraEventManager::ProcessDrag() {
    // Handlers may end the press.
    const EventContext context = currentEventContext;
    const Ref<NComponent>& pressed = context.InitialNComponent();
    const Vector2& total = context.TotalDelta();
    if (context.IsInScreenSwipeGesture()) {
        if (Length(total) > ScreenEdgeDragThreshold.ActualValue() && GuiSettings::Instance().SwipeEnabled()) {
            // The last argument is true while the swipe goes on; EndPress sends false for its end.
            ScreenEdgeSwipeArgs args(pressed, context.LastDelta(), total, true);
            EventManagementHelper::Notify(GetDispatchersForNotifying(nullptr), MouseEvents::OnScreenEdgeSwipe, args);
        }
        return;
    }
    DragType dragType = context.CurrentDragType();
    // The kind is settled once, when the threshold is passed, and stays for the rest of the press
    // even if the finger turns. With both ratios at 0.5, a way of (20, 5) has 0.25 and is
    // horizontal, (5, 20) is vertical, and (20, 20) has 1 both ways and is a plain drag. The tests
    // for zero guard the divisions.
    if (dragType == DragType::NoDrag && Length(total) > dragThreshold.ActualValue()) {
        if (!MathUtil::Approximately(total.x, 0) && std::abs(total.y / total.x) <= swipeHorizontalMaxYToXRatio)
            dragType = DragType::SwipeHorizontal;
        else if (!MathUtil::Approximately(total.y, 0) && std::abs(total.x / total.y) <= swipeVerticalMaxXToYRatio)
            dragType = DragType::SwipeVertical;
        else
            dragType = DragType::StandardDrag;
        // Goes to the member, since context is a copy, and before the event, so that handlers see
        // the new kind. The first OnDrag follows the start within the same call.
        currentEventContext.SetCurrentDragType(dragType);
        Notify(MouseEvents::OnDragStart, DragArgs(pressed, DragArgs::DragType::Drag, context.LastDelta(), total));
    }
    if (dragType != DragType::NoDrag)
        Notify(MouseEvents::OnDrag, DragArgs(pressed, ToEventType(dragType), context.LastDelta(), total));
}

void CameraEventManager::OnUp(const NEvent& event) {
    if (!FirstButton(event))
        return;
    const Ref<NComponent> hit = HitObject(event.mousePosition);
    // While this is set, a press begun by a handler does not end the old one a second time.
    isReleasing = true;
    if (currentEventContext.Initialized())
        EndPress(event, hit, !InputEventManager::Instance().LastEventIsFake());
    // A handler may have begun another press.
    if (!std::exchange(isReleasing, false))
        return;
    // Reset only after the events, so that handlers can still read the press they are told of.
    currentEventContext.Reset();
    lastHitNComponent = hit;
    shouldConsumeNextClickEvent = false;
}

void CameraEventManager::EndPress(const NEvent& event, const Ref<NComponent>& hit, bool canClick) {
    // Everything is asked before the first event: handlers may destroy, switch off or move what was pressed.
    const EventContext context = currentEventContext;
    const Ref<NComponent>& pressed = context.InitialNComponent();
    // Only the manager hears the end of such a swipe, and there is neither a click nor a release
    // to tell.
    if (context.IsInScreenSwipeGesture()) {
        if (GuiSettings::Instance().SwipeEnabled())
            Dispatch(MouseEvents::OnScreenEdgeSwipe,
                     ScreenEdgeSwipeArgs(pressed, context.LastDelta(), context.TotalDelta(), false));
        return;
    }
    // Either the release point or the last hit is enough. When no hit is passed, as after a lost
    // release, the last one decides. For a press on nothing, null equals null, so releasing over
    // nothing counts as over.
    const bool isOver = hit == pressed || lastHitNComponent == pressed;
    // A press on nothing may click too; a pressed component must be enabled and not be dragged
    // itself.
    const bool clicks = canClick && (!pressed || (pressed->GlobalIsEnabled() &&
                                                  pressed->CurrentUIState() != NComponent::UIState::Dragged));
    const double duration = Time::SinceStart() - context.EventStartTime();
    if (pressed) {
        // Told even if no drag ever began, so a listener must not take it as proof of one. It
        // comes before the release, and DragMomentumController relies on telling the two apart.
        Notify(MouseEvents::OnDragEnd, DragArgs(pressed, DragArgs::DragType::Drag, {}, context.TotalDelta()));
        Notify(MouseEvents::OnPress, PressArgs(pressed, false, event.mousePosition));
    }
    if (!isOver)
        return;
    Notify(MouseEvents::OnPressHover, PressHoverArgs(pressed, false));
    // The flag is read only now, so handlers of the events above can still call the click off.
    // With the threshold at 0.7 seconds, a press of 0.9 is a long click and one of 0.5 is not.
    if (clicks && !shouldConsumeNextClickEvent)
        Notify(MouseEvents::OnClick, ClickArgs(pressed, duration > longClickTimeThreshold));
}

void CameraEventManager::OnMove(const NEvent& event) {
    lastHitNComponent = HitObject(event.mousePosition);
}

void CameraEventManager::ProcessMouseScroll(const NEvent& event) {
    if (currentEventContext.Initialized())
        return;
    const float amount = Kavrin::Util::EngineLib::EngineEventExtensions::ScrollWheelValue(event);
    if (MathUtil::Approximately(amount, 0))
        return;
    // Goes to what the last hit test found. The test is repeated afterwards, as scrolling may have
    // moved something else under the pointer.
    Notify(MouseEvents::OnScroll, ScrollArgs(cachedNewHitDispatchable, amount));
    OnMove(event);
}

void CameraEventManager::SetFocusedObject(const Ref<NComponent>& value) {
    if (value == focusedNComponent)
        return;
    // Stored before anyone is told, so that handlers already see the new focus and a repeated call
    // with the same value ends at once.
    const Ref<NComponent> old = std::exchange(focusedNComponent, value);
    if (old)
        Notify(MouseEvents::OnFocusChange, FocusChangedArgs(old, false));
    if (!currentEventContext.Initialized())
        return;
    FocusChangedArgs args(currentEventContext.InitialNComponent(), true);
    EventManagementHelper::Notify(GetDispatchersForNotifying(value), MouseEvents::OnFocusChange, args);
}

Routine CameraEventManager::RaiseHoldEvents() {
    co_yield WaitForRealSeconds(holdTimeThreshold);
    while (true) {
        // With no press, sleeping for a whole threshold is short enough: a press that begins
        // meanwhile is found before its first hold is due.
        float wait = holdTimeThreshold;
        const Ref<NComponent> pressed = currentEventContext.InitialNComponent();
        if (currentEventContext.Initialized() && pressed) {
            // Counted from the last movement, so moving puts the hold off. With a threshold of 0.5
            // and a rest of 0.2, the next look comes in 0.3 seconds.
            const float rest = float(Time::SinceStart() - currentEventContext.LastPositionChangeTime());
            if (rest > holdTimeThreshold) {
                // No hold is told while the pointer is off the pressed component, but the routine
                // keeps looking at the pace of holdPeriod.
                if (pressed == cachedNewHitDispatchable)
                    Notify(MouseEvents::OnHold, EventArgs(pressed));
                wait = holdPeriod;
            } else
                wait = holdTimeThreshold - rest;
        }
        co_yield WaitForRealSeconds(wait);
    }
}

void CameraEventManager::OnDeviceTypeChange() {
    // Until the first change of device the value from HandleWake applies.
    dragThreshold = InputEventManager::IsTouchInputDevice() ? DragThresholdForTouchInput : DragThreshold();
}
