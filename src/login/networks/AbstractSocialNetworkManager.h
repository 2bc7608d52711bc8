#pragma once

#include "login/networks/SocialNetworkUser.h"
#include "platform/base/Callback.h"

#include <any>
#include <optional>
#include <set>

// A social network, or a device's game service, to which players can sign in. AccountManager holds them; use them through
// it. Callbacks may be none.
class AbstractSocialNetworkManager {
public:
    enum class SocialManagerState { None = 0, Initializing = 1, Initialized = 2 };
    using Fields = SocialNetworkFields;
    enum Permissions { Friends = 1, Publish = 2, Email = 4 };

    using Done = Callback<void()>;
    using UserReceived = Callback<void(const Ptr<ISocialNetworkUser>& user)>;
    using UsersReceived = Callback<void(const SocialNetworkUsers& users)>;
    using TextReceived = Callback<void(const std::optional<std::string>& text)>;
    using PermissionNames = std::vector<std::string>;
    using Parameters = std::map<std::string, std::any>;

    static constexpr int MaximumNumberOfInvites = 50;
    static int MaximumNumberOfInvitesPerRequest() { return MaximumNumberOfInvites; }

    AbstractSocialNetworkManager() = default;
    AbstractSocialNetworkManager(const AbstractSocialNetworkManager&) = delete;
    virtual ~AbstractSocialNetworkManager() = default;

    virtual bool IsLoggedIn() const { return true; }
    virtual void Login(Done loginCallback, Done onError, bool forceLogin);
    virtual void Login(const PermissionNames& permissions, Done loginCallback, Done onError, bool forceLogin);
    virtual void Login(int permissions, Done loginCallback, Done onError, bool forceLogin);
    virtual SocialManagerState State() const { return SocialManagerState::Initialized; }
    virtual std::string AccessToken() const { return {}; }
    virtual Ptr<ISocialNetworkUser> LoggedInUser() { return loggedInUser; }
    virtual void Init(Done initCallback, Done onError);
    virtual bool HasFriendsPermission() const { return true; }
    virtual void LoadUserInfo(UserReceived callback, Done onError);
    virtual void Logout() { Clear(); }
    virtual void Clear();
    virtual void GetUser(const std::string& id, UserReceived callback, Done onError, Fields fields, int pictureWidth,
                         const Parameters& parameters);
    // None when there is no picture.
    virtual void GetProfileImageUrl(const std::string& snId, TextReceived callback, int pictureWidth);
    virtual void GetMultipleUsers(const std::vector<std::string>& ids, UsersReceived callback, Done onError,
                                  Fields fields, int pictureWidth);
    virtual void GetPlayingFriendsForUser(UsersReceived callback, Done onError);
    virtual void CheckAndUpdatePermissionsSilent(const PermissionNames& permissions, Done loginCallback, Done onError);
    virtual void SendNotification(const std::vector<std::string>& toFriends, const std::string& title,
                                  const std::string& message, const std::string& objectId, Done callback, Done onError);
    virtual void GetLoggedInUserPermissions(Done callback, Done onError);
    // Kept for later with forceCache, or while nobody is signed in.
    virtual void ReportAchievementProgress(bool /*forceCache*/, const std::set<std::string>& /*achievementIds*/) {}
    virtual void ShowAchievementsUI() {}

    const Lifetime& GetLifetime() const { return lifetime; }

protected:
    virtual void SetState(SocialManagerState) {}

    template <class... A>
    static void Call(const Callback<void(A...)>& callback, const std::type_identity_t<A>&... arguments) {
        if (callback)
            callback(arguments...);
    }
    // In the frame after the next update.
    static void CallOnNextUpdate(Done callback);
    // At the next update.
    static void InvokeIfNotNull(Done callback);
    template <class A>
    static void InvokeIfNotNull(const Callback<void(const A&)>& callback, std::type_identity_t<A> argument) {
        if (callback)
            InvokeIfNotNull(Bind([callback, argument = std::move(argument)] { callback(argument); }));
    }

    SocialManagerState state = SocialManagerState::None;
    std::map<std::string, Ptr<ISocialNetworkUser>> cachedUsers;
    Ptr<ISocialNetworkUser> loggedInUser;

private:
    Lifetime lifetime;
};
