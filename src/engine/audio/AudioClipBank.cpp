/*
 * Describes the bank to reflection, with DataAsset as its base and each sound as a field.
 */
#include "engine/audio/AudioClipBank.h"

namespace Kavrin::Audio {

DESCRIBE(AudioClipBank) {
    type.Base<DataAsset>()
        FIELDS(AudioClipBank, Whistle, BallShot, CrowdLoop, GoalScoreCrowdCheer, CrowdSigh, PostHit, MainTheme,
               ButtonClick, PackGroundHit, PackTwistStart, PackFlip1, PackFlip2, PackBump);
}

} // namespace Kavrin::Audio
