#include "match/rules/GoalTypeExtensions.h"
#include "match/rules/MatchModelUtil.h"
#include "platform/base/Format.h"
#include "squad/balls/BallsModel.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

constexpr int ShotsForCombo = 3;
constexpr int MaxShotsForStreak = 2;
constexpr int BonusPerStreak = 10;

const PostTarget Frame[] = {{1, 20, TargetPosition::PostLeft, 1},    {2, 30, TargetPosition::CornerLeft, 1},
                            {3, 0, TargetPosition::Top, 1},          {4, 30, TargetPosition::CornerRight, 1},
                            {5, 20, TargetPosition::PostRight, 1}};
const MovingTarget Circle{.id = 6,
                          .minValue = 12,
                          .maxValue = 40,
                          .shootNumberWhenMinIsShown = 2,
                          .shootNumberWhenMaxIsReached = 6};

std::vector<TargetDefinition> Targets(int goals, int comboLength, GoalType previous, bool hasExtraLife = false) {
    return MatchModelUtil::CalculateTargetPoints(Frame, std::span(&Circle, 1), goals, comboLength, ShotsForCombo,
                                                 previous, hasExtraLife, MaxShotsForStreak, BonusPerStreak);
}

std::vector<int> Points(const std::vector<TargetDefinition>& targets) {
    std::vector<int> points;
    for (const TargetDefinition& target : targets)
        points.push_back(target.Value());
    return points;
}

} // namespace

TEST(Scoring, StreaksAddPointsUpToALimit) {
    const auto points = [](int base, int streak) {
        return MatchModelUtil::CalculatePointsWithStreakBonus(base, streak, ShotsForCombo, MaxShotsForStreak, BonusPerStreak);
    };
    EXPECT_EQ(points(20, 2), 20);
    EXPECT_EQ(points(20, 3), 30);
    EXPECT_EQ(points(25, 3), 40);
    EXPECT_EQ(points(20, 5), 50);
    EXPECT_EQ(points(20, 9), 50);
}

TEST(Scoring, TargetsOfTheLastGoalsKindGoOnWithTheStreak) {
    EXPECT_THAT(Points(Targets(0, 1, GoalType::LeftCorner)), ElementsAre(20, 30, 0, 30, 20, 15));
    EXPECT_THAT(Points(Targets(0, 2, GoalType::LeftCorner)), ElementsAre(20, 45, 0, 45, 20, 15));
    EXPECT_THAT(Points(Targets(0, 3, GoalType::TopBar)), ElementsAre(20, 30, 10, 30, 20, 15));
    EXPECT_THAT(Points(Targets(0, 2, GoalType::CircleTarget)), ElementsAre(20, 30, 0, 30, 20, 25));
    EXPECT_THAT(Points(Targets(0, 9, GoalType::Regular)), ElementsAre(20, 30, 0, 30, 20, 15));

    const std::vector<TargetDefinition> corners = Targets(0, 2, GoalType::RightCorner);
    EXPECT_TRUE(corners[1].IsComboActivated() && corners[3].IsComboActivated());
    EXPECT_FALSE(corners[0].IsComboActivated() || corners[5].IsComboActivated());
}

TEST(Scoring, TheCircleGrowsInValueWithTheGoals) {
    for (const auto& [goals, value] : {std::pair(0, 15), {2, 15}, {4, 30}, {6, 40}, {99, 40}})
        EXPECT_EQ(Targets(goals, 0, GoalType::Regular).back().Value(), value) << goals;

    const TargetDefinition extraLife = Targets(4, 0, GoalType::Regular, true).back();
    EXPECT_EQ(extraLife.Position(), TargetPosition::ExtraLife);
    EXPECT_EQ(extraLife.Value(), 0);

    // It jumps where both ends are the same goal.
    MovingTarget sudden = Circle;
    sudden.shootNumberWhenMaxIsReached = sudden.shootNumberWhenMinIsShown;
    for (const auto& [goals, value] : {std::pair(1, 15), {2, 40}})
        EXPECT_EQ(MatchModelUtil::CalculateTargetPoints({}, std::span(&sudden, 1), goals, 0, 3, GoalType::Regular, false, 2, 10)
                      .front().Value(), value);
}

TEST(Scoring, GoalsOfOneKindMakeAStreak) {
    struct Case {
        GoalType goal;
        GoalType previous;
        int length;
    };
    const Case cases[] = {{GoalType::LeftCorner, GoalType::RightCorner, 5}, {GoalType::LeftPost, GoalType::RightPost, 5},
                          {GoalType::CircleTarget, GoalType::ExtraLifeTarget, 5}, {GoalType::TopBar, GoalType::TopBar, 5},
                          {GoalType::TopBar, GoalType::LeftCorner, 1}, {GoalType::Regular, GoalType::Regular, 1},
                          {GoalType::LeftPost, GoalType::LeftCorner, 1}};
    for (const Case& goal : cases)
        EXPECT_EQ(MatchModelUtil::CalculateComboLength(goal.goal, goal.previous, 4), goal.length) << ToText(goal.goal);
}

TEST(Scoring, AGoalIsWorthItsTarget) {
    const std::vector<TargetDefinition> targets = Targets(99, 0, GoalType::Regular);
    const std::pair<GoalType, int> cases[] = {{GoalType::LeftPost, 20}, {GoalType::RightCorner, 30}, {GoalType::TopBar, 0},
                                              {GoalType::CircleTarget, 40}, {GoalType::Regular, 7},
                                              {GoalType::ExtraLifeTarget, 7}, {GoalType::BigTargetTop, 7}};
    for (const auto& [goal, points] : cases)
        EXPECT_EQ(MatchModelUtil::GetPoints(goal, 7, targets), points) << ToText(goal);
    // In the tutorial and in events circles have no points of their own.
    EXPECT_EQ(MatchModelUtil::GetPoints(GoalType::CircleTarget, 7, {}), 7);
}

TEST(Scoring, BallsChangeWhatAShotIsWorth) {
    BallInfo ball;
    ball.scoreInfluenceInfo = {.goalBonuses = {{GoalType::LeftPost, 0}, {GoalType::TopBar, 15}, {GoalType::TopBar, 99}},
                               .penaltyForMissedShot = -5,
                               .bonusForHittingPosts = 8,
                               .secondAfterWhichMultiplierApplies = 10,
                               .timeBasedMultiplier = 3};
    const auto bonus = [&ball](GoalType goal, int secondsLeft) {
        return BallsModel::CalculateBonusPointsAfterGoal(ball, goal, 20, 4, secondsLeft);
    };
    EXPECT_EQ(bonus(GoalType::TopBar, 9), 15);
    EXPECT_EQ(bonus(GoalType::LeftPost, 9), 0);
    EXPECT_EQ(bonus(GoalType::Regular, 9), 48);
    EXPECT_EQ(bonus(GoalType::Regular, 10), 0);
    EXPECT_EQ(BallsModel::CalculateBonusPointsAtEndOfScenario(ball, false), -5);
    EXPECT_EQ(BallsModel::CalculateBonusPointsAtEndOfScenario(ball, true), 0);
    EXPECT_EQ(BallsModel::CalculateBonusPointsAfterPostHit(ball), 8);
}
