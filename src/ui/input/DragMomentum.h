#pragma once

#include "engine/tweens/NAnimator.h"
#include "platform/base/DateTime.h"
#include "ui/input/MouseEvents.h"

// Things that a finger drags and that glide on when it lets go.
namespace Kavrin::EngineUtil::Momentum {

// What is left of the movement along one axis, in pixels or radians.
class MomentumCalculator {
public:
    // The loss per second. A finger that rests for longer than the timeout during a drag loses all; 0 turns that off.
    MomentumCalculator(float dampFactor, float timeoutThresholdTime);

    float CurrentMomentum() const { return currentMomentum; }
    float DampFactor() const { return dampFactor; }
    void SetDampFactor(float value) { dampFactor = value; }
    float TimeoutThresholdTime() const { return timeoutThresholdTime; }
    void SetTimeoutThresholdTime(float value) { timeoutThresholdTime = value; }
    // Seconds that it takes to glide so far.
    float Duration() const;

    // Once per frame of a drag.
    void DampMomentum();
    void AddMomentum(float delta);
    void ClearMomentum() { currentMomentum = 0; }

private:
    static constexpr float PseudoInfinityInTermsOfAnimationDuration = 30;

    float currentMomentum = 0;
    float dampFactor;
    DateTime lastTimeMomentumAdded;
    float timeoutThresholdTime;
};

// Listens to the drags of a component and tells in each frame how far to move what belongs to it: during the drag, and
// afterwards, until it comes to rest or a finger catches it. The classes below differ in what they take for movement.
class DragMomentumController {
public:
    using MoveAction = Callback<void(const Vector2&)>;
    using Transformation = Callback<Vector2(const Vector2&)>;

    DragMomentumController(const DragMomentumController&) = delete;
    virtual ~DragMomentumController() { Unsubscribe(); }

    // In place of the component that it listened to; none ends it.
    void SubscribeOn(const Ref<Events::IEventDispatcher>& newComponent);
    void Unsubscribe();

    // Lets it come to rest at once.
    void Clear();
    void ClearMomentum();
    void StopAnimation();

    const Lifetime& GetLifetime() const { return lifetime; }

protected:
    // The transformation may change each movement before it counts.
    DragMomentumController(MoveAction onMoveBy, Transformation transformDragDelta, const MomentumCalculator& x,
                           const MomentumCalculator& y)
        : currentMomentumX(x), currentMomentumY(y), onMoveBy(std::move(onMoveBy)),
          transformDragDelta(std::move(transformDragDelta)) {}

    // The movement since the last frame.
    virtual Vector2 RecalculateMomentumOnDrag() = 0;
    virtual void OnDragStarted() {}
    virtual void MoveBy(const Vector2& delta);

private:
    static constexpr float MaxDurationInSeconds = 4;

    void OnDragStartedHandler();
    void OnDragEndedHandler();
    void OnMousePressHandler(Events::EventArgs& args);
    void OnUpdateHandler();
    void StartAnimation();
    void Glide(const Vector3& way);

    Ref<Events::IEventDispatcher> subscribedComponent;
    MomentumCalculator currentMomentumX;
    MomentumCalculator currentMomentumY;
    MoveAction onMoveBy;
    Transformation transformDragDelta;
    Ptr<Util::EngineLib::NAnimation> activeAnimation;
    Vector3 glided;
    bool isDragging = false;
    Lifetime lifetime;
};

// Pixels.
class PlaneDragMomentumController : public DragMomentumController {
public:
    PlaneDragMomentumController(MoveAction onMoveBy, const Ref<Events::IEventDispatcher>& componentToSubscribeOn,
                                Transformation transformDragDelta = nullptr);

protected:
    Vector2 RecalculateMomentumOnDrag() override;
    void OnDragStarted() override;

private:
    static float Damping();

    Vector2 lastMousePosition;
};

// Radians around the screen's centre, as x.
class RadialDragMomentumController : public DragMomentumController {
public:
    RadialDragMomentumController(MoveAction onMoveBy, const Ref<Events::IEventDispatcher>& componentToSubscribeOn,
                                 Transformation transformDragDelta = nullptr);

protected:
    Vector2 RecalculateMomentumOnDrag() override;
    void OnDragStarted() override;

private:
    float lastAngle = 0;
};

// The same, with the way up or down in pixels as y.
class RadialWithLinearYDragMomentumController final : public RadialDragMomentumController {
public:
    using RadialDragMomentumController::RadialDragMomentumController;

protected:
    Vector2 RecalculateMomentumOnDrag() override;
    void OnDragStarted() override;

private:
    Vector2 lastMousePosition;
};

} // namespace Kavrin::EngineUtil::Momentum
