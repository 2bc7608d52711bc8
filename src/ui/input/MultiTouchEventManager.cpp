/*
 * Each update compares the present touches with a copy from the update before, matched by finger
 * id, and turns two known fingers into a started pinch, changes of distance and an end.
 * InputEventManager gets a made-up release when the pinch starts and a made-up press when one
 * finger stays after it. The copy is renewed last, since every comparison needs the earlier
 * places.
 */
#include "ui/input/MultiTouchEventManager.h"

#include "core/math/FloatExtensions.h"
#include "platform/render/Screen.h"
#include "ui/input/InputEventManager.h"

namespace FloatExtensions = Kavrin::Util::BaseLib::FloatExtensions;

DESCRIBE(MultiTouchEventManager) {
    type.Base<GenericBehaviourSingletonBase>();
}

// Null for a finger that has just come down. The pointer leads into lastTouches and is stale once
// HandleUpdate assigns the new list.
const Touch* MultiTouchEventManager::FindLast(int fingerId) const {
    const auto found = std::find_if(lastTouches.begin(), lastTouches.end(),
                                    [fingerId](const Touch& touch) { return touch.fingerId == fingerId; });
    return found != lastTouches.end() ? &*found : nullptr;
}

bool MultiTouchEventManager::AllTouchesAreFromLastUpdate() const {
    const std::vector<Touch>& touches = Input::Touches();
    return std::all_of(touches.begin(), touches.end(), [this](const Touch& touch) { return FindLast(touch.fingerId); });
}

bool MultiTouchEventManager::AnyFingerMoved() const {
    const std::vector<Touch>& touches = Input::Touches();
    return std::any_of(touches.begin(), touches.end(), [this](const Touch& touch) {
        return Length(touch.position - FindLast(touch.fingerId)->position) > DragThreshold.ActualValue();
    });
}

void MultiTouchEventManager::HandleUpdate() {
    const std::size_t touchCount = Input::Touches().size();
    // The order counts: AnyFingerMoved dereferences the earlier touch of each finger, so all must
    // be known first. Once a pinch runs, the threshold is no longer asked and slow movements count
    // too.
    if (touchCount == 2 && AllTouchesAreFromLastUpdate() && (isInMultitouchMode || AnyFingerMoved()))
        ProcessPinch();
    // A third finger only pauses the pinch; it ends at one finger or none.
    if (isInMultitouchMode && touchCount <= 1) {
        isInMultitouchMode = false;
        Dispatch(PinchEnded, EventArgs(this));
        if (touchCount == 1)
            InputEventManager::Instance().SendFakeMouseDownEvent();
    }
    lastTouches = Input::Touches();
}

void MultiTouchEventManager::ProcessPinch() {
    const Touch& first = Input::Touches()[0];
    const Touch& second = Input::Touches()[1];
    const float distance = Length(first.position - second.position);
    const float lastDistance = Length(FindLast(first.fingerId)->position - FindLast(second.fingerId)->position);
    if (!isInMultitouchMode) {
        isInMultitouchMode = true;
        InputEventManager::Instance().SendFakeMouseUpEvent();
        Dispatch(PinchStarted, EventArgs(this));
    }
    if (FloatExtensions::Approximately(distance - lastDistance, 0))
        return;
    const Vector2 center = (first.position + second.position) / 2;
    // Fingers 100 pixels apart before and 120 now give 20. A center at y 300 on a screen 1000 high
    // becomes 700.
    Dispatch(Pinch, PinchEventArgs(this, distance - lastDistance, {center.x, float(Screen::Height()) - center.y}));
}
