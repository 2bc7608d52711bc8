#pragma once

#include "ui/layout/NLayout.h"

// Each child stands in the middle with its own size, unless its offsets pin it to an edge or stretch it between two. Most
// screens and popups have this one.
class NAbsoluteLayout final : public NLayout {
public:
    LayoutTypes LayoutType() const override { return LayoutTypes::Absolute; }
    void SizeChanged(float contentLeft, float contentTop, float contentWidth, float contentHeight) override;

    static void ChangeRealBoundsWithAspectRatio(const NComponent& component, Rect& bounds);

    REFLECTED(NAbsoluteLayout);
};
