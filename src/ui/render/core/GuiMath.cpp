/*
 * Calculations for the interface that keep no state of their own. The springs count time in whole
 * milliseconds: the dampening ones use a closed formula and lessen the caller's velocity, the
 * others close in on a target step by step. The rectangle functions convert by edges and flip the
 * vertical axis on the way. The distance to a rectangle on screen is built from the distances to
 * its four sides, and world corners go through the camera first.
 */
#include "ui/render/core/GuiMath.h"

#include "platform/render/Camera.h"

#include <array>

namespace GuiMath {

namespace {

// A frame of 0.016 s gives 16, and whatever lasts longer than a second gives 1000, which bounds
// the loops of SpringLerp. Less than half a millisecond rounds to 0, and the springs then stand
// still.
int Milliseconds(float deltaTime) {
    // Anything but a number counts as no time.
    return deltaTime > 0 ? RoundToInt(std::min(deltaTime, 1.0f) * 1000) : 0;
}

// How much of the velocity is left after the time, and how far it has carried.
struct Damping {
    float rest;
    float way;
};
// Each millisecond leaves the same share of the velocity, so the rest is a power and the way its
// integral over the time. Strength 9 for 16 ms: share 0.991, rest about 0.865, way about 14.9 *
// 0.06 = 0.89. The strength has to stay below 1000, or the logarithm has no finite value.
Damping Dampen(float strength, float deltaTime) {
    const int time = Milliseconds(deltaTime);
    const float share = 1 - strength * 0.001f;
    // Without dampening the logarithm is 0 and the formula below would divide 0 by 0; the way then
    // simply grows with the time.
    if (share == 1)
        return {1, float(time) * 0.06f};
    const float rest = std::pow(share, float(time));
    return {rest, (rest - 1) / std::log(share) * 0.06f};
}

template <class T>
T DampenValue(T& velocity, float strength, float deltaTime) {
    const Damping damping = Dampen(strength, deltaTime);
    // Has to be taken before the velocity is lessened, since the way already accounts for the loss
    // during this frame.
    const T way = velocity * damping.way;
    velocity = velocity * damping.rest;
    return way;
}

} // namespace

float WrapAngle(float degrees) {
    if (!std::isfinite(degrees))
        return degrees;
    const float wrapped = std::remainder(degrees, 360.0f);
    // The remainder of a half turn can come out with either sign, so it takes the sign of the
    // input: 540 leaves -180 and becomes 180, -540 becomes -180. Other angles pass through, such
    // as 190 as -170.
    return wrapped == -180 && degrees > 0 ? 180 : wrapped == 180 && degrees < 0 ? -180 : wrapped;
}

float Wrap01(float value) { return value - std::floor(value); }

std::string DecimalToHex(int value) {
    std::string result(6, '0');
    for (int i = 0; i < 6; ++i)
        result[std::size_t(i)] = DecimalToHexChar((value >> (20 - 4 * i)) & 0xF);
    return result;
}

// Channels have to lie within 0 to 1: a 2 would become 510, which needs nine bits and runs into
// the neighbouring channel.
int ColorToInt(const Color& color) {
    const auto byte = [](float channel) { return unsigned(RoundToInt(channel * 255)); };
    return int(byte(color.r) << 24 | byte(color.g) << 16 | byte(color.b) << 8 | byte(color.a));
}

Color IntToColor(int value) {
    constexpr float Scale = 1.0f / 255;
    // Red from 128 up makes the int negative; shifted with its sign, it would bring ones in from
    // the left.
    const unsigned bits = unsigned(value);
    return {float(bits >> 24) * Scale, float(bits >> 16 & 0xFF) * Scale, float(bits >> 8 & 0xFF) * Scale,
            float(bits & 0xFF) * Scale};
}

std::string IntToBinary(int value, int digits) {
    std::string result;
    for (int position = digits; position > 0; --position) {
        if (position == 8 || position == 16 || position == 24)
            result += ' ';
        // Shifting by 32 or more is undefined, so places beyond the 32nd repeat the sign.
        const bool isSet = position <= 32 ? (unsigned(value) >> (position - 1) & 1) != 0 : value < 0;
        result += isSet ? '1' : '0';
    }
    return result;
}

// The lower pixel edge becomes the smaller coordinate: at height 100, rows 20 to 60 become 0.4 to
// 0.8. With a side of 0 the pixels come back unchanged.
Rect ConvertToTexCoords(Rect pixels, int width, int height) {
    if (width == 0 || height == 0)
        return pixels;
    return Rect::FromEdges(pixels.XMin() / float(width), 1 - pixels.YMax() / float(height),
                           pixels.XMax() / float(width), 1 - pixels.YMin() / float(height));
}

Rect ConvertToPixels(const Rect& texCoords, int width, int height, bool round) {
    const Rect pixels = Rect::FromEdges(float(width) * texCoords.XMin(), float(height) * (1 - texCoords.YMax()),
                                        float(width) * texCoords.XMax(), float(height) * (1 - texCoords.YMin()));
    return round ? MakePixelPerfect(pixels) : pixels;
}

// Rounds edges, not sizes, so rectangles that share an edge still share it afterwards.
Rect MakePixelPerfect(Rect rect) {
    return Rect::FromEdges(float(RoundToInt(rect.XMin())), float(RoundToInt(rect.YMin())),
                           float(RoundToInt(rect.XMax())), float(RoundToInt(rect.YMax())));
}

Rect MakePixelPerfect(const Rect& texCoords, int width, int height) {
    return ConvertToTexCoords(ConvertToPixels(texCoords, width, height, true), width, height);
}

Vector2 ConstrainRect(const Vector2& minRect, const Vector2& maxRect, Vector2 minArea, Vector2 maxArea) {
    Vector2 offset;
    for (int axis = 0; axis < 2; ++axis) {
        // A rectangle from 20 to 170 in an area from 0 to 100 is 50 too long. The area becomes -50
        // to 150 and the offset -20. Once widened, the area holds the rectangle, so at most one of
        // the two corrections below applies to an axis.
        const float excess = (maxRect[axis] - minRect[axis]) - (maxArea[axis] - minArea[axis]);
        if (excess > 0) {
            minArea[axis] -= excess;
            maxArea[axis] += excess;
        }
        if (minRect[axis] < minArea[axis])
            offset[axis] += minArea[axis] - minRect[axis];
        if (maxRect[axis] > maxArea[axis])
            offset[axis] -= maxRect[axis] - maxArea[axis];
    }
    return offset;
}

float SpringDampen(float& velocity, float strength, float deltaTime) {
    return DampenValue(velocity, strength, deltaTime);
}
Vector2 SpringDampen(Vector2& velocity, float strength, float deltaTime) {
    return DampenValue(velocity, strength, deltaTime);
}
Vector3 SpringDampen(Vector3& velocity, float strength, float deltaTime) {
    return DampenValue(velocity, strength, deltaTime);
}

// Each millisecond takes its share of what is still missing, so two frames of 8 ms get as far as
// one of 16. Strength 10 for 16 ms gives 1 - 0.99^16, about 0.15.
float SpringLerp(float strength, float deltaTime) {
    float factor = 0;
    for (int i = Milliseconds(deltaTime); i > 0; --i)
        factor += strength * 0.001f * (1 - factor);
    return factor;
}
float SpringLerp(float from, float to, float strength, float deltaTime) {
    for (int i = Milliseconds(deltaTime); i > 0; --i)
        from += strength * 0.001f * (to - from);
    return from;
}
Vector2 SpringLerp(const Vector2& from, const Vector2& to, float strength, float deltaTime) {
    return Lerp(from, to, SpringLerp(strength, deltaTime));
}
Vector3 SpringLerp(const Vector3& from, const Vector3& to, float strength, float deltaTime) {
    return Lerp(from, to, SpringLerp(strength, deltaTime));
}
Quaternion SpringLerp(const Quaternion& from, const Quaternion& to, float strength, float deltaTime) {
    return Slerp(from, to, SpringLerp(strength, deltaTime));
}

// Takes the shorter way round: from 350 to 10 with at most 5 gives 355. The result isn't wrapped,
// and the largest angle must not be negative, as clamp needs its bounds in order.
float RotateTowards(float from, float to, float maxAngle) {
    return from + std::clamp(WrapAngle(to - from), -maxAngle, maxAngle);
}

float DistancePointToLineSegment(const Vector2& point, const Vector2& a, const Vector2& b) {
    const float squaredLength = SquaredLength(b - a);
    // Both ends in one place leave no direction to project on, and the division below would be 0
    // by 0.
    if (squaredLength == 0)
        return Distance(point, a);
    return Distance(point, a + (b - a) * Clamp01(Dot(point - a, b - a) / squaredLength));
}

// The corners must follow each other around the outline, because neighbours in the list are taken
// as sides.
float DistanceToRectangle(std::span<const Vector2, 4> screenPoints, const Vector2& point) {
    bool isInside = false;
    float distance = std::numeric_limits<float>::infinity();
    for (std::size_t i = 0; i < 4; ++i) {
        const Vector2& a = screenPoints[i];
        const Vector2& b = screenPoints[(i + 3) % 4];
        // Counts the sides to the right of the point; an odd number means inside. A level side
        // fails the first test, so the division never meets a height of 0.
        if ((a.y > point.y) != (b.y > point.y) && point.x < a.x + (point.y - a.y) * (b.x - a.x) / (b.y - a.y))
            isInside = !isInside;
        distance = std::min(distance, DistancePointToLineSegment(point, a, b));
    }
    return isInside ? 0 : distance;
}

float DistanceToRectangle(std::span<const Vector3, 4> worldPoints, const Vector2& point, const Camera& camera) {
    std::array<Vector2, 4> screenPoints;
    for (std::size_t i = 0; i < 4; ++i) {
        const Vector3 place = camera.WorldToScreenPoint(worldPoints[i]);
        screenPoints[i] = {place.x, place.y};
    }
    return DistanceToRectangle(screenPoints, point);
}

} // namespace GuiMath
