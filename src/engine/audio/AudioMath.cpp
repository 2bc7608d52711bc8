/*
 * Converts loudness and pitch by interpolating between neighbouring steps. The two decibel
 * functions read tables that are built at first use and then kept, while the semitone function
 * works out its two neighbours at each call. Each function settles input outside its range first,
 * NaN included, before it computes an index or a step.
 */
#include "engine/audio/AudioMath.h"

#include "platform/math/Scalar.h"

#include <array>
#include <vector>

namespace Kavrin::Audio::AudioMath {

namespace {

// From 0 dB down.
const std::vector<float>& DecibelPercentages() {
    // Never freed, so the table can still be read while static objects are destroyed at exit.
    static const auto& table = *[] {
        // 50 dB in steps of 0.0005 dB make 100000 steps, and 0 dB itself is one more entry.
        constexpr int Count = 100001;
        constexpr float Factor = 0.9999424f; // one step
        auto* values = new std::vector<float>{1};
        while (values->size() < Count)
            values->push_back(values->back() * Factor);
        return values;
    }();
    return table;
}

// From 0 up.
const std::array<float, 2001>& PercentageDecibels() {
    static const auto table = [] {
        std::array<float, 2001> values{};
        for (std::size_t i = 0; i < values.size(); ++i)
            values[i] = PercentageToDecibels(float(i) * PercentageStep);
        return values;
    }();
    return table;
}

} // namespace

float GetPercentageFromDecibels(float decibels) {
    if (!(decibels > DecibelsLowerBoundary))
        return 0;
    if (decibels >= DecibelsUpperBoundary)
        return 1;
    // Entries run downward from 0 dB, hence the minus: -6 dB is about step 12000, whose share is
    // about 0.5.
    const float steps = -decibels / DecibelStep;
    const std::vector<float>& table = DecibelPercentages();
    const float louder = std::floor(steps);
    // Leaves room for index + 1 when rounding lands on the last entry.
    const auto index = std::min(std::size_t(louder), table.size() - 2);
    return LerpUnclamped(table[index], table[index + 1], steps - louder);
}

float GetDecibelsFromPercentage(float percentage) {
    if (!(percentage >= 0))
        return DecibelsLowerBoundary;
    if (percentage >= 1)
        return DecibelsUpperBoundary;
    const float steps = percentage / PercentageStep;
    const float lower = std::floor(steps);
    const auto& table = PercentageDecibels();
    const auto index = std::min(std::size_t(lower), table.size() - 1);
    // The first entry is infinitely far down.
    const float decibels =
        steps == lower ? table[index] : LerpUnclamped(table[index], table[std::min(index + 1, table.size() - 1)], steps - lower);
    // The logarithm of 0 is minus infinity, and mixing it with its neighbour doesn't give a finite
    // number either.
    return std::isfinite(decibels) ? decibels : DecibelsLowerBoundary;
}

float GetPercentageFromSemitones(float semitones) {
    // NaN fails this comparison and so becomes the lower bound.
    const float clamped = semitones > LowerNumberOfSemitones
                              ? std::min(semitones, float(UpperNumberOfSemitones))
                              : float(LowerNumberOfSemitones);
    const float lower = std::floor(clamped);
    // 0.5 lies halfway between 1 and 1.058463, so it gives about 1.029. For a whole number both
    // neighbours are the same.
    return LerpUnclamped(SemitonesToPercentage(lower), SemitonesToPercentage(std::ceil(clamped)), clamped - lower);
}

} // namespace Kavrin::Audio::AudioMath
