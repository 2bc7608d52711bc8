#include "match/rules/MatchModelUtil.h"

#include "match/level/TXRandom.h"
#include "match/rules/GoalTypeExtensions.h"
#include "match/rules/Progression.h"
#include "records/match/StreakBonus.h"

Vector3 MatchModelUtil::ChooseBallPosition(ZoneType currentZone, const LevelInfo& level) {
    // Each line draws x before z.
    const auto place = [](float x, float z) { return Vector3{x, 0, -z}; };
    switch (currentZone) {
    case ZoneType::CentralLeft: {
        const float x = -TXRandom::GetSeededRandom(0.0f, 20.0f);
        return place(x, level.GetRandomDistance());
    }
    case ZoneType::CentralRight: {
        const float x = TXRandom::GetSeededRandom(0.0f, 20.0f);
        return place(x, level.GetRandomDistance());
    }
    case ZoneType::Left45: {
        const float x = -level.GetRandomDistance();
        return place(x, level.GetRandomDistance());
    }
    case ZoneType::Right45: {
        const float x = level.GetRandomDistance();
        return place(x, level.GetRandomDistance());
    }
    case ZoneType::CornerLeft: {
        const float x = -level.GetRandomDistance();
        return place(x, TXRandom::GetSeededRandom(10.0f, 20.0f));
    }
    case ZoneType::CornerRight: {
        const float x = level.GetRandomDistance();
        return place(x, TXRandom::GetSeededRandom(10.0f, 20.0f));
    }
    default: return {};
    }
}

int MatchModelUtil::CalculatePointsWithStreakBonus(int pointsWithoutStreak, int streakLength, int shotsForComboStart,
                                                   int maxShotsForStreak, int bonusPointsPerStreak) {
    return PointsWithStreakBonus(pointsWithoutStreak, streakLength, shotsForComboStart, maxShotsForStreak,
                                 bonusPointsPerStreak);
}

std::vector<TargetDefinition> MatchModelUtil::CalculateTargetPoints(
    std::span<const PostTarget> postTargets, std::span<const MovingTarget> movingTargets, int totalGoals,
    int comboLength, int shotsForComboStart, GoalType previousGoalType, bool shouldHaveExtraLife, int maxShotsForStreak,
    int bonusPointsPerStreak) {
    const auto continuesStreak = [&](TargetPosition position) {
        return comboLength >= shotsForComboStart - 1 &&
               GoalTypeExtensions::CompareGoalTypeAndTargetPosition(previousGoalType, position);
    };
    const auto withBonus = [&](int points, bool isActive) {
        return CalculatePointsWithStreakBonus(points, isActive ? comboLength + 1 : 0, shotsForComboStart,
                                              maxShotsForStreak, bonusPointsPerStreak);
    };

    std::vector<TargetDefinition> result;
    for (const PostTarget& target : postTargets) {
        const bool isActive = continuesStreak(target.position);
        result.emplace_back(target.id, target.position, std::nullopt, target, withBonus(target.value, isActive), isActive);
    }
    for (const MovingTarget& target : movingTargets) {
        const bool isActive = continuesStreak(TargetPosition::CircleTargetWithPoints);
        if (shouldHaveExtraLife) {
            result.emplace_back(target.id, TargetPosition::ExtraLife, target, std::nullopt, 0, isActive);
            continue;
        }
        const float progress =
            Progression(totalGoals, target.shootNumberWhenMinIsShown, target.shootNumberWhenMaxIsReached);
        const int points = 5 * CeilToInt(Lerp(target.minValue, target.maxValue, progress) / 5);
        result.emplace_back(target.id, TargetPosition::CircleTargetWithPoints, target, std::nullopt,
                            withBonus(points, isActive), isActive);
    }
    return result;
}

int MatchModelUtil::CalculateComboLength(GoalType goalType, GoalType previousGoalType, int currentComboLength) {
    const auto bothAre = [&](bool (*isOfKind)(GoalType)) { return isOfKind(goalType) && isOfKind(previousGoalType); };
    const bool isSameKind = bothAre(&GoalTypeExtensions::IsGoalTypeACornerTarget) ||
                            bothAre(&GoalTypeExtensions::IsGoalTypeAPostTarget) ||
                            bothAre(&GoalTypeExtensions::IsGoalTypeACircleTarget) ||
                            bothAre([](GoalType type) { return type == GoalType::TopBar; });
    return isSameKind ? currentComboLength + 1 : 1;
}

int MatchModelUtil::GetPoints(GoalType goalType, int baseGoalPoints, std::span<const TargetDefinition> targetPoints) {
    const auto pointsAt = [&](TargetPosition position) {
        for (const TargetDefinition& target : targetPoints)
            if (target.Position() == position)
                return target.Value();
        // The circles of the tutorial and of events have no points of their own.
        return baseGoalPoints;
    };
    switch (goalType) {
    case GoalType::LeftPost: return pointsAt(TargetPosition::PostLeft);
    case GoalType::RightPost: return pointsAt(TargetPosition::PostRight);
    case GoalType::LeftCorner: return pointsAt(TargetPosition::CornerLeft);
    case GoalType::RightCorner: return pointsAt(TargetPosition::CornerRight);
    case GoalType::TopBar: return pointsAt(TargetPosition::Top);
    case GoalType::CircleTarget: return pointsAt(TargetPosition::CircleTargetWithPoints);
    default: return baseGoalPoints;
    }
}

std::string MatchModelUtil::GetMatchStatusString(MatchStatus status) {
    switch (status) {
    case MatchStatus::Playing: return "playing";
    case MatchStatus::Intro: return "intro";
    case MatchStatus::TimeIsUp: return "timeIsUp";
    case MatchStatus::Finished:
    case MatchStatus::Paused: return "finished";
    case MatchStatus::Retired: return "retired";
    }
    return "Match status doesnt exist";
}
