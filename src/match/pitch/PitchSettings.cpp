#include "match/pitch/PitchSettings.h"

DESCRIBE(PitchSettings) {
    type.Base<DataAsset>()
        FIELDS(PitchSettings, match, level, shooterStats, goalkeeperStats, goalsPerZone, shotsPerZone);
}
