/*
 * Turns a queue of raw events into input that holds still for a frame. The feed functions append
 * to the queue; once per frame RunFrame ages the touches and buttons of the frame before, takes
 * events from the front until one would overwrite something this frame already tells, and then
 * tells the collected GUI events. The left mouse button enters as a finger, and one finger at a
 * time is turned back into button 0. All of it shares one state without a lock, so feeding and
 * running the frame belong on the same thread.
 */
#include "platform/input/Input.h"

#include "platform/input/InputFeed.h"
#include "platform/input/KeyCode.h"
#include "platform/input/OnScreenKeyboard.h"
#include "platform/input/WindowInput.h"
#include "platform/render/Screen.h"
#include "platform/scene/FrameLoop.h"

#include <array>
#include <deque>

namespace {

constexpr int ButtonCount = 3;
// The left mouse button among the device's fingers.
constexpr long long MouseFinger = -1;
// What one notch of the wheel counts in GUI events.
constexpr float WheelStep = 3;

struct RawEvent {
    enum Kind { FingerDown, FingerMove, FingerUp, FingersCanceled, MouseMove, ButtonDown, ButtonUp, Wheel, KeyDown, KeyUp, Text, Composition };

    Kind kind;
    long long finger = 0;
    int code = 0; // of a button or a key
    // For the wheel these are the notches, not a place.
    Vector2 place;
    std::string text;
};

struct Button {
    bool isHeld = false;
    bool wentDown = false;
    bool wentUp = false;
};

struct State {
    // Events that didn't fit into a frame stay here in their order, ahead of newer ones.
    std::deque<RawEvent> waiting;
    std::vector<Touch> touches;
    // Runs parallel to the touches: whatever adds or erases an entry in one must do the same at
    // the same index in the other.
    std::vector<long long> fingers; // the device's number for each touch
    // The finger that plays the left mouse button. When it is lifted while others touch, the next one presses anew.
    std::optional<long long> pointer;
    std::array<Button, ButtonCount> buttons;
    Vector2 mousePosition;
    std::vector<GuiEvent> guiEvents;
};

// Allocated once and not deleted, so code that runs while the program shuts down can still use it.
State& GetState() {
    static State& state = *new State;
    return state;
}

bool HasEnded(const Touch& touch) {
    return touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Canceled;
}

// Leaves out touches that have ended, so a late move or lift of such a finger finds nothing and is
// dropped. The pointer leads into the vector and doesn't survive adding or erasing a touch.
Touch* FindTouch(long long finger) {
    State& state = GetState();
    for (std::size_t i = 0; i < state.touches.size(); ++i)
        if (state.fingers[i] == finger && !HasEnded(state.touches[i]))
            return &state.touches[i];
    return nullptr;
}

void AddPointerEvent(GuiEventType type, int button, const Vector2& place) {
    State& state = GetState();
    // GUI events count y downwards, the state upwards, so y is subtracted the other way round. On
    // a screen 100 high, a move from y 10 to y 30 gives a way of -20 and the place 69 from the
    // top.
    const Vector2 way{place.x - state.mousePosition.x, state.mousePosition.y - place.y};
    const Vector2 fromTop{place.x, float(Screen::Height() - 1) - place.y};
    state.mousePosition = place;
    // A mouse may report a thousand moves a second.
    const bool isMove = type == GuiEventType::MouseMove || type == GuiEventType::MouseDrag;
    // A move that directly follows one of the same type and button is merged into it: the newest
    // place counts and the ways add up. Any other event in between keeps them apart, so the order
    // is preserved.
    if (isMove && !state.guiEvents.empty()) {
        GuiEvent& last = state.guiEvents.back();
        if (last.type == type && last.button == button) {
            last.mousePosition = fromTop;
            last.delta += way;
            return;
        }
    }
    state.guiEvents.push_back({.type = type, .button = button, .mousePosition = fromTop, .delta = isMove ? way : Vector2()});
}

void PressButton(int button, const Vector2& place) {
    // This also resets wentUp. No release is lost by it, because MustWait holds a press back while
    // the frame still tells one.
    GetState().buttons[std::size_t(button)] = {.isHeld = true, .wentDown = true};
    AddPointerEvent(GuiEventType::MouseDown, button, place);
}

void ReleaseButton(int button, const Vector2& place) {
    Button& state = GetState().buttons[std::size_t(button)];
    // Lets a cancel release buttons without asking whether they are held; no MouseUp is told for
    // one that wasn't.
    if (!state.isHeld)
        return;
    state.isHeld = false;
    state.wentUp = true;
    AddPointerEvent(GuiEventType::MouseUp, button, place);
}

void BeginTouch(long long finger, const Vector2& place) {
    State& state = GetState();
    // Numbers are only used again when no finger touches any more, so that finger 0 is always the pointer.
    const int id = state.touches.empty() ? 0 : state.touches.back().fingerId + 1;
    state.touches.push_back({id, TouchPhase::Began, place});
    state.fingers.push_back(finger);
    // A further finger becomes a touch but leaves the button alone.
    if (!state.pointer) {
        state.pointer = finger;
        PressButton(0, place);
    }
}

void MoveTouch(Touch& touch, long long finger, const Vector2& place) {
    // Mouse input feeds a move even when nothing moved, as before each release. Without this check
    // such a touch would count as moved and send an empty drag.
    if (touch.position == place)
        return;
    touch.position = place;
    touch.phase = TouchPhase::Moved;
    if (GetState().pointer == finger)
        AddPointerEvent(GuiEventType::MouseDrag, 0, place);
}

void EndTouch(Touch& touch, long long finger, TouchPhase phase) {
    touch.phase = phase;
    if (GetState().pointer == finger) {
        // The next finger doesn't take over here but in BeginFrame, so button 0 goes up in one
        // frame and down again in a later one.
        GetState().pointer.reset();
        ReleaseButton(0, touch.position);
    }
}

void MoveMouse(const Vector2& place) {
    State& state = GetState();
    // With button 1 or 2 held the move is a drag of the lower one. A drag with button 0 comes from
    // the finger's own event, so while anything touches no plain move is told.
    for (int button = 1; button < ButtonCount; ++button)
        if (state.buttons[std::size_t(button)].isHeld)
            return AddPointerEvent(GuiEventType::MouseDrag, button, place);
    if (state.touches.empty())
        AddPointerEvent(GuiEventType::MouseMove, 0, place);
}

// Takes the mouse's place but doesn't change it, flipping y to count from the top. The wheel uses
// it too and adds its delta afterwards.
void AddKeyEvent(GuiEventType type, int keyCode) {
    const Vector2 mouse = GetState().mousePosition;
    GetState().guiEvents.push_back(
        {.type = type, .keyCode = keyCode, .mousePosition = {mouse.x, float(Screen::Height() - 1) - mouse.y}});
}

// Whether this frame already tells something that the event would overwrite.
bool MustWait(const RawEvent& event) {
    const State& state = GetState();
    switch (event.kind) {
    // With press, lift, press waiting, the first frame takes the press, the second the lift and
    // the third the other press, so the game sees each phase for a frame.
    case RawEvent::FingerDown: return std::any_of(state.touches.begin(), state.touches.end(), HasEnded);
    case RawEvent::FingerMove:
    case RawEvent::FingerUp: {
        const Touch* touch = FindTouch(event.finger);
        // A move has to wait as well, since it would turn Began into Moved before anyone saw it.
        return touch && touch->phase == TouchPhase::Began;
    }
    case RawEvent::FingersCanceled:
        return std::any_of(state.touches.begin(), state.touches.end(),
                           [](const Touch& touch) { return touch.phase == TouchPhase::Began; });
    case RawEvent::ButtonDown: return state.buttons[std::size_t(event.code)].wentUp;
    case RawEvent::ButtonUp: return state.buttons[std::size_t(event.code)].wentDown;
    default: return false;
    }
}

void Take(const RawEvent& event) {
    State& state = GetState();
    // Means something for finger events only; the others carry finger 0 and don't look at it.
    Touch* const touch = FindTouch(event.finger);
    switch (event.kind) {
    case RawEvent::FingerDown:
        if (!touch)
            BeginTouch(event.finger, event.place);
        break;
    case RawEvent::FingerMove:
        if (touch)
            MoveTouch(*touch, event.finger, event.place);
        break;
    case RawEvent::FingerUp:
        if (touch)
            EndTouch(*touch, event.finger, TouchPhase::Ended);
        break;
    case RawEvent::FingersCanceled:
        // EndTouch erases nothing, so the indices stay valid. It also releases button 0 if a
        // finger holds it, which is why the loop below starts at 1.
        for (std::size_t i = 0; i < state.touches.size(); ++i)
            if (!HasEnded(state.touches[i]))
                EndTouch(state.touches[i], state.fingers[i], TouchPhase::Canceled);
        for (int button = 1; button < ButtonCount; ++button)
            ReleaseButton(button, state.mousePosition);
        break;
    case RawEvent::MouseMove: MoveMouse(event.place); break;
    case RawEvent::ButtonDown: PressButton(event.code, event.place); break;
    case RawEvent::ButtonUp: ReleaseButton(event.code, event.place); break;
    case RawEvent::Wheel:
        AddKeyEvent(GuiEventType::ScrollWheel, KeyCode::None);
        // Away from the player is positive in the feed but negative here: one notch away gives a y
        // of -3.
        state.guiEvents.back().delta = {event.place.x * WheelStep, -event.place.y * WheelStep};
        break;
    case RawEvent::KeyDown:
        // An open keyboard keeps the key to itself. The KeyUp is told all the same, so listeners
        // may get one without a KeyDown.
        if (!OnScreenKeyboard::TakeKey(event.code))
            AddKeyEvent(GuiEventType::KeyDown, event.code);
        break;
    case RawEvent::KeyUp: AddKeyEvent(GuiEventType::KeyUp, event.code); break;
    case RawEvent::Text: OnScreenKeyboard::TakeText(event.text); break;
    case RawEvent::Composition: OnScreenKeyboard::TakeComposition(event.text); break;
    }
}

void BeginFrame() {
    State& state = GetState();
    // Runs backwards so that erasing an entry doesn't shift those still to be visited.
    for (std::size_t i = state.touches.size(); i-- > 0;) {
        if (HasEnded(state.touches[i])) {
            state.touches.erase(state.touches.begin() + std::ptrdiff_t(i));
            state.fingers.erase(state.fingers.begin() + std::ptrdiff_t(i));
        } else
            state.touches[i].phase = TouchPhase::Stationary;
    }
    for (Button& button : state.buttons)
        button.wentDown = button.wentUp = false;
    // The longest touching finger takes over a free pointer. This must follow the reset above,
    // which would otherwise wipe out the wentDown it sets.
    if (!state.pointer && !state.touches.empty()) {
        state.pointer = state.fingers.front();
        PressButton(0, state.touches.front().position);
    }
}

void RunFrame() {
    State& state = GetState();
    BeginFrame();
    // Stops at the first event that must wait, even if later ones would fit, or they would
    // overtake it. BeginFrame has cleared what events wait for, so the front one gets in and the
    // queue can't get stuck.
    while (!state.waiting.empty() && !MustWait(state.waiting.front())) {
        const RawEvent event = std::move(state.waiting.front());
        state.waiting.pop_front();
        Take(event);
    }
    // The list is emptied before the first listener runs. Input that a listener feeds goes to the
    // queue and is taken in the next frame at the earliest.
    for (const GuiEvent& event : std::exchange(state.guiEvents, {}))
        Input::GuiEvents().Tell(event);
}

void Feed(RawEvent event) {
    GetState().waiting.push_back(std::move(event));
}

} // namespace

