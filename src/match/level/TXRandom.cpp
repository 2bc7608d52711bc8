#include "match/level/TXRandom.h"

#include "platform/math/Scalar.h"

#include <cstdint>

void TXRandom::Initialize(int seed) { Seed = seed; }

float TXRandom::GetSeededRandom(float min, float max) {
    constexpr int Range = 233280;
    Seed = std::int32_t(std::uint32_t(Seed) * 9301u + 49297u) % Range;
    return (max - min) * std::fabs(float(Seed) / float(Range)) + min;
}

int TXRandom::GetSeededRandom(int min, int max) { return FloorToInt(GetSeededRandom(float(min), float(max))); }
