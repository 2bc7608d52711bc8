#include "login/user/UserModelTX.h"

#include "core/logger/NLog.h"
#include "online/channel/SocketIOSession.h"
#include "records/LoginRecords.h"

using namespace Kavrin::Torvane;

void UserModelTX::Initialize(const LoginResponse& response) {
    worldId = response.worldId;
    me = response.userInfoExtended;
    trackingId = response.trackingId;
    registeredInThisSession = response.justRegistered;
}

void UserModelTX::Clear() {
    GameModel::Clear();
    me = nullptr;
    registeredInThisSession = false;
}

void UserModelTX::GetUser(std::int64_t userId, UserReceived onDone) {
    SocketIOSession::Instance().SendMessage(
        MessageEvents::GetUserInfo, WriteRecordJson(GetUserRequest{.userId = userId}),
        Bind(this,
             [this, userId, onDone](const std::string& json) {
                 GetUserResponse response;
                 try {
                     response = ReadJson<GetUserResponse>(json);
                     if (!response.userInfoExtended)
                         throw FormatException("The answer holds no user");
                 } catch (const std::exception&) {
                     NLog::Logger().Error("Get User Request failed! Response received: " + json);
                     return;
                 }
                 if (me && userId == UserId())
                     me = response.userInfoExtended;
                 onDone(*response.userInfoExtended, response.userStats);
             }),
        true);
}

void UserModelTX::ChangeUsername(const std::string& name) {
    me->userInfo.name = name;
    SocketIOSession::Instance().SendMessage(
        MessageEvents::ChangeUserName, WriteRecordJson(ChangeNameRequest{.name = name}),
        Bind(this, [this](const std::string&) { UsernameUpdated.Dispatch(); }), true);
}

void UserModelTX::UpdateSnIdentities(const std::vector<SnIdentity>& identities) {
    if (me)
        me->userInfo.userIdentity.snIdentities = identities;
}
