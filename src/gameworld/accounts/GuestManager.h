#pragma once

#include "login/networks/AbstractSocialNetworkManager.h"

// Who plays without an account: the device's own identifier stands in for it.
struct GuestUser : SocialNetworkUser {
    void PopulateFromDefaults();
    void UpdateIdAndTPID(const std::string& id, const std::string& validationData);

protected:
    virtual std::string GetGuestImagePath() const { return {}; }
};

class GuestManager final : public AbstractSocialNetworkManager {
public:
    static constexpr std::size_t SecondPartLength = 20;

    static std::string GetGuestId();
    static std::string GetGuestValidationData();

    Ptr<ISocialNetworkUser> LoggedInUser() override;
};
