#include "login/recovery/RecoverAccountPopup.h"

#include "engine/audio/AudioSystem.h"
#include "login/networks/SocialNetworkModelTX.h"
#include "login/recovery/RecoverAccountModel.h"
#include "menu/header/MenuBackdrop.h"
#include "online/feedback/ButtonClick.h"
#include "settings/localization/NLocalization.h"
#include "ui/components/GuiUtil.h"
#include "ui/controls/NLabel.h"
#include "ui/controls/NTextField.h"
#include "ui/input/MouseEvents.h"
#include "ui/input/TextInputEvents.h"
#include "ui/popups/AlertPopupUtil.h"
#include "ui/popups/SpinnerPopup.h"
#include "ui/render/images/UISprite.h"
#include "ui/render/text/UILabel.h"

using Kavrin::Torvane::SocialNetworkModelTX;

DESCRIBE(RecoverAccountPopup) {
    using Self = RecoverAccountPopup;
    type.Base<Popup>()
        PRIVATE_FIELDS(Self, btnFB, btnNative, btnGetCode, btnSetCode, txtEnterCode, lblCode, nativeIcon);
}

Ref<RecoverAccountPopup> RecoverAccountPopup::Show() {
    const auto popup = GuiUtil::InstantiatePopup<RecoverAccountPopup>(
        "UITemplates/Torvane/Popups/RecoverAccountPopup/RecoverAccountPopup", MenuBackdrop::Blurred());
    popup->Initialize();
    popup->DisplayPopup();
    return popup;
}

void RecoverAccountPopup::Initialize() {
    const auto listen = [this](const Ref<NComponent>& button, Callback<void()> handler) {
        SafeSubscribe(button, MouseEvents::OnClick, std::move(handler));
    };
    listen(btnFB, Bind<&RecoverAccountPopup::OnBtnFbClick>(this));
    listen(btnNative, Bind<&RecoverAccountPopup::OnBtnNativeClick>(this));
    listen(btnGetCode, Bind<&RecoverAccountPopup::OnBtnGetCodeClick>(this));
    listen(btnSetCode, Bind<&RecoverAccountPopup::OnBtnSetCodeClick>(this));
    nativeIcon->SetSpriteName(
        SocialNetworkModelTX::NativeSocialNetworkType() == SocialNetworkType::GAME_CENTER ? "game_centar" : "google_play");

    placeholder = NLocalization::Get("restore_account_placeholder_text");
    ShowPlaceholder(true);
    SafeSubscribe(txtEnterCode, TextInputEvents::OnFocus, Bind<&RecoverAccountPopup::OnCodeFocus>(this));
    SafeSubscribe(txtEnterCode, TextInputEvents::OnTextSubmitted,
                  Bind<&RecoverAccountPopup::OnCodeSubmitted>(this));
    lblCode->SetText(NLocalization::Get("restore_account_info_label_for_code"));
}

void RecoverAccountPopup::ShowPlaceholder(bool isShown) {
    txtEnterCode->SetText(isShown ? placeholder : "");
    txtEnterCode->SetAddTextInKeyboardInput(!isShown);
    txtEnterCode->MainLabel()->SetAlpha(isShown ? 0.5f : 1);
}

void RecoverAccountPopup::OnCodeFocus() {
    if (txtEnterCode->Text() == placeholder)
        ShowPlaceholder(false);
}

void RecoverAccountPopup::OnCodeSubmitted() {
    if (txtEnterCode->Text().empty())
        ShowPlaceholder(true);
}

void RecoverAccountPopup::Begin(const Ref<NComponent>& button, const char* name) {
    TellButtonClick("recovery_account", name);
    SpinnerPopup::Show();
    button->SetEnabled(false);
}

// A player who has just become another one has left the popup behind.
void RecoverAccountPopup::End(const Ref<NComponent>& button) {
    SpinnerPopup::Hide();
    if (button)
        button->SetEnabled(true);
}

void RecoverAccountPopup::OnBtnGetCodeClick() {
    Begin(btnGetCode, "btnGetCode");
    RecoverAccountModel::Instance().GetCode(Bind(this, [this](const std::optional<std::string>& code) {
        if (code)
            lblCode->SetText(*code);
        End(btnGetCode);
        if (!code)
            HandleRecoveryResponse({.status = RecoverAccountStatus::Error});
    }));
}

void RecoverAccountPopup::OnBtnSetCodeClick() {
    Begin(btnSetCode, "btnWithCode");
    RecoverAccountModel::RecoverAccountFromServer({.type = SocialNetworkType::RECOVER_ACCOUNT, .id = txtEnterCode->Text()},
                                                  Bind(this, [this](const RecoverAccountResponse& response) {
                                                      End(btnSetCode);
                                                      HandleRecoveryResponse(response);
                                                  }));
}

void RecoverAccountPopup::OnBtnNativeClick() { Recover(btnNative, "btnNative", SocialNetworkModelTX::NativeSocialNetworkType()); }
void RecoverAccountPopup::OnBtnFbClick() { Recover(btnFB, "btnFB", SocialNetworkType::FACEBOOK); }

void RecoverAccountPopup::Recover(const Ref<NComponent>& button, const char* name, SocialNetworkType type) {
    Begin(button, name);
    RecoverAccountModel::Instance().RecoverAccount(type, Bind(this, [this, button](const RecoverAccountResponse& response) {
                                                       End(button);
                                                       HandleRecoveryResponse(response);
                                                   }));
}

void RecoverAccountPopup::HandleRecoveryResponse(const RecoverAccountResponse& response) {
    const bool isError = response.status == RecoverAccountStatus::Error;
    if (!isError && response.status != RecoverAccountStatus::NoAccount)
        return; // the game starts anew
    AlertPopupInfo info = AlertPopupInfo::OkPopup;
    info.Title = NLocalization::Get(isError ? "recover_account_error_title" : "recover_account_not_found_title");
    info.Message = NLocalization::Get(isError ? "recover_account_error_message" : "recover_account_not_found_message");
    AlertPopupUtil::Show(info);
}

void RecoverAccountPopup::OnClosePressed() { TellButtonClick("restore_account", "close"); }

void RecoverAccountPopup::OnClose() {
    Popup::OnClose();
    Kavrin::Audio::AudioSystem::PostEvent("UI_PROFILE_SCREEN_OUT");
}
