#pragma once

#include "engine/singletons/GenericBehaviourSingleton.h"
#include "platform/base/Callback.h"
#include "platform/math/Vector3.h"
#include "platform/scene/Routine.h"
#include "ui/input/NEvent.h"

#include <string>
#include <vector>

// Through here all that fingers, mouse and keys do reaches the user interface. Finger 0 is the pointer. Positions are in
// pixels from the upper left corner of the screen.
//
// While a popup opens, say, the pointer can be blocked; hold a MouseInputBlock. What must not press or click anything any
// more, such as the end of a press that a block or a second finger came between, is told as a fake event.
class InputEventManager final : public Kavrin::Util::Singleton::GenericBehaviourSingleton<InputEventManager> {
public:
    using EventManager = Kavrin::Util::EventManagement::EventManager;
    using Handler = Callback<void(const NEvent&)>;

    // Nobody here raises these two.
    inline static const EventManager::EventType OnKeyStroke =
        EventManager::CreateEventType("OnKeyStroke"); // KeyStrokeArgs
    inline static const EventManager::EventType OnDeviceTypeChange =
        EventManager::CreateEventType("OnDeviceTypeChange");

    struct KeyStrokeArgs : EventManager::EventArgs {
        KeyStrokeArgs(Ref<Kavrin::Util::EventManagement::IEventDispatcher> target, std::string text)
            : EventArgs(std::move(target), false, true), Text(std::move(text)) {}

        std::string Text;
    };

    enum class MouseBlockingState { Free = 0, Blocked = 1, WaitingForDragEnd = 2 };

    static constexpr int LeftButton = 0;
    static constexpr int RightButton = 1;
    static constexpr int MiddleButton = 2;

    static bool IsTouchInputDevice() { return true; }

    using GenericBehaviourSingleton::Subscribe;
    using GenericBehaviourSingleton::Unsubscribe;
    // Handlers are a set for each kind of event, called in the order in which they came. Those of keys get the key's down
    // and up, also while the pointer is blocked.
    void Subscribe(GuiEventType eventCode, Handler handler);
    void Unsubscribe(GuiEventType eventCode, const Handler& handler);
    void SubscribeToKey(int keyCode, Handler handler);
    void UnsubscribeFromKey(int keyCode, const Handler& handler);

    // Each block needs its release, which counts from the next frame on. A block that was allowed to is lifted after
    // GuiSettings::InputBlockMaxFrameCount frames. A press that was under way ends without a click.
    void BlockMouseInput(bool sanityUnblockAllowed = true);
    void UnblockMouseInput();
    // What opens under a finger takes no touch for a moment: that was meant for what lay there before. Presses that are under
    // way go on.
    void IgnoreNewPresses(float seconds = 0.3f);
    bool IsMouseInputBlocked() const { return mouseBlockingState != MouseBlockingState::Free; }
    MouseBlockingState BlockingState() const { return mouseBlockingState; }

    // Went down, went up or is held.
    static bool AreMouseButtonsActive();
    static Vector2 TouchOrMousePosition();
    static Vector2 TouchToScreenSpace(const Vector2& position);

    // The event that is being told ends or begins a press without a finger's doing: it hits nothing and clicks nothing.
    bool LastEventIsFake() const { return lastEventIsFake; }
    void SetLastEventIsFake(bool value) { lastEventIsFake = value; }

    // At the pointer's place, also while it is blocked.
    void SendFakeMouseEvent(GuiEventType eventCode, bool notifyFake);
    void SendFakeMouseUpEvent() { SendFakeMouseEvent(GuiEventType::MouseUp, true); }
    void SendFakeMouseDownEvent() { SendFakeMouseEvent(GuiEventType::MouseDown, true); }

    // As if a finger did it; real fingers don't count until it is over, and one goes on at a time. Places are shares of
    // the screen from its upper left corner.
    void SimulateClick(const Vector2& position);
    void SimulateDrag(const Vector2& start, const Vector2& end, float duration);
    // For the caller to start.
    Routine SimulateKeyType(int keyCode);
    bool SimulationInProgress() const { return simulationCounter > 0; }
    const Vector3& CurrentPosition() const { return currentPosition; }
    void SetCurrentPosition(const Vector3& value) { currentPosition = value; }

protected:
    void Init() override;
    void HandleUpdate() override;

private:
    struct HandlerList {
        int code;
        std::vector<Handler> handlers;
    };
    class SimulationScope;

    static void Add(std::vector<HandlerList>& lists, int code, Handler handler);
    static void Remove(std::vector<HandlerList>& lists, int code, const Handler& handler);
    static void Call(const std::vector<HandlerList>& lists, int code, const NEvent& event);

    void OnGuiEvent(const GuiEvent& event);
    void HandleInputEvents(const NEvent& event);
    bool PreProcessEvent(const NEvent& event);
    void CallFake(const NEvent& event);
    void ReleaseBlock();
    void HandleSimulated(GuiEventType type, const Vector2& position);
    Routine ClickRoutine(Vector2 position);
    Routine DragRoutine(Vector2 start, Vector2 end, float duration);

    int frameOfLastInputBlock = -1;
    bool automaticUnblockEnabled = true;
    std::vector<HandlerList> listenersOnKey;
    std::vector<HandlerList> listeners;
    Vector2 lastMousePosition;
    MouseBlockingState mouseBlockingState = MouseBlockingState::Free;
    int mouseBlockLock = 0;
    double newPressesCountFrom = 0;
    int simulationCounter = 0;
    bool lastEventIsFake = false;
    Vector3 currentPosition;

    REFLECTED(InputEventManager);
};

// Blocks the pointer for as long as it lives.
class MouseInputBlock {
public:
    MouseInputBlock() = default; // blocks nothing
    explicit MouseInputBlock(bool sanityUnblockAllowed) : isHeld(true) {
        InputEventManager::Instance().BlockMouseInput(sanityUnblockAllowed);
    }
    MouseInputBlock(MouseInputBlock&& other) noexcept : isHeld(std::exchange(other.isHeld, false)) {}
    MouseInputBlock& operator=(MouseInputBlock&& other) noexcept {
        std::swap(isHeld, other.isHeld);
        return *this;
    }
    ~MouseInputBlock() { Release(); }

    void Release() {
        if (std::exchange(isHeld, false))
            if (const Ref<InputEventManager> manager = InputEventManager::PeekInstance())
                manager->UnblockMouseInput();
    }

private:
    bool isHeld = false;
};
