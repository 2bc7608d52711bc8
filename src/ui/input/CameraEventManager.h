#pragma once

#include "engine/components/BehaviourProxy.h"
#include "platform/math/Ray.h"
#include "ui/components/Dimension.h"
#include "ui/input/EventContext.h"
#include "ui/input/MouseEvents.h"
#include "ui/input/NEvent.h"

#include <array>

class Camera;
class NComponent;

// Turns what the finger does into events of the components that one camera shows: press, click, drag, hold and so on (see
// MouseEvents). Each goes to those who listen to the manager itself first, then to the component, from which it goes up
// to its groups. CameraBookkeeper makes one for each layer of the user interface.
class CameraEventManager final : public Kavrin::Util::EngineLib::BehaviourProxyEventDispatcher {
public:
    using EventArgs = Kavrin::Util::EventManagement::EventManager::EventArgs;

    // How far a finger moves before it drags.
    static const Dimension& DragThreshold();
    inline static const Dimension DragThresholdForTouchInput{0, 3};
    inline static const Dimension ScreenEdgeBorder{20, 5};
    inline static const Dimension ScreenEdgeDragThreshold{5, 1};
    // Writes to the log what each touch hits.
    inline static bool DebugRaycastingEnabled = false;

    // The press that is under way.
    const EventContext& CurrentEventContext() const { return currentEventContext; }
    const Vector2& LastMousePosition() const { return lastMousePosition; }
    const Ray& LastCastedRay() const { return lastCastedRay; }
    const Ref<NComponent>& LastHitNComponent() const { return lastHitNComponent; }

    // The next release clicks nothing.
    bool ShouldConsumeNextClickEvent() const { return shouldConsumeNextClickEvent; }
    void SetShouldConsumeNextClickEvent(bool value) { shouldConsumeNextClickEvent = value; }

    // The one on the same scene object.
    const Ref<::Camera>& Camera();
    int EventReceiverLayer() const { return eventLayer; }
    void SetEventReceiverLayer(int value) { eventLayer = value; }
    float HoldTimeThreshold() const { return holdTimeThreshold; }
    void SetHoldTimeThreshold(float value) { holdTimeThreshold = value; }

    const Ref<NComponent>& FocusedObject() const { return focusedNComponent; }
    void SetFocusedObject(const Ref<NComponent>& value);

    // Finds out anew what lies under the pointer.
    void ForceRaycast();

    std::array<Ref<IEventDispatcher>, 2> GetDispatchersForNotifying(const Ref<IEventDispatcher>& target);

protected:
    void HandleWake() override;
    void HandleStart() override;
    void HandleDestroy() override;

private:
    void OnDown(const NEvent& event);
    void OnUp(const NEvent& event);
    void OnDrag(const NEvent& event);
    void OnMove(const NEvent& event);
    void ProcessMouseScroll(const NEvent& event);
    void OnDeviceTypeChange();

    void ProcessDrag();
    void EndPress(const NEvent& event, const Ref<NComponent>& hit, bool canClick);
    bool IsSwipeFromScreenEdge(const NEvent& event) const;
    Routine RaiseHoldEvents();

    Ref<NComponent> HitObject(const Vector2& position);
    void Notify(EventType type, EventArgs&& args);

    int eventLayer = -1; // that of the scene object
    float swipeVerticalMaxXToYRatio = 1;
    float swipeHorizontalMaxYToXRatio = 1;
    Dimension dragThreshold;
    float holdTimeThreshold = 0;
    float longClickTimeThreshold = 0.7f;
    float holdPeriod = 0;
    Ref<::Camera> cachedCamera;
    EventContext currentEventContext;
    Ref<NComponent> lastHitNComponent; // of the last event
    Ref<NComponent> focusedNComponent;
    Ref<NComponent> cachedNewHitDispatchable; // of the last hit test
    Vector2 lastMousePosition;
    Ray lastCastedRay;
    bool shouldConsumeNextClickEvent = false;
    bool isReleasing = false; // the events of a release are being told

    REFLECTED(CameraEventManager);
};
