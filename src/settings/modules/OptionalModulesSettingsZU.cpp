/*
 * Describes the game's own settings on top of those in OptionalModulesSettings, pairing names with
 * members: web addresses, switches and a level limit.
 */
#include "settings/modules/OptionalModulesSettingsZU.h"

DESCRIBE(OptionalModulesSettingsZU) {
    // Names the base class, whose fields have a description of their own and so aren't repeated
    // here. Each string below matches its member letter for letter, even in LogoutForceToRooot.
    // Nothing checks that at build time, so whoever renames a member has to look at the string as
    // well.
    type.Base<OptionalModulesSettings>()
        .Field("FaqURL", &OptionalModulesSettingsZU::FaqURL)
        .Field("AfterBattleSurveyURL", &OptionalModulesSettingsZU::AfterBattleSurveyURL)
        .Field("AfterTutorialBattlesFinishedURL", &OptionalModulesSettingsZU::AfterTutorialBattlesFinishedURL)
        .Field("ParentsGuideURL", &OptionalModulesSettingsZU::ParentsGuideURL)
        .Field("PrivacyURL", &OptionalModulesSettingsZU::PrivacyURL)
        .Field("TermsOfServiceURL", &OptionalModulesSettingsZU::TermsOfServiceURL)
        .Field("CreditsURL", &OptionalModulesSettingsZU::CreditsURL)
        .Field("EnableDebugMenu", &OptionalModulesSettingsZU::EnableDebugMenu)
        .Field("DisableLocalNotification", &OptionalModulesSettingsZU::DisableLocalNotification)
        .Field("CommunityTutorialLevelCutoff", &OptionalModulesSettingsZU::CommunityTutorialLevelCutoff)
        .Field("LogoutForceToRooot", &OptionalModulesSettingsZU::LogoutForceToRooot)
        .Field("EnabledUnloadingOfAssetBundles", &OptionalModulesSettingsZU::EnabledUnloadingOfAssetBundles)
        .Field("EnableAlwaysLoadedAudio", &OptionalModulesSettingsZU::EnableAlwaysLoadedAudio)
        .Field("DoNotLoadAudio", &OptionalModulesSettingsZU::DoNotLoadAudio)
        .Field("EnableAssetBundleCRCCheck", &OptionalModulesSettingsZU::EnableAssetBundleCRCCheck)
        .Field("MeasureInternetSpeed", &OptionalModulesSettingsZU::MeasureInternetSpeed)
        .Field("ShouldGoToBackgroundOnClose", &OptionalModulesSettingsZU::ShouldGoToBackgroundOnClose);
}
