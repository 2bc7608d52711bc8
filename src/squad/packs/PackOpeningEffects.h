#pragma once

#include "engine/components/BehaviourProxy.h"
#include "platform/render/ParticleSystem.h"
#include "records/squad/PackRecords.h"

// Sparks and ashes in the colours of the pack.
class PackOpeningParticles final : public Kavrin::Util::EngineLib::BehaviourProxy {
public:
    // They stay as the file has them for a type without colours of its own.
    void Initialize(PackType type);

private:
    // By the type's number.
    std::vector<Color> particleColorMin;
    std::vector<Color> particleColorMax;
    std::vector<int> particleTwistEmission; // sparks for each length that the pack moves
    Ref<ParticleSystem> twistParticle;
    Ref<ParticleSystem> collisionParticle;
    Ref<ParticleSystem> collisionAshParticle;

    REFLECTED(PackOpeningParticles);
};

// What the pack's moves play, by these names.
class PackOpeningSounds final : public Kavrin::Util::EngineLib::BehaviourProxy {
public:
    void PlayPackGroundHitSound();
    void PlayPackFlip1Sound();
    void PlayPackFlip2Sound();
    void PlayPackTwistSound();
    void PlayPackBumpSound(std::string volume); // a number

    REFLECTED(PackOpeningSounds);
};
