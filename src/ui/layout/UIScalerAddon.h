#pragma once

#include "ui/components/Addon.h"
#include "ui/components/NComponent.h"
#include "ui/render/core/Pivot.h"

// Shrinks its component on screens that are narrower than it was made for, around one of its points, which may stay in the
// middle of the screen or at another object.
class UIScalerAddon : public Addon<NComponent> {
public:
    Pivot ScalingPivot = Pivot::Center;
    float MinimumAspectRatio = 1.66f;
    bool StrechWidthOnUltraWide = false;
    bool StrechHeightOnUltraThin = false;
    bool CenterOnScreen = false;
    Ref<Transform> Anchor;

    virtual void UpdateScale();
    void AnchorComponent();

protected:
    void HandleStart() override;

    REFLECTED(UIScalerAddon);
};