const std::vector<Touch>& Input::Touches() { return GetState().touches; }
Vector2 Input::MousePosition() { return GetState().mousePosition; }
// Throws std::out_of_range for a button outside 0 to 2; a negative one turns into a huge index.
bool Input::IsMouseButtonHeld(int button) { return GetState().buttons.at(std::size_t(button)).isHeld; }
bool Input::WentMouseButtonDown(int button) { return GetState().buttons.at(std::size_t(button)).wentDown; }
bool Input::WentMouseButtonUp(int button) { return GetState().buttons.at(std::size_t(button)).wentUp; }

CallbackList<const GuiEvent&>& Input::GuiEvents() {
    static auto& events = *new CallbackList<const GuiEvent&>;
    return events;
}

void Input::Start() {
    FrameLoop::Add(FrameStage::Input, Bind<&RunFrame>());
    WindowInput::Start();
}

void InputFeed::PressFinger(long long finger, const Vector2& place) { Feed({RawEvent::FingerDown, finger, 0, place}); }
void InputFeed::MoveFinger(long long finger, const Vector2& place) { Feed({RawEvent::FingerMove, finger, 0, place}); }
void InputFeed::LiftFinger(long long finger) { Feed({RawEvent::FingerUp, finger}); }
void InputFeed::CancelFingers() { Feed({RawEvent::FingersCanceled}); }

