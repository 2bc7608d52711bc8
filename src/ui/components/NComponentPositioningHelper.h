#pragma once

#include "platform/base/Ref.h"
#include "platform/math/Rect.h"

class NComponent;
class NRoot;

// Row by row from the top.
enum class NComponentPosition {
    TopLeft = 0,
    TopCenter = 1,
    TopRight = 2,
    CenterLeft = 3,
    Center = 4,
    CenterRight = 5,
    BottomLeft = 6,
    BottomCenter = 7,
    BottomRight = 8
};

struct Bounds2D {
    float X = 0;
    float Y = 0;
    float Width = 0;
    float Height = 0;

    bool operator==(const Bounds2D&) const = default;
};

// Points of components in their own units, in those of their root (both with y downwards) and in the world.
namespace NComponentPositioningHelper {

Vector2 GetAnchorPoint(const NComponent& component, NComponentPosition anchorPosition);
Vector2 ToRootSpace(const NComponent& component, const Vector2& position);
Vector2 ToRootSpace(const NComponent& component, NComponentPosition anchorPosition);
Vector2 ToWorldSpace(const NComponent& component, const Vector2& position);
Vector2 ToWorldSpace(const NComponent& component, NComponentPosition anchorPosition);

Ref<NRoot> GetNRoot(const NComponent& component);
// Width to height.
float GetAspectRatio(const NComponent& component);
// All scales up to the root, whose own doesn't count.
float GetXScale(const Ref<NComponent>& component);
float GetYScale(const Ref<NComponent>& component);
Bounds2D BoundsToRootSpace(const NComponent& component);

} // namespace NComponentPositioningHelper
