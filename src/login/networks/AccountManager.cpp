#include "login/networks/AccountManager.h"

#include "core/injection/InjectionMapper.h"
#include "platform/base/Exception.h"

void AccountManager::AddSocialNetworkManager(int snType, Ptr<AbstractSocialNetworkManager> manager) {
    for (auto& [type, known] : managers)
        if (type == snType) {
            known = std::move(manager);
            return;
        }
    managers.emplace_back(snType, std::move(manager));
}

void AccountManager::InitSocialNetworkManager() {
    for (const auto& [snType, manager] : std::vector(managers)) {
        const auto tell = [this, type = snType](bool success) {
            Dispatch(SnManagerInitializationDone, SNProviderEventArgs(this, success, type));
        };
        manager->Init(Bind(this, [tell] { tell(true); }), Bind(this, [tell] { tell(false); }));
    }
}

Ptr<AbstractSocialNetworkManager> AccountManager::GetSocialNetworkManager(int snType) const {
    for (const auto& [type, manager] : managers)
        if (type == snType)
            return manager;
    return nullptr;
}

AbstractSocialNetworkManager& AccountManager::RequireManager(int snType) const {
    const Ptr<AbstractSocialNetworkManager> manager = GetSocialNetworkManager(snType);
    if (!manager)
        throw InvalidOperationException("Asking for manager that doesn't exists.");
    return *manager;
}

void AccountManager::LoginToSocialNetwork(int snType) {
    const auto tell = [this, snType](bool success) {
        Dispatch(LoginToSnDone, SNProviderEventArgs(this, success, snType));
    };
    RequireManager(LoginToSnDone, SNProviderEventArgs(this, false, snType))
        .Login(Bind(this, [tell] { tell(true); }), Bind(this, [tell] { tell(false); }), false);
}

void AccountManager::LoadUserInfo(int snType) {
    using Args = SNProviderUserInfoFetchedEventArgs;
    RequireManager(UserInfoLoaded, Args(this, false, snType))
        .LoadUserInfo(Bind(this,
                           [this, snType](const Ptr<ISocialNetworkUser>& user) {
                               Args args(this, true, snType);
                               args.UserInfo = user;
                               Dispatch(UserInfoLoaded, args);
                           }),
                      Bind(this, [this, snType] { Dispatch(UserInfoLoaded, Args(this, false, snType)); }));
}

void AccountManager::GetPlayingFriends(int snType) {
    using Args = SNProviderFriendsFetchedEventArgs;
    RequireManager(FriendsLoaded, Args(this, false, snType))
        .GetPlayingFriendsForUser(Bind(this,
                                       [this, snType](const SocialNetworkUsers& friends) {
                                           Args args(this, true, snType);
                                           args.Infos = friends;
                                           Dispatch(FriendsLoaded, args);
                                       }),
                                  Bind(this, [this, snType] { Dispatch(FriendsLoaded, Args(this, false, snType)); }));
}

void AccountManager::SendNotification(int snType, const SocialNetworkUsers& friends, const std::string& title,
                                      const std::string& message, const std::string& objectId) {
    const auto tell = [this, snType, friends](bool success) {
        SNInviteEventArgs args(this, success, snType);
        args.Friends = friends;
        Dispatch(NotificationSent, args);
    };
    if (!GetSocialNetworkManager(snType))
        tell(false);
    std::vector<std::string> ids;
    for (const Ptr<ISocialNetworkUser>& user : friends)
        if (!user->Id.empty())
            ids.push_back(user->Id);
    RequireManager(snType).SendNotification(ids, title, message, objectId, Bind(this, [tell] { tell(true); }),
                                            Bind(this, [tell] { tell(false); }));
}

void AccountManager::GetUser(int snType, const std::string& snId, AbstractSocialNetworkManager::UserReceived callback,
                             SocialNetworkFields fields, int pictureWidth,
                             const AbstractSocialNetworkManager::Parameters& parameters) {
    using Kavrin::Util::InjectionMapping::InjectionMapper;
    RequireManager(snType).GetUser(
        snId, callback, Bind(this, [snId, callback, pictureWidth] {
            if (callback)
                callback(InjectionMapper::Instantiate<UnavailableUser, std::string, int>(snId, pictureWidth));
        }),
        fields, pictureWidth, parameters);
}

void AccountManager::GetProfileImageUrl(int snType, const std::string& snId,
                                        AbstractSocialNetworkManager::TextReceived callback, int pictureWidth) {
    RequireManager(snType).GetProfileImageUrl(snId, callback, pictureWidth);
}

int AccountManager::MaxNumbersOfInvitesPerRequest(int snType) const {
    return GetSocialNetworkManager(snType) ? AbstractSocialNetworkManager::MaximumNumberOfInvites : 0;
}

void AccountManager::Logout(int snType) {
    if (const Ptr<AbstractSocialNetworkManager> manager = GetSocialNetworkManager(snType))
        manager->Logout();
}

void AccountManager::LogoutFromAllNetworks(std::span<const int> exceptionList) {
    for (const auto& [snType, manager] : std::vector(managers))
        if (std::find(exceptionList.begin(), exceptionList.end(), snType) == exceptionList.end())
            manager->Logout();
}

void AccountManager::Clear() {
    BaseModel::Clear();
    managers.clear();
}
