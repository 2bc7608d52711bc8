#include "gameworld/login/LoginManager.h"

#include "analytics/attribution/AppsFlyerWrapper.h"
#include "analytics/client/KavrinAnalytics.h"
#include "analytics/tracking/AnalyticsUtilTracker.h"
#include "engine/device/DeviceInfo.h"
#include "engine/device/StoreData.h"
#include "engine/preferences/Storage.h"
#include "gameworld/accounts/CredentialStore.h"
#include "gameworld/accounts/MagicSocialNetworkManager.h"
#include "gameworld/login/FirstNodes.h"
#include "gameworld/login/GWLoginNode.h"
#include "gameworld/login/InterruptHandlingNode.h"
#include "gameworld/login/OSLoginNode.h"
#include "gameworld/login/SocialNetworkNode.h"
#include "login/networks/AccountManager.h"
#include "net/session/SessionServerClock.h"
#include "net/settings/ServerType.h"
#include "settings/fetch/DynamicSettingsManager.h"
#include "settings/localization/LanguageUtil.h"
#include "settings/modules/OptionalModulesSettings.h"
#include "store/payments/PaidPremiumCurrencyModelTX.h"
#include "ui/popups/AlertPopup.h"

using namespace Kavrin::Communication;
using Kavrin::Payments::PaidPremiumCurrencyModel;
using Kavrin::Util::Localization::LanguageInfo;
using Kavrin::Util::Localization::LanguageUtil;

LoginManager::LoginManager(ILoginController& controller, bool waitForTimeSync, Ptr<GWCustomBusinessLogic> customGWLogic)
    : loginController(controller), waitForTimeSync(waitForTimeSync) {
    DynamicSettingsManager::Instance().Clear();
    lastIdNode = std::make_unique<CheckForLastIdNode>(*this);
    osLoginNode = std::make_unique<OSLoginNode>(*this, *lastIdNode, controller.GetSerializationStrategy());
    utmNode = std::make_unique<UtmParamsNode>(*this);
    gwLoginNode = std::make_unique<GWLoginNode>(*this, *osLoginNode, *utmNode, std::move(customGWLogic),
                                                controller.GetSerializationStrategy());
    dynamicSettingsNode = std::make_unique<DynamicSettingsNode>(*this);
    localizationNode = std::make_unique<::LocalizationNode>(*this);
    socialNetworkNode = std::make_unique<SocialNetworkNode>(*this);
    interruptHandlingNode = std::make_unique<InterruptHandlingNode>(*this, *gwLoginNode, *lastIdNode);
    subscriber.SafeSubscribe(dynamicSettingsNode.get(), LoginEvents::DynamicSettingsFetched,
                             Bind<&LoginManager::OnDynamicSettingsFetched>(this));
}

LoginManager::~LoginManager() = default;

Ptr<ISocialNetworkUser> LoginManager::LoggedInUser() const {
    const auto manager = AccountManager::Instance().GetSocialNetworkManager(int(ExplicitLoginType));
    return manager ? manager->LoggedInUser() : nullptr;
}

bool LoginManager::IsDeveloperLogin() const {
    if (ExplicitLoginType != SocialNetworkType::USER_PASS)
        return false;
    const auto manager =
        AccountManager::Instance().GetSocialNetworkManager(int(ExplicitLoginType)).As<MagicSocialNetworkManager>();
    return manager && manager->IsMagicLogin();
}

void LoginManager::BeginLogin() {
    UnsubscribeFromSessions();
    Session& dereroza = *Session::Instance()[ServerType::Dereroza];
    dereroza.SubscribeForSessionEvents(Bind<&LoginManager::SessionEventHandlerDereroza>(this));
    disconnectingOS = true;
    dereroza.Disconnect();
    Session& gameworld = *Session::Instance()[ServerType::Gameworld];
    gameworld.SubscribeForSessionEvents(Bind<&LoginManager::SessionEventHandlerGameworld>(this));
    disconnectingGW = true;
    gameworld.Disconnect();

    DynamicSettingsManager::Instance().Clear();
    HandlingInterruptInProgress = false;
    OSLoginInProgress = false;
    GWLoginInProgress = false;
    waitingForLocalization = std::nullopt;
    ExplicitLoginType = SocialNetworkType::UNDEFINED_SN_TYPE;
    osLoginNode->Clear();
    gwLoginNode->Clear();
    lastIdNode->Clear();

    ChooseLanguage();
    utmNode->PrepareUtmParams();
    Kavrin::Util::EngineLib::DeviceInfo::Instance().FindDeviceIdAsync();
    if (DefaultPopup)
        DefaultPopup->Dispose(true);
    DefaultPopup = nullptr;
    DispatchProgress(LoginProgress::LoadDynamicSettings);
    dynamicSettingsNode->LoadDynamicSettings();
}

