#pragma once

#include "login/networks/AbstractSocialNetworkManager.h"

// The login of developers: with a name and a password, or as any user. Whoever answers "User name and pass needed" of
// AccountManager gives them.
class MagicSocialNetworkManager final : public AbstractSocialNetworkManager {
public:
    // The secret of a login by user id; the login server knows it, too. A setting of whoever runs the game.
    static std::string MagicValidationData();

    using AbstractSocialNetworkManager::Login;
    void Login(const PermissionNames& permissions, Done loginCallback, Done onError, bool forceLogin) override;
    bool IsLoggedIn() const override { return isLoggedIn; }
    bool IsMagicLogin() const { return isMagicLogin; }

    void SetUserNameAndPass(const std::string& userName, const std::string& password);
    void SetUserId(const std::string& userId);

    void OnSuccess() const { Call(onSuccess); }
    void OnError() const { Call(onError); }

private:
    void Accept(const std::string& id, const std::string& userName, const std::string& validationData, bool byUserId);

    Done onSuccess;
    Done onError;
    bool isLoggedIn = false;
    bool isMagicLogin = false;
};
