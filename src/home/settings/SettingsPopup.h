#pragma once

#include "records/login/UserRecords.h"
#include "ui/popups/Popup.h"

class NLabel;
class NScrollableList;
class UISprite;

// Sound, vibration, the language, accounts of social networks, and help.
class SettingsPopup final : public Popup {
public:
    static void Show();
    static void TestEmail(const std::string& url);

protected:
    void OnClosePressed() override;
    void OnCloseClicked() override {}
    void OnClose() override;

private:
    void Initialize();
    void Listen(const Ref<NComponent>& button, void (SettingsPopup::*handler)());
    void SetSwitch(const Ref<NGroup>& background, const Ref<NComponent>& circle, bool isOn);
    void SetSwitches();

    void OnSoundClicked();
    void OnVibrationClicked();
    void OnLanguageClicked();
    void OnLanguageChosen(EventManager::EventArgs& args);
    void OnLanguageChanged(EventManager::EventArgs& args);
    void OnPrivacyPolicyClicked();
    void OnTermsOfServiceClicked();
    void OnSupportClicked();
    void EmailUs();
    void OnRestoreAccountClicked();
    void OnFbConnectClicked();
    void OnConnectClicked();
    void OnRilkaITestingClicked();

    void OpenLanguages();
    void CloseLanguages();

    void LinkButtonClicked(SocialNetworkType type);
    void OnLinkingDone(EventManager::EventArgs& args);
    void OnUnlinkingDone(EventManager::EventArgs& args);
    void LinkingEnded();
    void UpdateConnectButtonsEnabled();
    void SetConnectButtons();

    Ref<NGroup> btnSupport;
    Ref<NGroup> soundAndVibrationGroup;
    Ref<NGroup> btnSoundSwitchBg;
    Ref<NComponent> btnSoundSwitchCircle;
    Ref<NGroup> btnConnect;
    Ref<NLabel> lblConnect;
    Ref<UISprite> btnConnectIcon;
    Ref<NGroup> btnLanguage;
    Ref<NLabel> btnLanguageLabel;
    Ref<UISprite> btnLanguageArrow;
    Ref<NGroup> btnVibrationSwitchBg;
    Ref<NComponent> btnVibrationSwitchCircle;
    Ref<NGroup> btnFbConnect;
    Ref<NLabel> lblFbConnect;
    Ref<NGroup> btnRestoreAccount;
    Ref<NGroup> btnPrivacyPolicy;
    Ref<NGroup> btnTermsOfService;
    Ref<NScrollableList> languagesList; // in a container of its own
    Ref<NGroup> btnRilkaITesting; // shown where the game is tried out
    std::vector<Ref<NComponent>> othersThanLanguages; // make room for the list

    REFLECTED(SettingsPopup);
};
