/*
 * Moves a content group within a clipped holder, by finger, by wheel or by animation. All three
 * end in MoveContent, which shifts the group and its cached bounds together, refreshes the shadows
 * and tells listeners. A drag gathers momentum; on release EndPress either brings back what lies
 * beyond the ends or turns the momentum into a glide, corrected for snap points. Bounds are
 * measured only when asked for, so a change of the content has to set shouldRecalculateBounds
 * before limits are computed. The content's place is 0 at its start and negative once it has moved
 * on.
 */
#include "ui/scrolling/NDraggableContentHolder.h"

#include "core/easing/EasingFunctions.h"
#include "platform/render/Screen.h"
#include "platform/scene/Time.h"
#include "settings/gui/GuiSettings.h"
#include "ui/addons/PanelAddon.h"
#include "ui/components/GuiUtil.h"
#include "ui/components/NeededPart.h"
#include "ui/input/CameraEventManager.h"
#include "ui/input/MouseEvents.h"
#include "ui/render/core/GuiMath.h"
#include "ui/render/core/UIWidget.h"
#include "ui/scrolling/PanelsSyncAddon.h"

using Kavrin::Events::DragArgs;
using Kavrin::Events::PressArgs;
using Kavrin::Events::ScrollArgs;
using Kavrin::Util::Easing::EasingFunctions;

namespace {

// Compared with plain lengths along one axis and with squared lengths of whole vectors; in the
// second case 0.3 stands for a way of about 0.55 units.
constexpr float Buffer = 0.3f;                // shorter ways and weaker tensions count as none
constexpr float FitTolerance = 0.1f;
constexpr double MomentumTimeThreshold = 0.04; // two frames: fingers often rest for one before they lift
// Negative because a positive wheel delta moves the content towards smaller y: a delta of 1 asks
// for 300 units upwards.
constexpr float WheelFactor = -300;
constexpr float SmallestWheelStep = 0.1f;
constexpr float SpringDivisor = 30;
constexpr float MinimumAnimationDuration = 0.3f;
constexpr float FlingDistanceFactor = 10;
constexpr double SwipeTime = 0.4;
constexpr float SwipeLengthInMillimeters = 20;
constexpr float AsGoodAsStill = 10;           // units that a glide has left to go

double Now() { return Time::Now(); }

bool IsNear(float a, float b) { return std::abs(a - b) <= 0.0001f; }

// Never crosses zero: -5 with a step of 2 gives -3, and 1 with a step of 2 gives 0 instead of -1.
float MoveTowardsZero(float value, float step) {
    return std::abs(value) < step ? 0 : value - std::copysign(step, value);
}

} // namespace

DESCRIBE(NDraggableContentHolder) {
    using Holder = NDraggableContentHolder;
    type.Base<NGroup>()
        PRIVATE_FIELDS(Holder, contentGroup, inhibitEvents, restrictWithinPanel, disableDragIfFits,
                       movingOnMultipleAxisRestricted, dragEffect, movementScale, springLimit, boundsCalculationMode,
                       shouldClippingBeExpandedWhereContentFits, useShadowOverlayLeft, useShadowOverlayTop,
                       useShadowOverlayRight, useShadowOverlayBottom, shadowOverlayAlpha, shadowOverlaySize,
                       shadowOverlayShape, minMovementAnimationDurationFactor,
                       maxHorizontalAnimationDistancePanelWidth);
}

void NDraggableContentHolder::CreateContent() {
    NGroup::CreateContent();
    SetHasPanelAddon(true);
    GetPanelAddon()->SetClippingType(PanelAddon::Clipping::AlphaClip);
    SetClickable(true);
    contentGroup = GuiUtil::InstantiateNComponent<NGroup>(Ref<NGroup>(this), "Container");
    contentGroup->SetHasPanelAddon(true);
    NBaseComponent::Resize(300, 300);
}

// Without a group to move it moves an empty one, and its page goes on.
void NDraggableContentHolder::OnAwake() {
    NGroup::OnAwake();
    if (contentGroup)
        return;
    // Stored before ThrowMissingPart is called, so the member is set even if that call leaves by
    // an exception. Later methods dereference contentGroup without asking.
    contentGroup = GuiUtil::InstantiateNComponent<NGroup>(Ref<NGroup>(this), "Container");
    ThrowMissingPart("contentGroup", *this);
}

void NDraggableContentHolder::OnStart() {
    NGroup::OnStart();
    // Walks a copy of the child list, because destroying an overlay may change the list itself
    // during the loop.
    for (Transform* const child : std::vector(GetTransform().Children()))
        if (const auto overlay = child->GetSceneObject().GetComponent<NDraggableContentHolderShadowOverlay>()) {
            Ref<NDraggableContentHolderShadowOverlay>& place = OverlayOf(overlay->ShadowPosition());
            if (place)
                Destroy(&overlay->GetSceneObject());
            else
                place = overlay;
        }
    UpdateShadowOverlays();
    const Ref<IEventDispatcher> self(this);
    SafeSubscribe(self, MouseEvents::OnPress, Bind<&NDraggableContentHolder::OnPress>(this));
    SafeSubscribe(self, MouseEvents::OnScroll, Bind<&NDraggableContentHolder::OnScroll>(this));
    SafeSubscribe(self, MouseEvents::OnDrag, Bind<&NDraggableContentHolder::OnDrag>(this));
    // The holder listens to its own event, and OnPressedTold is where a press or release reaches
    // the pressed flag. OnPress dispatches this event first and reads the flag right afterwards.
    SafeSubscribe(self, DraggableContentHolderPressed, Bind<&NDraggableContentHolder::OnPressedTold>(this));
}