void LoginManager::ChooseLanguage() {
    const int cachedId = LanguageUtil::GetCachedLanguageId();
    usedLanguage = &(cachedId == -1 ? LanguageUtil::FindBestLanguageBasedOnSystemLanguage()
                                    : LanguageUtil::GetLanguageInfoById(cachedId));
    if (cachedId == -1)
        LanguageUtil::SetCachedLanguageId(usedLanguage->Id);
}

void LoginManager::OnDynamicSettingsFetched() {
    DispatchProgress(LoginProgress::LoginToSocialNetwork);
    loginController.InitializeOptionalModules();
    CreateLoginFlowGraph();
}

// Also after a restart: a handler that is there already isn't added again.
void LoginManager::CreateLoginFlowGraph() {
    subscriber.SafeSubscribe(interruptHandlingNode.get(), LoginEvents::UpdateAppSkipped,
                             Bind<&LoginManager::InitializeNetworks>(this));
    subscriber.SafeSubscribe(dynamicSettingsNode.get(), LoginEvents::UpdateAppSkipped,
                             Bind<&LoginManager::InitializeNetworks>(this));
    dynamicSettingsNode->ShowVersionPopup();
    subscriber.SafeSubscribe(localizationNode.get(), LoginEvents::LocalizationLoadingFinished,
                             Bind<&LoginManager::OnLocalizationLoaded>(this));
    localizationNode->LoadNewestLocalization();
    subscriber.SafeSubscribe(lastIdNode.get(), LoginEvents::LastIdExist, Bind<&LoginManager::LoginWithLastId>(this));
    subscriber.SafeSubscribe(socialNetworkNode.get(), LoginEvents::LoggedInToSocialNetworkAndLoadedUserData,
                             Bind<&LoginManager::LoginToOS>(this));
    subscriber.SafeSubscribe(lastIdNode.get(), LoginEvents::LastIdDontExist,
                             Bind<&LoginManager::LoginToSocialNetwork>(this));
    subscriber.SafeSubscribe(socialNetworkNode.get(), LoginEvents::SnManagersInitialized,
                             Bind<&CheckForLastIdNode::FindLastId>(lastIdNode.get()));
    subscriber.SafeSubscribe(osLoginNode.get(), LoginEvents::OSLogin, Bind<&LoginManager::LoginToGameworld>(this));
    subscriber.SafeSubscribe(gwLoginNode.get(), LoginEvents::GWLoginDone, Bind<&LoginManager::OnGWLoginDone>(this));
}

void LoginManager::InitializeNetworks() {
    socialNetworkNode->InitAllSNManagers();
}

void LoginManager::LoginWithLastId() {
    ExplicitLoginType = SocialNetworkType::KAVRIN_LOGIN_ID;
    LoginToOS();
}

void LoginManager::LoginToOS() {
    DispatchProgress(LoginProgress::LoginToOveerseer);
    osLoginNode->LoginToOS();
}

void LoginManager::LoginToSocialNetwork() {
    ExplicitLoginType = OptionalModulesSettings::Instance().SeamlessLoginEnabled && !SeamlessFailed
                            ? socialNetworkNode->NativeSocialNetworkType
                            : SocialNetworkType::USER_PASS;
    AnalyticsUtilTracker::LoginFlowLoggingToSocialNetwork(int(ExplicitLoginType));
    socialNetworkNode->LoginToSocialNetwork(ExplicitLoginType);
}

void LoginManager::LoginToGameworld() {
    DispatchProgress(LoginProgress::LoginToGameworld);
    gwLoginNode->LoginToGameworld();
}

void LoginManager::OnGWLoginDone() {
    if (!gwLoginNode->GWLoginModel)
        return; // it has begun anew since
    Session::Instance()[ServerType::Gameworld]->SetPostponeBroadcasts(false);
    utmNode->ClearUtmInfo();
    const GWLoginModel model = *gwLoginNode->GWLoginModel;
    StartFetchingPaymentSettings(model);
    Kavrin::Analytics::KavrinAnalytics::Instance().SetUserId(model.LoginId);
    AnalyticsUtilTracker::LoginFlowGWDone();
    const bool languageChanges = TakeServerLanguage(model.LanguageCode);
    AppsFlyerWrapper::setCustomerUserID(model.TrackingId);
    AppsFlyerWrapper::trackEvent("login");

    if (languageChanges)
        localizationNode->LoadNewestLocalization();
    else if (firstLocalizationLoadingFinished)
        return DoCustomServerRequests(model);
    waitingForLocalization = model;
}

void LoginManager::StartFetchingPaymentSettings(const GWLoginModel& model) {
    const DynamicSettingsManager::PromotionRule rule{.Id = 7, .TestGroup = 0};
    PaidPremiumCurrencyModel::Instance().SignalFetchingStarted();
    DynamicSettingsManager::Instance().FetchPaymentSettings(
        model.LoginId, model.RegistrationTime, {&rule, 1}, Bind(this, [paymentId = model.PaymentId] {
            PaidPremiumCurrencyModel::Instance().PopulateModel(PaymentsSettings::Instance(), paymentId);
        }));
}

