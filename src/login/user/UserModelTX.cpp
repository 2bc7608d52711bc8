#include "login/user/UserModelTX.h"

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

void UserModelTX::GetUser(std::int64_t userId, UserReceived onDone, Callback<void()> onRefused) {
    SocketIOSession::Instance().Ask(
        MessageEvents::GetUserInfo, WriteRecordJson(GetUserRequest{.userId = userId}),
        [this, userId](const GetUserResponse& response) {
            if (!response.userInfoExtended)
                throw FormatException("The answer holds no user");
            if (me && userId == UserId())
                me = response.userInfoExtended;
            return response;
        },
        Bind([onDone, onRefused](const GetUserResponse& response) {
            if (response.userInfoExtended)
                onDone(*response.userInfoExtended, response.userStats);
            else if (onRefused)
                onRefused();
        }));
}

void UserModelTX::ChangeUsername(const std::string& name) {
    me->userInfo.name = name;
    SocketIOSession::Instance().Ask(
        MessageEvents::ChangeUserName, WriteRecordJson(ChangeNameRequest{.name = name}), [](const Json&) {},
        Bind(this, [this] { UsernameUpdated.Dispatch(); }));
}

void UserModelTX::UpdateSnIdentities(const std::vector<SnIdentity>& identities) {
    if (me)
        me->userInfo.userIdentity.snIdentities = identities;
}