void NDraggableContentHolder::HandleDestroy() {
    NGroup::HandleDestroy();
    if (currentAnimation)
        currentAnimation->Stop(true);
}

void NDraggableContentHolder::WidthChanged() {
    // Has to be read before the base call, whose layout moves the content; KeepPlace then restores
    // it. The same order holds in the two methods below.
    const Vector2 place = PlaceOfContent();
    NGroup::WidthChanged();
    KeepPlace(place);
}
void NDraggableContentHolder::HeightChanged() {
    const Vector2 place = PlaceOfContent();
    NGroup::HeightChanged();
    KeepPlace(place);
}
void NDraggableContentHolder::SizeChanged() {
    const Vector2 place = PlaceOfContent();
    NGroup::SizeChanged();
    KeepPlace(place);
}

// Its layout puts the content back to its start, but the player goes on where he was, also on a screen with other pixels.
void NDraggableContentHolder::KeepPlace(Vector2 place) {
    if (!contentGroup)
        return; // being made
    // The place is kept in scaled pixels, so it grows with the scale: -200 at a scale of 2 becomes
    // -300 at 3. The exchange remembers the new scale, and a second call at the same scale
    // multiplies by 1.
    place *= Dimension::ScaledPixelScale / std::exchange(scaleOfPlace, Dimension::ScaledPixelScale);
    // MoveTo shifts the group without shifting the cached bounds, so WayBack below has to measure
    // them anew.
    shouldRecalculateBounds = true;
    // An axis on which the content can't be moved keeps the place that the layout has just given
    // it.
    contentGroup->MoveTo(movementScale.x != 0 ? place.x : contentGroup->X(), movementScale.y != 0 ? place.y : contentGroup->Y());
    // After a resize the old place may lie beyond the new end. The correction is immediate,
    // without a spring, and is left out while a finger or an animation is in charge.
    if (place != Vector2() && restrictWithinPanel && !pressed && !IsMoving())
        MoveContent(WayBack(), ContentMovementReason::NotUserInput);
    UpdateShadowOverlays();
    shouldRecalculateBounds = true;
}

void NDraggableContentHolder::Tell(EventType type) {
    EventArgs args(Ref<IEventDispatcher>(this), false, false);
    Dispatch(type, args);
}

void NDraggableContentHolder::SetDraggingEnabled(bool value) {
    // Listeners hear of real changes only. The method itself doesn't stop an animation that is
    // already running.
    if (std::exchange(draggingEnabled, value) == value)
        return;
    DraggingEnabledArgs args(Ref<IEventDispatcher>(this), value);
    Dispatch(DraggingEnabledEvent, args);
}

// --- Moving ---

void NDraggableContentHolder::MoveContent(Vector3 amount, ContentMovementReason reason) {
    if (reason == ContentMovementReason::MouseWheelScroll) {
        // The wheel stops exactly at the ends. With a height of 400, content of 1000 and a place
        // of -500 there are 100 units left, so a step of -300 becomes -100.
        const float toEnd = Height() - ContentBounds().Size().y - contentGroup->Y();
        const float toStart = -contentGroup->Y();
        // For content shorter than the holder toEnd is larger than toStart, and std::clamp needs
        // its limits in order, hence the min and max.
        amount.y = std::clamp(amount.y, std::min(toEnd, toStart), std::max(toEnd, toStart));
    }
    if (Approximately(SquaredLength(amount), 0))
        return;
    contentGroup->MoveBy(amount);
    // The bounds travel along, which spares a new measurement and its event at every step. This
    // works because they are kept in the holder's units with y downwards, just like the amount.
    contentBounds.center += amount;
    // Moving changes which sides cut the content off, and the expanded clipping depends on exactly
    // that.
    if (const Ref<PanelAddon> panel = GetPanelAddon(); panel && shouldClippingBeExpandedWhereContentFits)
        panel->ResizeClippingToMatchComponentSize();
    UpdateShadowOverlays();
    DraggableContentMovedArgs args(Ref<IEventDispatcher>(this), {amount.x, amount.y});
    Dispatch(OnDraggableContentMoved, args);
}

void NDraggableContentHolder::MoveContentWorldSpace(const Vector3& amount) {
    // Transforms a direction, not a point, so the holder's own position plays no part. World y
    // points upwards and MoveContent expects it downwards, hence the changed sign.
    const Vector3 local = GetTransform().InverseTransformVector(amount);
    MoveContent({local.x, -local.y, local.z}, ContentMovementReason::NotUserInput);
}

