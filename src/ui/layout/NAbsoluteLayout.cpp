/*
 * Takes the children one by one: the base class turns size and offsets into bounds, the aspect
 * ratio then corrects one side, and the corner of the content is added last. The correction has to
 * come before the child is moved, because it can shift the start as well as the length. It works
 * on bounds relative to the content.
 */
#include "ui/layout/NAbsoluteLayout.h"

#include "ui/components/NGroup.h"
#include "ui/layout/AutofitUtil.h"
#include "ui/layout/NLayoutSettings.h"

DESCRIBE(NAbsoluteLayout) {
    type.Base<NLayout>();
}

void NAbsoluteLayout::SizeChanged(float contentLeft, float contentTop, float contentWidth, float contentHeight) {
    for (NComponent* child : GetNTransform()) {
        if (!ShouldLayoutComponent(child))
            continue;
        Rect bounds = ApplyOffsets(contentWidth, contentHeight, *child, &CenterWhileKeepingSize);
        ChangeRealBoundsWithAspectRatio(*child, bounds);
        child->MoveTo(bounds.x + contentLeft, bounds.y + contentTop);
        child->Resize(bounds.width, bounds.height);
    }
}

// The edge with an offset stays, else the middle.
static void ChangeLength(float& start, float& length, float newLength, const NLayoutSize& startOffset,
                         const NLayoutSize& endOffset) {
    // Length 100 from 50, cut to 60, starts at 90, so the end stays at 150. This branch also wins
    // when both edges have offsets.
    if (endOffset.IsInitialized())
        start += length - newLength;
    else if (!startOffset.IsInitialized())
        start += (length - newLength) * 0.5f;
    length = newLength;
}

void NAbsoluteLayout::ChangeRealBoundsWithAspectRatio(const NComponent& component, Rect& bounds) {
    if (!AutofitUtil::LayoutShouldUseAspectRatio(&component))
        return;
    const NLayoutSettings& settings = *component.LayoutSettings();
    // A height that may change follows from the width, otherwise the width follows from the
    // height.
    if (AutofitUtil::LayoutAllowsChangingAspectRatio(&component).height)
        ChangeLength(bounds.y, bounds.height, bounds.width / settings.AspectRatio, settings.TopOffset, settings.BottomOffset);
    else
        ChangeLength(bounds.x, bounds.width, bounds.height * settings.AspectRatio, settings.LeftOffset, settings.RightOffset);
}
