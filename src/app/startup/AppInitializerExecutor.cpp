#include "app/startup/AppInitializerExecutor.h"

#include "analytics/client/KavrinAnalytics.h"
#include "analytics/tracking/CommonEventParamsTX.h"
#include "analytics/transport/HttpAnalytics.h"
#include "analytics/transport/TcpAnalytics.h"
#include "app/startup/FatalErrorCrashReporter.h"
#include "app/startup/InterfaceHooks.h"
#include "content/resources/NResourcesImpl.h"
#include "core/injection/InjectionMapper.h"
#include "core/logger/NLog.h"
#include "core/text/StringExtensions.h"
#include "engine/audio/SoundManager.h"
#include "engine/device/DeviceInfo.h"
#include "engine/dns/DnsResolver.h"
#include "engine/frame/NEngineProxy.h"
#include "engine/notifications/NativeShare.h"
#include "engine/startup/NApplication.h"
#include "events/freekick/FreeKickMatchController.h"
#include "events/saga/SagaMatchController.h"
#include "events/tutorial/TutorialMatchController.h"
#include "login/networks/LocalGameServices.h"
#include "login/networks/SocialNetworkUser.h"
#include "match/solo/SinglePlayerMatchController.h"
#include "menu/scenes/SceneManagerTX.h"
#include "net/session/MessageCodeZU.h"
#include "net/session/SessionServerClock.h"
#include "net/settings/ServerCommunicationSettingsZU.h"
#include "online/models/SettingsModel.h"
#include "pvp/friends/AsyncChallengeMatchController.h"
#include "pvp/friends/LocalSocialNetwork.h"
#include "pvp/match/MultiplayerMatchController.h"
#include "settings/application/AppSettingsZU.h"
#include "settings/application/LocationSettingsZU.h"
#include "settings/application/StoreDataZU.h"
#include "settings/application/VersionSettingsZU.h"
#include "settings/fetch/DynamicSettingsManager.h"
#include "settings/fonts/AtlasSettings.h"
#include "settings/fonts/FontSettings.h"
#include "settings/gui/GuiAudioSettingsZU.h"
#include "settings/gui/GuiSettingsZU.h"
#include "settings/gui/PopupSettings.h"
#include "settings/gui/SkinSettings.h"
#include "settings/localization/LocalizationSettings.h"
#include "settings/localization/NLocalizationZU.h"
#include "settings/localization/RTL.h"
#include "settings/modules/OptionalModulesSettingsZU.h"
#include "settings/modules/RateThisAppSettings.h"
#include "settings/quality/QualityController.h"
#include "store/payments/PaidPremiumCurrencyModelTX.h"
#include "store/videos/LocalVideos.h"
#include "ui/navigation/BackButtonNavigationTX.h"
#include "ui/popups/AlertPopup.h"
#include "ui/popups/PopupAnimationStrategy.h"
#include "ui/screen/PanelDepths.h"
#include "ui/screen/TopLayersManager.h"

using namespace Kavrin::Util;
using Kavrin::Communication::SessionServerClock;
using EngineLib::NSceneManager;
using InjectionMapping::InjectionMapper;

DESCRIBE(AppInitializerExecutor) {
    type.Method<&AppInitializerExecutor::InitializeNonMainThreadStuff>("InitializeNonMainThreadStuff")
        .Method<&AppInitializerExecutor::InitializeMainThreadStuff>("InitializeMainThreadStuff");
}

template <class Framework, class Game>
static void Use() {
    InjectionMapper::RegisterInstantiator<Framework>([] { return MakePtr<Game>(); });
}

void AppInitializerExecutor::InitializeNonMainThreadStuff() {
    Use<Kavrin::Analytics::HttpAnalytics, Kavrin::Analytics::HttpAnalytics>();
    Use<Kavrin::Analytics::TcpAnalytics, Kavrin::Analytics::TcpAnalytics>();
    SessionServerClock::Inject();
    InjectionMapper::RegisterSubstitution<HandlerCode, HandlerCode>();
    EngineLib::DeviceInfo::Inject();
    Use<NSceneManager, Kavrin::Torvane::SceneManagerTX>();
    Use<EngineLib::NResources, NResourcesImpl>();
    Use<NLocalization, NLocalizationZU>();
    Use<StoreData, StoreDataZU>();
    Use<AppSettings, AppSettingsZU>();
    Use<DynamicSettingsManager, DynamicSettingsManagerZU>();
    Use<VersionSettings, VersionSettingsZU>();
    Use<LocationSettings, LocationSettingsZU>();
    Use<Kavrin::Analytics::CommonEventParams, CommonEventParamsTX>();
    Use<Localization::LocalizationSettings, Localization::LocalizationSettingsZU>();
    Use<ServerCommunicationSettings, ServerCommunicationSettingsZU>();
    Use<OptionalModulesSettings, OptionalModulesSettingsZU>();
    Use<RateThisAppSettings, RateThisAppSettingsZu>();
    Use<GuiSettings, GuiSettingsZU>();
    Use<GuiAudioSettings, GuiAudioSettingsZU>();
    Use<SkinSettings, SkinSettingsZU>();
    Use<PopupSettings, PopupSettingsZU>();
    Use<FontSettings, FontSettingsZU>();
    Use<AtlasSettings, AtlasSettingsTX>();
    Use<PanelDepths, PanelDepthsZu>();
    Use<TopLayersManager, TopLayersManagerZU>();
    Use<BackButtonNavigation, BackButtonNavigationTX>();
    InjectionMapper::RegisterInstantiator<PopupAnimationStrategy, Ref<NComponent>>(
        [](Ref<NComponent> popup) { return MakePtr<PopupAnimationStrategyZu>(std::move(popup)); });
    Use<Kavrin::Payments::PaidPremiumCurrencyModel, Kavrin::Torvane::Payments::PaidPremiumCurrencyModelTX>();
    InjectionMapper::RegisterInstantiator<UnavailableUser, std::string, int>(
        [](const std::string& id, int imageSize) { return MakePtr<UnavailableUser>(id, imageSize); });
    InjectionMapper::RegisterSubstitution<HandlerCode, MessageCodeZU>();

    InjectionMapper::MarkAsInitialized();
}

void AppInitializerExecutor::InitializeMainThreadStuff() {
    EngineLib::NApplication::Init();
    NLog::Initialize();
    FatalErrorCrashReporter::SubscribeOnFatalError();
    FatalErrorPopupOpener::SubscribeOnFatalErrorIfNeeded();
    Kavrin::Analytics::KavrinAnalytics::InitIfEnabled();
    EngineLib::NEngineProxy::Initialize();
    DnsResolver::SetTimeToLive([] { return OptionalModulesSettings::Instance().DnsCacheTimeToLiveSeconds; });
    Kavrin::Audio::SoundManager::SoundEnabled = [] { return SettingsModel::Instance().SoundEnabled(); };
    NativeShare::SetLocalization([](const std::string& key) { return NLocalization::Get(key); });
    BaseLib::StringExtensions::SetRightToLeftConverter([](std::string_view text, bool isLineLeftToRight) {
        return RTLService::RTL::Convert(text, RTLService::RTL::NumberFormat::Context, isLineLeftToRight);
    });
    ConnectInterface();
    LocalGameServices::Install();
    LocalSocialNetwork::Install();
    LocalVideos::Install();
    SinglePlayerMatchController::Register();
    FreeKickMatchController::Register();
    SagaMatchController::Register();
    TutorialMatchController::Register();
    PvPMatchController::Register();
    ChallengeMatchController::Register();
    AsyncChallengeMatchController::Register();
    QualityController::InitQuality();
}