void NDraggableContentHolder::SetDragAmount(float x, float y) {
    contentGroup->SetX(Lerp(0, Width() - contentGroup->Width(), Clamp01(x)));
    // Runs the other way round than x: with a height of 400 and content of 1000, y = 1 puts the
    // content at 0, its start, and y = 0 puts it at -600.
    contentGroup->SetY(Lerp(Height() - contentGroup->Height(), 0, Clamp01(y)));
}

void NDraggableContentHolder::StopMoving() {
    // The member is emptied before Stop is called, so that whatever Stop sets off already finds no
    // current animation.
    if (currentAnimation)
        std::exchange(currentAnimation, nullptr)->Stop(false);
    momentum = {};
}

// Animates a distance from zero instead of a place: AnimationStep receives how far the movement
// has come and applies the difference to the last value. StopMoving at the start clears the
// momentum, so whoever needs it must have used it by then.
void NDraggableContentHolder::AnimateContentMovement(const Vector3& positionDelta, float duration, EaseFunction easingFunction,
                                                     float delay, Action callback) {
    StopMoving();
    Tell(AnimationStartedEvent);
    lastAnimationValue = {};
    animatedDistance = positionDelta;
    currentAnimation = AddAnimation(Callback<void(const Vector3&)>(Bind<&NDraggableContentHolder::AnimationStep>(this)),
                                    easingFunction, Vector3(), positionDelta, duration, duration, delay, AnimationType::Once,
                                    Bind(this, [this, callback] { AnimationEnded(callback); }));
}

void NDraggableContentHolder::AnimationStep(const Vector3& value) {
    // A value that goes from 10 to 25 moves the content by 15. Working with differences lets the
    // content be shifted by something else meanwhile without a jump.
    Vector3 step = value - lastAnimationValue;
    if (restrictWithinPanel) {
        const Vector3 constraint = CalculateConstraintVector();
        const bool hasSpring = !Approximately(springLimit.ActualValue(), 0);
        if (!hasSpring && SquaredLength(constraint) > Buffer) {
            // Without a spring the movement ends at the edge. StopMoving has to come before
            // ConstrainContentMovement, which does nothing while an animation runs.
            StopMoving();
            shouldRecalculateBounds = true;
            ConstrainContentMovement();
            return;
        }
        if (hasSpring) {
            // AddSpringEffect may replace the current animation by a spring, so the old one is
            // held here for the comparison.
            const Ptr<Kavrin::Util::EngineLib::NAnimation> animation = currentAnimation;
            step = AddSpringEffect(step, constraint);
            if (animation != currentAnimation) { // a spring took over
                MoveContent(step, ContentMovementReason::NotUserInput);
                // Leaves without storing the value: the new spring has set lastAnimationValue to
                // zero, and writing this glide's value there would make the first spring step jump
                // by the whole glide.
                return;
            }
        }
    }
    MoveContent(step, ContentMovementReason::NotUserInput);
    lastAnimationValue = value;
}

void NDraggableContentHolder::AnimationEnded(const Action& callback) {
    // Event and callback come before the check of the limits. If one of them starts another
    // movement, ConstrainContentMovement sees it and leaves it alone.
    Tell(AnimationEndedEvent);
    if (callback)
        callback();
    ConstrainContentMovement(); // which may have become shorter on the way
}

void NDraggableContentHolder::AnimateContentMovementWithMomentum(const Vector3& value) {
    // EndPress passes the momentum member itself by reference. Both arguments are computed before
    // AnimateContentMovement begins, whose StopMoving sets that member to zero.
    AnimateContentMovement(CalculateAnimationDistance(value), CalculateAnimationDuration(value),
                           EasingFunctions::EaseOutQuartic);
}

void NDraggableContentHolder::ContentChanged(bool constrainMovement) {
    shouldRecalculateBounds = true;
    if (constrainMovement) {
        // A glide goes on while the changed content is still within its limits. Beyond them it is
        // stopped, because ConstrainContentMovement would not act during a movement.
        if (IsMoving() && SquaredLength(WayBack()) > Buffer)
            StopMoving();
        ConstrainContentMovement();
    } else
        ContentBounds();
    if (const Ref<PanelAddon> panel = GetPanelAddon(); panel && shouldClippingBeExpandedWhereContentFits)
        panel->ResizeClippingToMatchComponentSize();
}

// --- The finger ---

void NDraggableContentHolder::OnPressedTold(EventArgs& args) { pressed = dynamic_cast<PressArgs&>(args).IsDown; }

void NDraggableContentHolder::OnPress(EventArgs& args) {
    Dispatch(DraggableContentHolderPressed, args);
    // Content that has come to fit in the middle of a drag still needs its release, or
    // isBeingDragged would stay set; so a drag in progress passes this test.
    if (!draggingEnabled || (IsIdleSinceContentFits() && !isBeingDragged))
        return;
    shouldRecalculateBounds = true;
    if (!pressed) {
        EndPress(args);
        return;
    }
    // Who stops a list in full swing means to stop it, not to press what happens to lie there.
    const float left = Length(animatedDistance - lastAnimationValue);
    // Asked before BeginPress, which ends the glide. A glide of 500 units that has come to 495 has
    // 5 left and counts as still, so the click goes through.
    if (IsMoving() && left > AsGoodAsStill)
        GetCameraEventManager()->SetShouldConsumeNextClickEvent(true);
    BeginPress();
    args.Consume();
}

