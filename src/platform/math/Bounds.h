/*
 * Keeps a box as center and half size and derives its corners when asked; growing, overlap and ray
 * tests all work on those corners. Extents must not be negative, or Min lies above Max and
 * Contains finds no point inside.
 */
#pragma once

#include "platform/math/Ray.h"

#include <optional>

// A box along the axes.
struct Bounds {
    Vector3 center;
    Vector3 extents; // Half its size.

    static constexpr Bounds FromMinMax(const Vector3& min, const Vector3& max) {
        return {(min + max) / 2, (max - min) / 2};
    }

    constexpr Vector3 Min() const { return center - extents; }
    constexpr Vector3 Max() const { return center + extents; }
    constexpr Vector3 Size() const { return extents * 2; }

    // Grows so that it holds these, too.
    void Encapsulate(const Vector3& point) { *this = FromMinMax(::Min(Min(), point), ::Max(Max(), point)); }
    void Encapsulate(const Bounds& other) { *this = FromMinMax(::Min(Min(), other.Min()), ::Max(Max(), other.Max())); }

    constexpr bool Contains(const Vector3& point) const {
        const Vector3 min = Min();
        const Vector3 max = Max();
        return point.x >= min.x && point.x <= max.x && point.y >= min.y && point.y <= max.y && point.z >= min.z &&
               point.z <= max.z;
    }
    constexpr bool Intersects(const Bounds& other) const {
        // The corners of the overlap. Boxes that only touch, as 0 to 2 and 2 to 5, still
        // intersect.
        const Vector3 min = ::Max(Min(), other.Min());
        const Vector3 max = ::Min(Max(), other.Max());
        return min.x <= max.x && min.y <= max.y && min.z <= max.z;
    }

    // How far along the ray it enters the box; 0 from inside, none past it.
    std::optional<float> Hit(const Ray& ray) const {
        // Starting at 0 gives 0 from inside and rejects boxes behind the origin, whose leave is
        // negative.
        float enter = 0;
        float leave = std::numeric_limits<float>::infinity();
        for (int axis = 0; axis < 3; ++axis) {
            const float low = Min()[axis] - ray.origin[axis];
            const float high = Max()[axis] - ray.origin[axis];
            // Such a ray never crosses these two faces, so it only has to start between them;
            // dividing could give 0 / 0.
            if (ray.direction[axis] == 0) {
                if (low > 0 || high < 0)
                    return std::nullopt;
                continue;
            }
            const float a = low / ray.direction[axis];
            const float b = high / ray.direction[axis];
            // A negative direction meets the high face first. From x = 5 along -1 into 2 to 4: a =
            // 3, b = 1, enter = 1.
            enter = std::max(enter, std::min(a, b));
            leave = std::min(leave, std::max(a, b));
        }
        return enter <= leave ? std::optional(enter) : std::nullopt;
    }
};

void DescribeType(TypeBuilder<Bounds>& type);
