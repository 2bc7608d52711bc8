/*
 * Fits a component to the shape of the screen at the start and at each change of screen size.
 * UpdateScale first stretches width and height where wanted, then scales around ScalingPivot, and
 * finally puts that point back in its place, which depends on the size and scale set before.
 */
#include "ui/layout/UIScalerAddon.h"

#include "engine/frame/MainThreadInvoker.h"
#include "platform/scene/Transform.h"
#include "settings/gui/GuiSettings.h"
#include "ui/components/NGroup.h"
#include "ui/components/PivotUtil.h"
#include "ui/screen/DisplayChangeMonitor.h"

DESCRIBE(UIScalerAddon) {
    type.Base<Addon<NComponent>>()
        FIELDS(UIScalerAddon, ScalingPivot, MinimumAspectRatio, StrechWidthOnUltraWide, StrechHeightOnUltraThin,
               CenterOnScreen, Anchor);
}

void UIScalerAddon::HandleStart() {
    Addon<NComponent>::HandleStart();
    SafeSubscribe(DisplayChangeMonitor::Instance().OnScreenSizeChange, Bind<&UIScalerAddon::UpdateScale>(this));
    UpdateScale();
}

void UIScalerAddon::UpdateScale() {
    const Ref<NComponent> component = MyComponent();
    const GuiSettings& settings = GuiSettings::Instance();
    const float aspect = DisplayChangeMonitor::SafeAreaWidth() / float(DisplayChangeMonitor::ScreenHeight());
    if (StrechWidthOnUltraWide && aspect > settings.AspectRatioInEditor && component->Parent())
        component->SetWidth(component->Parent()->Width());
    // The height grows as the screen gets thinner: an editor ratio of 0.5 on a screen of 0.4 gives
    // 1.25 times the designed height.
    if (StrechHeightOnUltraThin)
        component->SetHeight(Dimension(float(settings.MadeForHeight), 0).ActualValue() *
                             std::max(1.0f, settings.AspectRatioInEditor / aspect));
    // A screen of 1.2 with a minimum of 1.6 scales to 0.75; wider ones stay at 1.
    component->Scale(aspect < MinimumAspectRatio ? aspect / MinimumAspectRatio : 1, ScalingPivot);
    AnchorComponent();
    // The addon may be gone when this runs, hence the check.
    Kavrin::Util::EngineLib::MainThreadInvoker::Invoke([self = Ref<UIScalerAddon>(this)] {
        if (self)
            self->AnchorComponent();
    });
}

void UIScalerAddon::AnchorComponent() {
    if (IsDestroyed() || (!CenterOnScreen && !Anchor))
        return;
    const Vector2 point = PivotUtil::ToVector2(ScalingPivot);
    // CenterOnScreen wins over Anchor and uses the origin as the middle.
    MyComponent()->SetPivotPosition(CenterOnScreen ? Vector3() : Anchor->Position(), point.x, point.y);
}
