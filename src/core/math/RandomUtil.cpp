/*
 * Turns the generator's uniform doubles into whole numbers, booleans, floats, vectors and normally
 * distributed values; every draw advances the generator passed in.
 */
#include "core/math/RandomUtil.h"

#include <numbers>

namespace Kavrin::Util::BaseLib::RandomExtensions {

namespace {

// The Box-Muller transform: two uniform draws give one normal value, which is scaled by `variance`
// and moved by `mean`.
template <class T>
T NormalDistribution(Random& random, T mean, T variance) {
    T first = 0;
    // 0 has no logarithm.
    while (first == 0)
        first = T(random.NextDouble());
    const T second = T(random.NextDouble());
    return std::sqrt(-2 * std::log(first)) * std::sin(2 * std::numbers::pi_v<T> * second) * variance + mean;
}

} // namespace

int GetRandomInt(Random& random, int minValue, int maxValue) {
    // Counted in double because the full int range would overflow an int. For 1 to 6 the count is
    // 6, and a draw of 0.5 gives 1 + 3 = 4.
    const double count = double(maxValue) - double(minValue) + 1;
    return int(minValue + std::int64_t(count * random.NextDouble()));
}

bool GetRandomBool(Random& random) { return random.NextDouble() < 0.5; }

float GetRandomFloat(Random& random) { return float(random.NextDouble()); }

Vector2 GetRandomVector2(Random& random) {
    const float x = GetRandomFloat(random);
    const float y = GetRandomFloat(random);
    return {x, y};
}

double GetNormalDistributionRandom(Random& random, double mean, double variance) {
    return NormalDistribution(random, mean, variance);
}

float GetNormalDistributionRandom(Random& random, float mean, float variance) {
    return NormalDistribution(random, mean, variance);
}

} // namespace Kavrin::Util::BaseLib::RandomExtensions
