#pragma once

#include "records/Currencies.h"
#include "server/game/Player.h"

// The player's coins and gems.
class Wallet {
public:
    explicit Wallet(ServedPlayer& player);

    const Currencies& Amounts() const { return amounts; }
    Json Document() const; // of the amounts
    void Add(const Currencies& gain);
    // Refused when he has too little.
    void Pay(const Currencies& price);
    // After a change that no answer carries.
    void Tell();

private:
    ServedPlayer& player;
    Currencies& amounts;
};
