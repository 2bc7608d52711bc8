#include "ui/components/NComponentPositioningHelper.h"

#include "ui/components/NRoot.h"

Vector2 NComponentPositioningHelper::GetAnchorPoint(const NComponent& component, NComponentPosition anchorPosition) {
    const int place = int(anchorPosition);
    if (place < 0 || place > int(NComponentPosition::BottomRight))
        throw ArgumentOutOfRangeException("anchorPosition");
    return {float(place % 3) / 2 * component.Width(), float(place / 3) / 2 * component.Height()};
}

Vector2 NComponentPositioningHelper::ToWorldSpace(const NComponent& component, const Vector2& position) {
    const Vector3 world = component.GetTransform().TransformPoint({position.x, -position.y, 0});
    return {world.x, world.y};
}

Vector2 NComponentPositioningHelper::ToWorldSpace(const NComponent& component, NComponentPosition anchorPosition) {
    return ToWorldSpace(component, GetAnchorPoint(component, anchorPosition));
}

Vector2 NComponentPositioningHelper::ToRootSpace(const NComponent& component, const Vector2& position) {
    const Vector3 world = component.GetTransform().TransformPoint({position.x, -position.y, 0});
    const Vector3 inRoot = GetNRoot(component)->GetTransform().InverseTransformPoint(world);
    return {inRoot.x, -inRoot.y};
}

Vector2 NComponentPositioningHelper::ToRootSpace(const NComponent& component, NComponentPosition anchorPosition) {
    return ToRootSpace(component, GetAnchorPoint(component, anchorPosition));
}

Ref<NRoot> NComponentPositioningHelper::GetNRoot(const NComponent& component) {
    Ref<NComponent> above = const_cast<NComponent*>(&component);
    while (above && !above.As<NRoot>())
        above = above->Parent();
    return above.As<NRoot>();
}

float NComponentPositioningHelper::GetAspectRatio(const NComponent& component) {
    return component.Width() / component.Height();
}

static Vector2 ScaleBelowRoot(Ref<NComponent> component) {
    Vector2 scale{1, 1};
    for (; component && !component.As<NRoot>(); component = component->Parent()) {
        scale.x *= component->GetTransform().LocalScale().x;
        scale.y *= component->GetTransform().LocalScale().y;
    }
    return scale;
}

float NComponentPositioningHelper::GetXScale(const Ref<NComponent>& component) {
    return ScaleBelowRoot(component).x;
}

float NComponentPositioningHelper::GetYScale(const Ref<NComponent>& component) {
    return ScaleBelowRoot(component).y;
}

Bounds2D NComponentPositioningHelper::BoundsToRootSpace(const NComponent& component) {
    const Vector2 topLeft = ToRootSpace(component, NComponentPosition::TopLeft);
    const Vector2 bottomRight = ToRootSpace(component, NComponentPosition::BottomRight);
    return {topLeft.x, topLeft.y, bottomRight.x - topLeft.x, bottomRight.y - topLeft.y};
}
