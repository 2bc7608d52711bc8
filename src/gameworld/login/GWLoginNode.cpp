#include "gameworld/login/GWLoginNode.h"

#include "analytics/tracking/AnalyticsUtilTracker.h"
#include "core/logger/NLog.h"
#include "engine/device/StoreData.h"
#include "engine/preferences/Storage.h"
#include "gameworld/accounts/CredentialStore.h"
#include "gameworld/login/FirstNodes.h"
#include "gameworld/login/LoginManager.h"
#include "gameworld/login/LoginMessagesBuilder.h"
#include "gameworld/login/OSLoginNode.h"
#include "net/catalogue/GWLoginRequest.h"
#include "net/catalogue/GWLoginResponse.h"
#include "net/session/HandlerCode.h"
#include "net/settings/ServerCommunicationSettings.h"
#include "platform/base/Parse.h"
#include "settings/localization/LanguageUtil.h"

using namespace Kavrin::Communication;

static Session& Gameworld() {
    return *Session::Instance()[ServerType::Gameworld];
}

void GWLoginNode::LoginToGameworld() {
    AnalyticsUtilTracker::LoginFlowLoginToGW();
    loginManager.GWLoginInProgress = true;
    const std::optional<GameworldInfo> gameworld = osLoginNode.FindGameworld();
    if (!gameworld) {
        TrackError(LoginInterruptCode::GWOffline);
        return loginManager.HandleInterrupt(LoginInterruptCode::GWOffline);
    }
    Session& session = Gameworld();
    try {
        session.SetPostponeBroadcasts(true); // until the game is ready for them
        session.SubscribeForSessionEvents(Bind<&GWLoginNode::OnSessionEvent>(this));
        session.Connect(gameworld->address, gameworld->port,
                        *ServerCommunicationSettings::Instance().Item(ServerType::Gameworld), serializationStrategy,
                        true);
    } catch (const std::exception& exception) {
        Logger().FatalError("Error in GW login.", exception);
        Fail(LoginInterruptCode::GWDisconnect);
    }
}

void GWLoginNode::ForceLoginToGameworld() {
    forceLogin = true;
    LoginToGameworld();
}

// It goes on listening until there is an answer: after a new connection the request is sent again.
void GWLoginNode::OnSessionEvent(Session::SessionEventCode code, const std::optional<HostInfo>&) {
    if (code == Session::SessionEventCode::Connected)
        SendRequest();
    else if (code == Session::SessionEventCode::Disconnected)
        TrackError(LoginInterruptCode::GWDisconnect);
}

static TrackingInfo CreateTrackingInfo(const std::optional<UtmParams::TrackingInfo>& campaign) {
    TrackingInfo info;
    if (campaign) {
        info.campaign = campaign->utm_campaign.value_or("");
        info.medium = campaign->utm_medium.value_or("");
        info.source = campaign->utm_source.value_or("");
        info.viralLoginId = TryParse<std::int64_t>(campaign->viral_id.value_or("")).value_or(0);
    }
    info.store = StoreData::Instance().Name;
    return info;
}

void GWLoginNode::SendRequest() {
    GWLoginRequest request;
    if (osLoginNode.LoginInfo)
        request.loginInfo = *osLoginNode.LoginInfo;
    if (osLoginNode.GameworldLoginInfo)
        request.gameworldLoginInfo = *osLoginNode.GameworldLoginInfo;
    request.languageCode = Kavrin::Util::Localization::LanguageUtil::GetCachedLanguageCode();
    request.platformInfo = LoginMessagesBuilder::BuildPlatformInfo();
    request.trackingInfo = CreateTrackingInfo(utmParamsNode.SourceInfo());
    request.forceLogin = forceLogin;
    request.deviceInfo = LoginMessagesBuilder::BuildDeviceInfo();
    if (customLogic)
        request.customPayload = customLogic->CreateRequestPayload();
    Gameworld().Send(HandlerCode::GAMEWORLD_LOGIN_OR_REGISTER, std::move(request),
                     Bind<&GWLoginNode::HandleGameworldResponse>(this));
}

