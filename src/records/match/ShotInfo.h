#pragma once

#include "records/match/MatchEnumerations.h"

#include <string>

// A finished shot, as every mode reports it.
struct ShotInfo {
    ScenarioOutcomes outcome = ScenarioOutcomes::NotDecided;
    int shotScoreTotal = 0; // the sum of the other three
    int shotScoreBase = 0;
    int shotScorePlayerBonus = 0;
    int shotScoreBallBonus = 0; // may be below 0
    std::string id;             // new for each shot

    REFLECT(ShotInfo, outcome, shotScoreTotal, shotScoreBase, shotScorePlayerBonus, shotScoreBallBonus, id);
};
