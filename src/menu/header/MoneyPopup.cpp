#include "menu/header/MoneyPopup.h"

#include "engine/audio/AudioSystem.h"
#include "menu/header/MenuBackdrop.h"
#include "online/feedback/ButtonClick.h"

DESCRIBE(MoneyPopup) { type.Base<Popup>(); }

void MoneyPopup::OnPopupDepthsAssigned() {
    Popup::OnPopupDepthsAssigned();
    TakeBackdrop(MenuBackdrop::MoneyAbove(*this));
}

void MoneyPopup::OnClosePressed() {
    Popup::OnClosePressed();
    PlayButtonClick();
}

void MoneyPopup::AnimatePopupClosing(Action callback) {
    Kavrin::Audio::AudioSystem::PostEvent("UI_PROFILE_SCREEN_OUT");
    Popup::AnimatePopupClosing(std::move(callback));
}
