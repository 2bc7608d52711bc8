#pragma once

#include "records/match/MatchEnumerations.h"

class GoalTypeExtensions {
public:
    static bool IsGoalTypeAPostTarget(GoalType type);
    static bool IsGoalTypeACornerTarget(GoalType type);
    static bool IsGoalTypeACircleTarget(GoalType type);

    // A target there is of the same kind as such a goal, so hitting it goes on with the streak.
    static bool CompareGoalTypeAndTargetPosition(GoalType goalType, TargetPosition targetPosition);
};
