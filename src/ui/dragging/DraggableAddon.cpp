/*
 * Lets a component be picked up, carried as a copy and dropped. A press resets the gesture and
 * notes its time and place; drag and hold events both end in OnDrag, which waits, gives the
 * gesture up, starts the drag or moves the copy. While dragStarted is set, HandleUpdate tells
 * whatever lies under the pointer that it is entered, hovered or left. Releasing goes through
 * Drop, an abort through CancelDrag, and both restore the source and get rid of the copy. With
 * animations that copy outlives the drag until its flight home ends.
 */
#include "ui/dragging/DraggableAddon.h"

#include "core/easing/EasingFunctions.h"
#include "core/logger/NLog.h"
#include "platform/render/Camera.h"
#include "platform/render/Screen.h"
#include "platform/scene/Time.h"
#include "settings/gui/GuiSettings.h"
#include "ui/components/GuiUtil.h"
#include "ui/components/NRenderer.h"
#include "ui/input/CameraEventManager.h"
#include "ui/screen/CameraBookkeeper.h"
#include "ui/screen/PanelDepths.h"
#include "ui/screen/TopLayersManager.h"

using Kavrin::Events::DragArgs;
using Kavrin::Events::PressArgs;
using Kavrin::Util::Easing::EasingFunctions;
using UIState = NComponent::UIState;

static const NLogger Logger("DraggableAddon");
static constexpr float FollowTime = 0.1f;
static constexpr float ReturnTime = 0.5f;

DESCRIBE(DraggableAddon) {
    type.Base<Addon<NComponent>>()
        PRIVATE_FIELDS(DraggableAddon, draggingEnabled, timeThreshold, dragThreshold, boundsType, draggingBounds,
                       pivotForDragging, useAnimations, hideOriginalObjectDuringDrag, disableOriginalObjectDuringDrag);
}
DESCRIBE(DraggableWithTemplateAddon) {
    type.Base<DraggableAddon>().PrivateField("DraggingTemplate", &DraggableWithTemplateAddon::draggingTemplate);
}
DESCRIBE(DraggableWithRendererTemplateAddon) { type.Base<DraggableWithTemplateAddon>(); }

// The manager is looked up just this once, and the handlers below use it unchecked, so both
// lookups have to succeed before anything is subscribed.
void DraggableAddon::HandleStart() {
    Addon<NComponent>::HandleStart();
    manager = CameraBookkeeper::GetManagerForObject(MyComponent());
    if (!manager)
        throw Exception("Camera must have a camera event manager.");
    if (!manager->Camera())
        throw Exception("Camera not found.");
    const Ref<IEventDispatcher> source(MyComponent());
    SafeSubscribe(source, MouseEvents::OnDrag, Bind<&DraggableAddon::OnDrag>(this));
    SafeSubscribe(source, MouseEvents::OnPress, Bind<&DraggableAddon::OnPress>(this));
    SafeSubscribe(source, MouseEvents::OnHold, Bind<&DraggableAddon::OnHold>(this));
}

// A copy without its source would hang over the screen.
void DraggableAddon::HandleDisable() {
    Addon<NComponent>::HandleDisable();
    CancelDrag();
    // CancelDrag may just have launched the flight home, so the flight is stopped after it and not
    // before.
    EndFlight();
}

// Shorter than CancelDrag: the source is neither given back its state nor sent DragEnded, but a
// hovered element still gets its DragExit.
void DraggableAddon::HandleDestroy() {
    if (std::exchange(dragStarted, false)) {
        ResetHovered();
        DestroyDraggedObject();
    }
    EndFlight();
    Addon<NComponent>::HandleDestroy();
}

// Zero makes ShouldStartDragging true at the first drag event after a press.
float DraggableAddon::TimeThreshold() const {
    return GuiSettings::Instance().IgnoreDraggingTimeThreshold() ? 0 : timeThreshold;
}

double DraggableAddon::TimeSinceDragStarted() const { return Time::UnscaledNow() - timeWhenDragStarted; }

Vector3 DraggableAddon::DragDeltaSinceDragStarted() const {
    const Vector2 way = manager->LastMousePosition() - mousePositionWhenDragStarted;
    return {way.x, way.y, 0};
}

