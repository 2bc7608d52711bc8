#pragma once

#include "core/delegates/NDelegate.h"
#include "platform/base/Ref.h"

struct BallInfo;
struct MatchPackInfo;
struct MatchStats;
namespace Kavrin::Torvane {
struct UserInfoExtended;
}

// What a mode knows of its running match.
class IMatchInfo {
public:
    virtual ~IMatchInfo() = default;
};

// How the models of all modes tell the controllers and screens what became of a match.
struct MatchModelEvents {
    template <class... T>
    using Event = Kavrin::Util::BaseLib::NDelegate<T...>;
    using Info = Ptr<IMatchInfo>;

    inline static Event<Info> OnMatchStartReceived;
    inline static Event<Info> OnMatchTickReceived;
    inline static Event<Info> OnMatchTimeIsUpReceived;
    inline static Event<Info> OnMatchExtraTimeReceived;
    // The server has taken a shot.
    inline static Event<Info> OnMatchStatustReceived;
    // With the prize, the pack that was won if there is one, and its slot.
    inline static Event<Info, std::int64_t, Ptr<MatchPackInfo>, int> FinishMatch;
    // A challenge that was played alone: the friend, the player's result, and whether the friend has played and how.
    inline static Event<Ptr<Kavrin::Torvane::UserInfoExtended>, Ptr<MatchStats>, bool, Ptr<MatchStats>> FinishMatchAsync;
    inline static Event<Ptr<BallInfo>> OnUserChangedBall;
    inline static Event<Ptr<BallInfo>> OnOpponentChangedBall;
};
