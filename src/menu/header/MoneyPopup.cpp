#include "menu/header/MoneyPopup.h"

#include "engine/audio/AudioSystem.h"
#include "menu/header/Header.h"
#include "online/feedback/ButtonClick.h"
#include "ui/popups/Screenshot.h"

DESCRIBE(MoneyPopup) { type.Base<Popup>(); }

Ref<Screenshot> MoneyPopup::TakePicture() { return Screenshot::Push(); }

void MoneyPopup::ShowMoney() {
    if (!Header::Instance())
        return;
    showsMoney = true;
    Header::Instance()->SetState(false, true, true, false, GuiUtil::FindMaxPanelDepth(*MyComponent()) + 1, false);
}

void MoneyPopup::GiveBack() {
    if (!std::exchange(isOnStage, false))
        return;
    if (backdrop)
        Screenshot::Remove(backdrop);
    if (std::exchange(showsMoney, false) && Header::Instance())
        Header::Instance()->RestoreState();
}

void MoneyPopup::OnClosePressed() {
    Popup::OnClosePressed();
    PlayButtonClick();
}

void MoneyPopup::AnimatePopupClosing(Action callback) {
    GiveBack();
    Kavrin::Audio::AudioSystem::PostEvent("UI_PROFILE_SCREEN_OUT");
    if (callback)
        callback();
}

void MoneyPopup::HandleDestroy() {
    GiveBack();
    Popup::HandleDestroy();
}
