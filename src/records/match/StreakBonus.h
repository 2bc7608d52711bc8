#pragma once

#include "platform/math/Scalar.h"

#include <algorithm>

// What a target is worth in a streak: half as much again from its start on, and a bonus for each shot beyond.
inline int PointsWithStreakBonus(int pointsWithoutStreak, int streakLength, int shotsForComboStart, int maxShotsForStreak,
                                 int bonusPointsPerStreak) {
    if (streakLength < shotsForComboStart)
        return pointsWithoutStreak;
    const int shotsBeyondStart = std::min(streakLength, shotsForComboStart + maxShotsForStreak) - shotsForComboStart;
    return pointsWithoutStreak + 5 * CeilToInt(float(pointsWithoutStreak) / 10) + shotsBeyondStart * bonusPointsPerStreak;
}
