/*
 * Checks three cubic curves over four control values, first at points where the result is known
 * and then through their derivatives. Interpolate is compared with exact values at the ends of a
 * segment, and Velocity and Acceleration are compared with slopes measured on the function one
 * level below. An error in Velocity can therefore show up in both slope checks.
 */
#include "core/math/BSplineInterpolation.h"
#include "core/math/CatmullRomInterpolation.h"
#include "core/math/CubicBezierInterpolation.h"
#include "platform/math/Vector3.h"

#include <gtest/gtest.h>

namespace Kavrin::Util::BaseLib {
namespace {

// Each velocity must be the slope of its curve, and each acceleration the slope of its velocity.
#define EXPECT_SLOPES(Curve)                                                                                     \
    for (const float t : {-0.5f, 0.0f, 0.3f, 1.0f, 1.5f}) {                                                      \
        constexpr float Step = 0.01f;                                                                            \
        const auto slope = [t](auto function) {                                                                  \
            return (function(1.0f, 4.0f, -2.0f, 3.0f, t + Step) - function(1.0f, 4.0f, -2.0f, 3.0f, t - Step)) / \
                   (2 * Step);                                                                                   \
        };                                                                                                       \
        EXPECT_NEAR(Curve::Velocity(1.0f, 4.0f, -2.0f, 3.0f, t), slope(Curve::Interpolate<float>), 0.01) << t;   \
        EXPECT_NEAR(Curve::Acceleration(1.0f, 4.0f, -2.0f, 3.0f, t), slope(Curve::Velocity<float>), 0.01) << t;  \
    }

TEST(Interpolation, CurvesPassWhereTheyShould) {
    // A B-spline only comes near its control values: at 0 it gives (6 + 4 * 12 + 18) / 6 = 12 and
    // the fourth value has no weight. At 1 the first value drops out instead.
    EXPECT_FLOAT_EQ(BSplineInterpolation::Interpolate(6.0f, 12.0f, 18.0f, 0.0f, 0), 12);
    EXPECT_FLOAT_EQ(BSplineInterpolation::Interpolate(0.0f, 6.0f, 12.0f, 18.0f, 1), 12);
    // The four weights add up to 1 at every t, so equal inputs must come back unchanged.
    EXPECT_FLOAT_EQ(BSplineInterpolation::Interpolate(1.0f, 1.0f, 1.0f, 1.0f, 0.37f), 1);

    const Vector3 a{0, 0, 0}, b{1, 2, 3}, c{4, 5, 6}, d{7, 7, 7};
    EXPECT_EQ(CatmullRomInterpolation::Interpolate(a, b, c, d, 0), b);
    EXPECT_EQ(CatmullRomInterpolation::Interpolate(a, b, c, d, 1), c);
    // t isn't clamped: evenly spaced values continue as a straight line, 1 + 2 = 3.
    EXPECT_FLOAT_EQ(CatmullRomInterpolation::Interpolate(0.0f, 1.0f, 2.0f, 3.0f, 2), 3);
    EXPECT_EQ(CubicBezierInterpolation::Interpolate(a, b, c, d, 0), a);
    EXPECT_EQ(CubicBezierInterpolation::Interpolate(a, b, c, d, 1), d);
    EXPECT_FLOAT_EQ(CubicBezierInterpolation::SmoothInterpolation(0, 1, 0.5f), 0.5f);
    EXPECT_FLOAT_EQ(CubicBezierInterpolation::SmoothInterpolation(2, 4, 0), 2);
    EXPECT_FLOAT_EQ(CubicBezierInterpolation::SmoothInterpolation(2, 4, 1), 4);
}

TEST(Interpolation, VelocitiesAndAccelerationsAreSlopes) {
    // A central difference misses the slope of a cubic by its leading coefficient times Step
    // squared. The largest coefficient here is 20, for the Bezier curve, which gives 0.002 and
    // stays below the tolerance of 0.01.
    EXPECT_SLOPES(BSplineInterpolation)
    EXPECT_SLOPES(CatmullRomInterpolation)
    EXPECT_SLOPES(CubicBezierInterpolation)
}

} // namespace
} // namespace Kavrin::Util::BaseLib
