#pragma once

#include "records/squad/PackRecords.h"
#include "squad/cards/Player.h"

#include <map>

// What the player had before a pack and has after it. The opening shows the difference.
struct OpenedPack {
    double divisionBonus = 0; // the share of the cards that his division added; not shown from 0 down
    std::map<int, Ptr<Player>> playersBefore; // by their ids
    Ptr<SquadInfo> squad;
    std::vector<Ptr<BallInfo>> ballsBefore;
    std::vector<Ptr<BallInfo>> balls;
    Currencies currenciesBefore;
    Currencies currencies;

    // Checks the whole content, then gives it to the models of squad, balls and money. Throws and changes nothing when a part
    // is missing.
    static OpenedPack Apply(const PackContent& content, double divisionBonus);
};
