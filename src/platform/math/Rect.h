/*
 * Holds an axis-aligned rectangle as one corner and a size. The far edges are derived from these
 * whenever they are asked for, and the setters and tests work in terms of edges.
 */
#pragma once

#include "platform/math/Vector2.h"

struct Rect {
    float x = 0;
    float y = 0;
    float width = 0;
    float height = 0;

    // Edges 2 and 5 are stored as position 2 and size 3. Swapped edges give a negative size, which
    // is kept; such a rectangle contains no point.
    static constexpr Rect FromEdges(float xMin, float yMin, float xMax, float yMax) {
        return {xMin, yMin, xMax - xMin, yMax - yMin};
    }

    constexpr float XMin() const { return x; }
    constexpr float YMin() const { return y; }
    constexpr float XMax() const { return x + width; }
    constexpr float YMax() const { return y + height; }
    // These move one edge; the opposite one stays.
    constexpr void SetXMin(float value) { *this = FromEdges(value, YMin(), XMax(), YMax()); }
    constexpr void SetYMin(float value) { *this = FromEdges(XMin(), value, XMax(), YMax()); }
    // The near corner is stored itself, so only the size has to change here.
    constexpr void SetXMax(float value) { width = value - x; }
    constexpr void SetYMax(float value) { height = value - y; }

    constexpr Vector2 Position() const { return {x, y}; }
    constexpr Vector2 Size() const { return {width, height}; }
    constexpr Vector2 Center() const { return {x + width / 2, y + height / 2}; }

    // The left and the lower edge belong to it, the other two don't.
    constexpr bool Contains(const Vector2& point) const {
        return point.x >= XMin() && point.x < XMax() && point.y >= YMin() && point.y < YMax();
    }
    // Strict comparisons: rectangles that merely share an edge don't overlap.
    constexpr bool Overlaps(const Rect& other) const {
        return other.XMax() > XMin() && other.XMin() < XMax() && other.YMax() > YMin() && other.YMin() < YMax();
    }

    // Compares exactly, without the tolerance of the vectors.
    bool operator==(const Rect&) const = default;
};

template <class T>
class TypeBuilder;
void DescribeType(TypeBuilder<Rect>& type);
