#include "platform/math/Random.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <limits>

namespace {

TEST(Random, RepeatsItselfFromTheSameSeed) {
    Random first(42);
    Random second(42);
    for (int i = 0; i < 100; ++i)
        EXPECT_EQ(first.Range(0, 1000000), second.Range(0, 1000000));
    EXPECT_NE(Random(1).Range(0, 1000000), Random(2).Range(0, 1000000));
}

TEST(Random, IntegersLeaveOutTheUpperEndAndAreEven) {
    Random random(1);
    std::array<int, 5> counts{};
    for (int i = 0; i < 50000; ++i)
        ++counts.at(std::size_t(random.Range(-2, 3) + 2));
    for (const int count : counts)
        EXPECT_NEAR(count, 10000, 500);

    EXPECT_EQ(random.Range(4, 4), 4);
    constexpr int Lowest = std::numeric_limits<int>::min();
    constexpr int Highest = std::numeric_limits<int>::max();
    int least = 0;
    int most = 0;
    for (int i = 0; i < 1000; ++i) {
        const int value = random.Range(Lowest, Highest);
        least = std::min(least, value);
        most = std::max(most, value);
    }
    EXPECT_LT(least, Lowest / 10 * 9);
    EXPECT_GT(most, Highest / 10 * 9);
}

TEST(Random, FloatsStayBetweenTheirBounds) {
    Random random(1);
    float sum = 0;
    for (int i = 0; i < 10000; ++i) {
        const float value = random.Range(0.1f, 0.3f);
        EXPECT_GE(value, 0.1f);
        EXPECT_LE(value, 0.3f);
        sum += value;
    }
    EXPECT_NEAR(sum / 10000, 0.2f, 0.005f);
}

} // namespace
