#pragma once

#include "platform/math/Color.h"

#include <string>

namespace Kavrin::Util::BaseLib::ColorUtil {

// Keeps the hue and the saturation of greys from dividing by zero.
inline constexpr float Epsilon = 0.0000000001f;

// Without any tolerance.
constexpr bool EqualsMemorySafe(const Color& colorA, const Color& colorB) {
    return colorA.a == colorB.a && colorA.r == colorB.r && colorA.g == colorB.g && colorA.b == colorB.b;
}
constexpr Color GetWithAlpha(const Color& color, float alpha) { return {color.r, color.g, color.b, alpha}; }

constexpr Color CreateFromRGB256(float red, float green, float blue, float alpha = 255) {
    return {red / 255, green / 255, blue / 255, alpha / 255};
}
// From 0xAARRGGBB.
Color ConvertSRGBColor(std::uint32_t color);
// "FF8000"
std::string ColorToWebColor(const Color32& color);

// x holds red, green and blue, y the alpha.
Vector2 PackToVector2(const Color32& color);
// The number 0xRRGGBBAA, as near to it as a float comes.
float PackColorToRGBA(const Color32& color);
Color32 UnpackColorFromRGBA(std::uint32_t packedColor);

// Hue, saturation, lightness and the same alpha, all from 0 to 1.
Color RGBtoHSL(const Color& RGB);

} // namespace Kavrin::Util::BaseLib::ColorUtil

namespace Kavrin::Util::BaseLib::CustomColors {

inline constexpr Color Aqua{0, 1, 1, 1};
inline constexpr Color LightAqua{0.4f, 1, 1, 1};
inline constexpr Color DarkAqua{0, 0.5f, 1, 1};
inline constexpr Color LightRed{1, 0.2f, 0.2f, 1};

} // namespace Kavrin::Util::BaseLib::CustomColors
