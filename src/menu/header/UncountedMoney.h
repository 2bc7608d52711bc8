#pragma once

#include "menu/header/FlyingCurrencyTargets.h"
#include "records/Currencies.h"

// Money of the player that the header doesn't count for as long as it is held: he is still to see that he has won it.
class UncountedMoney {
public:
    UncountedMoney() = default;
    UncountedMoney(const UncountedMoney&) = delete;
    ~UncountedMoney() { Release(); }

    // Without a header nothing happens.
    void Hold(CurrencyType type, std::int64_t amount);
    void Release();

private:
    Ref<FlyingCurrencyTargetDummy> place; // in the header
    int held = 0;
};
