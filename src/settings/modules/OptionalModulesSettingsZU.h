#pragma once

#include "settings/modules/OptionalModulesSettings.h"

class OptionalModulesSettingsZU final : public OptionalModulesSettings {
public:
    // Nullptr when others are live.
    static OptionalModulesSettingsZU* Instance() {
        return dynamic_cast<OptionalModulesSettingsZU*>(&OptionalModulesSettings::Instance());
    }

    std::string FaqURL;
    std::string AfterBattleSurveyURL;
    std::string AfterTutorialBattlesFinishedURL;
    std::string ParentsGuideURL;
    std::string PrivacyURL;
    std::string TermsOfServiceURL;
    std::string CreditsURL;
    bool EnableDebugMenu = false;
    bool DisableLocalNotification = false;
    int CommunityTutorialLevelCutoff = 0;
    bool LogoutForceToRooot = true;
    bool EnabledUnloadingOfAssetBundles = true;
    bool EnableAlwaysLoadedAudio = true;
    bool DoNotLoadAudio = false;
    bool EnableAssetBundleCRCCheck = false;
    bool MeasureInternetSpeed = true;
    // Otherwise the back button ends the game.
    bool ShouldGoToBackgroundOnClose = false;

    REFLECT_DERIVED(OptionalModulesSettingsZU, OptionalModulesSettings, FaqURL, AfterBattleSurveyURL,
                    AfterTutorialBattlesFinishedURL, ParentsGuideURL, PrivacyURL, TermsOfServiceURL, CreditsURL,
                    EnableDebugMenu, DisableLocalNotification, CommunityTutorialLevelCutoff, LogoutForceToRooot,
                    EnabledUnloadingOfAssetBundles, EnableAlwaysLoadedAudio, DoNotLoadAudio, EnableAssetBundleCRCCheck,
                    MeasureInternetSpeed, ShouldGoToBackgroundOnClose);
};
