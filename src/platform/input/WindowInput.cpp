/*
 * Translates SDL's window events into calls of the input feed, and passes the on-screen keyboard's
 * wishes about text input back to SDL. Start hooks Take into the window's events; from then on
 * each event is turned into screen places and the game's own button and key numbers, and only
 * queued, so the game sees it when the next frames take it in. An open keyboard changes how
 * pasting and repeated keys are treated.
 */
#include "platform/input/WindowInput.h"

#include "platform/app/WindowEvents.h"
#include "platform/input/Clipboard.h"
#include "platform/input/InputFeed.h"
#include "platform/input/KeyCode.h"
#include "platform/input/OnScreenKeyboard.h"
#include "platform/render/Screen.h"

#include <SDL2/SDL.h>

namespace {

Vector2 Place(int x, int y) {
    // The same 1 is taken off y for fingers below, so mouse and touch agree on a pixel.
    return Screen::FromWindow(float(x), float(y)) - Vector2{0, 1};
}

Vector2 Place(const SDL_TouchFingerEvent& finger) {
    int width = 1;
    int height = 1;
    SDL_GetWindowSize(Screen::Window(), &width, &height);
    // SDL gives a finger's place as shares from 0 to 1 of the window. In a window 800 wide, 1
    // becomes column 799, the last one.
    return Screen::FromWindow(finger.x * float(width - 1), finger.y * float(height - 1)) - Vector2{0, 1};
}

int ButtonNumber(int button) {
    // Other buttons become 3, which the feed ignores.
    return button == SDL_BUTTON_LEFT ? 0 : button == SDL_BUTTON_RIGHT ? 1 : button == SDL_BUTTON_MIDDLE ? 2 : 3;
}

bool IsPaste(const SDL_Keysym& key) {
    return key.sym == SDLK_v && key.mod & (KMOD_CTRL | KMOD_GUI);
}

int KeyNumber(SDL_Keycode key) {
    // The remaining numbers can pass unchanged, since SDL's codes for letters, digits and the keys
    // in KeyCode are the same.
    return key == SDLK_AC_BACK ? KeyCode::Escape : key == SDLK_KP_ENTER ? KeyCode::Return : key;
}

// The window system also makes a mouse of each touch, and the other way round; the game does that itself.
void Take(const SDL_Event& event) {
    switch (event.type) {
    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP: {
        const SDL_TouchFingerEvent& finger = event.tfinger;
        if (finger.touchId == SDL_MOUSE_TOUCHID)
            break;
        (event.type == SDL_FINGERDOWN ? InputFeed::PressFinger : InputFeed::MoveFinger)(finger.fingerId, Place(finger));
        // The lift has a place of its own, which the move above has already fed, because lifting
        // in the feed carries none.
        if (event.type == SDL_FINGERUP)
            InputFeed::LiftFinger(finger.fingerId);
        break;
    }
    case SDL_MOUSEMOTION:
        if (event.motion.which != SDL_TOUCH_MOUSEID)
            InputFeed::MoveMouse(Place(event.motion.x, event.motion.y));
        break;
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP: {
        if (event.button.which == SDL_TOUCH_MOUSEID)
            break;
        const auto feed =
            event.type == SDL_MOUSEBUTTONDOWN ? &InputFeed::PressMouseButton : &InputFeed::ReleaseMouseButton;
        feed(ButtonNumber(event.button.button), Place(event.button.x, event.button.y));
        break;
    }
    case SDL_MOUSEWHEEL: InputFeed::TurnWheel({event.wheel.preciseX, event.wheel.preciseY}); break;
    case SDL_KEYDOWN:
        // Without an open keyboard the same keys reach the game as an ordinary press.
        if (OnScreenKeyboard::Current() && IsPaste(event.key.keysym))
            InputFeed::TypeText(Clipboard::Text());
        else if (!event.key.repeat || OnScreenKeyboard::Current())
            InputFeed::PressKey(KeyNumber(event.key.keysym.sym));
        break;
    case SDL_KEYUP: InputFeed::ReleaseKey(KeyNumber(event.key.keysym.sym)); break;
    case SDL_TEXTINPUT: InputFeed::TypeText(event.text.text); break;
    case SDL_TEXTEDITING: InputFeed::ComposeText(event.edit.text); break;
    case SDL_TEXTEDITING_EXT: // a long one
        InputFeed::ComposeText(event.editExt.text ? event.editExt.text : "");
        // SDL leaves this buffer to the receiver. It is freed after ComposeText has made its own
        // string of it.
        SDL_free(event.editExt.text);
        break;
    case SDL_WINDOWEVENT:
        if (event.window.event == SDL_WINDOWEVENT_MINIMIZED)
            InputFeed::CancelFingers();
        break;
    }
}

} // namespace

void WindowInput::Start() {
    // Lets a long composition arrive whole, as the extended event, instead of in pieces.
    SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");
    SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");
    WindowEvents().Add(Bind<&Take>());
    // SDL may begin with text input switched on; it should run only while a keyboard is open.
    SetWritingText(false);
}

void WindowInput::SetWritingText(bool value) {
    if (Screen::IsOpen())
        value ? SDL_StartTextInput() : SDL_StopTextInput();
}

void WindowInput::SetPlaceOfText(const Rect& place) {
    if (!Screen::IsOpen())
        return;
    // Two mapped points give the origin and scale of the mapping, which is then turned round to
    // get from screen to window. With the corner at {0, 600} and a unit of {1, -1}, a place at y
    // 100 with height 20 starts at window row 480 and is 20 high. Its upper edge is used because
    // SDL's rectangles start at the top.
    const Vector2 corner = Screen::FromWindow(0, 0);
    const Vector2 unit = Screen::FromWindow(1, 1) - corner; // its y is below zero
    const SDL_Rect rect{int((place.x - corner.x) / unit.x), int((place.y + place.height - corner.y) / unit.y),
                        int(place.width / unit.x), int(-place.height / unit.y)};
    SDL_SetTextInputRect(&rect);
}