void NDraggableContentHolder::BeginPress() {
    totalDragMovement = {};
    StartSwipe();
    StopMoving();
}

void NDraggableContentHolder::EndPress(EventArgs& args) {
    const bool wasDragged = isBeingDragged;
    // The release has already cleared the pressed flag, so a spring may start here. True means
    // that the content is on its way back or was put back, and then no glide may follow.
    const bool isConstrained = ConstrainContentMovement();
    if (!wasDragged) {
        // The press may have stopped a glide between two snap points. Momentum is zero without a
        // drag, so this only moves on to a resting point.
        if (HasContentSnapPoints())
            AnimateContentMovementWithMomentum(momentum);
        return;
    }
    // With OnlySnap no momentum was gathered, and the animation covers just the way to the snap
    // point.
    if (!isConstrained && dragEffect != DragEffectType::None && !IsIdleSinceContentFits())
        AnimateContentMovementWithMomentum(momentum);
    DraggableContentMovedArgs finished(Ref<IEventDispatcher>(this), {totalDragMovement.x, totalDragMovement.y});
    Dispatch(OnDragFinished, finished);
    if (inhibitEvents)
        args.Consume();
    // Cleared only now, since FindCorrectionForSnap, called through the glide above, still asks
    // whether this was a drag.
    isBeingDragged = false;
    totalDragMovement = {};
}

bool NDraggableContentHolder::CanUseDrag(const EventArgs& args) const {
    const DragArgs::DragType type = dynamic_cast<const DragArgs&>(args).Type;
    const bool movesSideways = movementScale.x != 0;
    const bool movesUpwards = movementScale.y != 0;
    // A holder that moves along both axes takes every kind of drag. One that moves along a single
    // axis leaves swipes across it unconsumed, for others to use.
    return (type == DragArgs::DragType::SwipeHorizontal && movesSideways) ||
           (type == DragArgs::DragType::SwipeVertical && movesUpwards) || (movesSideways && movesUpwards);
}

// Drags are told in pixels, and a layout may be scaled.
Vector2 NDraggableContentHolder::ToOwnUnits(const Vector2& pixels) const {
    // Gives the pixels in one own unit: on a screen 1080 pixels high a world scale of 0.0025 makes
    // 1.35, so a drag of 27 pixels is 20 units. A scale of zero or less leaves the pixels as they
    // are instead of dividing by it.
    const float unit = GetTransform().WorldScale().y * float(Screen::Height()) / 2; // the interface is two metres high
    return unit > 0 ? pixels / unit : pixels;
}

void NDraggableContentHolder::OnDrag(EventArgs& args) {
    const auto& drag = dynamic_cast<DragArgs&>(args);
    if (!GuiSettings::Instance().SwipeEnabled() || !draggingEnabled || IsIdleSinceContentFits() || !CanUseDrag(args))
        return;
    if (!pressed) { // a holder within this one has kept the press
        pressed = true;
        BeginPress();
    }
    isBeingDragged = true;
    if (inhibitEvents)
        args.Consume();

    const Vector2 delta = ToOwnUnits(drag.Delta);
    Vector3 step{delta.x * movementScale.x, delta.y * movementScale.y, 0};
    if (movingOnMultipleAxisRestricted) {
        const bool isSideways = movementScale.x != 0 && drag.Type == DragArgs::DragType::SwipeHorizontal;
        (isSideways ? step.y : step.x) = 0;
    }
    // Sums what the finger did, before any resistance; OnDragFinished reports this sum, not the
    // way that the content went.
    totalDragMovement += step;
    // A step shorter than 0.01 units counts as a rest and takes all momentum away, so the content
    // doesn't glide off after it.
    if (SquaredLength(step) > 0.0001f) {
        UpdateSwipe(step);
        GainMomentum(step);
        // Momentum was gained from the full step; the resistance of the spring slows only the
        // movement itself.
        MoveContent(ResistBeyondTheEnds(step), ContentMovementReason::Drag);
    } else {
        momentum = {};
    }
    // Acts here only in holders without a spring. With one, the finger may hold the content beyond
    // the end until it lets go.
    ConstrainContentMovement();
    // The lifting of the finger would otherwise count as a click on what lies under it.
    GetCameraEventManager()->SetShouldConsumeNextClickEvent(true);
    Dispatch(DraggableContentHolderDragged, args);
}

void NDraggableContentHolder::StartSwipe() {
    swipeAmount = {};
    swipeStartTime = Now();
}

void NDraggableContentHolder::UpdateSwipe(const Vector3& dragDelta) {
    if (dragDelta.x * swipeAmount.x < 0 || dragDelta.y * swipeAmount.y < 0)
        swipeAmount += dragDelta;
    else
        swipeAmount = dragDelta;
}

void NDraggableContentHolder::GainMomentum(const Vector3& step) {
    if (dragEffect == DragEffectType::None || dragEffect == DragEffectType::OnlySnap)
        return;
    // Adds the steps up instead of keeping the last one, while HandleUpdate takes a little away in
    // every frame. An axis that the drag effect excludes gains nothing.
    momentum += {dragEffect == DragEffectType::OnlyVerticalMomentum ? 0 : step.x,
                 dragEffect == DragEffectType::OnlyHorizontalMomentum ? 0 : step.y, step.z};
    lastTimeOfMomentumGain = Now();
}

