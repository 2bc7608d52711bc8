#pragma once

#include "platform/base/Ref.h"
#include "ui/render/core/Pivot.h"

#include <functional>
#include <string>

class UIAtlas;

enum class PopupButtonType { Close = 0, Confirm = 1, Cancel = 2 };

// A button's words: fixed, or looked up whenever they are shown, so that they follow the language.
class AlertButtonText {
public:
    AlertButtonText() = default; // none, and no button
    AlertButtonText(std::string text) : text(std::move(text)) {}
    AlertButtonText(const char* text) : text(text) {}
    AlertButtonText(std::string (*lookUp)()) : lookUp(lookUp) {}

    operator std::string() const { return lookUp ? lookUp() : text; }

private:
    std::string text;
    std::string (*lookUp)() = nullptr;
};

// What an alert shows, and with which buttons.
struct AlertPopupInfo {
    enum class ButtonAlignment { Center = 0, Left = 1, Right = 2 };

    std::string Message;
    std::string Title;
    std::string ImageURL; // with an atlas the name of a sprite, else an address; empty for none
    Ref<UIAtlas> ImageAtlas;
    bool CloseVisible = false;
    bool ConfirmButtonVisible = true;
    bool CancelButtonVisible = true;
    AlertButtonText CancelButtonString;
    AlertButtonText ConfirmButtonString;
    Pivot MessageAlignment = Pivot::Center;
    Pivot ImageAlignment = Pivot::Center;
    ButtonAlignment ButtonGroupAlignment = ButtonAlignment::Center;
    bool CanBeClosed = true; // by an answer

    static const AlertPopupInfo CancelConfirmPopup;
    static const AlertPopupInfo YesNoPopup;
    static const AlertPopupInfo OkPopup;
    static const AlertPopupInfo SavePopup;
};
