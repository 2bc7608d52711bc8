/*
 * Describes a row to Stack, which does the arranging, and can take its settings over from a
 * vertical layout.
 */
#include "ui/layout/NHorizontalLayout.h"

#include "ui/layout/NVerticalLayout.h"
#include "ui/layout/Stack.h"

DESCRIBE(NHorizontalLayout) {
    type.Base<NLayout>()
        PRIVATE_FIELDS(NHorizontalLayout, horizontalGap, verticalAlign, horizontalAlign, maxAbsoluteHeightStrategy,
                       reverseSort);
}

void NHorizontalLayout::SizeChanged(float contentLeft, float contentTop, float contentWidth, float contentHeight) {
    // Alignments and the source of the extent are handed over as numbers, so the order of the enum
    // values matters.
    const Stack row{.isVertical = false,
                    .gap = HorizontalGap(),
                    .alignAcross = int(verticalAlign),
                    .alignAlong = int(horizontalAlign),
                    .extentSource = Stack::ExtentSource(maxAbsoluteHeightStrategy),
                    .isReversed = reverseSort};
    row.Arrange(*this, {contentLeft, contentTop, contentWidth, contentHeight});
}

NHorizontalLayout& NHorizontalLayout::Initialize(const NVerticalLayout& other) {
    SetHorizontalGap(other.VerticalGap());
    // The axes change places: what aligned children across the column now aligns them across the
    // row. The casts go by number, where Left and Top are 0, Center is 1, and Right and Bottom are
    // 2.
    verticalAlign = VerticalAlignType(other.HorizontalAlignOfChildren());
    horizontalAlign = HorizontalAlignType(other.VerticalAlignOfChildren());
    maxAbsoluteHeightStrategy = MaxAbsoluteHeightStrategyType(other.MaxAbsoluteWidthStrategy());
    reverseSort = other.ReverseSort();
    return *this;
}
