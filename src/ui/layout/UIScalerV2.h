#pragma once

#include "ui/components/Addon.h"

class NComponent;

// Scales a layout so that a screen designed for one shape fits on others: on narrower ones everything gets smaller, on
// wider ones larger, if wanted.
class UIScalerV2 : public Addon<NComponent> {
public:
    enum class AspectRatioSource { Screen = 0, Parent = 1 };

    AspectRatioSource AspectRatioMode = AspectRatioSource::Screen;
    // What the screen was designed for, width by height.
    float MinimumAspectRatio = 0.5625879f;
    bool ScaleOverOne = true;

    virtual void RecalculateScale();

protected:
    // Already here, so that everything is in its place once the root has started.
    void HandleWake() override { RecalculateScale(); }
    void HandleStart() override;
    void HandleDestroy() override;

private:
    float AspectRatio() const;

    REFLECT_NESTED_ENUM(AspectRatioSource, Screen, Parent);
    REFLECTED(UIScalerV2);
};