Vector3 NDraggableContentHolder::ResistBeyondTheEnds(Vector3 step) {
    if (!restrictWithinPanel || Approximately(springLimit.ActualValue(), 0))
        return step;
    const Vector3 constraint = CalculateConstraintVector();
    for (int axis = 0; axis < 2; ++axis)
        if (std::abs(constraint[axis]) > Buffer) {
            // The resistance changes during the step, so the mean of its values before and after
            // is used. With a limit of 100, 25 units beyond the start and a step of 22: before is
            // 0.5, the tension grows to 36, after is 0.4, and the content moves 22 * 0.45 = 9.9
            // units.
            const float before = SpringPushBackForPosition(constraint[axis]);
            const float after = SpringPushBackForPosition(constraint[axis] - before * step[axis]);
            step[axis] *= (before + after) / 2;
        }
    return step;
}

void NDraggableContentHolder::HandleUpdate() {
    NGroup::HandleUpdate();
    if (momentum == Vector3())
        return;
    // Measured from the last step that gained momentum: who holds the finger still before lifting
    // it wants the content to stay where it is.
    if (Now() - lastTimeOfMomentumGain >= MomentumTimeThreshold) {
        momentum = {};
        return;
    }
    const float loss = DampingSpeedCoefficient.ActualValue() * Time::Delta();
    // The loss is linear and scaled by the frame time, so it doesn't depend on the frame rate.
    momentum.x = MoveTowardsZero(momentum.x, loss);
    momentum.y = MoveTowardsZero(momentum.y, loss);
}

void NDraggableContentHolder::OnScroll(EventArgs& args) {
    if (!draggingEnabled || IsIdleSinceContentFits() || Approximately(movementScale.y, 0))
        return;
    // Dispatched before the delta is looked at, so listeners also hear of a scroll whose delta is
    // zero.
    Dispatch(DraggableContentHolderScrolled, args);
    float delta = dynamic_cast<ScrollArgs&>(args).Delta;
    if (Approximately(delta, 0))
        return;
    // Keeps the direction and raises weak deltas: 0.02 becomes 0.1, which asks for 30 units.
    delta = std::copysign(std::max(std::abs(delta), SmallestWheelStep), delta);
    if (inhibitEvents)
        args.Consume();
    MoveContent({0, delta * WheelFactor, 0}, ContentMovementReason::MouseWheelScroll);
    shouldRecalculateBounds = true;
}

// --- Where the content may be ---

const Bounds& NDraggableContentHolder::ContentBounds() {
    // The flag is cleared before the measurement, which ends with an event. A listener that asks
    // for the bounds in turn gets the finished box instead of starting another measurement.
    if (std::exchange(shouldRecalculateBounds, false))
        CalculateContentBounds();
    return contentBounds;
}

void NDraggableContentHolder::GetContentBounds(Vector3& topLeft, Vector3& topRight, Vector3& bottomRight,
                                               Vector3& bottomLeft) const {
    const Transform& content = contentGroup->GetTransform();
    const float width = contentGroup->Width();
    const float height = contentGroup->Height();
    // World points, in the order in which the parameters stand. The content extends downwards from
    // its upper left corner, hence the negative height.
    topLeft = content.TransformPoint({0, 0, 0});
    topRight = content.TransformPoint({width, 0, 0});
    bottomRight = content.TransformPoint({width, -height, 0});
    bottomLeft = content.TransformPoint({0, -height, 0});
}

void NDraggableContentHolder::CalculateContentBounds() {
    std::optional<Bounds> box;
    // Goes through world space, so scaled or turned children are measured as they appear. The
    // first point starts the box with no size; starting from an empty box would draw the holder's
    // origin into it.
    const auto add = [&](const Vector3& worldPoint) {
        Vector3 point = GetTransform().InverseTransformPoint(worldPoint);
        point.y = -point.y;
        if (box)
            box->Encapsulate(point);
        else
            box = Bounds{point, {}};
    };
    const std::vector<Transform*>& children = contentGroup->GetTransform().Children();
    // ContentGroup measures the group alone, Children its visible children alone, and another mode
    // takes both together.
    if (boundsCalculationMode != BoundsCalculation::ContentGroup)
        for (const Transform* const child : children)
            if (const Ref<NComponent> component = child->GetSceneObject().GetComponent<NComponent>();
                component && component->Visible())
                for (const Vector2& corner : {Vector2(0, 0), Vector2(1, 0), Vector2(1, 1), Vector2(0, 1)})
                    add(child->TransformPoint({corner.x * component->Width(), -corner.y * component->Height(), 0}));
    // In Children mode an empty group is still measured by its own size.
    if (boundsCalculationMode != BoundsCalculation::Children || children.empty()) {
        Vector3 corners[4];
        GetContentBounds(corners[0], corners[1], corners[2], corners[3]);
        std::for_each(std::begin(corners), std::end(corners), add);
    }
    // Nothing was added when the mode is Children and all the children are hidden; then a default
    // box is used.
    contentBounds = box.value_or(Bounds());
    // Comes before the event, so listeners see the bounds as the hook has changed them.
    if (PostProcessBoundsSize)
        contentBounds = PostProcessBoundsSize(contentBounds);
    Tell(OnContentBoundsChanged);
}

