#include "match/input/InputController.h"

#include "engine/device/PlatformInfo.h"
#include "platform/input/Input.h"
#include "platform/render/Screen.h"
#include "platform/scene/Time.h"

using Kavrin::Util::EngineLib::PlatformInfo;

namespace {

constexpr bool HasTouchScreen = PlatformInfo::IsMobilePlatform && !PlatformInfo::IsEditor;
constexpr float SlowFrame = 0.03f; // seconds

struct TouchFlags {
    bool isDown = false;
    bool isMove = false;
    bool isUp = false;
};

TouchFlags ReadTouch() {
    if (!HasTouchScreen)
        return {Input::WentMouseButtonDown(0), Input::IsMouseButtonHeld(0), Input::WentMouseButtonUp(0)};
    if (Input::Touches().empty())
        return {};
    const TouchPhase phase = Input::Touches().front().phase;
    return {phase == TouchPhase::Began, phase == TouchPhase::Moved || phase == TouchPhase::Stationary,
            phase == TouchPhase::Ended};
}

} // namespace

DESCRIBE(InputController) { type.Base<Component>(); }

void InputController::TickUpdate(bool isBallInAir, bool isPlaying) {
    if (!inputEnabled)
        return;
    if (!isPlaying) {
        // Without its start, what is left of a swipe would look like a long one once the match goes on.
        inputData = {};
        shouldProcessForBallKick = false;
        lastFrameTouchPosition.reset();
        return;
    }
    const auto [isDown, isMove, isUp] = ReadTouch();
    ProcessKick(isDown, isMove, isUp);
    // In slow frames much of a swipe lies between the last frame and the finger's lift, or all of it. In others it is next to
    // nothing, and shots are tuned without it.
    ProcessCurve(isDown, isMove || (isUp && Time::UnscaledDelta() > SlowFrame), isBallInAir);
}

void InputController::SetEnable(bool value) {
    inputEnabled = value;
    shouldProcessForBallKick = false;
    if (!value)
        lastFrameTouchPosition.reset();
}

void InputController::ProcessKick(bool isDown, bool isMove, bool isUp) {
    if (isDown) {
        inputData = {.StartTime = Time::UnscaledNow(), .StartPosition = NormalizeScreenPosition(MousePosition())};
        shouldProcessForBallKick = true;
    }
    // In slow frames a quick swipe is over before any of its moves was seen.
    const bool isWholeSwipe = isUp && inputData.DeltaTime == 0;
    if ((isMove || isWholeSwipe) && shouldProcessForBallKick) {
        inputData.DeltaTime = float(Time::UnscaledNow() - inputData.StartTime);
        inputData.DeltaPosition = NormalizeScreenPosition(MousePosition()) - inputData.StartPosition;
        if (const float length = Length(inputData.DeltaPosition); length > ShootDistanceThreshold) {
            shouldProcessForBallKick = false;
            if (inputData.DeltaPosition.y > 0) {
                // As if it had been noticed just when the finger had come so far.
                inputData.DeltaPosition *= ShootDistanceThreshold / length;
                inputData.DeltaTime *= ShootDistanceThreshold / length;
                OnInputReadyForKick.Dispatch(inputData);
            }
        }
        if (inputData.DeltaTime > TimeLimitForDragging)
            shouldProcessForBallKick = false;
    }
    if (isUp && shouldProcessForBallKick) {
        shouldProcessForBallKick = false;
        if (Length(inputData.DeltaPosition) > MinimumDragDistanceForShot && inputData.DeltaPosition.y > 0)
            OnInputReadyForKick.Dispatch(inputData);
    }
}

void InputController::ProcessCurve(bool isDown, bool isMove, bool isBallInAir) {
    if (isDown) {
        lastFrameTouchPosition = NormalizeScreenPosition(MousePosition());
        inputData.WasBallInAirWhenSwipeStarted = isBallInAir;
        OnSwipeBegan.Dispatch();
    }
    if (isMove) {
        const Vector2 position = NormalizeScreenPosition(MousePosition());
        inputData.DeltaPositionFromLastFrame = position - lastFrameTouchPosition.value_or(position);
        OnInputReadyForCurve.Dispatch(inputData);
        lastFrameTouchPosition = position;
    }
}

Vector2 InputController::MousePosition() {
    if (!HasTouchScreen)
        return Input::MousePosition();
    return Input::Touches().empty() ? Vector2{} : Input::Touches().front().position;
}

Vector2 InputController::NormalizeScreenPosition(const Vector2& position) { return position / float(Screen::Height()); }