Ref<NGroup> DraggableAddon::DraggableObjectHolder() const {
    return TopLayersManager::GetLayerHolder(PanelDepths::Instance().DraggableCloneLayer);
}

void DraggableAddon::SetBoundsType(BoundsLimit value) {
    if (value == boundsType)
        return;
    boundsType = value;
    switch (value) {
    case BoundsLimit::Screen:
        draggingBounds = {{0.5f, 0.5f, GetTransform().Position().z}, {0.5f, 0.5f, 0}};
        break;
    case BoundsLimit::Parent: draggingBounds = MyComponent()->Parent()->CalculateBoundsWorldSpace(); break;
    case BoundsLimit::Custom: break;
    default: Logger.FatalError("Unknown bounds type of a DraggableAddon", this);
    }
}

// --- The finger ---

void DraggableAddon::OnPress(EventArgs& args) {
    const auto* press = dynamic_cast<const PressArgs*>(&args);
    if (!press)
        throw Exception("PressArgs should be provided for press events.");
    if (!IsEnabled())
        return;
    if (press->IsDown) {
        // A second press can arrive with no release in between. CancelDrag sets inhibitDrag, so
        // that flag has to be cleared after this call.
        if (dragStarted)
            CancelDrag();
        // The copy of the last drag may still be on its way home.
        EndFlight();
        inhibitDrag = false;
        lastHoveredElement = nullptr;
        timeWhenDragStarted = Time::UnscaledNow();
        mousePositionWhenDragStarted = manager->LastMousePosition();
        LocalTouchPositionWhenDragStarted = MyComponent()->LocalTouchPosition();
    } else if (dragStarted) {
        Drop(manager->LastMousePosition());
    }
}

// A finger at rest produces holds and no movement. Passing them on with empty deltas lets the time
// threshold pick the component up, and keeps a hold from counting as having moved too far.
void DraggableAddon::OnHold(EventArgs& args) {
    DragArgs drag(args.OriginalTarget(), DragArgs::DragType::Drag, {}, {});
    OnDrag(drag);
}

// Time is checked before distance. With the defaults, 80 pixels after 0.1 s is too far too early,
// so the gesture is given up until the next press; 30 pixels after 0.1 s just keeps waiting; after
// 0.3 s the drag starts whatever the distance.
void DraggableAddon::OnDrag(EventArgs& args) {
    if (!IsEnabled() || !draggingEnabled || inhibitDrag)
        return; // what lies around it may scroll
    const auto* drag = dynamic_cast<const DragArgs*>(&args);
    if (!drag)
        throw Exception("DragArgs should be provided for press events.");
    // Consumed while still waiting, too. Once inhibitDrag is set the return above comes first, and
    // later events pass on untouched.
    args.Consume();
    if (dragStarted)
        MoveToPointer(useAnimations);
    else if (ShouldStartDragging(*drag))
        StartDrag(*drag);
    else if (!IsInThresholdArea(*drag))
        inhibitDrag = true;
}

bool DraggableAddon::ShouldStartDragging(const DragArgs&) const { return TimeSinceDragStarted() >= TimeThreshold(); }
bool DraggableAddon::IsInThresholdArea(const DragArgs& args) const { return Length(args.TotalDelta) < dragThreshold; }

void DraggableAddon::HandleUpdate() {
    if (!dragStarted)
        return;
    if (!draggedObject) { // its layer went with the scene
        // With no copy left there is nothing to fly, so DestroyDraggedObject shows a hidden source
        // at once.
        CancelDrag();
        return;
    }
    // Done on each update and not on drag events, so an element that moves under a resting finger
    // is noticed as well.
    NotifyHovered(manager->LastHitNComponent());
}

// --- Picked up ---

Ref<NComponent> DraggableAddon::InstantiateObjectForDragging() {
    return GuiUtil::InstantiateNComponent(DraggableObjectHolder(), MyComponent());
}

