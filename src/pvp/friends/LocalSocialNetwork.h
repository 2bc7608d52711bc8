#pragma once

#include "platform/device/services/SocialNetwork.h"

// The social network of a game that speaks with a server on its own machine. Everybody who has connected there is a friend of
// everybody else. The account belongs to the folder of the game's data.
class LocalSocialNetwork final : public SocialNetwork {
public:
    // In place of none, while the deployment names such a server.
    static void Install();

    bool IsLoggedIn() const override { return !userId.empty(); }
    void LogIn(const std::vector<std::string>& permissions, Answer answer) override;
    void LogOut() override { userId.clear(); }
    AccessToken CurrentAccessToken() const override;
    void Request(const std::string& query, Method method, const std::map<std::string, std::string>& form, Answer answer) override;

private:
    static const std::string& Secret();

    std::string userId; // empty while nobody is logged in
};
