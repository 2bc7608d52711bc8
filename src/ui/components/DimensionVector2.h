#pragma once

#include "ui/components/Dimension.h"

// A place or a size on the screen. As a vector it counts pixels.
class DimensionVector2 {
public:
    DimensionVector2() = default;
    // In scaled pixels, unlike a float that becomes a Dimension. For pixels there is SetValue.
    explicit DimensionVector2(const ::Vector2& scaledPixels) : x(scaledPixels.x, 0), y(scaledPixels.y, 0) {}
    DimensionVector2(const Dimension& x, const Dimension& y) : x(x), y(y) {}

    const Dimension& X() const { return x; }
    const Dimension& Y() const { return y; }

    ::Vector2 Vector2() const { return {x.ActualValue(), y.ActualValue()}; }
    operator ::Vector2() const { return Vector2(); }
    void SetValue(const ::Vector2& pixels) {
        Dimension::Assign(x, pixels.x);
        Dimension::Assign(y, pixels.y);
    }

    DimensionVector2 Clone() const { return *this; }
    bool Approximately(const ::Vector2& pixels) const {
        return ::Approximately(x.ActualValue(), pixels.x) && ::Approximately(y.ActualValue(), pixels.y);
    }
    friend bool operator==(const DimensionVector2& left, const DimensionVector2& right) {
        return left.Vector2() == right.Vector2();
    }
    std::string ToString() const { return x.ToString() + " " + y.ToString(); }

private:
    Dimension x;
    Dimension y;

public:
    template <class Builder>
    static void DescribeOwnType(Builder& type) {
        type.PrivateField("x", &DimensionVector2::x).PrivateField("y", &DimensionVector2::y);
    }
};
