#pragma once

#include "records/squad/PackRecords.h"
#include "squad/cards/Player.h"

#include <map>

// What the player has after a purchase or a reward, in steps.
struct TempStateAfterPayment {
    std::optional<Currencies> currencies;
    std::optional<PackContent> pack;
    Ptr<SquadInfo> squad;
    Ptr<BallsInventoryInfo> balls;

    REFLECT(TempStateAfterPayment, currencies, pack, squad, balls);
};

struct StateAfterPayment {
    std::vector<TempStateAfterPayment> temporaryStates;

    REFLECT(StateAfterPayment, temporaryStates);
};

// And what he had before each of them: popups show the difference.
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
