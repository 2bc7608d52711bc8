/*
 * Keeps at most one current keyboard and writes the frame's keys, typed text and compositions into
 * it. Opening switches the window's text input on, and End, the one way out, switches it off and
 * gives up the current pointer. The Take functions tell by their result whether a keyboard was
 * open.
 */
#include "platform/input/OnScreenKeyboard.h"

#include "platform/input/KeyCode.h"
#include "platform/input/WindowInput.h"

namespace {

Ptr<OnScreenKeyboard>& GetCurrent() {
    static auto& current = *new Ptr<OnScreenKeyboard>;
    return current;
}

bool isInputHidden = false;

// Removes a whole UTF-8 character: first the trailing bytes of the form 10xxxxxx, then the leading
// one. For C3 A9 the loop takes A9 and the last step C3.
void RemoveLastCharacter(std::string& text) {
    const auto isInside = [](char byte) { return (static_cast<unsigned char>(byte) & 0xC0) == 0x80; };
    while (!text.empty() && isInside(text.back()))
        text.pop_back();
    if (!text.empty())
        text.pop_back();
}

} // namespace

Ptr<OnScreenKeyboard> OnScreenKeyboard::Open(const std::string& text, KeyboardKind kind, bool hasAutocorrection) {
    // Must come before the new keyboard is set up, because closing switches text input off.
    if (const Ptr<OnScreenKeyboard> open = GetCurrent())
        open->Close();
    const auto keyboard = MakePtr<OnScreenKeyboard>();
    keyboard->text = text;
    keyboard->kind = kind;
    keyboard->hasAutocorrection = hasAutocorrection;
    GetCurrent() = keyboard;
    WindowInput::SetWritingText(true);
    return keyboard;
}

Ptr<OnScreenKeyboard> OnScreenKeyboard::Current() { return GetCurrent(); }
void OnScreenKeyboard::SetInputHidden(bool value) { isInputHidden = value; }
bool OnScreenKeyboard::IsInputHidden() { return isInputHidden; }
bool OnScreenKeyboard::IsActive() const { return GetCurrent().Get() == this; }
void OnScreenKeyboard::Close() { End(Status::Canceled); }

void OnScreenKeyboard::End(Status value) {
    // A second end changes nothing, so a keyboard that is done stays done when it is closed later.
    if (!IsActive())
        return;
    status = value;
    // Unfinished text is kept, even on cancel.
    text += std::exchange(composition, {});
    WindowInput::SetWritingText(false);
    GetCurrent() = nullptr; // may be the last to hold it
}

bool OnScreenKeyboard::TakeKey(int keyCode) {
    // This copy keeps the keyboard alive while End clears the current pointer.
    const Ptr<OnScreenKeyboard> open = GetCurrent();
    if (!open)
        return false;
    if (!open->composition.empty())
        return true; // the input method's
    switch (keyCode) {
    case KeyCode::Backspace: RemoveLastCharacter(open->text); break;
    case KeyCode::Return: open->End(Status::Done); break;
    case KeyCode::Escape: open->End(Status::Canceled); break;
    }
    return true;
}

bool OnScreenKeyboard::TakeText(const std::string& typed) {
    const Ptr<OnScreenKeyboard> open = GetCurrent();
    if (open) {
        // The finished text replaces the composition it came from.
        open->text += typed;
        open->composition.clear();
    }
    return bool(open);
}

bool OnScreenKeyboard::TakeComposition(const std::string& text) {
    const Ptr<OnScreenKeyboard> open = GetCurrent();
    if (open)
        open->composition = text;
    return bool(open);
}

void OnScreenKeyboard::SetPlaceOfText(const Rect& place) { WindowInput::SetPlaceOfText(place); }