// A world scale of 0.004 on a screen 1000 pixels high gives 0.004 * 1000 / 2 = 2 pixels per unit,
// so 0.5 units per pixel. A scale of zero yields 1 instead of a division by zero.
float DraggableAddon::UnitsPerPixel(const NComponent& component) {
    const float scale = component.GetTransform().WorldScale().y * float(Screen::Height()) / 2; // the interface is two metres high
    return scale > 0 ? 1 / scale : 1;
}

// During a drag the source may be disabled only because StartDrag did it, and then its state still
// has to change. One that is disabled while that option is off keeps the state it has.
bool DraggableAddon::CanChangeSourceState() const {
    return MyComponent()->GlobalIsEnabled() || disableOriginalObjectDuringDrag;
}

void DraggableAddon::StartDrag(const DragArgs& args) {
    const Ref<NComponent> source = MyComponent();
    if (boundsType == BoundsLimit::Parent)
        draggingBounds = source->Parent()->CalculateBoundsWorldSpace();
    draggedObject = InstantiateObjectForDragging();
    if (!draggedObject)
        throw Exception("Dragged object should not be null!");
    // Set only once there is a copy, so a failure above leaves no drag behind.
    dragStarted = true;
    // Its own add-on has nothing to do.
    if (const Ref<DraggableAddon> addon = draggedObject->GetComponent<DraggableAddon>())
        Destroy(addon);
    draggedObject->NComponent::SetEnabled(false);
    // Filled before it is placed, since MoveToPointer reads its width and height.
    InitializeObjectForDragging();
    draggedObject->SetIncludeInLayout(false);
    // As large as its source, whose layout may be scaled.
    const float scale = UnitsPerPixel(*draggedObject) / UnitsPerPixel(*source);
    // If the copy has 0.5 units per pixel and the source 0.25, the scale is 2, and a copy that had
    // a local scale of one then matches the source's 0.25.
    draggedObject->GetTransform().SetLocalScale(Vector3::One * scale);
    // After the scaling, which changes the copy's size in pixels, and without a glide, so that it
    // first appears under the pointer.
    MoveToPointer(false);

    // Remembers only a hiding done here. A source that was invisible before the drag is not shown
    // at its end.
    wasHidden = hideOriginalObjectDuringDrag && source->Visible();
    if (wasHidden)
        source->SetVisible(false);
    if (disableOriginalObjectDuringDrag) {
        source->SetEnabled(false);
        manager->ForceRaycast();
    }
    if (CanChangeSourceState())
        source->SetCurrentUIState(UIState::Dragged);
    OnDragStarted(args);
    DragStartedEventArgs started(Ref<IEventDispatcher>(source), source, draggedObject);
    source->Dispatch(DragStarted, started);
}

// Leads from the pointer to the copy's upper left corner. For 200 by 100 units at 0.5 units per
// pixel, Center gives (-200, -100), BottomCenter (-200, -200), and ClickPosition with a touch at
// (30, 20) gives (-60, -40). Before a drag the component itself is measured.
Vector2 DraggableAddon::DistanceFromDraggingPositionToObjectsPivot() {
    const Ref<NComponent> moved = draggedObject ? draggedObject : MyComponent();
    if (!moved)
        return {};
    const float pixels = 1 / UnitsPerPixel(*moved);
    switch (PivotForDragging()) {
    case DraggingPivot::Center: return Vector2{moved->Width(), moved->Height()} * (-0.5f * pixels);
    case DraggingPivot::BottomCenter: return {-0.5f * moved->Width() * pixels, -moved->Height() * pixels};
    case DraggingPivot::ClickPosition: return LocalTouchPositionWhenDragStarted * -pixels;
    case DraggingPivot::TopLeft: break;
    }
    return {};
}

// The animation is the copy's, and survives the add-on.
static Ptr<DraggableAddon::NAnimation> Glide(const Ref<NComponent>& copy, const Vector2& place, float duration,
                                             Callback<void()> callback = nullptr) {
    const auto move = [copy](const Vector3& value) { copy->MoveTo(value.x, value.y); };
    return copy->AddAnimation(Callback<void(const Vector3&)>(Bind(&*copy, move)), EasingFunctions::Linear,
                              Vector3(copy->X(), copy->Y(), 0), Vector3(place.x, place.y, 0), duration, duration, 0.0f,
                              NComponent::AnimationType::Once, std::move(callback));
}

