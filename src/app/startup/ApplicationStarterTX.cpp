#include "app/startup/ApplicationStarterTX.h"

#include "settings/application/VersionSettings.h"
#include "settings/fetch/DynamicSettingsManager.h"
#include "settings/localization/LanguageUtil.h"
#include "settings/localization/NLocalization.h"

using Kavrin::Util::Localization::LanguageUtil;

DESCRIBE(ApplicationStarterTX) {
    type.Base<BehaviourProxy>();
}

void ApplicationStarterTX::HandleStart() {
    FetchDynamicSettings();
}

void ApplicationStarterTX::FetchDynamicSettings() {
    const VersionSettings& oldVersions = VersionSettings::Instance();
    DynamicSettingsManager::Instance().FetchGeneralSettings(
        Bind([&oldVersions](bool success) { HandleDynamicSettings(oldVersions, success); }));
}

void ApplicationStarterTX::HandleDynamicSettings(const VersionSettings& oldVersions, bool success) {
    if (!success)
        return;
    if (VersionSettings::Instance().Localization() > oldVersions.Localization())
        NLocalization::Instance().UpdateLocalizationsFromWeb(
            LanguageUtil::GetLanguageInfoById(LanguageUtil::GetCachedLanguageId()));
}
