#pragma once

#include <cstdint>
#include <random>

// Draws that can be repeated: the same seed gives the same draws on every machine.
class Random {
public:
    explicit Random(std::uint32_t seed);

    // For everything that needs no repeating, on the main thread. Assign a seeded one to repeat it all the same.
    static Random& Shared();

    // Both ends included.
    float Range(float min, float max);
    // Without the upper end; the lower one when there is nothing between them.
    int Range(int min, int max);
    // At least 0, below 1.
    double NextDouble();

private:
    std::mt19937 source;
};