// Places in the layer count downwards while the transform counts upwards, so a local point (3, -5)
// becomes (3, 5). Needs a copy that has a parent.
Vector2 DraggableAddon::PlaceInLayer(const Vector3& world) const {
    const Vector3 place = draggedObject->Parent()->GetTransform().InverseTransformPoint(world);
    return {place.x, -place.y};
}

void DraggableAddon::MoveToPointer(bool isAnimated) {
    if (!draggedObject)
        throw Exception("Dragged object mustn't be null");
    const float width = float(Screen::Width());
    const float height = float(Screen::Height());
    const float pixels = 1 / UnitsPerPixel(*draggedObject);
    const Vector2 corner = manager->LastMousePosition() + DistanceFromDraggingPositionToObjectsPivot();
    // Of the screen's sizes, from its lower left corner.
    const Vector3 min = draggingBounds.Min();
    const Vector3 max = draggingBounds.Max();
    // The lower limit wins when the two cross, so a copy wider than its bounds keeps its left edge
    // at their left side.
    const auto limit = [](float value, float low, float high) { return std::max(low, std::min(value, high)); };
    // The right limit leaves room for the copy's width: on a screen 1000 pixels wide, a copy of
    // 200 pixels with its corner at 950 stops at 0.8, not 0.95.
    const float x = limit(corner.x / width, min.x, max.x - draggedObject->Width() * pixels / width);
    // Pixels count from the top and shares from the bottom, hence 1 minus. The value is the copy's
    // top edge, so the lower limit is raised by its height: 200 of 1000 pixels with the corner at
    // 900 gives 0.1, lifted to 0.2. A copy taller than its bounds keeps its top edge at their top.
    const float y = limit(1 - corner.y / height, std::min(min.y + draggedObject->Height() * pixels / height, max.y), max.y);

    const Ref<::Camera>& camera = manager->Camera();
    // Distance of the camera from the plane z = 0, so that for a camera looking along z the point
    // lies in that plane.
    const float depth = std::abs(camera->GetTransform().Position().z);
    const Vector2 place = PlaceInLayer(camera->ViewportToWorldPoint({x, y, depth}));
    // Only one glide may steer the copy; the next one starts from wherever this one has brought
    // it.
    EndFlight();
    if (isAnimated)
        lastTriggeredAnimation = Glide(draggedObject, place, FollowTime);
    else
        draggedObject->MoveTo(place);
}

// --- What is under it ---

void DraggableAddon::ResetHovered() {
    // Cleared before the event goes out, so a listener that ends up here again does not send a
    // second DragExit.
    const Ref<NComponent> last = std::exchange(lastHoveredElement, nullptr);
    if (!last)
        return;
    // The source can lie under its own copy, and its Dragged state must survive that.
    if (last->GlobalIsEnabled() && last->CurrentUIState() != UIState::Dragged)
        last->SetCurrentUIState(UIState::Normal);
    DragExitEventArgs args(Ref<IEventDispatcher>(last), MyComponent());
    last->Dispatch(DragExit, args);
}

// A change sends DragExit to the old element, then DragEnter and DragHover to the new one. An
// unchanged element gets DragHover alone, and empty space gets nothing.
void DraggableAddon::NotifyHovered(const Ref<NComponent>& hovered) {
    if (hovered != lastHoveredElement) {
        ResetHovered();
        if (hovered) {
            lastHoveredElement = hovered;
            if (hovered->GlobalIsEnabled() && hovered->CurrentUIState() != UIState::Dragged)
                hovered->SetCurrentUIState(UIState::DraggedOver);
            DragEnterEventArgs args(Ref<IEventDispatcher>(hovered), MyComponent());
            hovered->Dispatch(DragEnter, args);
        }
    }
    if (hovered) {
        DragHoverEventArgs args(Ref<IEventDispatcher>(hovered), MyComponent());
        hovered->Dispatch(DragHover, args);
    }
}

// --- Let go ---

