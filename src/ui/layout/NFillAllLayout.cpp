/*
 * Gives every child it lays out the same content area, scaled by the child's own ratios and then
 * reduced by its offsets.
 */
#include "ui/layout/NFillAllLayout.h"

#include "ui/components/NGroup.h"

DESCRIBE(NFillAllLayout) {
    type.Base<NLayout>();
}

DESCRIBE(NFillAllLayoutSettings) {
    type.Base<NLayoutSettings>()
        PRIVATE_FIELDS(NFillAllLayoutSettings, widthRatio, heightRatio);
}

void NFillAllLayout::SizeChanged(float contentLeft, float contentTop, float contentWidth, float contentHeight) {
    for (NComponent* child : GetNTransform()) {
        if (!ShouldLayoutComponent(child))
            continue;
        // Settings of another type leave the ratios at the whole content, but their offsets still
        // count.
        const auto settings = child->LayoutSettings().As<NFillAllLayoutSettings>();
        // Offsets are measured within the share: half of 400 with 10 off at both sides leaves 180.
        const Rect bounds = ApplyOffsets(settings ? settings->WidthRatio() * contentWidth : contentWidth,
                                         settings ? settings->HeightRatio() * contentHeight : contentHeight, *child,
                                         &FillAvailableSpace);
        child->MoveTo(bounds.x + contentLeft, bounds.y + contentTop);
        child->Resize(bounds.width, bounds.height);
    }
}
