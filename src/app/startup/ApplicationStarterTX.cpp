#include "app/startup/ApplicationStarterTX.h"

#include "analytics/attribution/AppsFlyerWrapper.h"
#include "analytics/batching/AnalyticsBatchingStrategyZU.h"
#include "analytics/batching/EventCountBatchingStrategy.h"
#include "analytics/batching/ScheduledBatchingStrategy.h"
#include "analytics/client/KavrinAnalytics.h"
#include "analytics/performance/PerformanceTracker.h"
#include "analytics/tracking/AnalyticsUtilTracker.h"
#include "analytics/tracking/TXAnalytics.h"
#include "app/login/LoginModelTX.h"
#include "engine/audio/SoundManager.h"
#include "engine/device/DeviceInfo.h"
#include "engine/device/GraphicsInfo.h"
#include "engine/notifications/DeepLinkManager.h"
#include "engine/notifications/NativeNotificationManager.h"
#include "engine/resources/NResources.h"
#include "events/tutorial/TutorialMatchModel.h"
#include "login/user/LastLogin.h"
#include "menu/scenes/SceneManagerTX.h"
#include "online/channel/SocketIOSession.h"
#include "platform/base/Guid.h"
#include "platform/device/Browser.h"
#include "platform/device/services/CrashReports.h"
#include "platform/math/Scalar.h"
#include "platform/scene/Time.h"
#include "settings/application/AppSettings.h"
#include "settings/application/LocationSettings.h"
#include "settings/application/VersionSettings.h"
#include "settings/deployment/Deployment.h"
#include "settings/fetch/DynamicSettingsManager.h"
#include "settings/localization/LanguageUtil.h"
#include "settings/localization/NLocalization.h"
#include "settings/modules/OptionalModulesSettings.h"
#include "settings/quality/QualityController.h"
#include "settings/social/CrossPromotionSettings.h"
#include "store/payments/GoogleAgent.h"
#include "store/promotion/CrossPromoPopup.h"
#include "ui/components/NComponent.h"
#include "ui/popups/AlertPopupUtil.h"
#include "ui/popups/SpinnerPopup.h"
#include "ui/render/atlas/UIAtlas.h"
#include "ui/render/images/UISprite.h"

using namespace Kavrin::Analytics;
using namespace Kavrin::Util::EngineLib;
using Kavrin::Torvane::SceneManagerTX;
using Kavrin::Util::Localization::LanguageUtil;

DESCRIBE(ApplicationStarterTX) {
    type.Base<BehaviourProxy>()
        FIELDS(ApplicationStarterTX, soundManagerTemplate, spinner);
}

// The window keeps the screen awake by itself.
void ApplicationStarterTX::HandleStart() {
    Time::SetScale(1);
    TXAnalytics::TrackingSessionId = NewGuid();
    TXAnalytics::StartAnalytics();
    InitializeAnalytics();
    PerformanceTracker::Initialize();
    TXAnalytics::ApplicationStarted();
    Kavrin::Util::EngineLib::DeviceInfo::Instance().FindDeviceIdAsync();
    InvokeAfterSeconds(0.1, Bind<&ApplicationStarterTX::StartSpinner>(this));
    InitializeCrashlytics();
    InitializeSoundManager();
    InitializeNotifications();
    InitializeGoogleAgent();
    InitializeAppsFlyer();
    InitializeLanguage();
    FetchDynamicSettings();
    SpinnerPopup::InitializeState();
}

// Once round in two seconds.
void ApplicationStarterTX::StartSpinner() {
    if (spinner)
        Loop01(Bind(this, [ball = spinner->GetComponent<NComponent>()](float value) { ball->RotateFromCenter(360 * (1 - value)); }),
               2);
}

void ApplicationStarterTX::InitializeAnalytics() {
    KavrinAnalytics& analytics = KavrinAnalytics::Instance();
    analytics.SetBatchingStrategy(MakePtr<AnalyticsBatchingStrategyZU>(std::vector<Ptr<BatchingStrategy>>{
        MakePtr<ScheduledBatchingStrategy>(5), MakePtr<EventCountBatchingStrategy>(20)}));
    if (const auto userId = LastLogin::UserId())
        analytics.SetUserId(*userId);
}

void ApplicationStarterTX::InitializeCrashlytics() {
    CrashReports& reports = CrashReports::Get();
    reports.SetKey("GPU", GraphicsInfo::Name());
    reports.SetKey("GPU Multithreading", "False");
    reports.SetKey("Graphics API", GraphicsInfo::ApiName);
}

void ApplicationStarterTX::InitializeSoundManager() {
    if (!Kavrin::Audio::SoundManager::SoundInitialized && soundManagerTemplate)
        Instantiate(*soundManagerTemplate);
}

void ApplicationStarterTX::InitializeNotifications() {
    DeepLinkManager::Initialize();
    NativeNotificationManager::Instance().RequestPermissionForSendingPushNotifications();
}

// The store's answers must find it.
void ApplicationStarterTX::InitializeGoogleAgent() {
    GoogleAgent::Initialize();
}

void ApplicationStarterTX::InitializeAppsFlyer() {
    const Deployment& deployment = Deployment::Get();
    AppsFlyerWrapper::Initialize(deployment.installAttributionKey, deployment.storePackageId,
                                 AppsFlyerWrapper::DefaultPurchaseEvent);
    if (const auto userId = LastLogin::UserId())
        AppsFlyerWrapper::setCustomerUserID(std::to_string(*userId));
}

