/*
 * Computes remainders, angles, list lookups, directions and plane geometry. Spherical positions
 * are in degrees, x the longitude and y the latitude, and are blended by going through unit
 * vectors and back. The list functions share one lookup that checks the range, and differ in how
 * they blend the two neighbours.
 */
#include "core/math/MathUtil.h"

#include "platform/base/Exception.h"
#include "platform/math/Random.h"

#include <cstdlib>

namespace Kavrin::Util::BaseLib::MathUtil {

namespace {

// A C++ remainder takes the sign of the dividend, so a negative one is raised by one divisor: -1
// by 3 leaves -1 and gives 2.
template <class T>
T PositiveRemainder(T remainder, T divisor) {
    return remainder < 0 ? remainder + std::abs(divisor) : remainder;
}

// The two neighbours of a place in a list, and how far it lies between them.
template <class T, class Combine>
float BetweenNeighbours(std::span<const T> list, float factor, float resolution, Combine combine) {
    // With resolution 0.5, factor 0.75 is place 1.5, halfway between the values at 1 and 2.
    const float place = factor / resolution;
    const float before = std::floor(place);
    const float after = std::ceil(place);
    // Written so that a place which is no number throws, too. An empty list throws for every
    // factor.
    if (!(before >= 0 && after < float(list.size())))
        throw ArgumentOutOfRangeException("factor");
    return combine(float(list[std::size_t(before)]), float(list[std::size_t(after)]), place - before);
}

} // namespace

float ClampAngle(float angle, float maxAngle) {
    // Takes off one turn at most, so angles are expected within 540 of zero: 350 becomes -10
    // before the limit applies.
    if (std::fabs(angle) > 180)
        angle -= 360 * Sign(angle);
    return ::Clamp(angle, -maxAngle, maxAngle);
}

float NormalizeAngleInRadians(float angle) {
    // Takes off the nearest count of whole turns: 7 is 1.11 turns, loses one and becomes 0.717.
    if (angle >= Pi)
        return angle - Round(angle * TwoPiReciprocal) * TwoPi;
    if (angle > -Pi)
        return angle;
    return angle + Round(-angle * TwoPiReciprocal) * TwoPi;
}

float PositiveMod(float divident, float divisor) { return PositiveRemainder(std::fmod(divident, divisor), divisor); }
double PositiveMod(double divident, double divisor) { return PositiveRemainder(std::fmod(divident, divisor), divisor); }
int PositiveMod(int divident, int divisor) {
    if (divisor == 0)
        throw DivideByZeroException();
    // In 64 bits, because the smallest int divided by -1 would overflow, as would its absolute
    // value.
    return int(PositiveRemainder(std::int64_t(divident) % divisor, std::int64_t(divisor)));
}

float AddTowardZero(float value, float amount) {
    // Stops at 0 instead of changing the sign: -1 by 2 gives 0, while 5 by 2 gives 3.
    if (std::fabs(value) < amount)
        return 0;
    return value - Sign(value) * amount;
}

float LerpList(std::span<const float> list, float factor, float resolution) {
    return BetweenNeighbours(list, factor, resolution, FastLerp);
}

float LerpList(std::span<const int> list, float factor, float resolution) {
    return BetweenNeighbours(list, factor, resolution, FastLerp);
}

float LerpAngleList(std::span<const float> list, float factor, float resolution) {
    return BetweenNeighbours(list, factor, resolution, LerpAngle);
}

float CircularLerpList(std::span<const float> list, float factor, float resolution, float length) {
    return BetweenNeighbours(list, factor, resolution,
                             [length](float from, float to, float t) { return CircularLerp(from, to, t, length); });
}

float CircularLerp(float from, float to, float t, float length) {
    // Goes forward only, even where back is shorter. With length 24, from 22 to 2 aims at 26;
    // halfway is 24, which wraps to 0.
    if (to < from)
        to += length;
    return Repeat(from + ::Lerp(0, to - from, t), length);
}

Vector3 RandomRangeVector3(const Vector3& minVector, const Vector3& maxVector) {
    Random& random = Random::Shared();
    const float x = random.Range(minVector.x, maxVector.x);
    const float y = random.Range(minVector.y, maxVector.y);
    const float z = random.Range(minVector.z, maxVector.z);
    return {x, y, z};
}

// Longitude 0 at latitude 0 points along z, longitude 90 along x. The latitude must suit SinCos,
// so stay within 180 of zero.
Vector3 SphericalToCartesian(float longitude, float latitude) {
    float up = 0;
    float level = 0;
    SinCos(latitude * AnglesToRadians, up, level);
    const float angle = longitude * AnglesToRadians;
    return {level * std::sin(angle), up, level * std::cos(angle)};
}

Vector3 SphericalToCartesian(const Vector2& position) { return SphericalToCartesian(position.x, position.y); }

Vector2 CartesianToSpherical(const Vector3& position3D) {
    const Vector3 direction = Normalized(position3D);
    // Rounding may leave a unit vector a little too long for the arc sine.
    return {ConvertRadiansToAngles(std::atan2(direction.x, direction.z)),
            ConvertRadiansToAngles(std::asin(::Clamp(direction.y, -1, 1)))};
}

Vector3 ToCartesian(const Vector2& spherical) { return SphericalToCartesian(spherical); }

Vector3 ToCartesian(const Vector3& cartesian) {
    const Vector2 spherical = CartesianToSpherical(cartesian);
    return {spherical.x, spherical.y, 0};
}

Vector2 Lerp(const Vector2& from, const Vector2& to, float ratio) {
    // Blending the plain numbers could go the long way round: halfway from longitude 170 to -170
    // lies 180, not 0.
    return CartesianToSpherical(Slerp(SphericalToCartesian(from), SphericalToCartesian(to), ratio));
}

// Tilts u by fi degrees towards a side picked by teta: fi 0 gives u itself, fi 90 a vector at
// right angles to it. Expects u of length 1, since it is mixed with unit axes.
Vector3 RotateAround(const Vector3& u, float fi, float teta) {
    const Quaternion rotation = Quaternion::FromToRotation(Vector3::Up, u);
    const Vector3 forward = rotation * Vector3::Forward;
    const Vector3 right = rotation * Vector3::Right;
    const float lift = (90 - fi) * AnglesToRadians;
    const float turn = teta * AnglesToRadians;
    return u * std::sin(lift) + std::cos(lift) * (std::cos(turn) * forward + std::sin(turn) * right);
}

Vector3 TriangleCenter(const Vector3& a, const Vector3& b, const Vector3& c) { return Normalized(a + b + c); }

// Takes the size of the sine from the cosine and its sign from the angle, which holds only from
// -Pi to Pi.
void SinCos(float angle, float& sin, float& cos) {
    cos = std::cos(angle);
    const float size = std::sqrt(1 - cos * cos);
    sin = angle > 0 ? size : -size;
}

std::optional<Vector2> RayLineSegmentIntersection(const Vector2& rayOrigin, const Vector2& rayDirection,
                                                  const Vector2& lineFrom, const Vector2& lineTo) {
    constexpr float Smallest = std::numeric_limits<float>::denorm_min();
    // Asked first, because a segment that starts at the origin and runs along the ray would count
    // as parallel below.
    if (lineFrom == rayOrigin)
        return lineFrom;

    const Vector2 r = -rayDirection;
    const Vector2 s = lineFrom - lineTo;
    // Written so that a slope which is no number counts as parallel.
    if (!(std::fabs(r.y / r.x - s.y / s.x) > Smallest))
        return std::nullopt;
    const float denominator = r.x * s.y - r.y * s.x;
    // Catches vertical lines whose slopes are infinities of opposite sign and so pass the test
    // above.
    if (!(std::fabs(denominator) > Smallest))
        return std::nullopt;

    const Vector2 d = lineFrom - rayOrigin;
    // Both solve rayOrigin + onRay * rayDirection = lineFrom + onSegment * (lineTo - lineFrom).
    // From (0, 0) along (1, 0), the segment from (2, -1) to (2, 1) gives onSegment 0.5 and onRay
    // 2, so the point (2, 0).
    const float onSegment = (d.y * r.x - d.x * r.y) / denominator;
    const float onRay = (d.y * s.x - d.x * s.y) / denominator;
    if (onSegment < 0 || onSegment > 1 || onRay < 0)
        return std::nullopt;
    return rayOrigin + onRay * rayDirection;
}

float ClosestDistance(const Vector2& a, const Vector2& b, const Vector2& c) {
    // Measures b against the endless line through a and c: for c (0, 0), a (4, 0) and b (1, 1) it
    // is 1.414 times the sine of 45 degrees, so 1.
    return Length(b - c) * std::sin(ConvertAnglesToRadians(Angle(b - c, a - c)));
}

Vector2 ValueOnLine(const Vector2& firstPoint, const Vector2& secondPoint, float xValue) {
    const Vector2 line = secondPoint - firstPoint;
    return {xValue, firstPoint.y + (xValue - firstPoint.x) * line.y / line.x};
}

Vector2 SafeMoveTowards(const Vector2& current, const Vector2& target, float delta) {
    const Vector2 way = target - current;
    const float length = Length(way);
    // Ends exactly on the target instead of overshooting, and keeps a way of no length from being
    // divided by.
    if (length <= delta || Approximately(length, 0))
        return target;
    return current + way / length * delta;
}

// Gives the distance only for a direction of length 1, and to the whole line, also behind the
// origin.
float DistanceToRay(const Ray& ray, const Vector3& point) { return Length(Cross(ray.direction, point - ray.origin)); }

} // namespace Kavrin::Util::BaseLib::MathUtil
