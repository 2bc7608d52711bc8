/*
 * Sets the scale of a layout to the present aspect ratio divided by the one it was designed for,
 * and does so again whenever the screen size changes.
 */
#include "ui/layout/UIScalerV2.h"

#include "ui/components/NGroup.h"
#include "ui/layout/NLayout.h"
#include "ui/screen/DisplayChangeMonitor.h"

DESCRIBE(UIScalerV2) {
    type.Base<Addon>()
        FIELDS(UIScalerV2, AspectRatioMode, MinimumAspectRatio, ScaleOverOne);
}

void UIScalerV2::HandleStart() {
    Addon::HandleStart();
    DisplayChangeMonitor::Instance().OnScreenSizeChange += Bind<&UIScalerV2::RecalculateScale>(this);
    RecalculateScale();
}

// The monitor is shared and would go on calling a destroyed scaler without this.
void UIScalerV2::HandleDestroy() {
    DisplayChangeMonitor::Instance().OnScreenSizeChange -= Bind<&UIScalerV2::RecalculateScale>(this);
    Addon::HandleDestroy();
}

float UIScalerV2::AspectRatio() const {
    // Without a parent, the Parent mode falls back to the screen.
    if (const Ref<NGroup> parent = MyComponent()->Parent(); parent && AspectRatioMode == AspectRatioSource::Parent)
        return parent->Width() / parent->Height();
    return DisplayChangeMonitor::SafeAreaWidth() / float(DisplayChangeMonitor::ScreenHeight());
}

void UIScalerV2::RecalculateScale() {
    const auto layout = GetComponent<NLayout>();
    if (!layout)
        return;
    const float aspectRatio = AspectRatio();
    const bool isScaled = ScaleOverOne || aspectRatio < MinimumAspectRatio;
    // Designed for 0.5, a ratio of 0.4 gives 0.8, and 0.6 gives 1.2, or 1 without ScaleOverOne.
    layout->SetLayoutScale(isScaled ? aspectRatio / MinimumAspectRatio : 1);
}
