#include "ui/input/InputEventManager.h"

#include "core/easing/EasingFunctions.h"
#include "core/logger/NLog.h"
#include "engine/frame/MainThreadInvoker.h"
#include "platform/render/Screen.h"
#include "platform/scene/Time.h"
#include "settings/gui/GuiSettings.h"
#include "ui/input/MultiTouchEventManager.h"

using Kavrin::Util::EngineLib::MainThreadInvoker;

DESCRIBE(InputEventManager) {
    type.Base<GenericBehaviourSingletonBase>();
}

void InputEventManager::Init() {
    GenericBehaviourSingleton::Init();
    lastEventIsFake = false;
    Input::GuiEvents().Add(Bind<&InputEventManager::OnGuiEvent>(this));
}

void InputEventManager::HandleUpdate() {
    if (mouseBlockingState != MouseBlockingState::Free && automaticUnblockEnabled &&
        Time::FrameCount() - frameOfLastInputBlock > GuiSettings::Instance().InputBlockMaxFrameCount)
        UnblockMouseInput();
    if (AreMouseButtonsActive() || mouseBlockingState != MouseBlockingState::Free)
        return;
    if (Input::MousePosition() != lastMousePosition)
        SendFakeMouseEvent(GuiEventType::MouseMove, false);
    lastMousePosition = Input::MousePosition();
}

void InputEventManager::OnGuiEvent(const GuiEvent& event) {
    if (SimulationInProgress())
        return;
    // The device took its touches away: nobody lifted a finger.
    const std::vector<Touch>& touches = Input::Touches();
    if (event.type == GuiEventType::MouseUp && event.button == LeftButton &&
        std::any_of(touches.begin(), touches.end(), [](const Touch& touch) { return touch.phase == TouchPhase::Canceled; })) {
        PreProcessEvent(NEvent(event));
        return CallFake(NEvent(event));
    }
    HandleInputEvents(NEvent(event));
}

void InputEventManager::HandleInputEvents(const NEvent& event) {
    if (PreProcessEvent(event))
        Call(listeners, int(event.type), event);
    else if (event.type == GuiEventType::MouseUp)
        CallFake(event); // or the press would never end
    if (event.keyCode != 0)
        Call(listenersOnKey, event.keyCode, event);
}

void InputEventManager::IgnoreNewPresses(float seconds) {
    newPressesCountFrom = std::max(newPressesCountFrom, Time::UnscaledNow() + seconds);
}

// Whether the pointer's handlers get to know of it.
bool InputEventManager::PreProcessEvent(const NEvent& event) {
    if (event.type == GuiEventType::MouseDown && mouseBlockingState == MouseBlockingState::Free && Time::UnscaledNow() < newPressesCountFrom)
        mouseBlockingState = MouseBlockingState::WaitingForDragEnd;
    const bool pass = mouseBlockingState == MouseBlockingState::Free &&
                      !MultiTouchEventManager::Instance().IsInMultitouchMode();
    if (event.type == GuiEventType::MouseUp && mouseBlockingState == MouseBlockingState::WaitingForDragEnd)
        mouseBlockingState = MouseBlockingState::Free;
    return pass;
}

void InputEventManager::CallFake(const NEvent& event) {
    const bool previous = std::exchange(lastEventIsFake, true);
    Call(listeners, int(event.type), event);
    lastEventIsFake = previous;
}

void InputEventManager::SendFakeMouseEvent(GuiEventType eventCode, bool notifyFake) {
    NEvent event;
    event.type = eventCode;
    event.mousePosition = TouchToScreenSpace(Input::MousePosition());
    const bool previous = std::exchange(lastEventIsFake, notifyFake);
    Call(listeners, int(eventCode), event);
    lastEventIsFake = previous;
}

void InputEventManager::Add(std::vector<HandlerList>& lists, int code, Handler handler) {
    if (!handler)
        return;
    Remove(lists, code, handler);
    const auto found =
        std::find_if(lists.begin(), lists.end(), [code](const HandlerList& list) { return list.code == code; });
    HandlerList& list = found != lists.end() ? *found : lists.emplace_back(HandlerList{code, {}});
    std::erase_if(list.handlers, [](const Handler& other) { return other.IsTargetGone(); });
    list.handlers.push_back(std::move(handler));
}

void InputEventManager::Remove(std::vector<HandlerList>& lists, int code, const Handler& handler) {
    for (HandlerList& list : lists)
        if (list.code == code)
            std::erase(list.handlers, handler);
}

// Who unsubscribes meanwhile is still called.
void InputEventManager::Call(const std::vector<HandlerList>& lists, int code, const NEvent& event) {
    const auto found =
        std::find_if(lists.begin(), lists.end(), [code](const HandlerList& list) { return list.code == code; });
    if (found == lists.end())
        return;
    const std::vector<Handler> called = found->handlers;
    for (const Handler& handler : called) {
        try {
            handler(event);
        } catch (...) {
            NLog::CurrentFatalError("Error in handler of input event " + event.ToString());
        }
    }
}

