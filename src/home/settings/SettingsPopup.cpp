#include "home/settings/SettingsPopup.h"

#include "core/logger/NLog.h"
#include "engine/audio/AudioSystem.h"
#include "engine/debug/Commands.h"
#include "home/settings/LanguageModel.h"
#include "home/settings/RilkaITestingPopup.h"
#include "home/support/HelpshiftPopup.h"
#include "login/networks/SocialNetworkModelTX.h"
#include "login/recovery/RecoverAccountPopup.h"
#include "login/user/UserModelTX.h"
#include "menu/header/MenuBackdrop.h"
#include "online/feedback/ButtonClick.h"
#include "online/models/SettingsModel.h"
#include "platform/base/Culture.h"
#include "platform/device/Browser.h"
#include "settings/application/LocationSettings.h"
#include "settings/deployment/Deployment.h"
#include "settings/game/VisualSettings.h"
#include "settings/localization/LanguageUtil.h"
#include "settings/localization/NLocalization.h"
#include "ui/components/GuiUtil.h"
#include "ui/controls/NLabel.h"
#include "ui/input/MouseEvents.h"
#include "ui/layout/NLayoutSettings.h"
#include "ui/lists/NScrollableList.h"
#include "ui/popups/AlertPopupUtil.h"
#include "ui/popups/SpinnerPopup.h"
#include "ui/popups/Toaster.h"
#include "ui/render/images/UISprite.h"

using Kavrin::Torvane::SocialNetworkModelTX;
using Kavrin::Util::Localization::LanguageInfo;
using Kavrin::Util::Localization::LanguageUtil;

static const LanguageInfo& LanguageInUse() {
    const LanguageInfo* const inUse = NLocalization::Instance().CurrentLanguage().GetLanguageInfo();
    return LanguageUtil::GetLanguageInfoById(inUse ? inUse->Id : LanguageUtil::GetCachedLanguageId());
}

DESCRIBE(SettingsPopup) {
    using Self = SettingsPopup;
    type.Base<Popup>()
        PRIVATE_FIELDS(Self, btnSupport, soundAndVibrationGroup, btnSoundSwitchBg, btnSoundSwitchCircle, btnConnect,
                       lblConnect, btnConnectIcon, btnLanguage, btnLanguageLabel, btnLanguageArrow,
                       btnVibrationSwitchBg, btnVibrationSwitchCircle, btnFbConnect, lblFbConnect, btnRestoreAccount,
                       btnPrivacyPolicy, btnTermsOfService, languagesList, btnRilkaITesting, othersThanLanguages);
    type COMMANDS(SettingsPopup, TestEmail);
}

void SettingsPopup::Show() {
    const auto popup = GuiUtil::InstantiatePopup<SettingsPopup>(
        "UITemplates/Torvane/Popups/SettingsPopup/SettingsPopup", MenuBackdrop::Blurred());
    popup->Initialize();
    popup->DisplayPopup();
}

void SettingsPopup::Listen(const Ref<NComponent>& button, void (SettingsPopup::*handler)()) {
    SafeSubscribe(button, MouseEvents::OnClick, Bind(this, [this, handler] { (this->*handler)(); }));
}

void SettingsPopup::Initialize() {
    btnLanguageLabel->SetLocalizationMethod([] { return Culture::Invariant().ToUpper(LanguageInUse().Name); });
    SetConnectButtons();
    SetSwitches();
    Listen(btnSoundSwitchBg, &SettingsPopup::OnSoundClicked);
    Listen(btnVibrationSwitchBg, &SettingsPopup::OnVibrationClicked);
    Listen(btnLanguage, &SettingsPopup::OnLanguageClicked);
    Listen(btnPrivacyPolicy, &SettingsPopup::OnPrivacyPolicyClicked);
    Listen(btnTermsOfService, &SettingsPopup::OnTermsOfServiceClicked);
    Listen(btnSupport, &SettingsPopup::OnSupportClicked);
    Listen(btnRestoreAccount, &SettingsPopup::OnRestoreAccountClicked);
    Listen(btnFbConnect, &SettingsPopup::OnFbConnectClicked);
    Listen(btnConnect, &SettingsPopup::OnConnectClicked);
    Listen(btnRilkaITesting, &SettingsPopup::OnRilkaITestingClicked);

    std::vector<int> languages;
    for (const LanguageInfo* const language : LanguageUtil::GetSupportedLanguagesSortedById())
        languages.push_back(language->Id);
    languagesList->SetDataProvider(languages);
    SafeSubscribe(languagesList, NBaseList::ItemRendererClicked, Bind<&SettingsPopup::OnLanguageChosen>(this));
    SafeSubscribe(&LanguageModel::Instance(), LanguageModel::LanguageChangingFinished,
                  Bind<&SettingsPopup::OnLanguageChanged>(this));
}

void SettingsPopup::OnClosePressed() { TellButtonClick("settings", "close"); }

