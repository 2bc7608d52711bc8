#pragma once

#include "records/match/TargetDefinition.h"

#include <span>
#include <string>
#include <vector>

// The rules that all modes share: where the ball lies, and what a goal is worth.
class MatchModelUtil {
public:
    // Draws from the match's seeded numbers.
    static Vector3 ChooseBallPosition(ZoneType currentZone, const LevelInfo& level);

    static int CalculatePointsWithStreakBonus(int pointsWithoutStreak, int streakLength, int shotsForComboStart,
                                              int maxShotsForStreak, int bonusPointsPerStreak);
    // What hitting each target would bring now. Those at the goal's frame come first.
    static std::vector<TargetDefinition> CalculateTargetPoints(std::span<const PostTarget> postTargets,
                                                               std::span<const MovingTarget> movingTargets,
                                                               int totalGoals, int comboLength, int shotsForComboStart,
                                                               GoalType previousGoalType, bool shouldHaveExtraLife,
                                                               int maxShotsForStreak, int bonusPointsPerStreak);
    static int CalculateComboLength(GoalType goalType, GoalType previousGoalType, int currentComboLength);
    static int GetPoints(GoalType goalType, int baseGoalPoints, std::span<const TargetDefinition> targetPoints);

    // As the server knows it.
    static std::string GetMatchStatusString(MatchStatus status);
};
