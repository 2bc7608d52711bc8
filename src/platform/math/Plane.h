#pragma once

#include "platform/math/Ray.h"

#include <optional>

// The points p with Dot(normal, p) + distance = 0. Its front is where the normal points.
struct Plane {
    Vector3 normal{0, 1, 0};
    float distance = 0;

    static Plane Through(const Vector3& point, const Vector3& normal) {
        const Vector3 unit = Normalized(normal);
        return {unit, -Dot(unit, point)};
    }
    // Seen from the front, the three points go round clockwise.
    static Plane Through(const Vector3& a, const Vector3& b, const Vector3& c) {
        return Through(a, Cross(b - a, c - a));
    }

    // Below zero behind the plane.
    constexpr float DistanceTo(const Vector3& point) const { return Dot(normal, point) + distance; }
    constexpr bool IsInFront(const Vector3& point) const { return DistanceTo(point) > 0; }
    constexpr Vector3 ClosestPoint(const Vector3& point) const { return point - normal * DistanceTo(point); }

    // How far along the ray the plane lies; none when the ray leads away from it or along it.
    std::optional<float> Hit(const Ray& ray) const {
        const float approach = Dot(ray.direction, normal);
        if (Approximately(approach, 0))
            return std::nullopt;
        const float way = -DistanceTo(ray.origin) / approach;
        return way > 0 ? std::optional(way) : std::nullopt;
    }
};