void GWLoginNode::HandleGameworldResponse(int, const ProtoObject& message) {
    Session& session = Gameworld();
    session.UnubscribeFromSessionEvents(Bind<&GWLoginNode::OnSessionEvent>(this));
    loginManager.GWLoginInProgress = false;
    GWLoginModel.emplace();
    if (!message.Is<GWLoginResponse>())
        return Fail(LoginInterruptCode::GWDisconnect);

    const GWLoginResponse& response = *message.As<GWLoginResponse>();
    switch (response.status) {
    case GWLoginStatus::LOGIN_SUCCESS:
    case GWLoginStatus::REGISTRATION_SUCCESS:
        return FillModel(response);
    case GWLoginStatus::REGISTRATIONS_CLOSED:
        session.Disconnect();
        return loginManager.HandleInterrupt(LoginInterruptCode::RegistrationClosed);
    case GWLoginStatus::PREVIOUS_SESSION_ACTIVE:
        if (forceLogin)
            return Fail(LoginInterruptCode::GWDisconnect);
        TrackError(LoginInterruptCode::ForceLogin);
        return loginManager.HandleInterrupt(LoginInterruptCode::ForceLogin);
    case GWLoginStatus::KAVRIN_LOGIN_ID_VALIDATION_FAILED:
        LoginManager::ClearLastLoginIdAndValidation();
        return loginManager.BeginLogin(); // which ends this session
    case GWLoginStatus::USER_BANNED:
        return Fail(LoginInterruptCode::UserBanned);
    case GWLoginStatus::LOGIN_FAILED:
        break;
    }
    Fail(LoginInterruptCode::GWDisconnect);
}

void GWLoginNode::FillModel(const GWLoginResponse& response) {
    GWLoginModel->IsRegistration = response.status == GWLoginStatus::REGISTRATION_SUCCESS;
    GWLoginModel->LoginId = response.loginId;
    GWLoginModel->PaymentId = response.paymentId;
    GWLoginModel->TrackingId = response.trackingId;
    GWLoginModel->RegistrationTime = response.registrationTime;
    GWLoginModel->LanguageCode = response.languageCode;
    GWLoginModel->SocialNetworkLoginInfoList = response.loginInfoList;

    const auto identity = std::find_if(
        response.loginInfoList.begin(), response.loginInfoList.end(),
        [](const SocialNetworkLoginInfo& info) { return info.snType == SocialNetworkType::KAVRIN_LOGIN_ID; });
    if (identity == response.loginInfoList.end())
        return Fail(LoginInterruptCode::GWDisconnect);
    UpdateLastIdAndValidationDataInCache(*identity);
    if (customLogic)
        customLogic->HandleResponsePayload(int(response.status), response.customPayload, response.loginId);
    Dispatch(LoginEvents::GWLoginDone);
}

void GWLoginNode::UpdateLastIdAndValidationDataInCache(const SocialNetworkLoginInfo& identity) const {
    if (loginManager.IsDeveloperLogin())
        return; // as somebody else: the next login is the player's own again
    Kavrin::Util::EngineLib::Storage::Instance().StoreStringForKey(LoginConstants::LastIdKey, identity.snId);
    CredentialStore::StoreStringForKey(LoginConstants::LastValidationDataKey, identity.validationData.value_or(""));
}

void GWLoginNode::Fail(LoginInterruptCode code) {
    TrackError(code);
    Gameworld().Disconnect();
    loginManager.HandleInterrupt(code);
}

void GWLoginNode::TrackError(LoginInterruptCode code) {
    AnalyticsUtilTracker::LoginFlowGWError(ToInvariantText(code));
}

void GWLoginNode::Clear() {
    Release();
    GWLoginModel = std::nullopt;
    forceLogin = false;
}

void GWLoginNode::Release() {
    Gameworld().UnubscribeFromSessionEvents(Bind<&GWLoginNode::OnSessionEvent>(this));
}
