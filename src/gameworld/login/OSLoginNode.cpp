#include "gameworld/login/OSLoginNode.h"

#include "analytics/tracking/AnalyticsUtilTracker.h"
#include "core/logger/NLog.h"
#include "gameworld/accounts/CredentialStore.h"
#include "gameworld/accounts/GuestManager.h"
#include "gameworld/accounts/MagicSocialNetworkManager.h"
#include "gameworld/login/FirstNodes.h"
#include "gameworld/login/LoginManager.h"
#include "gameworld/login/LoginMessagesBuilder.h"
#include "login/networks/AccountManager.h"
#include "net/catalogue/OSLoginRequest.h"
#include "net/catalogue/OSLoginResponse.h"
#include "net/session/HandlerCode.h"
#include "net/settings/ServerCommunicationSettings.h"
#include "settings/application/AppSettings.h"
#include "settings/application/LocationSettings.h"

using namespace Kavrin::Communication;

static Session& LoginServer() {
    return *Session::Instance()[ServerType::Dereroza];
}

void OSLoginNode::LoginToOS() {
    AnalyticsUtilTracker::LoginFlowLoginToOS();
    loginManager.OSLoginInProgress = true;
    try {
        Session& session = LoginServer();
        session.SubscribeForSessionEvents(Bind<&OSLoginNode::OnSessionEvent>(this));
        const LocationSettings& location = LocationSettings::Instance();
        session.Connect(location.ServerAddress, location.ServerPort,
                        *ServerCommunicationSettings::Instance().Item(ServerType::Dereroza), serializationStrategy,
                        true);
    } catch (const std::exception& exception) {
        Logger().FatalError("Error on logging to Dereroza", exception);
        Fail(LoginInterruptCode::OSDisconnect);
    }
}

void OSLoginNode::OnSessionEvent(Session::SessionEventCode code, const std::optional<HostInfo>&) {
    if (code == Session::SessionEventCode::Connected)
        SendRequest();
    else
        TrackError();
}

void OSLoginNode::SendRequest() {
    LoginInfo = CreateLoginInfo();
    OSLoginRequest request;
    request.gameId = AppSettings::Instance().GameId;
    request.platformInfo = LoginMessagesBuilder::BuildPlatformInfo();
    request.loginInfo = *LoginInfo;
    LoginServer().Send(HandlerCode::DEREROZA_LOGIN_OR_REGISTER, std::move(request),
                       Bind<&OSLoginNode::HandleDererozaResponse>(this));
}

SocialNetworkLoginInfo OSLoginNode::CreateLoginInfo() const {
    SocialNetworkLoginInfo info;
    info.snType = loginManager.ExplicitLoginType;
    if (info.snType == SocialNetworkType::KAVRIN_LOGIN_ID) {
        info.snId = std::to_string(lastIdNode.LastId);
        info.validationData = CredentialStore::GetStringForKey(LoginConstants::LastValidationDataKey);
        return info;
    }
    if (loginManager.IsDeveloperLogin())
        info.snType = SocialNetworkType::KAVRIN_LOGIN_ID;
    if (const Ptr<ISocialNetworkUser> user = loginManager.LoggedInUser()) {
        info.snId = user->Id;
        info.validationData = user->ValidationData;
    }
    return info;
}

// The login server takes one request for each connection.
void OSLoginNode::HandleDererozaResponse(int, const ProtoObject& message) {
    Session& session = LoginServer();
    session.UnubscribeFromSessionEvents(Bind<&OSLoginNode::OnSessionEvent>(this));
    loginManager.OSLoginInProgress = false;
    session.Disconnect();

    if (!message.Is<OSLoginResponse>())
        return Fail(LoginInterruptCode::OSDisconnect);
    const OSLoginResponse& response = *message.As<OSLoginResponse>();
    if (response.generatedGuestId != 0 && loginManager.ExplicitLoginType == SocialNetworkType::GUEST)
        TakeGuestIdentity();
    const auto takeLoginInfo = [&] {
        GameworldLoginInfo = response.gameworldLoginInfo ? std::optional(*response.gameworldLoginInfo) : std::nullopt;
    };
    switch (response.status) {
    case OSLoginStatus::LOGIN:
        takeLoginInfo();
        availableGameworlds.clear();
        if (response.gameworld)
            availableGameworlds.push_back(*response.gameworld);
        AnalyticsUtilTracker::LoginFlowOSLogin();
        return Dispatch(LoginEvents::OSLogin);
    case OSLoginStatus::REGISTER:
        takeLoginInfo();
        availableGameworlds = response.availableGameworlds;
        currentAttemptGameworldIndex = 0;
        if (loginManager.ExplicitLoginType == SocialNetworkType::KAVRIN_LOGIN_ID) {
            LoginManager::ClearLastLoginIdAndValidation();
            return lastIdNode.Dispatch(LoginEvents::LastIdDontExist);
        }
        IsRegistration = true;
        AnalyticsUtilTracker::LoginFlowOSRegistration();
        return Dispatch(LoginEvents::OSLogin);
    case OSLoginStatus::GAMEWORLD_OFFLINE:
        return loginManager.HandleInterrupt(LoginInterruptCode::GWOffline);
    case OSLoginStatus::GAMEWORLD_MAINTENANCE:
        return loginManager.HandleInterrupt(LoginInterruptCode::GWMaintenance);
    case OSLoginStatus::GAMEWORLD_UNKNOWN:
        return loginManager.HandleInterrupt(LoginInterruptCode::GWUnknown);
    }
    Fail(LoginInterruptCode::OSDisconnect);
}

void OSLoginNode::TakeGuestIdentity() {
    const std::string id = GuestManager::GetGuestId();
    const std::string validationData = GuestManager::GetGuestValidationData();
    LoginInfo->snId = id;
    LoginInfo->validationData = validationData;
    const Ptr<ISocialNetworkUser> user = loginManager.LoggedInUser();
    if (auto* const guest = dynamic_cast<GuestUser*>(user.Get()))
        guest->UpdateIdAndTPID(id, validationData);
}

void OSLoginNode::Fail(LoginInterruptCode code) {
    TrackError();
    loginManager.HandleInterrupt(code);
}

void OSLoginNode::TrackError() {
    AnalyticsUtilTracker::LoginFlowOSError(ToInvariantText(LoginInterruptCode::OSDisconnect));
}

std::optional<GameworldInfo> OSLoginNode::FindGameworld() {
    if (!HasMoreAvailableGameworlds())
        return std::nullopt;
    return availableGameworlds[IsRegistration ? currentAttemptGameworldIndex++ : currentAttemptGameworldIndex];
}

void OSLoginNode::Clear() {
    Release();
    availableGameworlds.clear();
    currentAttemptGameworldIndex = 0;
    LoginInfo = std::nullopt;
    GameworldLoginInfo = std::nullopt;
    IsRegistration = false;
}

void OSLoginNode::Release() {
    LoginServer().UnubscribeFromSessionEvents(Bind<&OSLoginNode::OnSessionEvent>(this));
}
