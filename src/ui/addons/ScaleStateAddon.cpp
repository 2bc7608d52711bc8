/*
 * Brings the target from its present scale to the one set for the new state, and moves it along so
 * that it shrinks or grows around its centre. The place for the normal scale is remembered, and
 * each step is computed from it, so rounding doesn't add up. The grayout variant then sets its
 * widgets as well.
 */
#include "ui/addons/ScaleStateAddon.h"

#include "ui/render/core/UIWidget.h"

DESCRIBE(AbstractScaleStateAddon) {
    using Addon = AbstractScaleStateAddon;
    type.Base<AbstractAnimatedStateAddon<NComponent>>()
        PRIVATE_FIELDS(Addon, scaleFromCenter, normalScale, overScale, downScale, disabledScale, draggedScale,
                       draggedOverScale, target);
}
DESCRIBE(CustomScaleStateAddon) { type.Base<AbstractScaleStateAddon>(); }
DESCRIBE(CustomScaleAndGrayoutAddon) {
    type.Base<AbstractScaleStateAddon>()
        PRIVATE_FIELDS(CustomScaleAndGrayoutAddon, downGrayout, disabledGrayout, normalGrayout, targetWidgets);
}

void AbstractScaleStateAddon::OnAwake() {
    if (!target)
        target = MyComponent();
}

void AbstractScaleStateAddon::UpdateOrigianlPosition() {
    setOriginalPosition = true;
    originalPosition = lastPosition = target->Position();
}

void AbstractScaleStateAddon::UpdateState(UIState state) {
    if (!target)
        return;
    const Vector3* const scales[] = {&normalScale,   &overScale,    &downScale,
                                     &disabledScale, &draggedScale, &draggedOverScale};
    ChangeTo<const Vector3&>(Bind<&AbstractScaleStateAddon::ApplyScale>(this), target->GetTransform().LocalScale(),
                             *scales[int(state)]);
}

void AbstractScaleStateAddon::ApplyScale(const Vector3& scale) {
    if (!target)
        return;
    // A target that isn't where this last put it was moved by somebody else, so its present place
    // becomes the new starting point.
    if (!setOriginalPosition || target->Position() != lastPosition)
        UpdateOrigianlPosition();
    target->GetTransform().SetLocalScale(scale);
    if (scaleFromCenter) {
        // Half of the lost size goes to either side. With a width of 100, a normal scale of 1 and
        // a scale of 0.96, the target moves right by 2 and covers 2 to 98, still centred on 50.
        const Vector3 smaller = (normalScale - scale) * 0.5f;
        target->MoveTo(originalPosition + Vector2{target->Width() * smaller.x, target->Height() * smaller.y});
        lastPosition = target->Position();
    }
    target->InvalidatePosition();
}

void CustomScaleAndGrayoutAddon::OnAwake() {
    AbstractScaleStateAddon::OnAwake();
    if (targetWidgets.empty())
        targetWidgets = GetComponentsInChildren<UIWidget>();
}

void CustomScaleAndGrayoutAddon::UpdateState(UIState state) {
    AbstractScaleStateAddon::UpdateState(state);
    // What code has put into the component since it was made counts, too.
    if (targetWidgets.empty())
        targetWidgets = GetComponentsInChildren<UIWidget>();
    // The other states share the normal value. It is set at once, without passing through
    // ChangeTo.
    const float grayout = state == UIState::Down       ? downGrayout
                          : state == UIState::Disabled ? disabledGrayout
                                                       : normalGrayout;
    for (const Ref<UIWidget>& widget : targetWidgets)
        if (widget)
            widget->SetGrayOut(grayout);
}
