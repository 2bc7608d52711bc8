#pragma once

#include "platform/math/Random.h"
#include "platform/math/Vector2.h"

// Draws from a given generator.
namespace Kavrin::Util::BaseLib::RandomExtensions {

// Both ends included.
int GetRandomInt(Random& random, int minValue, int maxValue);
bool GetRandomBool(Random& random);
// From 0 to 1, both included.
float GetRandomFloat(Random& random);
Vector2 GetRandomVector2(Random& random);
// The variance is the standard deviation here.
double GetNormalDistributionRandom(Random& random, double mean, double variance);
float GetNormalDistributionRandom(Random& random, float mean, float variance);

} // namespace Kavrin::Util::BaseLib::RandomExtensions

// The same draws from the generator that the whole process shares. For the main thread.
namespace Kavrin::Util::BaseLib::RandomUtil {

inline int GetRandomInt(int minValue, int maxValue) {
    return RandomExtensions::GetRandomInt(Random::Shared(), minValue, maxValue);
}
inline bool GetRandomBool() { return RandomExtensions::GetRandomBool(Random::Shared()); }
inline float GetRandomFloat() { return RandomExtensions::GetRandomFloat(Random::Shared()); }
inline Vector2 GetRandomVector2() { return RandomExtensions::GetRandomVector2(Random::Shared()); }
inline double GetNormalDistributionRandom(double mean, double variance) {
    return RandomExtensions::GetNormalDistributionRandom(Random::Shared(), mean, variance);
}
inline float GetNormalDistributionRandom(float mean, float variance) {
    return RandomExtensions::GetNormalDistributionRandom(Random::Shared(), mean, variance);
}

} // namespace Kavrin::Util::BaseLib::RandomUtil
