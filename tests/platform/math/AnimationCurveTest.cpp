#include "platform/math/AnimationCurve.h"

#include <gtest/gtest.h>

#include <limits>

namespace {

TEST(AnimationCurve, IsCubicBetweenItsKeysAndHoldsItsEnds) {
    // A throw: up with slope 4, down with slope -4.
    const AnimationCurve curve({{2, 0, -4, 0}, {1, 0, 0, 4}});
    const struct {
        float time, value;
    } cases[] = {{0, 0}, {1, 0}, {1.25f, 0.75f}, {1.5f, 1}, {1.75f, 0.75f}, {2, 0}, {9, 0}};
    for (const auto& c : cases)
        EXPECT_NEAR(curve.Evaluate(c.time), c.value, 0.00001) << c.time;

    EXPECT_FLOAT_EQ(AnimationCurve::Linear(0, 1, 4, 9).Evaluate(1), 3);
    EXPECT_FLOAT_EQ(AnimationCurve::EaseInOut(0, 0, 1, 1).Evaluate(0.25f), 0.15625f);
    EXPECT_EQ(AnimationCurve().Evaluate(1), 0);
    EXPECT_EQ(AnimationCurve({{3, 7, 0, 0}}).Evaluate(1), 7);
}

TEST(AnimationCurve, RepeatsOrSwingsBeyondItsKeys) {
    AnimationCurve curve = AnimationCurve::Linear(1, 0, 3, 2);
    curve.SetPreWrapMode(WrapMode::PingPong);
    curve.SetPostWrapMode(WrapMode::Loop);
    EXPECT_FLOAT_EQ(curve.Evaluate(3.5f), 0.5f);
    EXPECT_FLOAT_EQ(curve.Evaluate(6.5f), 1.5f);
    EXPECT_FLOAT_EQ(curve.Evaluate(0.5f), 0.5f);
    EXPECT_FLOAT_EQ(curve.Evaluate(-1.5f), 1.5f);
}

TEST(AnimationCurve, JumpsWhereASlopeIsInfinite) {
    constexpr float Infinity = std::numeric_limits<float>::infinity();
    AnimationCurve curve({{0, 1, 0, Infinity}, {1, 5, 0, 0}});
    EXPECT_EQ(curve.Evaluate(0.99f), 1);
    EXPECT_EQ(curve.Evaluate(1), 5);
    curve.AddKey({0.5f, 3, 0, Infinity});
    EXPECT_EQ(curve.Evaluate(0.75f), 3);
}

} // namespace
