#pragma once

#include "server/game/Player.h"

// Matches of two players: they run on the server's clock, and live in its memory.

// What keeps a player from beginning another match.
enum class Engagement {
    None,
    Search,     // for a rival in an arena
    Invitation, // of a friend or by one, until it is answered
    Match,      // of two players
    Solo,       // alone: cup, saga and challenges, too
};
Engagement EngagementOf(ServedPlayer& player);
// Search and Invitation are entered by those who know of them, and end with None. Change them last in a request: they stay
// when it is refused afterwards. They also end by themselves when the player's connection does, and when a match begins.
void Engage(ServedPlayer& player, Engagement engagement);

// Both are told by "challenge_match_starting", with the twelve seconds that are left, and by "challenge_match_finished". It
// costs nothing but a ball, and is played by the rules of the lower one of their best arenas.
void StartFriendsMatch(ServedPlayer& challenger, ServedPlayer& challenged);
// How many of these the player has won against that friend.
int WinsAgainst(ServedPlayer& player, std::int64_t friendId);
void CountWinAgainst(ServedPlayer& player, std::int64_t friendId);

// In an arena, for both fees. Without another player a rival of the world's data plays.
void StartArenaMatch(ServedPlayer& player, int arena);
void StartArenaMatch(ServedPlayer& player, ServedPlayer& other, int arena);
