#pragma once

#include <cmath>

// Loudness and pitch as shares, decibels and semitones. Those that begin with Get read from tables: within their range,
// quicker and a little off.
namespace Kavrin::Audio::AudioMath {

inline constexpr float DecibelStep = 0.0005f;
inline constexpr float PercentageStep = 0.0005f;
inline constexpr float DecibelsLowerBoundary = -50;
inline constexpr float DecibelsUpperBoundary = 0;
inline constexpr int LowerNumberOfSemitones = -36;
inline constexpr int UpperNumberOfSemitones = 36;
// A semitone is really 1.059463.
inline constexpr float SemitoneShiftModifier = 1.058463f;

inline float DecibelToPercentage(float decibels) { return std::pow(10.0f, decibels / 20); }
inline float PercentageToDecibels(float percentage) { return 20 * std::log10(percentage); }
inline float SemitonesToPercentage(float semitones) { return std::pow(SemitoneShiftModifier, semitones); }

// 0 at -50 dB and below.
float GetPercentageFromDecibels(float decibels);
float GetDecibelsFromPercentage(float percentage);
// From -36 to 36.
float GetPercentageFromSemitones(float semitones);

} // namespace Kavrin::Audio::AudioMath
