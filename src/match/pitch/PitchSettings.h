#pragma once

#include "engine/singletons/SingletonDataAsset.h"
#include "records/match/LevelInfo.h"
#include "records/match/MatchSettings.h"

// Who plays on the pitch, and how it grows harder: assets/DataAssetSingletons/PitchSettings.data.
class PitchSettings final : public Kavrin::Util::Singleton::SingletonDataAssetResources<PitchSettings> {
    REFLECTED(PitchSettings);

public:
    MatchSettings match;
    LevelInfo level;
    float shooterStats = 70;
    float goalkeeperStats = 50;
    // The ball moves to the next zone after so many goals, or so many shots.
    int goalsPerZone = 2;
    int shotsPerZone = 4;
};
