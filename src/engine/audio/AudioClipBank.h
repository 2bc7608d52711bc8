/*
 * Gathers references to the game's sounds in one data asset, shared as a singleton. The source
 * file names each field again for reflection, so adding, renaming or removing one means changing
 * that list too.
 */
#pragma once

#include "engine/singletons/SingletonDataAsset.h"
#include "platform/audio/Sound.h"

namespace Kavrin::Audio {

// All sounds of the game.
class AudioClipBank final : public Util::Singleton::SingletonDataAssetResources<AudioClipBank> {
public:
    Ref<Sound> Whistle;
    Ref<Sound> BallShot;
    Ref<Sound> CrowdLoop;
    Ref<Sound> GoalScoreCrowdCheer;
    Ref<Sound> CrowdSigh;
    Ref<Sound> PostHit;
    Ref<Sound> MainTheme;
    Ref<Sound> ButtonClick;
    Ref<Sound> PackGroundHit;
    Ref<Sound> PackTwistStart;
    Ref<Sound> PackFlip1;
    Ref<Sound> PackFlip2;
    Ref<Sound> PackBump;

    REFLECTED(AudioClipBank);
};

} // namespace Kavrin::Audio
