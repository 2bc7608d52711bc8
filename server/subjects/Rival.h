#pragma once

#include "platform/base/Json.h"
#include "records/match/MatchSettings.h"
#include "records/match/ShotInfo.h"

class Random;

// How a name of the world's data plays a match: he shoots at his own pace, and better the further he is behind.
// tools/world/sim/match.py rolls by the same rules.
class Rival {
public:
    // Against that goalkeeper, with a ball whose streaks begin at so many shots.
    Rival(const Json& opponents, const Json& opponent, const MatchSettings& settings, int goalkeeper, int shotsForComboStart,
          Random& dice);

    std::int64_t PauseBeforeShot(); // milliseconds
    // When the other side has reported so many points.
    ShotInfo Shoot(int pointsAgainst);

private:
    enum class Aim { Missed, Goal, Target };

    Json play;
    double odds; // of a goal while both have as many points
    double mostOdds; // however far he is behind
    double pace;
    MatchSettings settings;
    int shotsForComboStart;
    Random* dice;

    int score = 0;
    int streak = 0;
    Aim lastGoal = Aim::Missed;
};
