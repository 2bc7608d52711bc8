#include "platform/math/Scalar.h"

#include <gtest/gtest.h>

namespace {

constexpr float NaN = std::numeric_limits<float>::quiet_NaN();

TEST(Scalar, RoundsTiesToEvenAndKeepsWhatDoesNotFitInRange) {
    const struct {
        float value;
        int rounded, floor, ceil;
    } cases[] = {{0.5f, 0, 0, 1},
                 {1.5f, 2, 1, 2},
                 {2.5f, 2, 2, 3},
                 {-0.5f, 0, -1, 0},
                 {-1.5f, -2, -2, -1},
                 {2.49f, 2, 2, 3},
                 {NaN, 0, 0, 0},
                 {3e9f, 2147483647, 2147483647, 2147483647},
                 {-3e9f, -2147483647 - 1, -2147483647 - 1, -2147483647 - 1}};
    for (const auto& c : cases) {
        EXPECT_EQ(RoundToInt(c.value), c.rounded) << c.value;
        EXPECT_EQ(FloorToInt(c.value), c.floor) << c.value;
        EXPECT_EQ(CeilToInt(c.value), c.ceil) << c.value;
    }
}

TEST(Scalar, EdgeRulesThatTheGameReliesOn) {
    EXPECT_EQ(Sign(0), 1);
    EXPECT_EQ(Sign(-0.1f), -1);
    EXPECT_EQ(Clamp(5, 10, 0), 10) << "the minimum wins";
    EXPECT_EQ(Clamp(20, 10, 0), 0);
    EXPECT_EQ(Lerp(2, 4, 1.5f), 4);
    EXPECT_EQ(Lerp(2, 4, -1), 2);
}

TEST(Scalar, ApproximateEqualityIsRelative) {
    EXPECT_TRUE(Approximately(1000, 1000.0005f));
    EXPECT_FALSE(Approximately(1000, 1000.002f));
    EXPECT_FALSE(Approximately(0, 0.00001f));
    EXPECT_TRUE(Approximately(0, std::numeric_limits<float>::denorm_min()));
}

TEST(Scalar, WrapsNumbersAndAngles) {
    EXPECT_FLOAT_EQ(Repeat(-1, 360), 359);
    EXPECT_FLOAT_EQ(Repeat(725, 360), 5);
    EXPECT_FLOAT_EQ(PingPong(2.5f, 2), 1.5f);
    EXPECT_FLOAT_EQ(PingPong(-0.5f, 2), 0.5f);
    EXPECT_FLOAT_EQ(DeltaAngle(350, 10), 20);
    EXPECT_FLOAT_EQ(DeltaAngle(10, 350), -20);
    EXPECT_FLOAT_EQ(LerpAngle(350, 10, 0.5f), 360);
    EXPECT_FLOAT_EQ(MoveTowardsAngle(350, 10, 5), 355);
    EXPECT_FLOAT_EQ(MoveTowardsAngle(350, 10, 50), 10);
}

} // namespace
