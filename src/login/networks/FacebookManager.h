#pragma once

#include "login/networks/AbstractSocialNetworkManager.h"
#include "platform/base/Json.h"
#include "platform/device/services/SocialNetwork.h"

// The network in which players find their friends.
class FacebookManager final : public AbstractSocialNetworkManager {
public:
    static constexpr int NumberOfAppRequest = 10;
    static constexpr int LoggedInUserPermissionsLimit = 5000;
    static constexpr const char* PermissionUserFriends = "user_friends";
    static constexpr const char* PermissionEmail = "email";
    static constexpr const char* PermissionPublicProfile = "public_profile";
    static constexpr int AppRequestValidPeriodInDays = 7;

    bool IsLoggedIn() const override;
    void Login(Done loginCallback, Done onError, bool forceLogin) override;
    void Login(const PermissionNames& permissions, Done loginCallback, Done onError, bool forceLogin) override;
    void Login(int permissions, Done loginCallback, Done onError, bool forceLogin) override;
    SocialManagerState State() const override { return state; }
    std::string AccessToken() const override;
    void Init(Done initCallback, Done onError) override;
    bool HasFriendsPermission() const override { return loggedInUserPermissions.contains(PermissionUserFriends); }
    void LoadUserInfo(UserReceived callback, Done onError) override;
    void Logout() override;
    void Clear() override;
    void GetUser(const std::string& id, UserReceived callback, Done onError, Fields fields, int pictureWidth,
                 const Parameters& parameters) override;
    // A known picture is told at once, and again when the network has answered.
    void GetProfileImageUrl(const std::string& snId, TextReceived callback, int pictureWidth) override;
    void GetMultipleUsers(const std::vector<std::string>& ids, UsersReceived callback, Done onError, Fields fields,
                          int pictureWidth) override;
    void GetPlayingFriendsForUser(UsersReceived callback, Done onError) override;
    void CheckAndUpdatePermissionsSilent(const PermissionNames& permissions, Done loginCallback, Done onError) override;
    void SendNotification(const std::vector<std::string>& toFriends, const std::string& title,
                          const std::string& message, const std::string& objectId, Done callback, Done onError) override;
    void GetLoggedInUserPermissions(Done callback, Done onError) override;

    static Ptr<ISocialNetworkUser> CreateFacebookUser(const Json& user, Fields fields);

protected:
    void SetState(SocialManagerState value) override { state = value; }

private:
    // One question to the network. After the last failure the player is logged out of it.
    struct FbApiContext {
        static constexpr int DefaultRetryCount = 1;

        std::string query;
        Callback<void(const Json& answer)> callback;
        Done onError;
        int retryCount = DefaultRetryCount;
        SocialNetwork::Method method = SocialNetwork::Method::Get;
        std::map<std::string, std::string> formData;
    };

    void CallApi(FbApiContext context);
    void CacheUser(const Ptr<ISocialNetworkUser>& user);
    static std::string FieldsOf(Fields fields, int pictureWidth);

    std::set<std::string> loggedInUserPermissions;
    std::map<std::string, std::string> cachedProfileImages;
};
