/*
 * Plays short effects that take a scale or a colour to a peak and back, by feeding one progress
 * value through a curve.
 */
#include "ui/effects/ComponentEffects.h"

#include "core/easing/EasingFunctions.h"
#include "ui/render/core/UIWidget.h"

using Kavrin::Util::Easing::EasingFunctions;

static Ptr<ComponentEffects::NAnimation> ThereAndBack(NComponent& component, Callback<void(float)> setter,
                                                      float duration) {
    // The value runs from 0 to 1 once, since iteration and total duration are equal; the way back
    // lies in the curve.
    return component.AddAnimation(std::move(setter), EasingFunctions::BallisticCurve, 0.0f, 1.0f, duration, duration);
}

Ptr<ComponentEffects::NAnimation> ComponentEffects::BounceOnce(const Ref<NComponent>& component, float startScale,
                                                               float maxScale, float duration) {
    return ThereAndBack(*component, Bind(component.Get(), [=](float progress) {
                            // With the defaults 1 and 1.2, a progress of 0.5 gives a scale of 1.1.
                            component->ScaleFromCenter(startScale + (maxScale - startScale) * progress);
                        }),
                        duration);
}

Ptr<ComponentEffects::NAnimation> ComponentEffects::FlashOnce(const Ref<NComponent>& component,
                                                              const Color& startColor, const Color& flashColor,
                                                              float duration) {
    const Ref<UIWidget> widget = component->Widget();
    // The colour belongs to the widget, so there is nothing to flash without one and the caller
    // gets null.
    if (!widget)
        return nullptr;
    return ThereAndBack(*component, Bind(widget.Get(), [=](float progress) {
                            widget->SetColor(Lerp(startColor, flashColor, progress));
                        }),
                        duration);
}
