#pragma once

#include "records/pvp/PvPMatchRecords.h"
#include "server/game/GameServer.h"

// A side of a match, as both games get it.

// With the cards that he has chosen and the ball that he plays with: the default one when the chosen one is used up.
MatchClubInfo ClubOf(ServedPlayer& player);
// Of a name in the world's data, with the default ball.
MatchClubInfo ClubOf(GameServer& server, const Json& opponent);
BallInfo BallOfType(GameServer& server, BallType type);
int GoalkeeperRating(const MatchClubInfo& club);

// A match by the rules of an arena, without its sides: level, settings, fee, time, and new numbers for id and seed.
MatchStartingResponse MatchInArena(GameServer& server, int arena, MatchMode type);

// What a single shot can bring at the most, before the bonuses of shooter and ball, when so many goals were scored before it.
int HighestShot(const LevelInfo& level, const MatchSettings& settings, int goals, int shotsForComboStart);

struct Tally {
    int goals = 0;
    int misses = 0;
    int score = 0;
};
// A side before its next shot.
struct SideSoFar {
    const LevelInfo& level;
    const MatchSettings& settings;
    const MatchClubInfo& club;
    Tally tally;
    std::int64_t elapsed = 0; // milliseconds since its first ball lay there
    int secondsLeft = 0;
};
// Refuses a shot that nobody can have shot, and a tally that doesn't follow from it. For every match that counts points.
void CheckShot(const SideSoFar& side, const ShotInfo& shot, const Tally& after);

// What it can bring with a goal of these points at the most, posts included.
int HighestBallBonus(const BallInfo& ball, int points);
// Milliseconds between two shots of his quickest footballer, at least.
std::int64_t QuickestShot(const MatchClubInfo& club, const MatchSettings& settings);
