/*
 * Turns pivots into fractions of a component's size and places components by them.
 */
#include "ui/components/PivotUtil.h"

#include "ui/components/NComponent.h"

Vector2 PivotUtil::ToVector2(Pivot pivot) {
    if (int(pivot) < int(Pivot::TopLeft) || int(pivot) > int(Pivot::BottomRight))
        throw ArgumentOutOfRangeException("pivot");
    // Pivots count row by row, three to a row: 5 gives 5 % 3 / 2 = 1 across and 5 / 3 / 2 = 0.5
    // down.
    return {float(int(pivot) % 3) / 2, float(int(pivot) / 3) / 2};
}

Vector3 PivotUtil::GetPosition(const NComponent& component, float x, float y, float z, Pivot pivot) {
    const Vector2 fractions = ToVector2(pivot);
    return {x - component.Width() * fractions.x, y - component.Height() * fractions.y, z};
}

void PivotUtil::MoveComponent(NComponent& component, const Vector3& position, Pivot pivot) {
    component.MoveTo(GetPosition(component, position.x, position.y, position.z, pivot));
}
