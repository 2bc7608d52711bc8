#pragma once

#include "platform/math/Color.h"
#include "platform/math/Quaternion.h"
#include "platform/math/Rect.h"
#include "ui/render/core/Pivot.h"

#include <span>
#include <string>

class Camera;

// Small functions of the interface: indices and angles that wrap, colours as numbers, rectangles in pixels and in texture
// coordinates, springs that pull the same at any frame rate, distances.
namespace GuiMath {

// Not clamped.
constexpr float Lerp(float from, float to, float factor) { return from * (1 - factor) + to * factor; }
constexpr int ClampIndex(int value, int count) { return value < 0 ? 0 : value >= count ? count - 1 : value; }
constexpr int RepeatIndex(int value, int count) {
    if (count <= 0)
        return 0;
    const int rest = value % count;
    return rest < 0 ? rest + count : rest;
}
float WrapAngle(float degrees); // to -180 to 180
float Wrap01(float value);

// What is no digit counts as 15.
constexpr int HexToDecimal(char16_t digit) {
    if (digit >= '0' && digit <= '9')
        return digit - '0';
    if (digit >= 'A' && digit <= 'F')
        return digit - 'A' + 10;
    if (digit >= 'a' && digit <= 'f')
        return digit - 'a' + 10;
    return 15;
}
constexpr char DecimalToHexChar(int value) {
    return value < 10 ? char('0' + value) : value > 15 ? 'F' : char('A' + value - 10);
}
std::string DecimalToHex(int value); // of its low 24 bits
// Red in the highest byte, alpha in the lowest.
int ColorToInt(const Color& color);
Color IntToColor(int value);
inline Color HexToColor(int value) { return IntToColor(value); }
// With a space after every eight digits, counted from the end.
std::string IntToBinary(int value, int digits);

// Pixels count from the top, texture coordinates from the bottom.
Rect ConvertToTexCoords(Rect pixels, int width, int height);
Rect ConvertToPixels(const Rect& texCoords, int width, int height, bool round);
Rect MakePixelPerfect(Rect rect);
Rect MakePixelPerfect(const Rect& texCoords, int width, int height);
// Letters are sharp on whole pixels everywhere here.
constexpr Vector3 ApplyHalfPixelOffset(const Vector3& position) { return position; }
constexpr Vector3 ApplyHalfPixelOffset(const Vector3& position, const Vector3&) { return position; }

// The way that brings the rectangle into the area, which grows on both sides when it is too small.
Vector2 ConstrainRect(const Vector2& minRect, const Vector2& maxRect, Vector2 minArea, Vector2 maxArea);

// The way to go in this frame; the velocity gets less.
float SpringDampen(float& velocity, float strength, float deltaTime);
Vector2 SpringDampen(Vector2& velocity, float strength, float deltaTime);
Vector3 SpringDampen(Vector3& velocity, float strength, float deltaTime);
// The part of the way to the target.
float SpringLerp(float strength, float deltaTime);
float SpringLerp(float from, float to, float strength, float deltaTime);
Vector2 SpringLerp(const Vector2& from, const Vector2& to, float strength, float deltaTime);
Vector3 SpringLerp(const Vector3& from, const Vector3& to, float strength, float deltaTime);
Quaternion SpringLerp(const Quaternion& from, const Quaternion& to, float strength, float deltaTime);
float RotateTowards(float from, float to, float maxAngle);

float DistancePointToLineSegment(const Vector2& point, const Vector2& a, const Vector2& b);
// 0 inside the four corners.
float DistanceToRectangle(std::span<const Vector2, 4> screenPoints, const Vector2& point);
float DistanceToRectangle(std::span<const Vector3, 4> worldPoints, const Vector2& point, const Camera& camera);

// Shares of the size, from the left and from the bottom.
constexpr Vector2 GetPivotOffset(Pivot pivot) {
    const int index = int(pivot);
    if (index < 0 || index > 8)
        return {0, 0};
    return {float(index % 3) / 2, 1 - float(index / 3) / 2};
}

} // namespace GuiMath
