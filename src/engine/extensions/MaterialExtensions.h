#pragma once

#include "platform/render/Material.h"

namespace Kavrin::Util::EngineLib::MaterialExtensions {

inline void DisableAllKeywords(Material& material) {
    material.SetKeywords({});
}

// How much it covers, 0 to 1. Nothing happens to a material that can't fade.
inline void SetAlpha(Material& material, float alpha) {
    static const ShaderProperty Alpha("_Alpha");
    static const ShaderProperty TintColor("_Color");
    if (material.HasProperty(Alpha))
        return material.SetFloat(Alpha, alpha);
    if (!material.HasProperty(TintColor))
        return;
    Color color = material.GetColor(TintColor);
    color.a = alpha;
    material.SetColor(TintColor, color);
}

// The one that all who show it share: itself, since nobody gets a copy without asking for it.
inline Material& GlobalInstance(Material& material) {
    return material;
}

} // namespace Kavrin::Util::EngineLib::MaterialExtensions
