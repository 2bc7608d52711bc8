#pragma once

#include "core/delegates/NDelegate.h"
#include "platform/base/Reflect.h"
#include "platform/math/Vector2.h"
#include "platform/scene/Component.h"

#include <optional>

// Reads the player's swipes: one becomes a kick, and whatever the finger does while the ball flies bends its way.
class InputController final : public Component {
    REFLECTED(InputController);

public:
    static constexpr float ShootDistanceThreshold = 0.17f;
    static constexpr float MinimumDragDistanceForShot = 0.05f;
    static constexpr float TimeLimitForDragging = 1; // seconds

    // Places and ways in screen heights, from the lower left corner.
    struct InputData {
        double StartTime = 0;
        float DeltaTime = 0; // of the whole swipe, like the way
        Vector2 StartPosition;
        Vector2 DeltaPosition;
        Vector2 DeltaPositionFromLastFrame;
        bool WasBallInAirWhenSwipeStarted = false;
    };

    Kavrin::Util::BaseLib::NDelegate<> OnSwipeBegan;
    // The data is the same object every time; handlers may change it, and keep no reference.
    Kavrin::Util::BaseLib::NDelegate<InputData&> OnInputReadyForKick;
    // In every frame with a finger on the screen; in a slow one also when it is lifted.
    Kavrin::Util::BaseLib::NDelegate<InputData&> OnInputReadyForCurve;

    void TickUpdate(bool isBallInAir, bool isPlaying);
    // A swipe that is under way doesn't go on when it is enabled again.
    void SetEnable(bool value);

    // The first finger's place in pixels; (0, 0) without one.
    static Vector2 MousePosition();
    static Vector2 NormalizeScreenPosition(const Vector2& position);

private:
    void ProcessKick(bool isDown, bool isMove, bool isUp);
    void ProcessCurve(bool isDown, bool isMove, bool isBallInAir);

    bool shouldProcessForBallKick = false;
    std::optional<Vector2> lastFrameTouchPosition; // none after a pause
    InputData inputData;
    bool inputEnabled = true;
};
