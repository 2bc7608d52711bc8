/*
 * Changes a particle system's settings in place: whether it emits, and its start colour.
 */
#pragma once

#include "platform/render/ParticleSystem.h"

namespace Kavrin::Util::EngineLib::ParticleSystemExtensions {

inline void EnableEmission(ParticleSystem& particleSystem, bool on) {
    particleSystem.Settings().emits = on;
}

inline void SetMainStartColor(ParticleSystem& particleSystem, const Color& color) {
    // The setting takes two colours; giving the same one twice leaves no variation between them.
    particleSystem.Settings().color = {color, color};
}

} // namespace Kavrin::Util::EngineLib::ParticleSystemExtensions
