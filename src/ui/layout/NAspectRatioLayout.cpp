/*
 * Gives each child with settings of this layout's own type a box of a fixed ratio, and centers the
 * others at their own size. Offsets come first and make the room smaller or move it; the ratio is
 * then applied inside what they leave. Limits follow the ratio, and the pivot shares out the space
 * left over.
 */
#include "ui/layout/NAspectRatioLayout.h"

#include "settings/gui/PopupSettings.h"
#include "ui/components/NGroup.h"
#include "ui/components/PivotUtil.h"

DESCRIBE(NAspectRatioLayout) {
    type.Base<NLayout>();
}

DESCRIBE(NAspectRatioLayoutSettings) {
    type.Base<NLayoutSettings>()
        PRIVATE_FIELDS(NAspectRatioLayoutSettings, aspectRatioType, aspectRatio, maxWidth, maxHeight, minWidth,
                       minHeight, pivot);
}

void NAspectRatioLayout::SizeChanged(float contentLeft, float contentTop, float contentWidth, float contentHeight) {
    for (NComponent* child : GetNTransform()) {
        if (!ShouldLayoutComponent(child))
            continue;
        const auto settings = child->LayoutSettings().As<NAspectRatioLayoutSettings>();
        Rect bounds = ApplyOffsets(contentWidth, contentHeight, *child,
                                   settings ? &FillAvailableSpace : &CenterWhileKeepingSize);
        if (settings) {
            // The result is relative to the room left by the offsets, so its corner is added to
            // theirs.
            const Rect inner = settings->ApplyAspectRatio(bounds.width, bounds.height);
            bounds = {bounds.x + inner.x, bounds.y + inner.y, inner.width, inner.height};
        }
        child->MoveTo(bounds.x + contentLeft, bounds.y + contentTop);
        child->Resize(bounds.width, bounds.height);
    }
}

Rect NAspectRatioLayoutSettings::ApplyAspectRatio(float availableWidth, float availableHeight) const {
    // Ratio, limits and pivot don't count here. The negative start and the added margins make the
    // box larger than the room.
    if (aspectRatioType == AspectRatioType::FullScreenPopupOnly) {
        const PopupSettings& margins = PopupSettings::Instance();
        return Rect::FromEdges(-margins.ScreenMarginLeft, -margins.ScreenMarginTop,
                               availableWidth + margins.ScreenMarginRight, availableHeight + margins.ScreenMarginBottom);
    }
    const float ratio = AspectRatioValue();
    // A room of 200 by 100 at ratio 1 gives 100 by 100 with Fit, and 200 by 200 with Fill.
    float width = aspectRatioType == AspectRatioType::Fit ? std::min(availableWidth, ratio * availableHeight)
                                                          : std::max(availableWidth, ratio * availableHeight);
    float height = width / ratio;
    if (MaxWidth() > 0 || MaxHeight() > 0) {
        const Vector2 fitting = FitIntoMaxValues(width, height);
        width = fitting.x;
        height = fitting.y;
    }
    // Each side is treated by itself, so the ratio can be lost: 100 by 100 in a room of 200 by 100
    // becomes 150 by 100 with a minimum width of 150.
    if (width < MinWidth())
        width = std::min(availableWidth, MinWidth());
    if (height < MinHeight())
        height = std::min(availableHeight, MinHeight());
    const Vector2 share = PivotUtil::ToVector2(pivot);
    // With Fill the space left over can be negative; the pivot then decides which side sticks out.
    return {(availableWidth - width) * share.x, (availableHeight - height) * share.y, width, height};
}

Vector2 NAspectRatioLayoutSettings::FitIntoMaxValues(float width, float height) const {
    if (MaxWidth() > 0)
        width = std::min(MaxWidth(), width);
    if (MaxHeight() > 0)
        height = std::min(MaxHeight(), height);
    // Cutting both sides may break the ratio, so the tighter one decides. At ratio 2 with limits
    // of 100 by 40, a box of 200 by 100 becomes 80 by 40.
    const float fitting = std::min(width, height * AspectRatioValue());
    return {fitting, fitting / AspectRatioValue()};
}
