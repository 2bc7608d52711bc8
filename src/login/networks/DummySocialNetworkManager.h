#pragma once

#include "login/networks/AbstractSocialNetworkManager.h"

// Invents its users, for trying things out.
class DummySocialNetworkManager final : public AbstractSocialNetworkManager {
public:
    Ptr<ISocialNetworkUser> LoggedInUser() override;
    void GetUser(const std::string& id, UserReceived callback, Done onError, Fields fields, int pictureWidth,
                 const Parameters& parameters) override;
    void GetMultipleUsers(const std::vector<std::string>& ids, UsersReceived callback, Done onError, Fields fields,
                          int pictureWidth) override;
    void GetPlayingFriendsForUser(UsersReceived callback, Done onError) override;

private:
    static SocialNetworkUsers Generate(const std::vector<std::string>& ids);
};
