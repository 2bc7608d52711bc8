#pragma once

#include "ui/popups/PopupBackdrop.h"

class Popup;

// What gives way to popups of the menu, by what is left of the header.
namespace MenuBackdrop {

// Nothing: all of it is blurred with what lies below.
PopupBackdrop Blurred(const Ref<NComponent>& target = nullptr);
PopupBackdrop WithoutHeader();
// The player's money, above an open popup; with it the popup takes a PopupBackdrop::Blurred.
PopupBackdrop MoneyAbove(const Popup& popup);

} // namespace MenuBackdrop
