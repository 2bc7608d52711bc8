#include "login/profile/ChangeNamePopup.h"

#include "engine/audio/AudioSystem.h"
#include "home/header/Header.h"
#include "login/user/UserModelTX.h"
#include "online/feedback/ButtonClick.h"
#include "ui/audio/AudioUtil.h"
#include "ui/components/GuiUtil.h"
#include "ui/controls/NTextField.h"
#include "ui/input/MouseEvents.h"

DESCRIBE(ChangeNamePopup) {
    type.Base<Popup>()
        .PrivateField("nameTextField", &ChangeNamePopup::nameTextField)
        .PrivateField("confirmButton", &ChangeNamePopup::confirmButton);
}

Ref<ChangeNamePopup> ChangeNamePopup::Show(const Ref<NComponent>& root, Action onClosed) {
    PopupBackdrop::Push(root);
    const Ref<ChangeNamePopup> popup =
        GuiUtil::InstantiatePopup<ChangeNamePopup>("UITemplates/Torvane/Popups/ChangeNamePopup/ChangeNamePopup");
    popup->onCloseCallback = std::move(onClosed);
    popup->DisplayPopup();
    return popup;
}

void ChangeNamePopup::OnStart() {
    Popup::OnStart();
    if (const auto& me = UserModelTX::Instance().Me())
        nameTextField->SetText(me->userInfo.name);
    SafeSubscribe(Ref<IEventDispatcher>(confirmButton), MouseEvents::OnClick, Bind<&ChangeNamePopup::OnConfirmClick>(this));
}

void ChangeNamePopup::OnConfirmClick() {
    UserModelTX::Instance().ChangeUsername(nameTextField->Text());
    Close(true);
    TellButtonClick("changeNamePopup", "confirm");
}

void ChangeNamePopup::AnimatePopupClosing(Action callback) {
    PopupBackdrop::Pop();
    if (callback)
        callback();
}

void ChangeNamePopup::OnCloseClicked() {
    AudioUtil::PostBackButtonReleased();
    TellButtonClick("changeNamePopup", "close");
}

void ChangeNamePopup::OnClose() {
    Popup::OnClose();
    if (onCloseCallback)
        onCloseCallback();
    Kavrin::Audio::AudioSystem::PostEvent("UI_PROFILE_SCREEN_OUT");
}
