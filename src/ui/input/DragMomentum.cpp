/*
 * Moves things along with a drag and lets them glide on after it. In each update of a drag the
 * momentum of both axes is damped, the subclass measures the movement since the last frame, and
 * this is added to the momentum and passed to onMoveBy. At the end the momentum that is left
 * becomes the length of an eased animation, whose steps take the same way out. Subclasses note
 * where the pointer is when a drag starts, since the first update measures from there.
 */
#include "ui/input/DragMomentum.h"

#include "core/easing/EasingFunctions.h"
#include "core/math/MathUtil.h"
#include "core/time/NTime.h"
#include "engine/frame/NEngineEvents.h"
#include "platform/render/Screen.h"
#include "platform/scene/Time.h"
#include "ui/input/InputEventManager.h"
#include "ui/scrolling/NDraggableContentHolder.h"

namespace Kavrin::EngineUtil::Momentum {

using Util::EngineLib::NAnimator;
using Util::EngineLib::NEngineEvents;
namespace MathUtil = Util::BaseLib::MathUtil;

// A finger that rests for so long, in seconds, lets go of something that rests.
constexpr float HoldDurationBeforClearingMomentum = 0.15f;
constexpr float RadiansPerSecond = 0.9424779f;

static float SignOf(float value) {
    // Zero counts as positive.
    return value < 0 ? -1.0f : 1.0f;
}

MomentumCalculator::MomentumCalculator(float dampFactor, float timeoutThresholdTime)
    : dampFactor(dampFactor), lastTimeMomentumAdded(Util::BaseLib::NTime::Now()),
      timeoutThresholdTime(timeoutThresholdTime) {}

float MomentumCalculator::Duration() const {
    // A momentum of 400 with a loss of 100 gives 2 seconds. Without damping a fixed long time
    // stands in for the division by zero.
    return MathUtil::Approximately(dampFactor, 0) ? PseudoInfinityInTermsOfAnimationDuration
                                                  : std::sqrt(std::abs(currentMomentum / dampFactor));
}

void MomentumCalculator::DampMomentum() {
    if (MathUtil::Approximately(currentMomentum, 0))
        return;
    const float sign = SignOf(currentMomentum);
    currentMomentum -= sign * dampFactor * Time::Delta();
    // A changed sign means that the loss was larger than the rest: 3 less 5 would be -2 and push
    // backwards, so it becomes 0.
    if (SignOf(currentMomentum) != sign)
        currentMomentum = 0;
}

void MomentumCalculator::AddMomentum(float delta) {
    const DateTime now = Util::BaseLib::NTime::Now();
    // Frames without movement leave the clock alone, so a short pause keeps the momentum and only
    // a longer rest clears it.
    if (!MathUtil::Approximately(delta, 0))
        lastTimeMomentumAdded = now;
    else if (timeoutThresholdTime != 0 && (now - lastTimeMomentumAdded).TotalSeconds() > timeoutThresholdTime)
        currentMomentum = 0;
    // A turn begins anew.
    if (!Approximately(delta, 0) && SignOf(delta) != SignOf(currentMomentum))
        currentMomentum = 0;
    // After 40 to the right, a step of -5 leaves -5 and not 35.
    currentMomentum += delta;
}

void DragMomentumController::SubscribeOn(const Ref<Events::IEventDispatcher>& newComponent) {
    // This also stops a glide that is still running for the old component.
    Unsubscribe();
    subscribedComponent = newComponent;
    if (!newComponent)
        return;
    newComponent->Subscribe(MouseEvents::OnDragStart, Bind<&DragMomentumController::OnDragStartedHandler>(this));
    newComponent->Subscribe(MouseEvents::OnDragEnd, Bind<&DragMomentumController::OnDragEndedHandler>(this));
    newComponent->Subscribe(MouseEvents::OnPress, Bind<&DragMomentumController::OnMousePressHandler>(this));
    NEngineEvents::Update().Subscribe(Bind<&DragMomentumController::OnUpdateHandler>(this));
}

void DragMomentumController::Unsubscribe() {
    // Emptied as it is read, so a second call, such as the destructor's, does not unsubscribe from
    // the component again.
    if (const Ref<Events::IEventDispatcher> source = std::exchange(subscribedComponent, nullptr)) {
        source->Unsubscribe(MouseEvents::OnDragStart, Bind<&DragMomentumController::OnDragStartedHandler>(this));
        source->Unsubscribe(MouseEvents::OnDragEnd, Bind<&DragMomentumController::OnDragEndedHandler>(this));
        source->Unsubscribe(MouseEvents::OnPress, Bind<&DragMomentumController::OnMousePressHandler>(this));
    }
    NEngineEvents::Update().Unsubscribe(Bind<&DragMomentumController::OnUpdateHandler>(this));
    StopAnimation();
}

void DragMomentumController::Clear() {
    ClearMomentum();
    StopAnimation();
}

void DragMomentumController::ClearMomentum() {
    currentMomentumX.ClearMomentum();
    currentMomentumY.ClearMomentum();
}

void DragMomentumController::StopAnimation() {
    NAnimator::StopAndClearAnimation(activeAnimation);
}

void DragMomentumController::MoveBy(const Vector2& delta) {
    if (onMoveBy)
        onMoveBy(delta);
}

void DragMomentumController::OnDragStartedHandler() {
    // What is left of an earlier glide must not add to the new drag.
    Clear();
    isDragging = true;
    OnDragStarted();
}

void DragMomentumController::OnUpdateHandler() {
    if (!isDragging)
        return;
    // Damping comes first, so that this frame's movement counts in full.
    currentMomentumX.DampMomentum();
    currentMomentumY.DampMomentum();
    Vector2 delta = RecalculateMomentumOnDrag();
    // Changed before it is added, so the glide fits what was really moved: if 10 is cut to 5, only
    // 5 counts.
    if (transformDragDelta)
        delta = transformDragDelta(delta);
    currentMomentumX.AddMomentum(delta.x);
    currentMomentumY.AddMomentum(delta.y);
    MoveBy(delta);
}

void DragMomentumController::OnDragEndedHandler() {
    // An end without a drag finds no momentum, and the way to glide is then zero.
    StartAnimation();
    isDragging = false;
}

void DragMomentumController::OnMousePressHandler(Events::EventArgs& args) {
    // Releases arrive as OnPress too, and CameraEventManager tells one right after the end of the
    // drag. Without the test for IsDown it would stop the glide that has just begun.
    if (const auto* const press = dynamic_cast<Events::PressArgs*>(&args); press && press->IsDown)
        StopAnimation();
}

void DragMomentumController::StartAnimation() {
    StopAnimation();
    // The animation counts its way from zero, so the part already covered must start there too.
    glided = {};
    const Vector3 end{currentMomentumX.CurrentMomentum(), currentMomentumY.CurrentMomentum(), 0};
    // The slower axis sets the time for both, so they come to rest together: 2 and 1 seconds give
    // 2, and the cap holds it to 4.
    const float duration =
        std::min(std::max(currentMomentumX.Duration(), currentMomentumY.Duration()), MaxDurationInSeconds);
    activeAnimation =
        NAnimator::AddAnimation(Callback<void(const Vector3&)>(Bind<&DragMomentumController::Glide>(this)),
                                Util::Easing::EasingFunctions::EaseOutQuartic, Vector3(), end, duration, duration);
    // Only now, since the end and the duration were taken from it.
    ClearMomentum();
}

void DragMomentumController::Glide(const Vector3& way) {
    // The animation gives the whole way so far, while MoveBy wants steps: 10 and then 18 become 10
    // and 8.
    const Vector3 step = way - std::exchange(glided, way);
    MoveBy({step.x, step.y});
}

float PlaneDragMomentumController::Damping() {
    // Static, because the constructor needs the value for its base before this object is built.
    return NDraggableContentHolder::DampingSpeedCoefficient.ActualValue();
}

PlaneDragMomentumController::PlaneDragMomentumController(MoveAction onMoveBy,
                                                         const Ref<Events::IEventDispatcher>& componentToSubscribeOn,
                                                         Transformation transformDragDelta)
    : DragMomentumController(std::move(onMoveBy), std::move(transformDragDelta),
                             {Damping(), HoldDurationBeforClearingMomentum},
                             {Damping(), HoldDurationBeforClearingMomentum}) {
    SubscribeOn(componentToSubscribeOn);
}

void PlaneDragMomentumController::OnDragStarted() {
    lastMousePosition = InputEventManager::TouchOrMousePosition();
}

Vector2 PlaneDragMomentumController::RecalculateMomentumOnDrag() {
    const Vector2 position = InputEventManager::TouchOrMousePosition();
    // The exchange returns the old position and stores the new one, so each movement is counted
    // once.
    return position - std::exchange(lastMousePosition, position);
}

static float AngleOfPointer() {
    const Vector2 position = InputEventManager::TouchOrMousePosition();
    return std::atan2(position.y - float(Screen::Height()) * 0.5f, position.x - float(Screen::Width()) * 0.5f);
}

RadialDragMomentumController::RadialDragMomentumController(MoveAction onMoveBy,
                                                           const Ref<Events::IEventDispatcher>& componentToSubscribeOn,
                                                           Transformation transformDragDelta)
    : DragMomentumController(std::move(onMoveBy), std::move(transformDragDelta),
                             {RadiansPerSecond, HoldDurationBeforClearingMomentum},
                             {0.4f * float(Screen::Height()), HoldDurationBeforClearingMomentum}) {
    SubscribeOn(componentToSubscribeOn);
}

void RadialDragMomentumController::OnDragStarted() {
    lastAngle = AngleOfPointer();
}

Vector2 RadialDragMomentumController::RecalculateMomentumOnDrag() {
    const float angle = AngleOfPointer();
    // The angle jumps where a turn closes, left of the centre: from 3.1 to -3.1 is -6.2, which
    // normalizing brings to about 0.08.
    return {MathUtil::NormalizeAngleInRadians(angle - std::exchange(lastAngle, angle)), 0};
}

void RadialWithLinearYDragMomentumController::OnDragStarted() {
    // The base notes the angle for x; the position below serves y alone.
    RadialDragMomentumController::OnDragStarted();
    lastMousePosition = InputEventManager::TouchOrMousePosition();
}

Vector2 RadialWithLinearYDragMomentumController::RecalculateMomentumOnDrag() {
    const Vector2 position = InputEventManager::TouchOrMousePosition();
    const float y = position.y - std::exchange(lastMousePosition, position).y;
    // The base call also moves lastAngle on, so it has to happen just once per frame.
    return {RadialDragMomentumController::RecalculateMomentumOnDrag().x, y};
}

} // namespace Kavrin::EngineUtil::Momentum
