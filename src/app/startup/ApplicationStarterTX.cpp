#include "app/startup/ApplicationStarterTX.h"

#include "analytics/batching/AnalyticsBatchingStrategyZU.h"
#include "analytics/batching/EventCountBatchingStrategy.h"
#include "analytics/batching/ScheduledBatchingStrategy.h"
#include "analytics/client/KavrinAnalytics.h"
#include "analytics/tracking/TXAnalytics.h"
#include "engine/preferences/Storage.h"
#include "platform/base/Guid.h"
#include "platform/base/Parse.h"
#include "settings/application/VersionSettings.h"
#include "settings/fetch/DynamicSettingsManager.h"
#include "settings/localization/LanguageUtil.h"
#include "settings/localization/NLocalization.h"

using namespace Kavrin::Analytics;
using Kavrin::Util::EngineLib::Storage;
using Kavrin::Util::Localization::LanguageUtil;

DESCRIBE(ApplicationStarterTX) {
    type.Base<BehaviourProxy>();
}

void ApplicationStarterTX::HandleStart() {
    TXAnalytics::TrackingSessionId = NewGuid();
    TXAnalytics::StartAnalytics();
    InitializeAnalytics();
    FetchDynamicSettings();
}

void ApplicationStarterTX::InitializeAnalytics() {
    KavrinAnalytics& analytics = KavrinAnalytics::Instance();
    analytics.SetBatchingStrategy(MakePtr<AnalyticsBatchingStrategyZU>(std::vector<Ptr<BatchingStrategy>>{
        MakePtr<ScheduledBatchingStrategy>(5), MakePtr<EventCountBatchingStrategy>(20)}));
    // Of the last login.
    if (const auto userId = TryParse<std::int64_t>(Storage::Instance().GetStringForKey("userId")))
        analytics.SetUserId(*userId);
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
