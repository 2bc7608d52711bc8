#pragma once

// The match's own random numbers. Both players of a match draw the same ones from the same seed, as long as they draw in
// the same order.
class TXRandom {
public:
    static void Initialize(int seed);
    static float GetSeededRandom(float min, float max);
    // Without the upper end.
    static int GetSeededRandom(int min, int max);

private:
    inline static int Seed = 0;
};