void SettingsPopup::OnClose() {
    Popup::OnClose();
    Kavrin::Audio::AudioSystem::PostEvent("UI_PROFILE_SCREEN_OUT");
}

// --- Switches ---

void SettingsPopup::SetSwitch(const Ref<NGroup>& background, const Ref<NComponent>& circle, bool isOn) {
    const VisualSettings& colors = *VisualSettings::I();
    background->Background()->Sprite()->SetColor(isOn ? colors.SwitchBgOn : colors.SwitchBgOff);
    const Ref<NLayoutSettings> place = circle->LayoutSettings();
    (isOn ? place->LeftOffset : place->RightOffset).SetInactive();
    (isOn ? place->RightOffset : place->LeftOffset) = place->TopOffset;
    const Ref<NGroup> room = circle->Parent();
    room->GetTransform().Find("On")->GetComponent<NComponent>()->SetVisible(isOn);
    room->GetTransform().Find("Off")->GetComponent<NComponent>()->SetVisible(!isOn);
    room->ForceResize();
}

void SettingsPopup::SetSwitches() {
    SetSwitch(btnSoundSwitchBg, btnSoundSwitchCircle, SettingsModel::Instance().SoundEnabled());
    SetSwitch(btnVibrationSwitchBg, btnVibrationSwitchCircle, SettingsModel::Instance().VibrationEnabled());
}

void SettingsPopup::OnSoundClicked() {
    SettingsModel::Instance().ChangeSoundEnable();
    SetSwitches();
    TellButtonClick("settings", SettingsModel::Instance().SoundEnabled() ? "soundOn" : "soundOff");
}

void SettingsPopup::OnVibrationClicked() {
    SettingsModel::Instance().ChangeVibrationEnable();
    SetSwitches();
    TellButtonClick("settings", SettingsModel::Instance().VibrationEnabled() ? "vibrationOn" : "vibrationOff");
}

// --- The language ---

void SettingsPopup::OnLanguageClicked() {
    if (languagesList->Parent()->VisibleAndEnabled())
        CloseLanguages();
    else
        OpenLanguages();
    TellButtonClick("settings", "language");
}

void SettingsPopup::OpenLanguages() {
    for (const Ref<NComponent>& other : othersThanLanguages)
        other->SetVisibleEnabledAndIncludeInLayout(false);
    const Ref<NGroup> container = languagesList->Parent();
    container->SetVisibleEnabledAndIncludeInLayout(true);
    container->Parent()->ForceResize();
    const std::vector<LanguageInfo*> languages = LanguageUtil::GetSupportedLanguagesSortedById();
    const auto inUse = std::find(languages.begin(), languages.end(), &LanguageInUse());
    const int index = inUse == languages.end() ? 0 : int(inUse - languages.begin());
    languagesList->SetSelectedIndex(index);
    languagesList->UpdateList();
    languagesList->FocusOnIndex(index, NScrollableList::FocusPosition::Center, true, true, 0.1f);
    btnLanguageArrow->SetFlipVertical(false);
}

void SettingsPopup::CloseLanguages() {
    const Ref<NGroup> container = languagesList->Parent();
    container->SetVisibleEnabledAndIncludeInLayout(false);
    for (const Ref<NComponent>& other : othersThanLanguages)
        other->SetVisibleEnabledAndIncludeInLayout(true);
    container->Parent()->ForceResize();
    btnLanguageArrow->SetFlipVertical(true);
}

void SettingsPopup::OnLanguageChosen(EventManager::EventArgs& args) {
    const int index = dynamic_cast<const NBaseList::ItemRendererClickedEventArgs&>(args).Index;
    const LanguageInfo& language = *LanguageUtil::GetSupportedLanguagesSortedById().at(std::size_t(index));
    if (language != LanguageInUse())
        LanguageModel::Instance().ChangeLanguage(language);
    CloseLanguages();
    PlayButtonClick();
}

// The list is closed long since, and the words are still the old ones.
void SettingsPopup::OnLanguageChanged(EventManager::EventArgs& args) {
    if (!dynamic_cast<const NLocalization::LanguageChangedEventArgs&>(args).Success)
        Toaster::ToastLocalized("downloadAssetsScene_FailToDownloadPopup_Title");
}

// --- Pages and mails ---

void SettingsPopup::OnPrivacyPolicyClicked() {
    OpenAddress(LocationSettings::Instance().PrivacyPolicyUrl);
    TellButtonClick("settings", "privacyPolicy");
}

void SettingsPopup::OnTermsOfServiceClicked() {
    OpenAddress(LocationSettings::Instance().TermsOfServiceUrl);
    TellButtonClick("settings", "termsOfService");
}

void SettingsPopup::TestEmail(const std::string& url) {
    OpenAddress(url);
}

void SettingsPopup::OnSupportClicked() {
    if (Deployment::Get().supportDeskUrl.empty())
        EmailUs();
    else
        HelpshiftPopup::Show(std::to_string(UserModelTX::Instance().UserId()));
    TellButtonClick("settings", "support");
}

