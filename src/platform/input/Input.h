#pragma once

#include "platform/base/CallbackList.h"
#include "platform/math/Vector2.h"

#include <vector>

enum class TouchPhase { Began, Moved, Stationary, Ended, Canceled };

struct Touch {
    int fingerId = 0;
    TouchPhase phase = TouchPhase::Began;
    Vector2 position; // in pixels from the lower left corner
};

enum class GuiEventType {
    MouseDown = 0,
    MouseUp = 1,
    MouseMove = 2,
    MouseDrag = 3,
    KeyDown = 4,
    KeyUp = 5,
    ScrollWheel = 6
};

struct GuiEvent {
    GuiEventType type = GuiEventType::MouseMove;
    int button = 0;        // left 0, right 1, middle 2
    int keyCode = 0;       // see KeyCode.h; 0 when no key is meant
    Vector2 mousePosition; // in pixels from the upper left corner
    Vector2 delta;         // the way since the last event; 3 for a notch of the wheel, downwards positive
};

// What the player's fingers, mouse and keys do. It changes once per frame, before the updates, and then stays the same
// until the next one. The left mouse button is a finger, and the first finger is the left mouse button.
namespace Input {

// In the order in which they went down. One that was lifted is still there for a frame.
const std::vector<Touch>& Touches();

// In pixels from the lower left corner.
Vector2 MousePosition();
bool IsMouseButtonHeld(int button);
bool WentMouseButtonDown(int button); // in this frame
bool WentMouseButtonUp(int button);

// Told one after the other when everything above has its values for the frame.
CallbackList<const GuiEvent&>& GuiEvents();

// Joins the frame and listens to the window. For the host.
void Start();

} // namespace Input
