/*
 * Checks scalar, angle, list, line, rectangle and plane helpers, mostly at the borders where they
 * change behaviour. Tables of cases are used where several functions or many positions share one
 * set of expectations, and the other checks compare single calls with results worked out by hand.
 * Where a result has no single right form, as with a line shared by two planes, the test checks
 * its properties instead.
 */
#include "core/math/MathUtil.h"

#include "core/math/PlaneExtensions.h"
#include "core/math/RectExtensions.h"
#include "core/math/Vector2Extensions.h"
#include "core/math/Vector3Extensions.h"
#include "platform/base/Exception.h"

#include <gtest/gtest.h>

namespace Kavrin::Util::BaseLib {
namespace {

// Every ordered comparison with NaN is false, so it shows which way a function falls when its test
// can't succeed.
constexpr float NaN = std::numeric_limits<float>::quiet_NaN();

TEST(MathUtil, ComparesWithATolerance) {
    // The tolerance lies between 0.00009 and 0.00011. A pair within it counts as equal, and so
    // also as less or equal, whichever of the two is larger.
    const struct {
        float a, b;
        bool equal, lessOrEqual, lessAndNotEqual;
    } cases[] = {{1, 1, true, true, false},        {1, 1.00009f, true, true, false}, {1, 1.00011f, false, true, true},
                 {1.00005f, 1, true, true, false}, {1.5f, 1, false, false, false},   {NaN, 1, false, false, false},
                 {0.99995f, 1, true, true, false}};
    for (const auto& c : cases) {
        EXPECT_EQ(MathUtil::Approximately(c.a, c.b), c.equal) << c.a;
        EXPECT_EQ(MathUtil::LessOrApproximatelyEqual(c.a, c.b), c.lessOrEqual) << c.a;
        EXPECT_EQ(MathUtil::LessAndNotApproximatelyEqual(c.a, c.b), c.lessAndNotEqual) << c.a;
        // The arguments are swapped, so the greater forms must agree with the less forms on the
        // same row.
        EXPECT_EQ(MathUtil::GreaterOrApproximatelyEqual(c.b, c.a), c.lessOrEqual) << c.a;
        EXPECT_EQ(MathUtil::GreaterAndNotApproximatelyEqual(c.b, c.a), c.lessAndNotEqual) << c.a;
    }
    EXPECT_FALSE(MathUtil::IsApproximatelyEqual(1.0001f, 1));

    // Some forms compare relative to the size of the numbers.
    EXPECT_TRUE(Vector2Extensions::Approximately({1000, 0}, {1000.0005f, 0}));
    // A relative tolerance shrinks near zero, so 0.00001 is a difference here while 0.0005 next to
    // 1000 is not. The Vector3 form accepts the same small step from zero.
    EXPECT_FALSE(Vector2Extensions::Approximately({0, 0}, {0.00001f, 0}));
    EXPECT_TRUE(Vector3Extensions::Approximately(Vector3{0, 0, 0}, Vector3{0.00001f, 0, 0}));
    const Quaternion turned = Quaternion::Euler(10, 20, 30);
    // A quaternion and its negation describe the same rotation, so the comparison has to ignore
    // the overall sign.
    EXPECT_TRUE(Vector3Extensions::Approximately(turned, {-turned.x, -turned.y, -turned.z, -turned.w}));
    EXPECT_FALSE(Vector3Extensions::Approximately(turned, Quaternion::Euler(10, 21, 30)));
}

TEST(MathUtil, WrapsAnglesAndRemainders) {
    // The angle is wrapped before it is limited: 190 becomes -170 and then -45. Limiting first
    // would give 45, on the wrong side.
    EXPECT_EQ(MathUtil::ClampAngle(190, 45), -45);
    EXPECT_EQ(MathUtil::ClampAngle(-190, 90), 90);
    EXPECT_EQ(MathUtil::ClampAngle(180, 200), 180);
    EXPECT_EQ(MathUtil::ClampAngle(400, 500), 40);
    // An odd number of half turns lands on the opposite edge, while Pi itself already lies in the
    // range and comes back as it is.
    EXPECT_NEAR(MathUtil::NormalizeAngleInRadians(3 * Pi), -Pi, 0.00001);
    EXPECT_NEAR(MathUtil::NormalizeAngleInRadians(-3 * Pi), Pi, 0.00001);
    EXPECT_EQ(MathUtil::NormalizeAngleInRadians(Pi), Pi);
    EXPECT_EQ(MathUtil::NormalizeAngleInRadians(2.5f), 2.5f);

    // The % of C++ keeps the sign of the dividend, -7 % 3 = -1, so the divisor's size is added to
    // get 2. The divisor's own sign doesn't matter.
    EXPECT_EQ(MathUtil::PositiveMod(-7, 3), 2);
    EXPECT_EQ(MathUtil::PositiveMod(-7.0f, 3.0f), 2);
    EXPECT_EQ(MathUtil::PositiveMod(-7.0, -3.0), 2);
    EXPECT_EQ(MathUtil::PositiveMod(7, -3), 1);
    // The size of the smallest int is 2^31, which an int can't hold, yet the remainder 2^31 - 1
    // can. The next case matters because the smallest int % -1 overflows in C++.
    EXPECT_EQ(MathUtil::PositiveMod(-1, std::numeric_limits<int>::min()), std::numeric_limits<int>::max());
    EXPECT_EQ(MathUtil::PositiveMod(std::numeric_limits<int>::min(), -1), 0);
    EXPECT_THROW(MathUtil::PositiveMod(1, 0), DivideByZeroException);

    // The bounds may come in either order.
    EXPECT_EQ(MathUtil::Clamp(5, 10, 0), 5);
    EXPECT_EQ(MathUtil::Clamp(-1, 10, 0), 0);
    // The step stops at zero and doesn't cross to -0.5.
    EXPECT_EQ(MathUtil::AddTowardZero(0.5f, 1), 0);
    EXPECT_EQ(MathUtil::AddTowardZero(-3, 1), -2);
}

TEST(MathUtil, InterpolatesOverLists) {
    const std::vector<float> floats{0, 10, 20};
    const std::vector<int> ints{0, 10, 20};
    EXPECT_EQ(MathUtil::LerpList(floats, 1.5f), 15);
    // The last argument is the spacing of the entries, so 0.75 / 0.5 = 1.5 lies halfway between 10
    // and 20.
    EXPECT_EQ(MathUtil::LerpList(ints, 0.75f, 0.5f), 15);
    // The last entry can be reached exactly, though there is no next one to blend with.
    EXPECT_EQ(MathUtil::LerpList(floats, 2), 20);
    // 1e30 doesn't fit an int and NaN fails every comparison, so both must be refused before the
    // position becomes an index.
    for (const float outside : {-0.1f, 2.1f, 1e30f, NaN})
        EXPECT_THROW(MathUtil::LerpList(floats, outside), ArgumentOutOfRangeException) << outside;

    const std::vector<float> angles{350, 10};
    // From 350 to 10 is 20 degrees across the seam, and 350 + 0.75 * 20 = 365 isn't wrapped. The
    // circular form brings it back to 5.
    EXPECT_FLOAT_EQ(MathUtil::LerpAngleList(angles, 0.75f), 365);
    EXPECT_FLOAT_EQ(MathUtil::CircularLerpList(angles, 0.75f, 1, 360), 5);
    EXPECT_EQ(MathUtil::CircularLerp(350, 10, 0.5f, 360), 0);
    // The circular form moves upward from the first value, 10 + 340 / 2 = 180, and not the short
    // way through 0.
    EXPECT_EQ(MathUtil::CircularLerp(10, 350, 0.5f, 360), 180);
    // The fraction is clamped to 1. Without that, 350 + 2 * 20 would wrap to 30.
    EXPECT_EQ(MathUtil::CircularLerp(350, 10, 2, 360), 10);
}

TEST(MathUtil, TurnsDirectionsIntoLongitudeAndLatitudeAndBack) {
    EXPECT_EQ(MathUtil::SphericalToCartesian(90, 0), Vector3::Right);
    EXPECT_EQ(MathUtil::SphericalToCartesian(0, 90), Vector3::Up);
    EXPECT_EQ(MathUtil::CartesianToSpherical(Vector3::Zero), Vector2::Zero);
    for (const Vector2 place : {Vector2{30, 40}, Vector2{-170, -80}, Vector2{100, 1}}) {
        // The factor 7 shows that only the direction counts, not the length.
        const Vector2 back = MathUtil::CartesianToSpherical(MathUtil::ToCartesian(place) * 7);
        EXPECT_NEAR(back.x, place.x, 0.01);
        EXPECT_NEAR(back.y, place.y, 0.01);
    }
    // Longitude takes the short way over 180: a quarter of 20 degrees added to 170.
    EXPECT_NEAR(MathUtil::Lerp({170, 0}, {-170, 0}, 0.25f).x, 175, 0.001);

    // Around straight down, where no single turn leads from up.
    for (const Vector3 axis : {Vector3::Up, Vector3::Right, Vector3::Down}) {
        const Vector3 around = MathUtil::RotateAround(axis, 30, 77);
        // The second angle only turns the result around the axis, so the distance from the axis
        // stays 30 degrees.
        EXPECT_NEAR(Angle(around, axis), 30, 0.01);
        EXPECT_NEAR(Length(around), 1, 0.0001);
    }
}

TEST(MathUtil, MeetsLinesAndSegments) {
    const auto hit = [](Vector2 direction, Vector2 from, Vector2 to) {
        return MathUtil::RayLineSegmentIntersection({0, 0}, direction, from, to);
    };
    EXPECT_EQ(hit({1, 0}, {2, -1}, {2, 1}).value(), (Vector2{2, 0}));
    EXPECT_EQ(hit({1, 2}, {0, 4}, {4, 4}).value(), (Vector2{2, 4}));
    // A segment that starts in the ray's origin counts as hit, at distance zero.
    EXPECT_EQ(hit({1, 0}, {0, 0}, {5, 5}).value(), Vector2::Zero);
    EXPECT_FALSE(hit({1, 0}, {-2, -1}, {-2, 1})) << "behind";
    EXPECT_FALSE(hit({1, 0}, {2, 1}, {2, 3})) << "beside";
    EXPECT_FALSE(hit({1, 1}, {1, 0}, {2, 1})) << "parallel";
    EXPECT_FALSE(hit({0, 1}, {1, 0}, {1, 1})) << "both upright";
    EXPECT_FALSE(hit({0, 0}, {1, 0}, {1, 1})) << "no direction";

    // The middle argument is the point, and the outer two span the line along the x axis.
    EXPECT_NEAR(MathUtil::ClosestDistance({10, 0}, {4, 3}, {0, 0}), 3, 0.0001);
    EXPECT_EQ(MathUtil::ValueOnLine({0, 0}, {2, 4}, 3), (Vector2{3, 6}));
    EXPECT_EQ(MathUtil::SafeMoveTowards({0, 0}, {3, 4}, 1), (Vector2{0.6f, 0.8f}));
    EXPECT_EQ(MathUtil::SafeMoveTowards({0, 0}, {3, 4}, 5), (Vector2{3, 4}));
    // A negative step moves away from the target, here by the full distance of 5.
    EXPECT_EQ(MathUtil::SafeMoveTowards({0, 0}, {3, 4}, -5), (Vector2{-3, -4}));
    // The direction has length 2 and the point lies behind the start. The result is still the
    // distance to the whole line, 5 from the sides 3 and 4.
    EXPECT_FLOAT_EQ(MathUtil::DistanceToRay(Ray({0, 0, 0}, {0, 0, 2}), {3, 4, -9}), 5);
}

TEST(RectExtensions, KnowsWhichLinesMeetTheRectangle) {
    const Rect rect{0, 0, 10, 10};
    // The third line passes x = 0 at about 12.6, above the corner, although its bounding box
    // overlaps the rectangle. The seventh cuts a corner with both ends outside, and the last is a
    // single point.
    const struct {
        Vector2 from, to;
        bool meets;
    } cases[] = {{{5, -5}, {5, 20}, true},   {{-5, 20}, {20, 30}, false}, {{-5, 8}, {8, 20}, false},
                 {{-5, 5}, {15, 6}, true},   {{3, 3}, {4, 4}, true},      {{0, 20}, {0, 11}, false},
                 {{-1, 12}, {12, -1}, true}, {{5, 5}, {5, 5}, true}};
    for (const auto& c : cases)
        EXPECT_EQ(RectExtensions::InteresectsWithLine(rect, c.from, c.to), c.meets) << c.from.x << ", " << c.from.y;
}

TEST(PlaneExtensions, FindsThePointsThatLieOnBothPlanes) {
    // The planes are x = 3 and y + z = 2.
    const Plane wall = Plane::Through({3, 0, 0}, {1, 0, 0});
    const Plane slope = Plane::Through({0, 2, 0}, {0, 1, 1});
    Vector3 point;
    Vector3 direction;
    ASSERT_TRUE(PlaneExtensions::PlaneIntersection(wall, slope, point, direction));
    // Two points of the line on both planes are enough to place the whole line there.
    for (const float way : {0.0f, 5.0f}) {
        EXPECT_NEAR(wall.DistanceTo(point + direction * way), 0, 0.00001);
        EXPECT_NEAR(slope.DistanceTo(point + direction * way), 0, 0.00001);
    }
    EXPECT_FALSE(PlaneExtensions::PlaneIntersection(wall, Plane::Through({9, 0, 0}, {-1, 0, 0}), point, direction));
}

TEST(VectorExtensions, SmallOperations) {
    Vector2 scaled{4, 6};
    // An axis with scale 0 is left as it was instead of being divided.
    Vector2Extensions::InverseScale(scaled, {2, 0});
    EXPECT_EQ(scaled, (Vector2{2, 6}));
    EXPECT_EQ(Vector2Extensions::Rotate({1, 0}, 90), (Vector2{0, 1}));

    // The part along z is ignored, and a vector lying on the first border counts as between.
    EXPECT_TRUE(Vector3Extensions::IsBetween({1, 1, 5}, {1, 0, 0}, {0, 1, 0}));
    EXPECT_TRUE(Vector3Extensions::IsBetween({2, 0, 0}, {1, 0, 0}, {0, 1, 0}));
    EXPECT_FALSE(Vector3Extensions::IsBetween({-1, 1, 0}, {1, 0, 0}, {0, 1, 0}));
}

} // namespace
} // namespace Kavrin::Util::BaseLib
