#include "engine/audio/AudioClipBank.h"

namespace Kavrin::Audio {

DESCRIBE(AudioClipBank) {
    type.Base<DataAsset>()
        .Field("Whistle", &AudioClipBank::Whistle)
        .Field("BallShot", &AudioClipBank::BallShot)
        .Field("CrowdLoop", &AudioClipBank::CrowdLoop)
        .Field("GoalScoreCrowdCheer", &AudioClipBank::GoalScoreCrowdCheer)
        .Field("CrowdSigh", &AudioClipBank::CrowdSigh)
        .Field("PostHit", &AudioClipBank::PostHit)
        .Field("MainTheme", &AudioClipBank::MainTheme)
        .Field("ButtonClick", &AudioClipBank::ButtonClick)
        .Field("PackGroundHit", &AudioClipBank::PackGroundHit)
        .Field("PackTwistStart", &AudioClipBank::PackTwistStart)
        .Field("PackFlip1", &AudioClipBank::PackFlip1)
        .Field("PackFlip2", &AudioClipBank::PackFlip2)
        .Field("PackBump", &AudioClipBank::PackBump);
}

} // namespace Kavrin::Audio
