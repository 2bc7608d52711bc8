#pragma once

#include "squad/records/BallRecords.h"

// The player's balls.
class BallsModel {
public:
    // What a ball adds to the score. The first entry for the goal's type counts, else the multiplier of the last seconds.
    static int CalculateBonusPointsAfterGoal(const BallInfo& ball, GoalType goalType, int basePoints,
                                             int playerBonusPoints, int remainingSeconds);
    static int CalculateBonusPointsAtEndOfScenario(const BallInfo& ball, bool isGoal);
    // For the first post hit of a shot.
    static int CalculateBonusPointsAfterPostHit(const BallInfo& ball);
};
