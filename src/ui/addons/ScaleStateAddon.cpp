#include "ui/addons/ScaleStateAddon.h"

#include "ui/render/core/UIWidget.h"

DESCRIBE(AbstractScaleStateAddon) {
    using Addon = AbstractScaleStateAddon;
    type.Base<AbstractAnimatedStateAddon<NComponent>>()
        .PrivateField("scaleFromCenter", &Addon::scaleFromCenter)
        .PrivateField("normalScale", &Addon::normalScale)
        .PrivateField("overScale", &Addon::overScale)
        .PrivateField("downScale", &Addon::downScale)
        .PrivateField("disabledScale", &Addon::disabledScale)
        .PrivateField("draggedScale", &Addon::draggedScale)
        .PrivateField("draggedOverScale", &Addon::draggedOverScale)
        .PrivateField("target", &Addon::target);
}
DESCRIBE(CustomScaleStateAddon) { type.Base<AbstractScaleStateAddon>(); }
DESCRIBE(CustomScaleAndGrayoutAddon) {
    type.Base<AbstractScaleStateAddon>()
        .PrivateField("downGrayout", &CustomScaleAndGrayoutAddon::downGrayout)
        .PrivateField("disabledGrayout", &CustomScaleAndGrayoutAddon::disabledGrayout)
        .PrivateField("normalGrayout", &CustomScaleAndGrayoutAddon::normalGrayout)
        .PrivateField("targetWidgets", &CustomScaleAndGrayoutAddon::targetWidgets);
}

void AbstractScaleStateAddon::OnAwake() {
    if (!target)
        target = MyComponent();
}

void AbstractScaleStateAddon::UpdateOrigianlPosition() {
    setOriginalPosition = true;
    originalPosition = target->Position();
}

Vector2 AbstractScaleStateAddon::EndPosition(const Vector3& scale) const {
    if (scale == normalScale)
        return originalPosition;
    const Vector3 difference = target->GetTransform().LocalScale() - scale;
    return target->Position() + Vector2{target->Width() * difference.x, target->Height() * difference.y} * 0.5f;
}

void AbstractScaleStateAddon::UpdateState(UIState state) {
    if (!target)
        return;
    const Vector3* const scales[] = {&normalScale,   &overScale,    &downScale,
                                     &disabledScale, &draggedScale, &draggedOverScale};
    const Vector3 scale = *scales[int(state)];
    StopAnimation();
    const Vector3 startScale = target->GetTransform().LocalScale();
    if (!setOriginalPosition || startScale == normalScale)
        UpdateOrigianlPosition();

    const auto show = [=, this, scaled = target, start = target->Position(), end = EndPosition(scale)](float progress) {
        if (!scaled)
            return;
        scaled->GetTransform().SetLocalScale(LerpUnclamped(startScale, scale, progress));
        if (scaleFromCenter)
            scaled->MoveTo(LerpUnclamped(start, end, progress));
        scaled->InvalidatePosition();
    };
    ChangeTo<float>(Bind(this, show), 0, 1);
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
    const float grayout = state == UIState::Down       ? downGrayout
                          : state == UIState::Disabled ? disabledGrayout
                                                       : normalGrayout;
    for (const Ref<UIWidget>& widget : targetWidgets)
        if (widget)
            widget->SetGrayOut(grayout);
}
