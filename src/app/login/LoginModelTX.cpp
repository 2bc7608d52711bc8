#include "app/login/LoginModelTX.h"

#include "analytics/attribution/AppsFlyerWrapper.h"
#include "analytics/client/KavrinAnalytics.h"
#include "analytics/device/DeviceInfoUtil.h"
#include "analytics/tracking/AnalyticsZuTracker.h"
#include "analytics/tracking/TXAnalytics.h"
#include "app/login/GameModels.h"
#include "engine/device/StoreData.h"
#include "events/EventsModel.h"
#include "events/freekick/FreeKickEventModel.h"
#include "events/freekick/FreeKickMatchModel.h"
#include "home/settings/LanguageModel.h"
#include "login/campaign/UtmParams.h"
#include "login/networks/SocialNetworkModelTX.h"
#include "login/user/LastLogin.h"
#include "menu/scenes/SceneManagerTX.h"
#include "online/channel/SocketIOSession.h"
#include "online/models/TutorialModel.h"
#include "online/models/UserStateModel.h"
#include "platform/base/Exception.h"
#include "platform/base/Parse.h"
#include "platform/base/TimeZone.h"
#include "platform/device/Preferences.h"
#include "pvp/match/PvPMatchModel.h"
#include "settings/application/AppSettings.h"
#include "settings/application/VersionSettings.h"
#include "settings/fetch/DynamicSettingsManager.h"
#include "settings/localization/LanguageUtil.h"
#include "store/payments/PaidPremiumCurrencyModelTX.h"

using Kavrin::Payments::PaidPremiumCurrencyModel;
using Kavrin::Torvane::SnIdentity;
using Kavrin::Torvane::SocialNetworkModelTX;
using Kavrin::Util::Localization::LanguageUtil;

LoginModelTX::LoginModelTX() {
    UserStateModel::Instance().SetModels(AllGameModels());
    SocketIOSession::Instance().OnGivenUp += Bind<&LoginModelTX::StartOver>(this);
}
LoginModelTX::~LoginModelTX() = default;

void LoginModelTX::Initialize() {
    SocialNetworkModelTX::Instance().Initialize();
    SocketIOSession::Instance().Connect();
}

bool LoginModelTX::IsLoggedIn() const { return UserStateModel::Instance().IsLoggedIn(); }

void LoginModelTX::Login(Completion completion) {
    onLoginDone = std::move(completion);
    SocketIOSession& session = SocketIOSession::Instance();
    if (session.IsConnected())
        ProceedWithLogin();
    else
        session.Subscribe(MessageEvents::Connect, Bind<&LoginModelTX::LoginWhenConnected>(this));
}

void LoginModelTX::LoginWhenConnected(const std::string&) {
    SocketIOSession::Instance().Unsubscribe(MessageEvents::Connect, Bind<&LoginModelTX::LoginWhenConnected>(this));
    ProceedWithLogin();
}

void LoginModelTX::ProceedWithLogin() {
    if (const auto userId = LastLogin::UserId())
        return SendLoginRequest(*userId, std::nullopt);
    TXAnalytics::LoginToSocialNetworkStarted();
    SocialNetworkModelTX& networks = SocialNetworkModelTX::Instance();
    networks.Subscribe(SocialNetworkModelTX::OnLoginDone, Bind<&LoginModelTX::OnLoginToSocialNetworkDone>(this));
    networks.LoginToSocialNetworkAndFetchFriends(SocialNetworkModelTX::NativeSocialNetworkType());
}

void LoginModelTX::OnLoginToSocialNetworkDone(EventArgs& args) {
    TXAnalytics::LoginToSocialNetworkFinished();
    SocialNetworkModelTX::Instance().Unsubscribe(SocialNetworkModelTX::OnLoginDone,
                                                 Bind<&LoginModelTX::OnLoginToSocialNetworkDone>(this));
    const auto& login = static_cast<const SocialNetworkModelTX::LoginToSocialNetworkArgs&>(args);
    std::optional<SnIdentity> identity;
    if (login.Success)
        if (const auto manager = AccountManager::Instance().GetSocialNetworkManager(int(login.SNType)))
            if (const Ptr<ISocialNetworkUser> user = manager->LoggedInUser())
                identity = SnIdentity{login.SNType, user->Id};
    SendLoginRequest(std::nullopt, identity);
}

void LoginModelTX::SendLoginRequest(std::optional<std::int64_t> userId, std::optional<SnIdentity> identity) {
    TXAnalytics::ClientLoginStarted();
    utmParams = std::make_unique<UtmParams>();
    utmParams->PrepareUtmParams();
    const UtmParams::TrackingInfo campaign = utmParams->SourceInfo().value_or(UtmParams::TrackingInfo());
    const StoreData& store = StoreData::Instance();
    const LoginRequest request{
        .snIdentity = std::move(identity),
        .userId = userId,
        .platform = std::to_string(store.PlatformId),
        .appVersion = VersionSettings::Instance().ApplicationVersion(),
        .timeZone = GetTimeZone(),
        .deviceInfo = DeviceInfoUtil::GetDeviceInfo(true),
        .trackingInfo = {.source = campaign.utm_source,
                         .campaign = campaign.utm_campaign,
                         .medium = campaign.utm_medium,
                         .store = store.Name,
                         .viralLoginId = TryParse<std::int64_t>(campaign.viral_id.value_or("")).value_or(0)},
        .trackingSessionId = TXAnalytics::TrackingSessionId,
        .countryCode = AppSettings::Instance().LocationCode(),
    };
    SocketIOSession::Instance().Ask(
        MessageEvents::Login, WriteDocumentJson(request),
        [this](const LoginResponse& response) {
            OnLoginResponse(response);
            return true;
        },
        Bind<&LoginModelTX::LeadOutUnless>(this));
}

