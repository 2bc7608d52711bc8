#include "login/profile/ChangeNamePopup.h"

#include "engine/audio/AudioSystem.h"
#include "login/user/UserModelTX.h"
#include "menu/header/MenuBackdrop.h"
#include "online/feedback/ButtonClick.h"
#include "ui/audio/AudioUtil.h"
#include "ui/components/GuiUtil.h"
#include "ui/controls/NTextField.h"
#include "ui/input/MouseEvents.h"
#include "ui/input/TextInputEvents.h"

DESCRIBE(ChangeNamePopup) {
    type.Base<Popup>()
        PRIVATE_FIELDS(ChangeNamePopup, nameTextField, confirmButton);
}

Ref<ChangeNamePopup> ChangeNamePopup::Show(const Ref<NComponent>& root, Action onClosed) {
    const auto popup = GuiUtil::InstantiatePopup<ChangeNamePopup>(
        "UITemplates/Torvane/Popups/ChangeNamePopup/ChangeNamePopup", MenuBackdrop::Blurred(root));
    popup->onCloseCallback = std::move(onClosed);
    popup->DisplayPopup();
    return popup;
}

// "Player 100001": the name that everybody begins with. Nobody wants to go on writing after it.
static bool IsGivenName(std::string_view name) {
    constexpr std::string_view Start = "Player ";
    return name.size() > Start.size() && name.starts_with(Start) &&
           name.find_first_not_of("0123456789", Start.size()) == std::string_view::npos;
}

void ChangeNamePopup::OnStart() {
    Popup::OnStart();
    if (const auto& me = UserModelTX::Instance().Me())
        nameTextField->SetText(me->userInfo.name);
    nameBefore = nameTextField->Text();
    if (IsGivenName(nameBefore)) {
        nameTextField->SetAddTextInKeyboardInput(false);
        SafeSubscribe(nameTextField, TextInputEvents::OnFocus, Bind<&ChangeNamePopup::OnFocus>(this));
    }
    SafeSubscribe(confirmButton, MouseEvents::OnClick, Bind<&ChangeNamePopup::OnConfirmClick>(this));
}

void ChangeNamePopup::OnFocus() {
    nameTextField->SetAddTextInKeyboardInput(true); // the next time the player goes on with what he wrote
    if (nameTextField->Text() == nameBefore)
        nameTextField->SetText("");
}

void ChangeNamePopup::OnConfirmClick() {
    const std::string& name = nameTextField->Text();
    UserModelTX::Instance().ChangeUsername(name.empty() ? nameBefore : name);
    Close(true);
    TellButtonClick("changeNamePopup", "confirm");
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
