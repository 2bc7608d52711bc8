#pragma once

#include "platform/math/Vector2.h"

#include <array>

// Cuts rectangles as a clock hand does that turns about one of their corners.
namespace RadialCut {

// From the lower left corner clockwise.
using Quad = std::array<Vector2, 4>;

constexpr Quad CornersOf(const Vector2& min, const Vector2& max) {
    return {{min, {min.x, max.y}, max, {max.x, min.y}}};
}

// A rectangle with its texture coordinates.
struct Piece {
    Vector2 min;
    Vector2 max;
    Vector2 uvMin;
    Vector2 uvMax;

    // Between two fractions along an axis.
    Piece Part(int axis, float from, float to) const;
};

// Leaves the part that the hand has passed. False when there is none.
bool Cut(Quad& places, Quad& uvs, float fill, bool invert, int corner);

} // namespace RadialCut
