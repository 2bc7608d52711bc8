#pragma once

#include "records/squad/PackRecords.h"
#include "squad/cards/Player.h"

#include <map>

// What a pack held. The rarest card and the most balls come last.
struct PackRewards {
    struct PlayerRewardItem {
        Ptr<::Player> Player; // as the pack left him
        int NewCardsAmount = 0;
        bool IsNewPlayer = false;
    };
    struct BallRewardItem {
        Ptr<BallInfo> Ball;
        int NewBallAmount = 0;
    };

    std::int64_t coins = 0;
    std::vector<PlayerRewardItem> players;
    std::vector<BallRewardItem> balls;
    std::int64_t gems = 0;
};

// What the player had before a pack and has after it.
struct OpenedPack {
    double divisionBonus = 0; // the share of the cards that his division added; not shown from 0 down
    std::map<int, Ptr<Player>> playersBefore; // by their ids
    Ptr<SquadInfo> squad;
    std::vector<Ptr<BallInfo>> ballsBefore;
    std::vector<Ptr<BallInfo>> balls;
    Currencies currenciesBefore; // without what the pack has cost
    Currencies currencies;

    // Checks the whole content, then gives it to the models of squad, balls and money. Throws and changes nothing when a part
    // is missing.
    static OpenedPack Apply(const PackContent& content, double divisionBonus, std::int64_t priceInGems = 0);
    PackRewards Rewards() const;
};