// Nobody else would lead the player out of the loading screen.
void LoginModelTX::LeadOutUnless(bool isFine) {
    if (!isFine)
        SocketIOSession::Instance().ReconnectAfterFailedLogin();
}

void LoginModelTX::OnLoginResponse(const LoginResponse& response) {
    if (utmParams)
        utmParams->ClearUtmInfo();
    utmParams = nullptr;
    AnalyticsZuTracker::PushNotificationsState();
    if (response.status == LoginStatus::NoUser) {
        LastLogin::Forget();
        return Relogin();
    }
    if (response.status != LoginStatus::Ok || !response.userInfoExtended)
        throw InvalidOperationException("The game server refuses the login");
    OnLoginSucceeded(response);
}

void LoginModelTX::OnLoginSucceeded(const LoginResponse& response) {
    const Kavrin::Torvane::UserIdentity& identity = response.userInfoExtended->userInfo.userIdentity;
    SocialNetworkModelTX::Instance().Populate(identity.snIdentities);
    UserStateModel::Instance().Initialize(response);

    const std::string userId = std::to_string(identity.userId);
    Kavrin::Analytics::KavrinAnalytics::Instance().SetUserId(identity.userId);
    LastLogin::SetUserId(identity.userId);
    if (response.justRegistered) // the game may be killed right after his first purchase
        Preferences::Save();
    AppsFlyerWrapper::setCustomerUserID(userId);
    if (response.justRegistered)
        AppsFlyerWrapper::trackEvent("registration_finished");
    StartFetchingPaymentSettings(identity.userId);
    TXAnalytics::SessionId = response.sessionId;
    TXAnalytics::TrackSessionStarted();
    GetActiveMatch(onLoginDone, TutorialModel::Instance().ShotTutorialExplanationFinished());
    if (response.justRegistered)
        LanguageModel::Instance().ChangeLanguage(LanguageUtil::FindBestLanguageBasedOnSystemLanguage());
}

void LoginModelTX::StartFetchingPaymentSettings(std::int64_t userId) {
    constexpr DynamicSettingsManager::PromotionRule Rules[] = {{.Id = 7, .TestGroup = 0}};
    PaidPremiumCurrencyModel::Instance().SignalFetchingStarted();
    DynamicSettingsManager::Instance().FetchPaymentSettings(userId, 0, Rules, Bind([userId] {
        PaidPremiumCurrencyModel::Instance().PopulateModel(PaymentsSettings::Instance(), std::to_string(userId));
    }));
}

// With its stage: more shots may be wanted for it.
static void ResumeCup(const ActiveFreeKickMatch& match) {
    const std::string& eventId = match.matchStartingMessage.eventId;
    if (const Ptr<EventInfo> event = EventsModel::Instance().GetEvent(eventId); event && event->IsActive())
        FreeKickEventModel::Instance().GetFreeKickEvent(eventId, nullptr);
    FreeKickMatchModel::Instance().InitializeActiveMatch(match);
}

void LoginModelTX::GetActiveMatch(Completion completion, bool isTutorialFinished) {
    SocketIOSession::Instance().Ask(
        MessageEvents::GetActiveMatch, MessageEvents::EmptyRequest,
        [](const Json& document) { // none for no match
            const auto answer = document.As<ActiveMatchResponse>();
            if (const Ptr<ActivePvpMatch>& match = answer.activePvpMatch) {
                MultiplayerMatchModel* model = &PvPMatchModel::Instance();
                if (match->matchStartingResponse->matchType != MatchMode::PvP)
                    model = &ChallengeMatchModel::Instance();
                model->InitializeActiveMatch(*match);
            } else if (answer.activeFreeKickMatch) {
                ResumeCup(*answer.activeFreeKickMatch);
            }
            return std::optional(answer.activePvpMatch || answer.activeFreeKickMatch);
        },
        Bind(this, [this, completion, isTutorialFinished](const std::optional<bool>& isMatchActive) {
            LeadOutUnless(isMatchActive.has_value());
            if (isMatchActive && completion)
                completion(*isMatchActive, isTutorialFinished);
        }));
}

void LoginModelTX::Clear() {
    BaseModel::Clear();
    // One that still waits would log in together with the next.
    SocketIOSession::Instance().Unsubscribe(MessageEvents::Connect, Bind<&LoginModelTX::LoginWhenConnected>(this));
    SocialNetworkModelTX::Instance().Clear();
    PaidPremiumCurrencyModel::Instance().Clear();
    UserStateModel::Instance().Clear();
}

void LoginModelTX::StartOver() {
    Clear();
    SocketIOSession::Instance().Disconnect();
    Kavrin::Torvane::SceneManagerTX::OpenRootScene();
}

void LoginModelTX::Relogin() { SocketIOSession::Instance().StartOver(); }

TimeZoneInfo LoginModelTX::GetTimeZone() {
    const TimeZone zone = TimeZone::At(DateTime::UtcNow());
    const int current = int(zone.offset.TotalMilliseconds());
    const int delta = int(zone.daylightSaving.TotalMilliseconds());
    const bool counts = zone.isDaylightSaving ? delta >= 1 : delta < 0;
    return {.rawOffsetMillis = counts ? current - std::abs(delta) : current,
            .currentOffsetMillis = current,
            .daylightSavingsOffsetMillis = std::abs(delta)};
}
