/*
 * Hands the settings of a column to a Stack, which does the arranging, and can take over those of
 * a row with the directions swapped.
 */
#include "ui/layout/NVerticalLayout.h"

#include "ui/layout/NHorizontalLayout.h"
#include "ui/layout/Stack.h"

DESCRIBE(NVerticalLayout) {
    type.Base<NLayout>()
        PRIVATE_FIELDS(NVerticalLayout, verticalGap, horizontalAlign, verticallAlign, maxAbsoluteWidthStrategy,
                       reverseSort);
}

void NVerticalLayout::SizeChanged(float contentLeft, float contentTop, float contentWidth, float contentHeight) {
    // The casts go by number, so the enums must keep the order of Stack: JustParent and Parent are
    // both 2.
    const Stack stack{.isVertical = true,
                      .gap = VerticalGap(),
                      .alignAcross = int(horizontalAlign),
                      .alignAlong = int(verticallAlign),
                      .extentSource = Stack::ExtentSource(maxAbsoluteWidthStrategy),
                      .isReversed = reverseSort};
    stack.Arrange(*this, {contentLeft, contentTop, contentWidth, contentHeight});
}

NVerticalLayout& NVerticalLayout::Initialize(const NHorizontalLayout& other) {
    SetVerticalGap(other.HorizontalGap());
    // What aligned the children across the row now does so across the column. Nothing moves until
    // the next layout.
    horizontalAlign = HorizontalAlignType(other.VerticalAlignOfChildren());
    verticallAlign = VerticalAlignType(other.HorizontalAlignOfChildren());
    maxAbsoluteWidthStrategy = MaxAbsoluteWidthStrategyType(other.MaxAbsoluteHeightStrategy());
    reverseSort = other.ReverseSort();
    return *this;
}
