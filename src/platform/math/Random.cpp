/*
 * Draws numbers from one seeded source and scales them to a range.
 */
#include "platform/math/Random.h"

Random::Random(std::uint32_t seed) : source(seed) {}

Random& Random::Shared() {
    // Not deleted, so it can still be used while static objects are destroyed.
    static Random& shared = *new Random(std::random_device()());
    return shared;
}

float Random::Range(float min, float max) {
    const float t = float(source() >> 8) / float(0xFFFFFF);
    return min * (1 - t) + max * t;
}

int Random::Range(int min, int max) {
    if (max <= min)
        return min;
    const std::uint64_t count = std::uint64_t(std::int64_t(max) - min);
    // Multiplying and shifting scales 32 bits down to 0 to count - 1, so max is excluded: count 10
    // and a draw of 2147483648 give min + 5.
    return int(min + std::int64_t(source() * count >> 32));
}

double Random::NextDouble() { return double(source()) / 4294967296.0; }
