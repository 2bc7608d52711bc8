#include "squad/packs/PackOpeningEffects.h"

#include "engine/audio/AudioClipBank.h"
#include "engine/audio/SoundManager.h"
#include "platform/base/Log.h"

#include <cstdlib>

using Kavrin::Audio::AudioClipBank;

DESCRIBE(PackOpeningParticles) {
    type.Base<BehaviourProxy>()
        PRIVATE_FIELDS(PackOpeningParticles, particleColorMin, particleColorMax, particleTwistEmission, twistParticle,
                       collisionParticle, collisionAshParticle);
}
DESCRIBE(PackOpeningSounds) {
    type.Base<BehaviourProxy>()
        .Method<&PackOpeningSounds::PlayPackGroundHitSound>("PlayPackGroundHitSound")
        .Method<&PackOpeningSounds::PlayPackFlip1Sound>("PlayPackFlip1Sound")
        .Method<&PackOpeningSounds::PlayPackFlip2Sound>("PlayPackFlip2Sound")
        .Method<&PackOpeningSounds::PlayPackTwistSound>("PlayPackTwistSound")
        .Method<&PackOpeningSounds::PlayPackBumpSound>("PlayPackBumpSound");
}

void PackOpeningParticles::Initialize(PackType type) {
    const std::size_t number = std::size_t(type);
    if (number >= std::min({particleColorMin.size(), particleColorMax.size(), particleTwistEmission.size()}))
        return;
    const ParticleColorRange color{particleColorMin[number], particleColorMax[number]};
    const float emission = float(particleTwistEmission[number]);
    if (twistParticle) {
        twistParticle->Settings().color = color;
        twistParticle->Settings().rateOverDistance = {emission, 1.5f * emission};
    }
    if (collisionParticle)
        collisionParticle->Settings().color = color;
    if (collisionAshParticle) {
        const Color ash{color.min.r * 0.2f, color.min.g * 0.2f, color.min.b * 0.2f, color.min.a * 0.2f};
        collisionAshParticle->Settings().color = {ash, ash};
    }
}

static void Play(const Ref<Sound>& clip, float volume) { Kavrin::Audio::SoundManager::Instance().Play(clip, volume); }

void PackOpeningSounds::PlayPackGroundHitSound() { Play(AudioClipBank::I()->PackGroundHit, 1); }
void PackOpeningSounds::PlayPackFlip1Sound() { Play(AudioClipBank::I()->PackFlip1, 1); }
void PackOpeningSounds::PlayPackFlip2Sound() { Play(AudioClipBank::I()->PackFlip2, 1.5f); }
void PackOpeningSounds::PlayPackTwistSound() { Play(AudioClipBank::I()->PackTwistStart, 2); }
void PackOpeningSounds::PlayPackBumpSound(std::string volume) {
    Play(AudioClipBank::I()->PackBump, std::strtof(volume.c_str(), nullptr));
}