void DraggableAddon::Drop(const Vector2& position) {
    // Cleared first, so a CancelDrag called by a listener during the drop does nothing.
    dragStarted = false;
    // Taken before EndDrag and RestoreSource, whose listeners and changes to the source could
    // alter what is hit.
    const Ref<NComponent> target = manager->LastHitNComponent();
    const Ref<NComponent> source = MyComponent();
    // Listeners see DragEnded, then DragExit, and DragDropped last. The copy is still there for
    // that last event and goes afterwards.
    EndDrag();
    RestoreSource();
    if (target) {
        DragDroppedEventArgs args(Ref<IEventDispatcher>(target), source, draggedObject, position);
        target->Dispatch(DragDropped, args);
    }
    DestroyDraggedObject();
}

void DraggableAddon::EndDrag() {
    const Ref<NComponent> source = MyComponent();
    // Has to come before RestoreSource, and leaves alone a state that something else has set in
    // the meantime.
    if (source->CurrentUIState() == UIState::Dragged && CanChangeSourceState())
        source->SetCurrentUIState(UIState::Normal);
    OnDragEnded();
    DragEndedEventArgs args(Ref<IEventDispatcher>(source), source);
    source->Dispatch(DragEnded, args);
    ResetHovered();
}

void DraggableAddon::RestoreSource() {
    const Ref<NComponent> source = MyComponent();
    // With animations the flag stays set, and DestroyDraggedObject passes it to the flight, which
    // shows the source on arrival.
    if (!useAnimations && std::exchange(wasHidden, false))
        source->SetVisible(true);
    if (disableOriginalObjectDuringDrag)
        source->SetEnabled(true);
}

void DraggableAddon::CancelDrag() {
    if (!std::exchange(dragStarted, false))
        return;
    // The finger may still be down; without this its next movement would pick the component up
    // again.
    inhibitDrag = true;
    EndDrag();
    RestoreSource();
    DestroyDraggedObject();
}

// With animations it flies back first, and its source shows itself when it arrives.
void DraggableAddon::DestroyDraggedObject() {
    EndFlight();
    const Ref<NComponent> source = MyComponentExists() ? MyComponent() : nullptr;
    const bool showsSource = std::exchange(wasHidden, false);
    // Holds its own references and flag, so it still works after draggedObject is cleared below
    // and a new drag has begun.
    const auto arrive = [source, showsSource, copy = draggedObject] {
        if (source && showsSource)
            source->SetVisible(true);
        if (copy)
            Destroy(&copy->GetSceneObject());
    };
    // Without a copy, a source or animations, the arrival happens at once.
    if (draggedObject && source && useAnimations)
        lastTriggeredAnimation = Glide(draggedObject, PlaceInLayer(source->GetTransform().Position()), ReturnTime, Bind(arrive));
    else
        arrive();
    draggedObject = nullptr;
}

void DraggableAddon::EndFlight() {
    // The member is emptied before Stop is called, so nothing run by Stop finds the old animation
    // here.
    if (lastTriggeredAnimation)
        std::exchange(lastTriggeredAnimation, nullptr)->Stop(false);
}

// --- From a template ---

DraggableAddon::DraggingPivot DraggableWithTemplateAddon::PivotForDragging() {
    // Changes the stored pivot itself, so ClickPosition is lost for good after the first call.
    if (pivotForDragging == DraggingPivot::ClickPosition)
        pivotForDragging = DraggingPivot::TopLeft;
    return pivotForDragging;
}

Ref<NComponent> DraggableWithTemplateAddon::InstantiateObjectForDragging() {
    // Without a template it falls back to a copy of the component itself.
    return draggingTemplate ? GuiUtil::InstantiateNComponent(DraggableObjectHolder(), draggingTemplate)
                            : DraggableAddon::InstantiateObjectForDragging();
}

void DraggableWithRendererTemplateAddon::Fill() {
    const Ref<NRenderer> own = MyComponent().As<NRenderer>();
    const Ref<NRenderer> copy = DraggedObject().As<NRenderer>();
    if (!own || !copy)
        throw InvalidCastException("What is dragged and its copy have to be renderers");
    copy->SetData(own->Data());
    copy->SetList(own->List());
    copy->SetIndex(own->Index());
}
