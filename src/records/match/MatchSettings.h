#pragma once

#include "platform/base/Reflect.h"

// How shots are simulated. "Worst" and "best", "min" and "max" are the ends of ranges in which a player's stats choose.
struct MatchSettings {
    float minShootPower = 0;
    float maxShootPower = 0;
    float minCurvePower = 0;
    float maxCurvePower = 0;
    // Seconds from the kick to the end of the shot.
    float delayAfterShotWorst = 0;
    float delayAfterShotBest = 0;
    int shotsRequiredToChangeZone = 0;
    float goalkeeperReactionTimeWorst = 0;
    float goalkeeperReactionTimeBest = 0;
    // The push that he gives the ball along z.
    float goalkeeperStrengthWorst = 0;
    float goalkeeperStrengthBest = 0;
    int baseGoalPoints = 0; // of a goal that hits no target
    // Seconds before the goalkeeper follows the ball.
    float evalTimeWorst = 0;
    float evalTimeBest = 0;
    float sidestepSpeedWorst = 0;
    float sidestepSpeedBest = 0;
    int maxShotsForStreak = 0;
    int bonusPointsPerStreak = 0;
    float goalkeeperSpinCorrection = 0; // how much he allows for curve

    REFLECT(MatchSettings, minShootPower, maxShootPower, minCurvePower, maxCurvePower, delayAfterShotWorst,
            delayAfterShotBest, shotsRequiredToChangeZone, goalkeeperReactionTimeWorst, goalkeeperReactionTimeBest,
            goalkeeperStrengthWorst, goalkeeperStrengthBest, baseGoalPoints, evalTimeWorst, evalTimeBest,
            sidestepSpeedWorst, sidestepSpeedBest, maxShotsForStreak, bonusPointsPerStreak, goalkeeperSpinCorrection);
};
