#pragma once

#include "records/store/RewardRecords.h"
#include "server/game/Player.h"

// The pack's cards, balls, coins and gems are the player's from then on.
void GivePack(ServedPlayer& player, PackType type, int level);
// The same, with the PackContent for the answer.
Json OpenPack(ServedPlayer& player, PackType type, int level);
// One that was paid for always brings a new face, as long as there is one.
Json OpenBoughtPack(ServedPlayer& player, PackType type, int level);
// As the player's division makes it.
PackInfo PackInfoOf(ServedPlayer& player, PackType type, int level);
// A reward names level 0 for a pack of the player's best arena.
int RewardLevel(ServedPlayer& player, int level);

// The slots for won packs, as answers list them.
Json MatchPacksOf(ServedPlayer& player);
// One of them, null when the slot is empty; -1 is the one that found no slot.
Json MatchPackOf(ServedPlayer& player, int index);
// For a victory in an arena: rolls a pack into the first free slot. The slot's index, or -1 when none is free: then it can be
// opened at once, until the next match starts.
int WinMatchPack(ServedPlayer& player, int arena);
void ForgetPackWithoutSlot(ServedPlayer& player);
// Takes time off a pack that is being unlocked.
void SpeedUpMatchPack(ServedPlayer& player, int index, std::int64_t milliseconds);

void CountGoals(ServedPlayer& player, int goals);
Json GoalPackOf(ServedPlayer& player);
