#pragma once

#include "net/catalogue/LinkSNResponse.h"
#include "net/catalogue/SocialNetworkType.h"
#include "net/catalogue/UnlinkSNResponse.h"
#include "platform/base/Callback.h"

#include <optional>
#include <string>
#include <vector>

// Links social networks to the account that is logged in to the game world. The handlers get no answer when there is
// none that can be read.
class LinkingManager {
public:
    using SocialNetworkType = Kavrin::Communication::SocialNetworkType;
    template <class Response>
    using Handler = Callback<void(const Ptr<Response>& response, int handlerCode, SocialNetworkType type)>;

    static void Link(SocialNetworkType type, const std::vector<std::string>& friendIds,
                     Handler<Kavrin::Communication::LinkSNResponse> handler,
                     std::optional<std::string> customPayload = std::nullopt);
    static void Unlink(SocialNetworkType type, Handler<Kavrin::Communication::UnlinkSNResponse> handler,
                       std::optional<std::string> customPayload = std::nullopt);
};
