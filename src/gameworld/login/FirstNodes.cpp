#include "gameworld/login/FirstNodes.h"

#include "analytics/tracking/AnalyticsUtilTracker.h"
#include "engine/device/PlatformInfo.h"
#include "engine/preferences/Storage.h"
#include "gameworld/accounts/CredentialStore.h"
#include "gameworld/login/LoginManager.h"
#include "platform/base/Parse.h"
#include "settings/application/AppSettings.h"
#include "settings/application/VersionSettings.h"
#include "settings/fetch/DynamicSettingsManager.h"
#include "settings/localization/LanguageUtil.h"
#include "settings/localization/NLocalization.h"

using Kavrin::Util::EngineLib::Storage;
using Kavrin::Util::Localization::LanguageUtil;

void CheckForLastIdNode::FindLastId() {
    Storage::StorageApi& storage = Storage::Instance();
    if (Kavrin::Util::EngineLib::PlatformInfo::IsWebGL || !storage.HasKey(LoginConstants::LastIdKey))
        return Dispatch(LoginEvents::LastIdDontExist);
    const auto lastId = TryParse<std::int64_t>(storage.GetStringForKey(LoginConstants::LastIdKey));
    LastId = lastId.value_or(0);
    if (!lastId)
        storage.ClearKey(LoginConstants::LastIdKey);
    Dispatch(lastId ? LoginEvents::LastIdExist : LoginEvents::LastIdDontExist);
}

void DynamicSettingsNode::LoadDynamicSettings() {
    if (!AppSettings::Instance().LoadDynamicSettings)
        return Dispatch(LoginEvents::DynamicSettingsFetched);
    DynamicSettingsManager::Instance().FetchGeneralSettings(
        Bind(this, [this](bool) { Dispatch(LoginEvents::DynamicSettingsFetched); }));
}

void DynamicSettingsNode::ShowVersionPopup() {
    const VersionSettings& versions = VersionSettings::Instance();
    if (versions.ApplicationVersion() >= versions.Minimal && versions.ApplicationVersion() >= versions.Latest)
        return Dispatch(LoginEvents::UpdateAppSkipped);
    AnalyticsUtilTracker::LoginFlowVersionPopupShown();
    loginManager.HandleInterrupt(versions.ApplicationVersion() < versions.Minimal
                                     ? LoginInterruptCode::AppUpdateForce
                                     : LoginInterruptCode::AppUpdateAvailable);
}

void LocalizationNode::LoadNewestLocalization() {
    NLocalization& localization = NLocalization::Instance();
    localization.Subscribe(NLocalization::LanguageChanged, Bind<&LocalizationNode::OnLanguageChanged>(this));
    localization.Subscribe(NLocalization::LanguageChangeFailed, Bind<&LocalizationNode::OnLanguageChangeFailed>(this));
    localization.ChangeLanguage(LanguageUtil::GetLanguageInfoById(LanguageUtil::GetCachedLanguageId()));
}

void LocalizationNode::OnLanguageChanged() {
    AnalyticsUtilTracker::LoginFlowLocalizationLoaded();
    Finish();
}

void LocalizationNode::OnLanguageChangeFailed() {
    AnalyticsUtilTracker::LoginFlowLocalizationLoadingError();
    Finish();
}

void LocalizationNode::Finish() {
    Dispatch(LoginEvents::LocalizationLoadingFinished);
    Unsubscribe();
}

void LocalizationNode::Unsubscribe() {
    NLocalization& localization = NLocalization::Instance();
    localization.Unsubscribe(NLocalization::LanguageChanged, Bind<&LocalizationNode::OnLanguageChanged>(this));
    localization.Unsubscribe(NLocalization::LanguageChangeFailed,
                             Bind<&LocalizationNode::OnLanguageChangeFailed>(this));
}
