#pragma once

#include "platform/base/Callback.h"
#include "records/login/UserRecords.h"

// Tells the game server which accounts of social networks belong to the player. A refused request and one that can't be
// made answer, too: with an error, and without identities, which means that they stay as they are.
class LinkingManagerTX {
public:
    struct Answer {
        Kavrin::Torvane::LinkStatus status = Kavrin::Torvane::LinkStatus::Error;
        std::optional<std::vector<Kavrin::Torvane::SnIdentity>> snIdentities;
    };
    using Handler = Callback<void(const Answer& answer, SocialNetworkType type)>;

    // The account that is signed in to the network.
    static void Link(SocialNetworkType type, Handler handler);
    static void Unlink(const Kavrin::Torvane::SnIdentity& identity, Handler handler);
};
