/*
 * Holds colors as floats for arithmetic and as bytes for storage, with conversions between the
 * two. The arithmetic treats alpha like the other channels and clamps nothing, so results may
 * leave 0 to 1 until ToColor32 clamps them.
 */
#pragma once

#include "platform/math/Vector4.h"

#include <cstdint>

// Channels from 0 to 1; above 1 for light that glares.
struct Color {
    float r = 0;
    float g = 0;
    float b = 0;
    float a = 1;

    // Only declared here, since Color is incomplete inside its own body; the values follow below
    // it.
    static const Color Clear;
    static const Color Black;
    static const Color White;
    static const Color Gray;
    static const Color Red;
    static const Color Green;
    static const Color Blue;
};

inline constexpr Color Color::Clear{0, 0, 0, 0};
inline constexpr Color Color::Black{0, 0, 0, 1};
inline constexpr Color Color::White{1, 1, 1, 1};
inline constexpr Color Color::Gray{0.5f, 0.5f, 0.5f, 1};
inline constexpr Color Color::Red{1, 0, 0, 1};
inline constexpr Color Color::Green{0, 1, 0, 1};
inline constexpr Color Color::Blue{0, 0, 1, 1};

constexpr Color operator+(const Color& a, const Color& b) { return {a.r + b.r, a.g + b.g, a.b + b.b, a.a + b.a}; }
constexpr Color operator-(const Color& a, const Color& b) { return {a.r - b.r, a.g - b.g, a.b - b.b, a.a - b.a}; }
constexpr Color operator*(const Color& a, const Color& b) { return {a.r * b.r, a.g * b.g, a.b * b.b, a.a * b.a}; }
constexpr Color operator*(const Color& c, float factor) {
    return {c.r * factor, c.g * factor, c.b * factor, c.a * factor};
}
constexpr Color operator*(float factor, const Color& c) { return c * factor; }

// Equal when no eye could tell them apart.
constexpr bool operator==(const Color& a, const Color& b) {
    return Vector4{a.r, a.g, a.b, a.a} == Vector4{b.r, b.g, b.b, b.a};
}

// A t outside 0 to 1 goes past the ends: from 0.2 to 0.6, t = 1.5 gives 0.8.
constexpr Color LerpUnclamped(const Color& a, const Color& b, float t) { return a + (b - a) * t; }
constexpr Color Lerp(const Color& a, const Color& b, float t) { return LerpUnclamped(a, b, Clamp01(t)); }

// Four bytes, as in vertices and pictures.
struct Color32 {
    std::uint8_t r = 0;
    std::uint8_t g = 0;
    std::uint8_t b = 0;
    std::uint8_t a = 255;

    bool operator==(const Color32&) const = default;
};

inline Color32 ToColor32(const Color& color) {
    // Clamps before the cast, where a channel of 2 would become 510 and wrap to 254. Rounding lets
    // a byte survive the way through ToColor and back.
    const auto byte = [](float channel) { return std::uint8_t(RoundToInt(Clamp01(channel) * 255)); };
    return {byte(color.r), byte(color.g), byte(color.b), byte(color.a)};
}
constexpr Color ToColor(const Color32& color) {
    // Divides by 255, not 256, so that 255 becomes exactly 1.
    return {float(color.r) / 255, float(color.g) / 255, float(color.b) / 255, float(color.a) / 255};
}

void DescribeType(TypeBuilder<Color>& type);
void DescribeType(TypeBuilder<Color32>& type);
