#include "match/pitch/PitchSettings.h"

DESCRIBE(PitchSettings) {
    type.Base<DataAsset>()
        .Field("match", &PitchSettings::match)
        .Field("level", &PitchSettings::level)
        .Field("shooterStats", &PitchSettings::shooterStats)
        .Field("goalkeeperStats", &PitchSettings::goalkeeperStats)
        .Field("goalsPerZone", &PitchSettings::goalsPerZone)
        .Field("shotsPerZone", &PitchSettings::shotsPerZone);
}
