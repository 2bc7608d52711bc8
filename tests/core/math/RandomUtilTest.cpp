/*
 * Checks random draws by their range and statistics, with margins wide enough that chance hardly
 * ever fails them.
 */
#include "core/math/RandomUtil.h"

#include <gtest/gtest.h>

namespace Kavrin::Util::BaseLib {
namespace {

TEST(RandomUtil, IntegersIncludeBothEnds) {
    int ones = 0;
    for (int i = 0; i < 10000; ++i) {
        EXPECT_EQ(RandomUtil::GetRandomInt(3, 3), 3);
        // This range holds 2^31 values, one more than an int can count.
        EXPECT_GE(RandomUtil::GetRandomInt(0, 2147483647), 0);
        ones += RandomUtil::GetRandomInt(0, 1);
    }
    // The standard deviation of the count is 50, so 400 allows eight of them.
    EXPECT_NEAR(ones, 5000, 400);
    EXPECT_EQ(RandomUtil::GetRandomInt(5, 4), 5);
}

TEST(RandomUtil, NormalDrawsHaveTheAskedMeanAndSpread) {
    // A fixed seed makes the draws repeatable.
    Random random(5);
    constexpr int Count = 20000;
    double sum = 0;
    double squares = 0;
    for (int i = 0; i < Count; ++i) {
        const double value = RandomExtensions::GetNormalDistributionRandom(random, 10.0, 2.0);
        sum += value;
        squares += (value - 10) * (value - 10);
    }
    EXPECT_NEAR(sum / Count, 10, 0.1);
    EXPECT_NEAR(std::sqrt(squares / Count), 2, 0.1);
}

} // namespace
} // namespace Kavrin::Util::BaseLib
