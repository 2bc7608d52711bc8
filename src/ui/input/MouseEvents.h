#pragma once

#include "core/events/EventManager.h"
#include "platform/math/Vector2.h"
#include "platform/scene/Routine.h"

namespace Kavrin::Events {

using EventArgs = Util::EventManagement::EventManager::EventArgs;
using Util::EventManagement::IEventDispatcher;

struct ClickArgs : EventArgs {
    ClickArgs(Ref<IEventDispatcher> target, bool longClick, bool bubbles = true, bool cancelable = true)
        : EventArgs(std::move(target), bubbles, cancelable), LongClick(longClick) {}

    bool LongClick; // held for longer than a tap
};

struct DragArgs : EventArgs {
    enum class DragType { Drag = 0, SwipeHorizontal = 1, SwipeVertical = 2 };

    DragArgs(Ref<IEventDispatcher> target, DragType type, const Vector2& delta, const Vector2& totalDelta,
             bool bubbles = true, bool cancelable = true)
        : EventArgs(std::move(target), bubbles, cancelable), Type(type), Delta(delta), TotalDelta(totalDelta) {}

    DragType Type;
    // Pixels, y downwards: the smoothed way since the last event, and the sum of these since the press.
    Vector2 Delta;
    Vector2 TotalDelta;
};

struct FocusChangedArgs : EventArgs {
    FocusChangedArgs(Ref<IEventDispatcher> target, bool inFocus, bool bubbles = true, bool cancelable = true)
        : EventArgs(std::move(target), bubbles, cancelable), InFocus(inFocus) {}

    bool InFocus;
};

struct HoverArgs : EventArgs {
    HoverArgs(Ref<IEventDispatcher> target, bool isOver, bool bubbles = true, bool cancelable = true)
        : EventArgs(std::move(target), bubbles, cancelable), IsOver(isOver) {}

    bool IsOver;
};

// Over: the finger that presses the component is on it.
struct PressHoverArgs : HoverArgs {
    using HoverArgs::HoverArgs;
};

struct PressArgs : EventArgs {
    PressArgs(Ref<IEventDispatcher> target, bool isDown, const Vector2& mousePosition, bool bubbles = true,
              bool cancelable = true)
        : EventArgs(std::move(target), bubbles, cancelable), IsDown(isDown), MousePosition(mousePosition) {}

    bool IsDown;           // false: released
    Vector2 MousePosition; // in pixels from the upper left corner of the screen
};

struct ScreenEdgeSwipeArgs : EventArgs {
    ScreenEdgeSwipeArgs(Ref<IEventDispatcher> target, const Vector2& delta, const Vector2& totalDelta, bool isSwiping,
                        bool bubbles = true, bool cancelable = true)
        : EventArgs(std::move(target), bubbles, cancelable), Delta(delta), TotalDelta(totalDelta),
          IsSwiping(isSwiping) {}

    Vector2 Delta;
    Vector2 TotalDelta;
    bool IsSwiping; // false: the finger was lifted
};

struct ScrollArgs : EventArgs {
    ScrollArgs(Ref<IEventDispatcher> target, float delta, bool bubbles = true, bool cancelable = true)
        : EventArgs(std::move(target), bubbles, cancelable), Delta(delta) {}

    float Delta;
};

} // namespace Kavrin::Events

// What the finger does on a component. The component tells it first, then the groups above it.
struct MouseEvents {
    using EventManager = Kavrin::Util::EventManagement::EventManager;

    // Touch screens know no hovering: nobody raises it.
    inline static const EventManager::EventType OnHover = EventManager::CreateEventType("OnHover"); // HoverArgs
    // Down and up.
    inline static const EventManager::EventType OnPress = EventManager::CreateEventType("OnPress"); // PressArgs
    // Down, off the pressed component and back onto it, up.
    inline static const EventManager::EventType OnPressHover =
        EventManager::CreateEventType("OnPressHover"); // PressHoverArgs
    inline static const EventManager::EventType OnClick = EventManager::CreateEventType("OnClick"); // ClickArgs
    inline static const EventManager::EventType OnDrag = EventManager::CreateEventType("OnDrag");   // DragArgs
    inline static const EventManager::EventType OnDragStart = EventManager::CreateEventType("OnDragStart"); // DragArgs
    // At the end of every press, also when nothing was dragged.
    inline static const EventManager::EventType OnDragEnd = EventManager::CreateEventType("OnDragEnd"); // DragArgs
    inline static const EventManager::EventType OnScroll = EventManager::CreateEventType("OnScroll");   // ScrollArgs
    // Again and again while the finger rests on the pressed component.
    inline static const EventManager::EventType OnHold = EventManager::CreateEventType("OnHold"); // EventArgs
    inline static const EventManager::EventType OnFocusChange =
        EventManager::CreateEventType("OnFocusChange"); // FocusChangedArgs
    inline static const EventManager::EventType OnScreenEdgeSwipe =
        EventManager::CreateEventType("OnScreenEdgeSwipe"); // ScreenEdgeSwipeArgs
};

// Goes on after the next click on the source.
Routine WaitForTap(Ref<Kavrin::Util::EventManagement::IEventDispatcher> source);
