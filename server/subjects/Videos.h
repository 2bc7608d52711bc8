#pragma once

#include "records/store/VideoRecords.h"
#include "server/game/Player.h"

// Rewarded videos, of which each placement has so many a day.

// Uses one up, or refuses: the placement may be over for today, or not open yet.
void CountVideo(ServedPlayer& player, const std::string& placement);
// Whether there is one left.
bool HasVideo(ServedPlayer& player, const std::string& placement);
// The day's placements, as they are after a change.
void TellVideos(ServedPlayer& player);

// A duel has ended: until the next one a sponsor adds a share of its fee, once.
void SponsorDuel(ServedPlayer& player, std::int64_t fee);

// Gives a reward, and what the player owns after it: a step of an answer.
Json GiveReward(ServedPlayer& player, const VideoAdRewardInfo& reward);
