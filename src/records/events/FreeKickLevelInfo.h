#pragma once

#include "records/match/LevelInfo.h"
#include "records/match/WallPlayers.h"
#include "records/squad/BallRecords.h"

#include <optional>
#include <vector>

// What a shot of an event was worth.
enum class FreeKickGoalType {
    RedTarget = 1,
    BlueTarget = 2,
    GreenTarget = 3,
    Goal = 4, // through none of them
    Miss = 5,
};
REFLECT_ENUM(FreeKickGoalType, RedTarget, BlueTarget, GreenTarget, Goal, Miss);

// What a stage of an event is played on: the same for all its shots.
struct FreeKickLevelInfo {
    std::optional<std::vector<PostTarget>> postTargets;
    std::optional<std::vector<MovingTarget>> movingTargets; // circles, each with its colour
    WallPlayers wallPlayers;
    std::optional<GoalKeeperDefinition> goalkeeper;
    BallDefinition ball;
    PlayerMessage shooter;

    REFLECT(FreeKickLevelInfo, postTargets, movingTargets, wallPlayers, goalkeeper, ball, shooter);
};
