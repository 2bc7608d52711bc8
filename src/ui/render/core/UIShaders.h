#pragma once

#include "platform/base/Ref.h"

#include <string>

class Material;
class Shader;

// A shader of the interface by its name, looked up when it is needed.
struct GUIShader {
    std::string shaderName;

    Ref<Shader> EngineShader() const;
    operator Ref<Shader>() const { return EngineShader(); }

    static const GUIShader KavrinPremultipliedUnified;
    static const GUIShader KavrinUnified;
    static const GUIShader GuiPremultipliedColored;
    static const GUIShader GuiTransparentColored;
    static const GUIShader GuiFontShader;
    static const GUIShader AtlasingShader;
};

namespace UIShaderParams {

// Whether it shows its picture through a second one.
bool HasMask(const Material& material);
// Whether it expects colours multiplied with their alpha. None doesn't.
bool IsPremultiplied(const Ref<Material>& material);

} // namespace UIShaderParams
