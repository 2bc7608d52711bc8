/*
 * Describes a ray whose two-argument constructor scales the direction to length one, so that
 * PointAt takes real distances.
 */
#pragma once

#include "platform/math/Vector3.h"

struct Ray {
    Vector3 origin;
    Vector3 direction{0, 0, 1}; // A unit vector.

    Ray() = default;
    // A direction too short to normalize becomes zero, and PointAt then stays at the origin.
    Ray(const Vector3& origin, const Vector3& direction) : origin(origin), direction(Normalized(direction)) {}

    Vector3 PointAt(float distance) const { return origin + direction * distance; }
};