void InputEventManager::Subscribe(GuiEventType eventCode, Handler handler) {
    Add(listeners, int(eventCode), std::move(handler));
}
void InputEventManager::Unsubscribe(GuiEventType eventCode, const Handler& handler) {
    Remove(listeners, int(eventCode), handler);
}
void InputEventManager::SubscribeToKey(int keyCode, Handler handler) {
    Add(listenersOnKey, keyCode, std::move(handler));
}
void InputEventManager::UnsubscribeFromKey(int keyCode, const Handler& handler) {
    Remove(listenersOnKey, keyCode, handler);
}

void InputEventManager::BlockMouseInput(bool sanityUnblockAllowed) {
    frameOfLastInputBlock = Time::FrameCount();
    if (mouseBlockLock++ > 0)
        return;
    automaticUnblockEnabled = automaticUnblockEnabled && sanityUnblockAllowed;
    mouseBlockingState = MouseBlockingState::Blocked;
}

void InputEventManager::UnblockMouseInput() {
    if (mouseBlockLock > 0)
        MainThreadInvoker::InvokeOnNextUpdate([manager = Ref(this)] {
            if (manager)
                manager->ReleaseBlock();
        });
}

void InputEventManager::ReleaseBlock() {
    if (--mouseBlockLock > 0)
        return;
    mouseBlockLock = 0;
    // A button that went up in this frame has told so already.
    const bool isHeld = Input::IsMouseButtonHeld(LeftButton) || Input::IsMouseButtonHeld(RightButton) ||
                        Input::IsMouseButtonHeld(MiddleButton);
    mouseBlockingState = isHeld ? MouseBlockingState::WaitingForDragEnd : MouseBlockingState::Free;
    automaticUnblockEnabled = true;
}

bool InputEventManager::AreMouseButtonsActive() {
    for (const int button : {LeftButton, RightButton, MiddleButton})
        if (Input::IsMouseButtonHeld(button) || Input::WentMouseButtonDown(button) || Input::WentMouseButtonUp(button))
            return true;
    return false;
}

Vector2 InputEventManager::TouchOrMousePosition() {
    for (const Touch& touch : Input::Touches())
        if (touch.fingerId == 0)
            return TouchToScreenSpace(touch.position);
    return TouchToScreenSpace(Input::MousePosition());
}

Vector2 InputEventManager::TouchToScreenSpace(const Vector2& position) {
    return {position.x, float(Screen::Height() - 1) - position.y};
}

// Counts the simulation for as long as its routine lives.
class InputEventManager::SimulationScope {
public:
    explicit SimulationScope(InputEventManager* manager) : manager(manager) { ++manager->simulationCounter; }
    SimulationScope(const SimulationScope&) = delete;
    ~SimulationScope() {
        if (InputEventManager* const living = manager.Get())
            --living->simulationCounter;
    }

private:
    Ref<InputEventManager> manager;
};

void InputEventManager::HandleSimulated(GuiEventType type, const Vector2& position) {
    NEvent event;
    event.type = type;
    event.mousePosition = position;
    currentPosition = {position.x, position.y, 0};
    HandleInputEvents(event);
}

static Vector2 OnScreen(const Vector2& share) {
    return {share.x * float(Screen::Width()), share.y * float(Screen::Height())};
}

void InputEventManager::SimulateClick(const Vector2& position) {
    if (!SimulationInProgress())
        StartRoutine(ClickRoutine(OnScreen(position)));
}

Routine InputEventManager::ClickRoutine(Vector2 position) {
    const SimulationScope scope(this);
    HandleSimulated(GuiEventType::MouseDown, position);
    co_yield WaitForRealSeconds(0.2f);
    HandleSimulated(GuiEventType::MouseUp, position);
    co_yield WaitForRealSeconds(0.3f);
}

void InputEventManager::SimulateDrag(const Vector2& start, const Vector2& end, float duration) {
    if (!SimulationInProgress())
        StartRoutine(DragRoutine(OnScreen(start), OnScreen(end), duration));
}

Routine InputEventManager::DragRoutine(Vector2 start, Vector2 end, float duration) {
    const SimulationScope scope(this);
    HandleSimulated(GuiEventType::MouseDown, start);
    co_yield WaitForRealSeconds(0.01f);
    const double startTime = Time::UnscaledNow();
    for (double elapsed = 0; elapsed <= duration; elapsed = Time::UnscaledNow() - startTime) {
        const float t = duration > 0 ? float(elapsed / duration) : 1;
        HandleSimulated(GuiEventType::MouseDrag,
                        start + (end - start) * Kavrin::Util::Easing::EasingFunctions::EaseOutSine(t));
        co_yield nullptr;
    }
    HandleSimulated(GuiEventType::MouseUp, end);
    co_yield WaitForRealSeconds(0.3f);
}

Routine InputEventManager::SimulateKeyType(int keyCode) {
    NEvent event;
    event.type = GuiEventType::KeyDown;
    event.keyCode = keyCode;
    HandleInputEvents(event);
    co_yield WaitForRealSeconds(0.1f);
    event.type = GuiEventType::KeyUp;
    HandleInputEvents(event);
    co_yield WaitForRealSeconds(0.1f);
}