// In a holder 300 wide, content of 300.05 still fits, so rounding doesn't make it draggable.
bool NDraggableContentHolder::ContentFitsPanelHorizontally() { return ContentBounds().Size().x <= Width() + FitTolerance; }
bool NDraggableContentHolder::ContentFitsPanelVertically() { return ContentBounds().Size().y <= Height() + FitTolerance; }

Vector3 NDraggableContentHolder::CalculateConstraintVector() {
    // The result is the move that brings the content back between the holder's edges, and can go
    // to MoveContent as it is. It is zero on an axis that needs no correction.
    const Bounds& box = ContentBounds();
    const Vector2 offset =
        GuiMath::ConstrainRect({box.Min().x, box.Min().y}, {box.Max().x, box.Max().y}, {0, 0}, {Width(), Height()});
    return {offset.x, offset.y, 0};
}

// Along the axes on which it moves. Nobody can drag what fits back to its start, so it belongs there.
Vector3 NDraggableContentHolder::WayBack() {
    // Content that fits goes back to place 0, unless it has snap points and may rest elsewhere.
    // Content that doesn't fit only goes as far as the nearest limit.
    Vector3 way = IsIdleSinceContentFits() && !HasContentSnapPoints() ? -ContentOffset() : CalculateConstraintVector();
    for (int axis = 0; axis < 2; ++axis)
        if (movementScale[axis] == 0)
            way[axis] = 0;
    return way;
}

bool NDraggableContentHolder::ConstrainContentMovement() {
    const bool hasSpring = !Approximately(springLimit.ActualValue(), 0);
    // During an animation AnimationStep watches the limits itself. With a spring a pressed finger
    // may keep the content beyond them.
    if (!restrictWithinPanel || IsMoving() || (hasSpring && pressed))
        return false;
    const Vector3 constraint = WayBack();
    if (SquaredLength(constraint) <= Buffer)
        return false;
    if (hasSpring) {
        AnimateSpringPushback(constraint);
        return true;
    }
    MoveContent(constraint, ContentMovementReason::NotUserInput);
    // Clears the momentum as well, which would otherwise start a glide against the edge on
    // release. The coupled panel is stopped, too, so that it doesn't run on alone.
    StopMoving();
    if (const Ref<PanelsSyncAddon> coupled = GetComponent<PanelsSyncAddon>(); coupled && coupled->OtherPanel())
        coupled->OtherPanel()->StopMoving();
    return true;
}

float NDraggableContentHolder::SpringPushBackForPosition(float springTension) const {
    if (std::abs(springTension) <= Buffer)
        return 1;
    // The share of a movement that is left at a given tension. With a limit of 100 a tension of 4
    // leaves 0.8, 25 leaves 0.5, and 100 or more leaves nothing. The limit must not be zero, which
    // the callers check beforehand.
    return Clamp01(1 - std::sqrt(std::abs(springTension) / springLimit.ActualValue()));
}

Vector3 NDraggableContentHolder::AddSpringEffect(Vector3 amount, const Vector3& springVector) {
    if (SquaredLength(springVector) <= Buffer)
        return amount;
    for (int axis = 0; axis < 2; ++axis) {
        const float spring = springVector[axis];
        // Only movement further outwards is braked. Where the amount has the same sign as the
        // spring, the content is on its way back already.
        if (amount[axis] * spring >= 0 || std::abs(spring) <= Buffer)
            continue;
        amount[axis] *= SpringPushBackForPosition(spring);
        // Units per second after the braking. With a limit of 100, 5 units in 0.02 seconds make
        // 250, less than 400, so the spring takes over; a faster glide runs on, braked, for
        // another step. The lower bound of the frame time avoids a division by zero.
        const float speed = std::abs(amount[axis] / std::max(Time::Delta(), 0.0001f));
        if (pressed || !currentAnimation || speed >= 4 * springLimit.ActualValue()) {
            momentum[axis] = 0;
        } else {
            // Replaces the current animation, which is how AnimationStep notices that its glide is
            // over.
            AnimateSpringPushback(springVector);
            amount[axis] = 0;
        }
    }
    return amount;
}

void NDraggableContentHolder::AnimateSpringPushback(const Vector3& constraint) {
    // The whole way back is animated; the divisor shortens only the time. For 270 units the
    // duration is computed from a length of 9.
    AnimateContentMovement(constraint, CalculateAnimationDuration(constraint / SpringDivisor),
                           EasingFunctions::EaseOutQuadratic);
    AnimateSpringPushbackArgs args(Ref<IEventDispatcher>(this), constraint);
    Dispatch(OnAnimateSpringPushback, args);
}

