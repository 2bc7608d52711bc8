#include "ui/layout/NHorizontalLayout.h"

#include "ui/layout/NVerticalLayout.h"
#include "ui/layout/Stack.h"

DESCRIBE(NHorizontalLayout) {
    type.Base<NLayout>()
        .PrivateField("horizontalGap", &NHorizontalLayout::horizontalGap)
        .PrivateField("verticalAlign", &NHorizontalLayout::verticalAlign)
        .PrivateField("horizontalAlign", &NHorizontalLayout::horizontalAlign)
        .PrivateField("maxAbsoluteHeightStrategy", &NHorizontalLayout::maxAbsoluteHeightStrategy)
        .PrivateField("reverseSort", &NHorizontalLayout::reverseSort);
}

void NHorizontalLayout::SizeChanged(float contentLeft, float contentTop, float contentWidth, float contentHeight) {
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
    verticalAlign = VerticalAlignType(other.HorizontalAlignOfChildren());
    horizontalAlign = HorizontalAlignType(other.VerticalAlignOfChildren());
    maxAbsoluteHeightStrategy = MaxAbsoluteHeightStrategyType(other.MaxAbsoluteWidthStrategy());
    reverseSort = other.ReverseSort();
    return *this;
}
