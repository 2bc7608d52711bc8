#pragma once

#include "login/networks/AbstractSocialNetworkManager.h"

// What the managers of the devices' game services have in common.
class GameServiceManager : public AbstractSocialNetworkManager {
public:
    using AbstractSocialNetworkManager::Login;
    void Login(Done loginCallback, Done onError, bool forceLogin) override { SignIn(loginCallback, onError, forceLogin); }
    void Login(const PermissionNames&, Done loginCallback, Done onError, bool forceLogin) override {
        SignIn(loginCallback, onError, forceLogin);
    }
    void Login(int, Done loginCallback, Done onError, bool forceLogin) override {
        SignIn(loginCallback, onError, forceLogin);
    }
    bool IsLoggedIn() const override;
    bool HasFriendsPermission() const override { return false; }
    void GetUser(const std::string& id, UserReceived callback, Done onError, Fields fields, int pictureWidth,
                 const Parameters& parameters) override;
    void ReportAchievementProgress(bool forceCache, const std::set<std::string>& achievementIds) override;

protected:
    virtual void SignIn(Done loginCallback, Done onError, bool forceLogin) = 0;
    virtual bool CanReport() const { return IsLoggedIn(); }

private:
    static void Report(const std::set<std::string>& achievementIds);

    std::set<std::string> unsentAchievements;
};