void InputFeed::MoveMouse(const Vector2& place) {
    // Both events are fed, and the state at the time they are taken decides: the finger's move is
    // dropped unless the left button is down, the mouse's is dropped while it is, unless another
    // button is held.
    MoveFinger(MouseFinger, place);
    Feed({RawEvent::MouseMove, 0, 0, place});
}

void InputFeed::PressMouseButton(int button, const Vector2& place) {
    if (button == 0)
        PressFinger(MouseFinger, place);
    else if (button < ButtonCount)
        Feed({RawEvent::ButtonDown, 0, button, place});
}

void InputFeed::ReleaseMouseButton(int button, const Vector2& place) {
    if (button == 0) {
        // Lifting carries no place, so the finger is first moved to where the button was released.
        MoveFinger(MouseFinger, place);
        LiftFinger(MouseFinger);
    } else if (button < ButtonCount)
        Feed({RawEvent::ButtonUp, 0, button, place});
}

void InputFeed::TurnWheel(const Vector2& notches) { Feed({RawEvent::Wheel, 0, 0, notches}); }
void InputFeed::PressKey(int keyCode) { Feed({RawEvent::KeyDown, 0, keyCode}); }
void InputFeed::ReleaseKey(int keyCode) { Feed({RawEvent::KeyUp, 0, keyCode}); }
void InputFeed::TypeText(const std::string& text) { Feed({RawEvent::Text, 0, 0, {}, text}); }
void InputFeed::ComposeText(const std::string& text) { Feed({RawEvent::Composition, 0, 0, {}, text}); }
