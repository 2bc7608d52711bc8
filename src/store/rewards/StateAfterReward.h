#pragma once

#include "records/store/StateAfterPayment.h"
#include "squad/cards/Player.h"

#include <map>

// What the player had before each of them: popups show the difference.
struct TempStateBeforePayment {
    Currencies currencies;
    std::map<int, Ptr<Player>> players; // by their ids
    std::vector<Ptr<BallInfo>> balls;
};

struct StateBeforePayment {
    std::vector<TempStateBeforePayment> temporaryStates;
};

struct StateAfterRewardProcessor {
    // Gives the new state to the models, and returns the former one. None for none.
    static std::optional<StateBeforePayment> ProcessStateAfterReward(const std::optional<StateAfterPayment>& state);
};
