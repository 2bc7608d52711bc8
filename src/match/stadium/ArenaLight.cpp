#include "match/stadium/ArenaLight.h"

#include "match/stadium/Floodlight.h"
#include "platform/render/Shader.h"
#include "platform/scene/SceneObject.h"

#include <span>

namespace {

// What shaders/Tone.glsl and its neighbours know of an arena.
std::span<const ShaderProperty> Properties() {
    static const ShaderProperty properties[] = {
        ShaderProperty("_SkyTone"),   ShaderProperty("_StandsTone"),  ShaderProperty("_GrassTone"),
        ShaderProperty("_LinesTone"), ShaderProperty("_FiguresTone"), ShaderProperty("_Fans"),
        ShaderProperty("_SunTurn"),   ShaderProperty("_Strengths")};
    return properties;
}

} // namespace

DESCRIBE(ArenaLight) {
    type.Base<Component>()
        PRIVATE_FIELDS(ArenaLight, sky, stands, grass, lines, figures, fans, sun, shadows, haze, lamps);
}

DESCRIBE(Arenas) { type.Base<Component>(); }

Matrix4x4 Tone::ToMatrix() const {
    const Vector3 low{black.r, black.g, black.b};
    const Vector3 range = Vector3{white.r, white.g, white.b} - low;
    constexpr Vector3 Brightness{0.3f, 0.6f, 0.1f};
    Matrix4x4 result;
    for (int row = 0; row < 3; ++row) {
        for (int column = 0; column < 3; ++column)
            result(row, column) = range[row] * Lerp(Brightness[column], row == column ? 1.0f : 0.0f, fullness);
        result(row, 3) = low[row];
    }
    return result;
}

void ArenaLight::HandleEnable() {
    Matrix4x4 redToFans;
    redToFans(0, 0) = fans.r;
    redToFans(1, 0) = fans.g;
    redToFans(2, 0) = fans.b;
    const Quaternion evening = Quaternion::Euler(ArenaLight::Evening);
    const Quaternion rotation = Quaternion::Euler(sun);
    const Matrix4x4 values[] = {sky.ToMatrix(),
                                stands.ToMatrix(),
                                grass.ToMatrix(),
                                lines.ToMatrix(),
                                figures.ToMatrix(),
                                redToFans,
                                Matrix4x4::Rotate(rotation * Inverse(evening)),
                                Matrix4x4::Scale({haze, shadows, lamps})};
    for (std::size_t i = 0; i < std::size(values); ++i)
        Shader::SetGlobalMatrix(Properties()[i], values[i]);
    for (const Ref<Floodlight>& floodlight : FindAll<Floodlight>())
        floodlight->GetTransform().SetRotation(rotation);
}

void ArenaLight::HandleDisable() {
    for (const ShaderProperty& property : Properties())
        Shader::SetGlobalMatrix(property, Matrix4x4::Identity);
}

void Arenas::Enter(int arena) {
    Transform& lights = GetTransform();
    // First the old one goes: it leaves no light behind.
    for (int i = 0; i < lights.ChildCount(); ++i)
        if (i != arena)
            lights.Child(i).GetSceneObject().SetActive(false);
    if (arena >= 0 && arena < lights.ChildCount())
        lights.Child(arena).GetSceneObject().SetActive(true);
}