float NDraggableContentHolder::CalculateAnimationDuration(const Vector3& value) const {
    // Four times the length takes only twice the time. With a factor of 0.1 a length of 16 takes
    // 0.4 seconds, while a length of 4 would take 0.2 and is raised to 0.3.
    return std::max(std::sqrt(Length(value)) * minMovementAnimationDurationFactor, MinimumAnimationDuration);
}

Vector3 NDraggableContentHolder::CalculateAnimationDistance(const Vector3& value) const {
    Vector3 distance = value * FlingDistanceFactor;
    if (maxHorizontalAnimationDistancePanelWidth && std::abs(distance.x) > Width())
        distance.x = std::copysign(Width(), distance.x);
    // Snap points count upwards from the start while places count downwards, so the sign is
    // changed for the search and back for the result. At a place of -130 with a momentum of -12
    // the glide would go 120 units on, to 250; if the snap point 200 is chosen, -200 + 130 leaves
    // a way of -70.
    const Vector3 target = -(ContentOffset() + distance);
    const float x = FindCorrectionForSnap(target.x, horizontalContentSnapPositions, contentGroup->Width() - Width(), swipeAmount.x);
    const float y = FindCorrectionForSnap(target.y, verticalContentSnapPositions, contentGroup->Height() - Height(), swipeAmount.y);
    return Vector3(-x, -y, target.z) - ContentOffset();
}

// --- Resting points ---

// The last one that isn't beyond the destination.
static std::size_t SnapPointBefore(float destination, const std::vector<float>& points) {
    // The points must be in ascending order. Of 0, 200 and 400, a destination of 250 or of exactly
    // 200 gives index 1, and one before the first point gives 0.
    const auto next = std::upper_bound(points.begin(), points.end(), destination);
    return next == points.begin() ? 0 : std::size_t(next - points.begin() - 1);
}

float NDraggableContentHolder::FindCorrectionForSnap(float destination, const SnapPoints& snapPositions, float maxSnap,
                                                     float movement) const {
    if (!snapPositions || snapPositions->empty())
        return destination;
    const std::size_t index = SnapPointBefore(destination, *snapPositions);
    // Safe to index only because an empty list has been turned away above.
    const float lower = (*snapPositions)[index];
    // Behind the last point there is nothing to choose from, so the content returns to it however
    // far the glide would go.
    if (index + 1 == snapPositions->size())
        return lower;
    // A point may lie further on than the content can be moved; the content's end then takes its
    // place.
    const float upper = std::min(maxSnap, (*snapPositions)[index + 1]);
    const bool isSwipe = Now() - swipeStartTime < SwipeTime ||
                         Dimension::ScaledPixelsToMillimeters(std::abs(movement)) > SwipeLengthInMillimeters;
    // A swipe goes on to the next point in its direction even if the other one is nearer. With
    // points 0, 200 and 400 and a destination of 250, a release within 0.4 seconds goes to 400
    // when the content was moving upwards, while a resting content goes to 200.
    if (isBeingDragged && isSwipe)
        return movement > 0 ? lower : upper;
    return std::abs(lower - destination) < std::abs(upper - destination) ? lower : upper;
}

// Chooses by distance alone, without regard to swipes or to the content's end. Halfway between two
// points the later one wins. Without points the answer is 0, as for the first point.
int NDraggableContentHolder::FindClosestSnapPointIndex(float destination, const SnapPoints& snapPositions) {
    if (!snapPositions || snapPositions->empty())
        return 0;
    const std::vector<float>& points = *snapPositions;
    const std::size_t index = SnapPointBefore(destination, points);
    const bool isLast = index + 1 == points.size();
    const bool isLower = isLast || std::abs(points[index] - destination) < std::abs(points[index + 1] - destination);
    return int(isLower ? index : index + 1);
}

void NDraggableContentHolder::SetVerticalContentSnapPoints(SnapPoints value) {
    verticalContentSnapPositions = std::move(value);
    if (!verticalContentSnapPositions)
        return;
    // New points take effect at once, without an animation: at an offset of -130 with points 0 and
    // 200 the content jumps to -200, if it is long enough. The other axis keeps its offset.
    const Vector3 offset = ContentOffset();
    const float y = FindCorrectionForSnap(-offset.y, verticalContentSnapPositions, contentGroup->Height() - Height(), 0);
    SetContentOffset({offset.x, -y, 0});
}

void NDraggableContentHolder::SetHorizontalContentSnapPoints(SnapPoints value) {
    horizontalContentSnapPositions = std::move(value);
    if (!horizontalContentSnapPositions)
        return;
    const Vector3 offset = ContentOffset();
    const float x = FindCorrectionForSnap(-offset.x, horizontalContentSnapPositions, contentGroup->Width() - Width(), 0);
    SetContentOffset({-x, offset.y, 0});
}

// --- Edges ---

bool NDraggableContentHolder::IsCutOff(ShadowPosition side) const {
    const Ref<PanelAddon> panel = GetPanelAddon();
    // Without a clipping that follows the holder's size nothing counts as cut off, so no shadow is
    // made either.
    if (!contentGroup || !panel || !panel->HasClipping() || !panel->ShouldClippingMatchComponentsSize())
        return false;
    switch (side) {
    case ShadowPosition::Left: return contentGroup->X() < 0 && !IsNear(contentGroup->X(), 0);
    case ShadowPosition::Top: return contentGroup->Y() < 0 && !IsNear(contentGroup->Y(), 0);
    case ShadowPosition::Right: {
        const float end = contentGroup->X() + contentGroup->Width();
        return end > Width() && !IsNear(end, Width());
    }
    case ShadowPosition::Bottom: {
        const float end = contentGroup->Y() + contentGroup->Height();
        return end > Height() && !IsNear(end, Height());
    }
    }
    return false;
}