bool LoginManager::TakeServerLanguage(const std::string& code) {
    const LanguageInfo& language = LanguageUtil::FindLanguageBasedOnLocale(code);
    if (language.Code != code || language.Code == usedLanguage->Code)
        return false;
    usedLanguage = &language;
    LanguageUtil::SetCachedLanguageId(language.Id);
    return true;
}

void LoginManager::OnLocalizationLoaded() {
    firstLocalizationLoadingFinished = true;
    if (const auto model = std::exchange(waitingForLocalization, std::nullopt))
        DoCustomServerRequests(*model);
}

void LoginManager::DoCustomServerRequests(const GWLoginModel& model) {
    DispatchProgress(LoginProgress::DoCustomServerRequest);
    loginController.DoCustomServerRequests(model);
}

void LoginManager::FinishLogin() {
    DispatchProgress(LoginProgress::FinishLogin);
    AnalyticsUtilTracker::LoginDone(StoreData::Instance().PlatformId);
    const Ptr<SessionServerClock> clock = Session::Instance()[ServerType::Gameworld]->ServerClock();
    if (waitForTimeSync && clock && !clock->RequiredAccuracyAchieved())
        subscriber.SafeSubscribe(clock.Get(), ServerClockEvents::Updated, Bind<&LoginManager::OnTimeSyncUpdated>(this));
    else
        EndLogin();
}

void LoginManager::OnTimeSyncUpdated() {
    const Ptr<SessionServerClock> clock = Session::Instance()[ServerType::Gameworld]->ServerClock();
    if (!clock || !clock->RequiredAccuracyAchieved())
        return;
    clock->Unsubscribe(ServerClockEvents::Updated, Bind<&LoginManager::OnTimeSyncUpdated>(this));
    EndLogin();
}

void LoginManager::EndLogin() {
    loginController.OnLoginDone();
    LoginDone = true;
}

void LoginManager::HandleInterrupt(LoginInterruptCode code) {
    DispatchProgress(LoginProgress::ProgressStopped);
    if (!LoginDone)
        interruptHandlingNode->HandleInterrupt(code);
}

void LoginManager::SessionEventHandlerDereroza(Session::SessionEventCode code, const std::optional<HostInfo>&) {
    if (code == Session::SessionEventCode::Disconnected && std::exchange(disconnectingOS, false))
        return;
    const LoginInterruptCode error = interruptHandlingNode->CheckSessionError(code, true);
    if (error != LoginInterruptCode::None)
        HandleInterrupt(error);
}

void LoginManager::SessionEventHandlerGameworld(Session::SessionEventCode code, const std::optional<HostInfo>&) {
    if (code != Session::SessionEventCode::Disconnected || std::exchange(disconnectingGW, false))
        return;
    if (!GWLoginInProgress && !gwLoginNode->GWLoginModel)
        return; // a connection of the login before
    if (GWLoginInProgress && !HandlingInterruptInProgress && osLoginNode->IsRegistration &&
        osLoginNode->HasMoreAvailableGameworlds())
        return gwLoginNode->LoginToGameworld();
    const LoginInterruptCode error = interruptHandlingNode->CheckSessionError(code, false);
    if (error != LoginInterruptCode::None)
        HandleInterrupt(error);
}

void LoginManager::UnsubscribeFromSessions() {
    Session::Instance()[ServerType::Dereroza]->UnubscribeFromSessionEvents(
        Bind<&LoginManager::SessionEventHandlerDereroza>(this));
    Session::Instance()[ServerType::Gameworld]->UnubscribeFromSessionEvents(
        Bind<&LoginManager::SessionEventHandlerGameworld>(this));
}

void LoginManager::Destroy() {
    subscriber.UnsubscribeAll();
    for (LoginFlowNode* const node : std::initializer_list<LoginFlowNode*>{
             socialNetworkNode.get(), localizationNode.get(), osLoginNode.get(), gwLoginNode.get()})
        node->Release();
    UnsubscribeFromSessions();
    disconnectingOS = false;
    disconnectingGW = false;
}

void LoginManager::ClearLastLoginIdAndValidation() {
    Kavrin::Util::EngineLib::Storage::Instance().ClearKey(LoginConstants::LastIdKey);
    CredentialStore::ClearKey(LoginConstants::LastValidationDataKey);
}

void LoginManager::DispatchProgress(LoginProgress progress) {
    auto& dispatcher = loginController.ProgressDispatcher();
    LoginProgressChangedArgs args(&dispatcher, progress);
    dispatcher.Dispatch(LoginEvents::LoginProgressChanged, args);
}
