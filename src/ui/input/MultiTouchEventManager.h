#pragma once

#include "engine/singletons/GenericBehaviourSingleton.h"
#include "platform/input/Input.h"
#include "ui/components/Dimension.h"

#include <vector>

// Notices when two fingers pinch. The press of the first finger ends then, without a click, and the pointer tells nothing
// until at most one finger is left.
class MultiTouchEventManager final : public Kavrin::Util::Singleton::GenericBehaviourSingleton<MultiTouchEventManager> {
public:
    using EventManager = Kavrin::Util::EventManagement::EventManager;

    inline static const EventManager::EventType Pinch = EventManager::CreateEventType(); // PinchEventArgs
    inline static const EventManager::EventType PinchStarted = EventManager::CreateEventType();
    inline static const EventManager::EventType PinchEnded = EventManager::CreateEventType();

    struct PinchEventArgs : EventManager::EventArgs {
        PinchEventArgs(Ref<Kavrin::Util::EventManagement::IEventDispatcher> target, float delta,
                       const Vector2& pinchCenter)
            : EventArgs(std::move(target), false, false), Delta(delta), PinchCenter(pinchCenter) {}

        float Delta;         // how many pixels the fingers moved apart since the last frame
        Vector2 PinchCenter; // in pixels from the upper left corner of the screen
    };

    // A finger that moves less than this rests.
    inline static const Dimension DragThreshold{0, 0.5f};

    bool IsInMultitouchMode() const { return isInMultitouchMode; }
    void SetIsInMultitouchMode(bool value) { isInMultitouchMode = value; }

    bool AllTouchesAreFromLastUpdate() const;
    // All must be from the last update.
    bool AnyFingerMoved() const;

protected:
    void HandleUpdate() override;

private:
    const Touch* FindLast(int fingerId) const;
    void ProcessPinch();

    std::vector<Touch> lastTouches;
    bool isInMultitouchMode = false;

    REFLECTED(MultiTouchEventManager);
};