Rect NDraggableContentHolder::GetBoundsForMatchingClipping() const {
    if (!shouldClippingBeExpandedWhereContentFits)
        return NGroup::GetBoundsForMatchingClipping();
    const float beyond = PseudoInfinityInTermsOfSize();
    const float x = IsContentCutOffOnTheLeft() ? 0 : -beyond;
    const float y = IsContentCutOffOnTheTop() ? 0 : -beyond;
    // Subtracting x makes up for the shifted left edge. With a width of 400 and 10000 for beyond,
    // content cut off only on the right gives x = -10000 and a width of 10400, so the right edge
    // stays at 400.
    return {x, y, Width() - x + (IsContentCutOffOnTheRight() ? 0 : beyond),
            Height() - y + (IsContentCutOffOnTheBottom() ? 0 : beyond)};
}

void NDraggableContentHolder::SetShouldClippingBeExpandedWhereContentFits(bool value) {
    if (std::exchange(shouldClippingBeExpandedWhereContentFits, value) != value)
        if (const Ref<PanelAddon> panel = GetPanelAddon())
            panel->ResizeClippingToMatchComponentSize();
}

void NDraggableContentHolder::UseShadow(bool& use, bool value, ShadowPosition side) {
    if (std::exchange(use, value) != value)
        UpdateShadowOverlay(side);
}

void NDraggableContentHolder::SetShadowOverlayShape(ShadowShape value) {
    if (std::exchange(shadowOverlayShape, value) != value)
        UpdateShadowOverlays();
}

void NDraggableContentHolder::UpdateShadowOverlays() {
    for (const ShadowPosition side : {ShadowPosition::Left, ShadowPosition::Top, ShadowPosition::Right, ShadowPosition::Bottom})
        UpdateShadowOverlay(side);
}

// Along its edge, and a little beyond it.
static void PlaceAtEdge(NDraggableContentHolderShadowOverlay& overlay, const Vector2& room, float size) {
    using Side = NDraggableContentHolderShadowOverlay::PositionType;
    const Side side = overlay.ShadowPosition();
    const bool isLevel = side == Side::Top || side == Side::Bottom;
    const bool isFar = side == Side::Right || side == Side::Bottom;
    const float way = isLevel ? room.y : room.x;
    // A shadow takes at most a quarter of the holder. In one 400 wide a size of 120 is cut to 100,
    // and the right shadow then reaches from 302 to 402.
    const float thickness = std::min(size, way / 4);
    const float place = isFar ? way - thickness + 2 : -1;
    overlay.NBaseComponent::Resize(isLevel ? room.x : thickness, isLevel ? thickness : room.y);
    overlay.MoveTo(isLevel ? 0 : place, isLevel ? place : 0);
}

void NDraggableContentHolder::UpdateShadowOverlay(ShadowPosition side) {
    if (side < ShadowPosition::Left || side > ShadowPosition::Bottom)
        throw Exception("Unsupported position of draggable content holder shadow overlay requested to be updated.");
    const float left = contentGroup->X();
    const float top = contentGroup->Y();
    const struct {
        const char* name;
        bool isWanted;
        float hidden; // how much lies beyond the edge
    } edges[] = {{"Left Shadow Overlay", useShadowOverlayLeft, -left},
                 {"Top Shadow Overlay", useShadowOverlayTop, -top},
                 {"Right Shadow Overlay", useShadowOverlayRight, left + contentGroup->Width() - Width()},
                 {"Bottom Shadow Overlay", useShadowOverlayBottom, top + contentGroup->Height() - Height()}};
    // The enumerator is the index, so the rows above must stay in the order Left, Top, Right,
    // Bottom.
    const auto& edge = edges[int(side)];
    const float size = shadowOverlaySize.ActualValue();
    Ref<NDraggableContentHolderShadowOverlay>& overlay = OverlayOf(side);
    if (edge.isWanted && IsCutOff(side)) {
        // Made when its side is first cut off, and used again from then on.
        if (!overlay) {
            overlay = GuiUtil::InstantiateNComponent<NDraggableContentHolderShadowOverlay>(Ref<NGroup>(this), edge.name);
            overlay->SetShadowPosition(side);
            // Otherwise the holder's layout would place the overlay like ordinary content and undo
            // PlaceAtEdge.
            overlay->SetIncludeInLayout(false);
            overlay->Widget()->SetDepth(std::numeric_limits<int>::max());
        }
        overlay->SetShape(shadowOverlayShape);
        PlaceAtEdge(*overlay, {Width(), Height()}, size);
        overlay->SetVisible(true);
    }
    if (overlay)
        overlay->SetAlpha(Clamp01(edge.hidden / size) * shadowOverlayAlpha);
}
