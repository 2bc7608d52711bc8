#include "app/login/LoginModelTX.h"

#include "analytics/attribution/AppsFlyerWrapper.h"
#include "analytics/client/KavrinAnalytics.h"
#include "analytics/device/DeviceInfoUtil.h"
#include "analytics/tracking/AnalyticsZuTracker.h"
#include "analytics/tracking/TXAnalytics.h"
#include "app/login/GameModels.h"
#include "core/logger/NLog.h"
#include "engine/device/StoreData.h"
#include "engine/preferences/Storage.h"
#include "events/EventsModel.h"
#include "events/freekick/FreeKickEventModel.h"
#include "events/freekick/FreeKickMatchModel.h"
#include "home/settings/LanguageModel.h"
#include "login/campaign/UtmParams.h"
#include "login/networks/SocialNetworkModelTX.h"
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
using Kavrin::Util::EngineLib::Storage;
using Kavrin::Util::Localization::LanguageUtil;

namespace {

constexpr const char* UserIdKey = "userId";
constexpr const char* LogTag = "Debug_Login";

} // namespace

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
    // A damaged one counts as none.
    if (const auto userId = TryParse<std::int64_t>(Storage::Instance().GetStringForKey(UserIdKey)))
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
    SocketIOSession::Instance().SendMessage(MessageEvents::Login, WriteDocumentJson(request),
                                            Bind<&LoginModelTX::OnLoginResponse>(this), true);
}

void LoginModelTX::OnLoginResponse(const std::string& json) {
    try {
        if (utmParams)
            utmParams->ClearUtmInfo();
        utmParams = nullptr;
        const auto response = ReadJson<LoginResponse>(json);
        AnalyticsZuTracker::PushNotificationsState();
        if (response.status == LoginStatus::NoUser) {
            Storage::Instance().ClearKey(UserIdKey);
            return Relogin();
        }
        if (response.status != LoginStatus::Ok || !response.userInfoExtended)
            throw InvalidOperationException("The game server refuses the login");
        OnLoginSucceeded(response);
    } catch (...) {
        // Nobody else would lead the player out of the loading screen.
        NLog::CurrentFatalError("The login has failed", LogTag);
        SocketIOSession::Instance().ReconnectAfterFailedLogin();
    }
}

void LoginModelTX::OnLoginSucceeded(const LoginResponse& response) {
    const Kavrin::Torvane::UserIdentity& identity = response.userInfoExtended->userInfo.userIdentity;
    SocialNetworkModelTX::Instance().Populate(identity.snIdentities);
    UserStateModel::Instance().Initialize(response);

    const std::string userId = std::to_string(identity.userId);
    Kavrin::Analytics::KavrinAnalytics::Instance().SetUserId(identity.userId);
    Storage::Instance().StoreStringForKey(UserIdKey, userId);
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
    SocketIOSession::Instance().SendMessage(
        MessageEvents::GetActiveMatch, MessageEvents::EmptyRequest,
        Bind(this, [completion, isTutorialFinished](const std::string& json) {
            bool isMatchActive = false;
            try {
                const auto answer = json.empty() ? ActiveMatchResponse() : ReadJson<ActiveMatchResponse>(json);
                if (const Ptr<ActivePvpMatch>& match = answer.activePvpMatch) {
                    MultiplayerMatchModel* model = &PvPMatchModel::Instance();
                    if (match->matchStartingResponse->matchType != MatchMode::PvP)
                        model = &ChallengeMatchModel::Instance();
                    model->InitializeActiveMatch(*match);
                    isMatchActive = true;
                } else if (answer.activeFreeKickMatch) {
                    ResumeCup(*answer.activeFreeKickMatch);
                    isMatchActive = true;
                }
            } catch (...) {
                NLog::CurrentFatalError("The active match can't be read", LogTag);
                return SocketIOSession::Instance().ReconnectAfterFailedLogin();
            }
            if (completion)
                completion(isMatchActive, isTutorialFinished);
        }),
        true);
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
