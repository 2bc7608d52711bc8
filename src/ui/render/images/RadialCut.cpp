#include "ui/render/images/RadialCut.h"

namespace {

constexpr float QuarterTurn = 1.5707964f;

void CutQuad(RadialCut::Quad& quad, float cos, float sin, bool invert, int corner) {
    Vector2& pivot = quad[std::size_t(corner)];
    Vector2& next = quad[std::size_t(corner + 1) % 4];
    Vector2& opposite = quad[std::size_t(corner + 2) % 4];
    Vector2& previous = quad[std::size_t(corner + 3) % 4];
    // Where the hand meets one of the two far sides.
    const float x = sin > cos ? cos / sin : 1;
    const float y = cos > sin ? sin / cos : 1;

    if (corner % 2 != 0) {
        if (sin > cos && invert)
            next.x = opposite.x = Lerp(pivot.x, opposite.x, x);
        if (cos > sin && !invert)
            opposite.y = previous.y = Lerp(pivot.y, opposite.y, y);
        if (invert)
            next.y = Lerp(pivot.y, opposite.y, y);
        else
            previous.x = Lerp(pivot.x, opposite.x, x);
    } else {
        if (cos > sin && !invert)
            next.y = opposite.y = Lerp(pivot.y, opposite.y, y);
        if (sin > cos && invert)
            opposite.x = previous.x = Lerp(pivot.x, opposite.x, x);
        if (invert)
            previous.y = Lerp(pivot.y, opposite.y, y);
        else
            next.x = Lerp(pivot.x, opposite.x, x);
    }
}

} // namespace

RadialCut::Piece RadialCut::Piece::Part(int axis, float from, float to) const {
    Piece part = *this;
    part.min[axis] = LerpUnclamped(min[axis], max[axis], from);
    part.max[axis] = LerpUnclamped(min[axis], max[axis], to);
    part.uvMin[axis] = LerpUnclamped(uvMin[axis], uvMax[axis], from);
    part.uvMax[axis] = LerpUnclamped(uvMin[axis], uvMax[axis], to);
    return part;
}

bool RadialCut::Cut(Quad& places, Quad& uvs, float fill, bool invert, int corner) {
    if (fill < 0.001f)
        return false;
    invert = invert != (corner % 2 != 0);
    if (fill > 0.999f && !invert)
        return true;
    const float angle = (invert ? 1 - Clamp01(fill) : Clamp01(fill)) * QuarterTurn;
    const float cos = std::cos(angle);
    const float sin = std::sin(angle);
    CutQuad(places, cos, sin, invert, corner);
    CutQuad(uvs, cos, sin, invert, corner);
    return true;
}
