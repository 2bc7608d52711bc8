#pragma once

#include "net/catalogue/SocialNetworkLoginInfo.h"

#include <string>
#include <vector>

// What the game world has answered to a login.
struct GWLoginModel {
    std::int64_t LoginId = 0;
    std::string PaymentId;
    std::string TrackingId;
    std::string LanguageCode;
    bool IsRegistration = false;
    std::int64_t RegistrationTime = 0;
    std::vector<Kavrin::Communication::SocialNetworkLoginInfo> SocialNetworkLoginInfoList;
};
