#include "squad/balls/BallsModel.h"

int BallsModel::CalculateBonusPointsAfterGoal(const BallInfo& ball, GoalType goalType, int basePoints,
                                              int playerBonusPoints, int remainingSeconds) {
    const BallScoreInfluenceInfo& influence = ball.scoreInfluenceInfo;
    for (const GoalBonus& bonus : influence.goalBonuses)
        if (bonus.goalType == goalType)
            return bonus.amount;
    if (remainingSeconds >= influence.secondAfterWhichMultiplierApplies)
        return 0;
    return (influence.timeBasedMultiplier - 1) * (basePoints + playerBonusPoints);
}

int BallsModel::CalculateBonusPointsAtEndOfScenario(const BallInfo& ball, bool isGoal) {
    return isGoal ? 0 : ball.scoreInfluenceInfo.penaltyForMissedShot;
}

int BallsModel::CalculateBonusPointsAfterPostHit(const BallInfo& ball) {
    return ball.scoreInfluenceInfo.bonusForHittingPosts;
}