// The login brings it, too, but what keeps the player from that is told before.
void ApplicationStarterTX::InitializeLanguage() {
    if (const int id = LanguageUtil::GetCachedLanguageId(); id >= 0)
        NLocalization::Instance().ChangeLanguage(LanguageUtil::GetLanguageInfoById(id));
}

void ApplicationStarterTX::FetchDynamicSettings() {
    const VersionSettings& oldVersions = VersionSettings::Instance();
    TXAnalytics::FetchingDynamicSettingsStarted();
    SocketIOSession::Instance().ConnectAhead();
    DynamicSettingsManager::Instance().FetchGeneralSettings(
        Bind([&oldVersions](bool success) { HandleDynamicSettings(oldVersions, success); }));
}

void ApplicationStarterTX::HandleDynamicSettings(const VersionSettings& oldVersions, bool success) {
    TXAnalytics::FetchingDynamicSettingsFinished();
    LoginModelTX::Instance().Initialize();
    if (!success)
        return Login();
    if (VersionSettings::Instance().Localization() > oldVersions.Localization())
        NLocalization::Instance().UpdateLocalizationsFromWeb(
            LanguageUtil::GetLanguageInfoById(LanguageUtil::GetCachedLanguageId()));
    CheckAppVersion();
    SetQualitySettings();
}

void ApplicationStarterTX::CheckAppVersion() {
    const VersionSettings& versions = VersionSettings::Instance();
    const bool forced = versions.ApplicationVersion() < versions.Minimal;
    if (!forced && versions.ApplicationVersion() >= versions.Latest)
        return Login();
    NLocalization::Instance().ChangeLanguage(LanguageUtil::GetLanguageInfoById(LanguageUtil::GetCachedLanguageId()));
    AnalyticsUtilTracker::LoginFlowVersionPopupShown();
    ShowVersionPopup(forced);
}

// Nobody gets past a forced one: it stays, and each confirmation opens the store again.
void ApplicationStarterTX::ShowVersionPopup(bool forced) {
    AlertPopupInfo info = forced ? AlertPopupInfo::OkPopup : AlertPopupInfo::YesNoPopup;
    info.Title = NLocalization::Get(forced ? "new_version_required_title" : "new_version_available_title");
    info.Message = NLocalization::Get(forced ? "new_version_required_update_description" : "new_version_available_description");
    info.ImageURL = "update";
    info.ImageAtlas = NResources::Load<UIAtlas>("Atlases/NewUIAtlas");
    info.CanBeClosed = !forced;
    AlertPopupUtil::Show(info, Bind([forced](PopupButtonType button) {
                             if (button == PopupButtonType::Confirm) {
                                 AnalyticsUtilTracker::LoginFlowVersionUpdate();
                                 OpenAddress(LocationSettings::Instance().UpdateAddress);
                             } else {
                                 AnalyticsUtilTracker::LoginFlowVersionSkip();
                             }
                             if (!forced)
                                 Login();
                         }));
}

void ApplicationStarterTX::Login() {
    LoginModelTX::Instance().Login(Bind<&ApplicationStarterTX::LoadSceneAfterLogin>());
}

void ApplicationStarterTX::LoadSceneAfterLogin(bool isMatchActive, bool isTutorialFinished) {
    const Ptr<CrossPromotion> promotion =
        CrossPromotionSettings::Instance().GetCrossPromotionForLocation(AppSettings::Instance().LocationCode());
    if (promotion && !promotion->IsSeen() && promotion->ShowOnLogin)
        CrossPromoPopup::Show(promotion);
    if (isMatchActive)
        SceneManagerTX::OpenBattleScene();
    else if (isTutorialFinished)
        SceneManagerTX::OpenMainScene();
    else
        StartTutorial();
}

void ApplicationStarterTX::StartTutorial() {
    TutorialMatchModel::Instance().PlayTutorial(Bind([] { SceneManagerTX::OpenBattleScene(); }));
}

void ApplicationStarterTX::SkipTutorials() {
    AlertPopupInfo info = AlertPopupInfo::YesNoPopup;
    info.Title = "DEBUG";
    info.Message = "Do you want to skip tutorial?";
    info.ConfirmButtonString = "YES";
    info.CancelButtonString = "NO";
    info.MessageAlignment = Pivot::TopLeft;
    AlertPopupUtil::Show(info, Bind([](PopupButtonType button) {
                             if (button == PopupButtonType::Cancel)
                                 return StartTutorial();
                             TutorialModel::Instance().MarkShotTutorialAsFinished();
                             TutorialModel::Instance().MarkMetaTutorialAsFinished();
                             SceneManagerTX::OpenMainScene();
                         }));
}

// Weak graphics chips draw fewer lines: a part of the screen's own, or each new login would take some more away.
void ApplicationStarterTX::SetQualitySettings() {
    const std::vector<std::string>& weakChips = OptionalModulesSettings::Instance().ListOfLowEndGPUs;
    const bool isWeak = std::any_of(weakChips.begin(), weakChips.end(), [](const std::string& chip) {
        return GraphicsInfo::Name().find(chip) != std::string::npos;
    });
    if (isWeak) {
        const int lines = RoundToInt(0.65f * float(QualityController::OriginalScreenHeight()));
        QualityController::SetMainMenuRenderSize(std::clamp(lines, 600, 1920));
    }
    QualityController::SetMainMenuTargetFps(60);
}
