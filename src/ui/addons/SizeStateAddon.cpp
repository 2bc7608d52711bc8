/*
 * Resizes the target from the last size given to the one set for the new state, and has the parent
 * group lay itself out again if wanted. The sizes set in the constructor stand until others are
 * set.
 */
#include "ui/addons/SizeStateAddon.h"

#include "ui/components/NGroup.h"

DESCRIBE(SizeStateAddon) {
    type.Base<AbstractAnimatedStateAddon<NComponent>>()
        PRIVATE_FIELDS(SizeStateAddon, normalSize, overSize, downSize, disabledSize, draggedSize, draggedOverSize,
                       resizeParentAfterSizeChanged);
}
DESCRIBE(CustomSizeStateAddon) {
    type.Base<SizeStateAddon>().PrivateField("target", &CustomSizeStateAddon::target);
}

SizeStateAddon::SizeStateAddon() {
    normalSize.SetValue({50, 50});
    overSize.SetValue({60, 60});
    downSize.SetValue({40, 40});
    disabledSize.SetValue({50, 50});
    draggedSize.SetValue({55, 55});
    draggedOverSize.SetValue({1, 1});
}

void SizeStateAddon::SetTarget(const Ref<NComponent>&) {
    throw Exception("Cannot set target explicitly on SizeStateAddon");
}

// Runs the update whichever state the size belongs to; if it isn't the current one, the goal stays
// the same.
void SizeStateAddon::ChangeSize(DimensionVector2& size, const Vector2& value) {
    if (size.Approximately(value))
        return;
    size.SetValue(value);
    UpdateState(MyComponent()->CurrentUIState());
}

void SizeStateAddon::UpdateState(UIState state) {
    if (!Target())
        return;
    const DimensionVector2* const sizes[] = {&normalSize,   &overSize,    &downSize,
                                             &disabledSize, &draggedSize, &draggedOverSize};
    const Vector2 to = *sizes[int(state)];
    // Starts from what this addon last gave, not from the size the target has. The first change
    // therefore starts at 1 by 1.
    ChangeTo<const Vector3&>(Bind<&SizeStateAddon::ApplySize>(this), {currentSize.x, currentSize.y, 0},
                             {to.x, to.y, 0});
}

void SizeStateAddon::ApplySize(const Vector3& size) {
    const Ref<NComponent> target = Target();
    if (!target)
        return;
    target->Resize(size.x, size.y);
    currentSize = {size.x, size.y};
    // Comes after Resize, so that the parent measures the new size, and happens for each size
    // applied.
    if (const Ref<NGroup> parent = target->Parent(); parent && resizeParentAfterSizeChanged)
        parent->ForceResize();
}
