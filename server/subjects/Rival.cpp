#include "server/subjects/Rival.h"

#include "platform/base/Guid.h"
#include "platform/math/Random.h"
#include "records/match/StreakBonus.h"

#include <cmath>

Rival::Rival(const Json& opponents, const Json& opponent, const MatchSettings& settings, int goalkeeper, int shotsForComboStart,
             Random& dice)
    : play(opponent["play"]), pace(play["pace"].Number()), settings(settings), shotsForComboStart(shotsForComboStart),
      dice(&dice) {
    const double most = opponents["mostGoals"].Number();
    mostOdds = most / (1 - most);
    const double chance = play["goalChance"].Number();
    odds = chance / (1 - chance) *
           std::exp(-opponents["keeperPoint"].Number() * double(goalkeeper - play["againstKeeper"].Integer()));
}

std::int64_t Rival::PauseBeforeShot() {
    return std::int64_t(play["secondsPerShot"].Number() * 1000 * (0.9 + 0.2 * dice->NextDouble()));
}

ShotInfo Rival::Shoot(int pointsAgainst) {
    const double oddsNow = std::min(odds * std::exp(pace * (pointsAgainst - score) / 100), mostOdds);
    ShotInfo shot{.id = NewGuid()};
    if (dice->NextDouble() * (1 + oddsNow) >= oddsNow) {
        streak = 0;
        shot.outcome = dice->NextDouble() < 0.5 ? ScenarioOutcomes::SavedByGoalkeeper : ScenarioOutcomes::Missed;
        return shot;
    }
    const Aim goal = dice->NextDouble() < play["targetShare"].Number() ? Aim::Target : Aim::Goal;
    streak = goal == Aim::Target && lastGoal == Aim::Target ? streak + 1 : 1;
    lastGoal = goal;
    shot.outcome = ScenarioOutcomes::Goal;
    shot.shotScoreBase = goal == Aim::Goal ? settings.baseGoalPoints
                                           : PointsWithStreakBonus(int(play["targetPoints"].Integer()), streak, shotsForComboStart,
                                                                   settings.maxShotsForStreak, settings.bonusPointsPerStreak);
    shot.shotScorePlayerBonus = int(play["playerBonus"].Integer());
    shot.shotScoreTotal = shot.shotScoreBase + shot.shotScorePlayerBonus;
    score += shot.shotScoreTotal;
    return shot;
}
