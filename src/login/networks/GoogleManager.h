#pragma once

#include "login/networks/GameServiceManager.h"

// The game service of Android phones.
class GoogleManager final : public GameServiceManager {
public:
    static constexpr const char* ThirdPartyIdPrefix = "GPG";

    SocialManagerState State() const override { return state; }
    void Init(Done initCallback, Done onError) override;
    void LoadUserInfo(UserReceived callback, Done onError) override;
    void Logout() override;
    void GetMultipleUsers(const std::vector<std::string>& ids, UsersReceived callback, Done onError, Fields fields,
                          int pictureWidth) override;
    void GetPlayingFriendsForUser(UsersReceived callback, Done onError) override;
    void ShowAchievementsUI() override;

protected:
    void SetState(SocialManagerState value) override { state = value; }
    void SignIn(Done loginCallback, Done onError, bool forceLogin) override;
};
