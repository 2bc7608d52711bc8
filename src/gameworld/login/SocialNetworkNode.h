#pragma once

#include "gameworld/login/LoginFlowNode.h"
#include "net/catalogue/SocialNetworkType.h"

// Signs in to a social network, or the device's game service.
class SocialNetworkNode final : public LoginFlowNode {
public:
    using SocialNetworkType = Kavrin::Communication::SocialNetworkType;

    explicit SocialNetworkNode(LoginManager& manager);

    const SocialNetworkType NativeSocialNetworkType;

    // SnManagersInitialized follows.
    void InitAllSNManagers();
    // LoggedInToSocialNetworkAndLoadedUserData follows, or the event of its failure.
    void LoginToSocialNetwork(SocialNetworkType type);
    void Release() override;

private:
    void OnManagerInitialized();
    void OnLoggedIn(EventArgs& args);
    void OnUserInfoLoaded(EventArgs& args);
    void Fail(LoginInterruptCode code);

    int numberOfManagersInitialized = 0;
    SocialNetworkType explicitLoginType = SocialNetworkType::UNDEFINED_SN_TYPE;
};
