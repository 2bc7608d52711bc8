/*
 * Converts colors between float channels, packed bytes, web text and hue, saturation and
 * lightness. Pack and the shifts that mirror it settle the byte order, and RGBtoHSL derives its
 * values from the chroma and largest channel that RGBtoHCV finds.
 */
#include "core/math/ColorUtil.h"

namespace Kavrin::Util::BaseLib::ColorUtil {

namespace {

std::uint32_t Pack(std::uint8_t highest, std::uint8_t high, std::uint8_t low, std::uint8_t lowest) {
    return std::uint32_t(highest) << 24 | std::uint32_t(high) << 16 | std::uint32_t(low) << 8 | lowest;
}

struct HueChromaValue {
    float hue;
    float chroma;
    float value;
};

// Two swaps leave the largest channel in q.x, the others in q.y and q.w, and the matching hue
// offset in q.z. Orange (1, 0.5, 0) gives q = (1, 0, 0, 0.5), so chroma 1 and hue 0.5 / 6, about
// 0.083 of a turn.
HueChromaValue RGBtoHCV(const Color& c) {
    const Vector4 p = c.g < c.b ? Vector4{c.b, c.g, -1, 2.0f / 3} : Vector4{c.g, c.b, 0, -1.0f / 3};
    const Vector4 q = c.r < p.x ? Vector4{p.x, p.y, p.w, c.r} : Vector4{c.r, p.y, p.z, p.x};
    const float chroma = q.x - std::min(q.w, q.y);
    return {std::fabs((q.w - q.y) / (6 * chroma + Epsilon) + q.z), chroma, q.x};
}

} // namespace

// Only splits and scales the bytes, without any gamma: 0x80FF8000 becomes red 1, green 0.502, blue
// 0, alpha 0.502.
Color ConvertSRGBColor(std::uint32_t color) {
    return CreateFromRGB256(float(color >> 16 & 0xFF), float(color >> 8 & 0xFF), float(color & 0xFF),
                            float(color >> 24));
}

std::string ColorToWebColor(const Color32& color) {
    constexpr char Digits[] = "0123456789ABCDEF";
    std::string text;
    for (const std::uint8_t channel : {color.r, color.g, color.b})
        text += {Digits[channel >> 4], Digits[channel & 0xF]};
    return text;
}

// Three bytes stay below 2^24, so a float holds them exactly; a fourth would not fit, hence the
// separate alpha.
Vector2 PackToVector2(const Color32& color) { return {float(Pack(0, color.r, color.g, color.b)), float(color.a)}; }

float PackColorToRGBA(const Color32& color) { return float(std::int32_t(Pack(color.r, color.g, color.b, color.a))); }

Color32 UnpackColorFromRGBA(std::uint32_t packedColor) {
    return {std::uint8_t(packedColor >> 24), std::uint8_t(packedColor >> 16), std::uint8_t(packedColor >> 8),
            std::uint8_t(packedColor)};
}

Color RGBtoHSL(const Color& RGB) {
    const auto [hue, chroma, value] = RGBtoHCV(RGB);
    const float lightness = value - 0.5f * chroma;
    // For black and white the divisor shrinks to Epsilon while chroma is 0, which gives 0.
    const float saturation = chroma / (1 - std::fabs(2 * lightness - 1) + Epsilon);
    return {hue, saturation, lightness, RGB.a};
}

} // namespace Kavrin::Util::BaseLib::ColorUtil
