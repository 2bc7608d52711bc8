#pragma once

#include "platform/base/Ptr.h"
#include "platform/math/Rect.h"

#include <string>

enum class KeyboardKind {
    Default,
    ASCIICapable,
    NumbersAndPunctuation,
    URL,
    NumberPad,
    PhonePad,
    NamePhonePad,
    EmailAddress
};

// Stands in for the device's on-screen keyboard: while one is open, the keys write into its text. Return ends it as
// done, Escape as canceled. One at a time: opening another one closes the first.
class OnScreenKeyboard {
public:
    enum class Status { Visible, Done, Canceled };

    static Ptr<OnScreenKeyboard> Open(const std::string& text, KeyboardKind kind = KeyboardKind::Default,
                                      bool hasAutocorrection = true);
    static Ptr<OnScreenKeyboard> Current(); // none when none is open

    // Whether the device shows no line of its own for the text. For all keyboards opened from then on.
    static void SetInputHidden(bool value);
    static bool IsInputHidden();

    const std::string& Text() const { return text; }
    void SetText(std::string value) { text = std::move(value); }
    // What an input method hasn't finished yet: it comes after the text, and becomes part of it when the keyboard closes.
    const std::string& Composition() const { return composition; }
    KeyboardKind Kind() const { return kind; }
    bool HasAutocorrection() const { return hasAutocorrection; }

    Status GetStatus() const { return status; }
    bool IsDone() const { return status == Status::Done; }
    bool IsActive() const;
    void Close();
    // Where the text is written, in pixels of the screen from its lower left corner: input methods put their lists beside it.
    static void SetPlaceOfText(const Rect& place);

    // For the input of the frame. False when no keyboard is open.
    static bool TakeKey(int keyCode);
    static bool TakeText(const std::string& typed);
    static bool TakeComposition(const std::string& text);

private:
    void End(Status value);

    std::string text;
    std::string composition;
    KeyboardKind kind = KeyboardKind::Default;
    bool hasAutocorrection = true;
    Status status = Status::Visible;
};
