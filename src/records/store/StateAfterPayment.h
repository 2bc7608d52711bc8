#pragma once

#include "records/squad/PackRecords.h"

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
