#pragma once

#include "platform/math/Scalar.h"

// How far a match has come on its way from one shot (or goal) to another, from 0 to 1. When both are the same one, that
// is where it jumps.
constexpr float Progression(int number, int first, int last) {
    if (first == last)
        return number < first ? 0.0f : 1.0f;
    return Clamp01((float(number) - float(first)) / (float(last) - float(first)));
}
