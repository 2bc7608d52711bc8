/*
 * Turns a change of state into a movement from the offset reached so far to the one set for the
 * new state. Because currentOffset is updated with every step, a change that comes halfway goes on
 * from there.
 */
#include "ui/addons/PositionStateAddon.h"

DESCRIBE(PositionStateAddon) {
    type.Base<AbstractAnimatedStateAddon<NComponent>>()
        PRIVATE_FIELDS(PositionStateAddon, overOffset, downOffset, disabledOffset, draggedOffset, draggedOverOffset,
                       currentOffset);
}
DESCRIBE(CustomPositionStateAddon) {
    type.Base<PositionStateAddon>().PrivateField("target", &CustomPositionStateAddon::target);
}

void PositionStateAddon::SetTarget(const Ref<NComponent>&) {
    throw Exception("Cannot add Target explicitly on PositionStateAddon");
}

void PositionStateAddon::ChangeOffset(DimensionVector2& offset, const Vector2& value, UIState state) {
    if (offset.Approximately(value))
        return;
    offset.SetValue(value);
    if (MyComponent()->CurrentUIState() == state)
        UpdateState(state);
}

void PositionStateAddon::UpdateState(UIState state) {
    if (!Target())
        return;
    // Indexed by the number of the state, so the order must match UIState; the normal state has no
    // offset.
    const Vector2 offsets[] = {{0, 0},         overOffset,    downOffset,
                               disabledOffset, draggedOffset, draggedOverOffset};
    const Vector2 from = currentOffset;
    const Vector2 to = offsets[int(state)];
    ChangeTo<const Vector3&>(Bind<&PositionStateAddon::ApplyOffset>(this), {from.x, from.y, 0}, {to.x, to.y, 0});
}

void PositionStateAddon::ApplyOffset(const Vector3& offset) {
    const Ref<NComponent> target = Target();
    if (!target)
        return;
    // Moves only by the difference: at 3 with 5 wanted, the target moves by 2.
    const Vector2 current = currentOffset;
    target->MoveBy(offset.x - current.x, offset.y - current.y);
    currentOffset.SetValue({offset.x, offset.y});
}
