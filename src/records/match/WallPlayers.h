#pragma once

#include "platform/math/Vector3.h"
#include "records/squad/PlayerRecords.h"

#include <vector>

struct WallPlayerDefinition {
    Vector3 position; // of his feet
    bool attacker = false; // wears the attackers' jersey
    float heightOffset = 0;
    bool jumps = false; // when the ball is shot

    REFLECT(WallPlayerDefinition, position, attacker, heightOffset, jumps);
};

// The wall of one shot.
struct WallPlayers {
    PlayerJerseyDefinition attackerJersey;
    PlayerJerseyDefinition defenderJersey;
    std::vector<WallPlayerDefinition> players;

    REFLECT(WallPlayers, attackerJersey, defenderJersey, players);
};
