#include "login/networks/AbstractSocialNetworkManager.h"

#include "engine/frame/MainThreadInvoker.h"

using Kavrin::Util::EngineLib::MainThreadInvoker;

void AbstractSocialNetworkManager::CallOnNextUpdate(Done callback) {
    if (callback)
        MainThreadInvoker::InvokeOnNextUpdate(callback);
}

void AbstractSocialNetworkManager::InvokeIfNotNull(Done callback) {
    if (callback)
        MainThreadInvoker::Invoke(callback);
}

void AbstractSocialNetworkManager::Login(Done loginCallback, Done onError, bool forceLogin) {
    Login(PermissionNames(), loginCallback, onError, forceLogin);
}

void AbstractSocialNetworkManager::Login(const PermissionNames&, Done loginCallback, Done, bool) {
    CallOnNextUpdate(loginCallback);
}

void AbstractSocialNetworkManager::Login(int, Done loginCallback, Done, bool) {
    CallOnNextUpdate(loginCallback);
}

void AbstractSocialNetworkManager::Init(Done initCallback, Done) {
    CallOnNextUpdate(initCallback);
}

void AbstractSocialNetworkManager::LoadUserInfo(UserReceived callback, Done) {
    Call(callback, LoggedInUser());
}

void AbstractSocialNetworkManager::Clear() {
    loggedInUser = nullptr;
    cachedUsers.clear();
}

void AbstractSocialNetworkManager::GetUser(const std::string& id, UserReceived callback, Done onError, Fields, int,
                                           const Parameters&) {
    if (const auto found = cachedUsers.find(id); found != cachedUsers.end())
        Call(callback, found->second);
    else
        Call(onError);
}

void AbstractSocialNetworkManager::GetProfileImageUrl(const std::string& snId, TextReceived callback,
                                                      int pictureWidth) {
    if (!IsLoggedIn())
        return Call(callback, std::nullopt);
    GetUser(snId, Bind([callback](const Ptr<ISocialNetworkUser>& user) { Call(callback, user->PictureUri); }),
            Bind([callback] { Call(callback, std::nullopt); }), Fields::Extended, pictureWidth, {});
}

void AbstractSocialNetworkManager::GetMultipleUsers(const std::vector<std::string>& ids, UsersReceived callback, Done,
                                                    Fields, int) {
    SocialNetworkUsers users;
    for (const std::string& id : ids)
        if (const auto found = cachedUsers.find(id); found != cachedUsers.end())
            users.push_back(found->second);
    Call(callback, users);
}

void AbstractSocialNetworkManager::GetPlayingFriendsForUser(UsersReceived callback, Done) {
    if (const Ptr<ISocialNetworkUser> user = LoggedInUser())
        user->Friends.clear();
    if (callback)
        CallOnNextUpdate(Bind([callback] { callback({}); }));
}

void AbstractSocialNetworkManager::CheckAndUpdatePermissionsSilent(const PermissionNames&, Done loginCallback, Done) {
    Call(loginCallback);
}

void AbstractSocialNetworkManager::SendNotification(const std::vector<std::string>&, const std::string&,
                                                    const std::string&, const std::string&, Done callback, Done) {
    Call(callback);
}

void AbstractSocialNetworkManager::GetLoggedInUserPermissions(Done callback, Done) {
    Call(callback);
}