void SettingsPopup::OnRestoreAccountClicked() {
    RecoverAccountPopup::Show();
    TellButtonClick("settings", "btn_restore_account");
}

void SettingsPopup::OnRilkaITestingClicked() { RilkaITestingPopup::Show(); }

void SettingsPopup::EmailUs() {
    NLog::Logger().Info("Support button clicked, opening mail...");
    OpenAddress("mailto:" + Deployment::Get().supportMail + "?subject=Help%20ID%3A%20" +
                std::to_string(UserModelTX::Instance().UserId()) + "&body=");
}

// --- Accounts of social networks ---

void SettingsPopup::OnConnectClicked() {
    LinkButtonClicked(SocialNetworkModelTX::NativeSocialNetworkType());
    TellButtonClick("settings", "btn_native_network_connect");
}

void SettingsPopup::OnFbConnectClicked() {
    LinkButtonClicked(SocialNetworkType::FACEBOOK);
    TellButtonClick("settings", "btn_facebook");
}

void SettingsPopup::LinkButtonClicked(SocialNetworkType type) {
    SocialNetworkModelTX& networks = SocialNetworkModelTX::Instance();
    SpinnerPopup::Show();
    if (networks.IsUserLinkedWithSocialNetwork(type)) {
        networks.Subscribe(SocialNetworkModelTX::OnUnlinkingDone, Bind<&SettingsPopup::OnUnlinkingDone>(this));
        networks.UnlinkWithSocialNetwork(type);
    } else {
        networks.Subscribe(SocialNetworkModelTX::OnLinkingDone, Bind<&SettingsPopup::OnLinkingDone>(this));
        networks.LinkAndFetchFriendsFromSocialNetwork(type);
    }
    UpdateConnectButtonsEnabled();
}

void SettingsPopup::UpdateConnectButtonsEnabled() {
    const SocialNetworkModelTX& networks = SocialNetworkModelTX::Instance();
    const bool isFree = !networks.IsLinkingInProgress() && !networks.IsUnlinkingInProgress();
    btnFbConnect->SetEnabled(isFree);
    btnConnect->SetEnabled(isFree);
}

void SettingsPopup::LinkingEnded() {
    SocialNetworkModelTX& networks = SocialNetworkModelTX::Instance();
    networks.Unsubscribe(SocialNetworkModelTX::OnUnlinkingDone, Bind<&SettingsPopup::OnUnlinkingDone>(this));
    networks.Unsubscribe(SocialNetworkModelTX::OnLinkingDone, Bind<&SettingsPopup::OnLinkingDone>(this));
    UpdateConnectButtonsEnabled();
    SpinnerPopup::Hide();
    SetConnectButtons();
}

void SettingsPopup::OnUnlinkingDone(EventManager::EventArgs&) { LinkingEnded(); }

void SettingsPopup::OnLinkingDone(EventManager::EventArgs& args) {
    LinkingEnded();
    const auto& link = dynamic_cast<const SocialNetworkModelTX::LinkSocialNetworkEventArgs&>(args);
    if (link.Success)
        return;
    using ErrorType = SocialNetworkModelTX::ErrorType;
    const bool isInUse = link.ErrorType == ErrorType::ErrorAccountInUse;
    AlertPopupInfo info = isInUse ? AlertPopupInfo::YesNoPopup : AlertPopupInfo::OkPopup;
    info.Title = NLocalization::Get(isInUse ? "linking_error_account_in_use_title_1" : "linking_error_title");
    const char* message = "linking_error_server_error";
    if (isInUse)
        message = "linking_error_account_in_use_1";
    else if (link.ErrorType == ErrorType::ErrorDuringLoginToSN)
        message = link.SNType == SocialNetworkType::GAME_CENTER   ? "game_center_login_error"
                  : link.SNType == SocialNetworkType::GOOGLE_PLUS ? "google_login_error"
                                                                  : "facebook_login_error";
    info.Message = NLocalization::Get(message);
    AlertPopupUtil::Show(info, Bind(this, [this, isInUse, type = link.SNType](PopupButtonType button) {
                             if (isInUse && button == PopupButtonType::Confirm)
                                 LinkButtonClicked(type);
                         }));
}

void SettingsPopup::SetConnectButtons() {
    const SocialNetworkModelTX& networks = SocialNetworkModelTX::Instance();
    const auto key = [&networks](SocialNetworkType type) {
        return networks.IsUserLinkedWithSocialNetwork(type) ? "settings_tab_connected" : "settings_tab_connect";
    };
    const SocialNetworkType native = SocialNetworkModelTX::NativeSocialNetworkType();
    lblConnect->SetKeyTemplate(key(native));
    btnConnectIcon->SetSpriteName(native == SocialNetworkType::GAME_CENTER ? "game_centar" : "google_play");
    lblFbConnect->SetKeyTemplate(key(SocialNetworkType::FACEBOOK));
}
