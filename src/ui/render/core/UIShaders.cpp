/*
 * Names the interface's shaders, finds them by these names on each request, and reads two
 * properties of a material from its keywords and its shader's name.
 */
#include "ui/render/core/UIShaders.h"

#include "platform/render/Material.h"

const GUIShader GUIShader::KavrinPremultipliedUnified{"Kavrin/GUI/Premultiplied Unified"};
const GUIShader GUIShader::KavrinUnified{"Kavrin/GUI/Unified"};
const GUIShader GUIShader::GuiPremultipliedColored{"Unlit/Premultiplied Colored"};
const GUIShader GUIShader::GuiTransparentColored{"Unlit/Transparent Colored"};
const GUIShader GUIShader::GuiFontShader{"Unlit/Dynamic Font"};
const GUIShader GUIShader::AtlasingShader{"Kavrin/GUI/AtlasingShader"};

Ref<Shader> GUIShader::EngineShader() const { return Shader::Find(shaderName); }

bool UIShaderParams::HasMask(const Material& material) { return material.IsKeywordEnabled("USE_MASK_ON"); }

bool UIShaderParams::IsPremultiplied(const Ref<Material>& material) {
    // The name decides, case included: "Unlit/Premultiplied Colored" counts, "Kavrin/GUI/Unified"
    // doesn't.
    return material && material->GetShader() &&
           material->GetShader()->Name().find("Premultiplied") != std::string::npos;
}
