#pragma once

#include "ui/components/Dimension.h"
#include "ui/layout/NLayout.h"

class NHorizontalLayout;

// Stacks the children from top to bottom. NRelativeSettings of a child say which of its sizes come from here; a stack that
// is too long runs over.
class NVerticalLayout final : public NLayout {
public:
    // What the width of the stack is made of.
    enum class MaxAbsoluteWidthStrategyType { BothParantAndChildren = 0, JustChildren = 1, JustParent = 2 };

    LayoutTypes LayoutType() const override { return LayoutTypes::Vertical; }
    void SizeChanged(float contentLeft, float contentTop, float contentWidth, float contentHeight) override;
    // Takes over the settings of a row.
    NVerticalLayout& Initialize(const NHorizontalLayout& other);

    float VerticalGap() const { return verticalGap.ActualValue(); }
    void SetVerticalGap(float value) { verticalGap = Dimension(value); }
    // Of each child across the stack.
    HorizontalAlignType HorizontalAlignOfChildren() const { return horizontalAlign; }
    void SetHorizontalAlignOfChildren(HorizontalAlignType value) { horizontalAlign = value; }
    // Of the whole stack.
    VerticalAlignType VerticalAlignOfChildren() const { return verticallAlign; }
    void SetVerticalAlignOfChildren(VerticalAlignType value) { verticallAlign = value; }
    MaxAbsoluteWidthStrategyType MaxAbsoluteWidthStrategy() const { return maxAbsoluteWidthStrategy; }
    void SetMaxAbsoluteWidthStrategy(MaxAbsoluteWidthStrategyType value) { maxAbsoluteWidthStrategy = value; }
    // The last child comes first.
    bool ReverseSort() const { return reverseSort; }
    void SetReverseSort(bool value) { reverseSort = value; }

private:
    Dimension verticalGap;
    HorizontalAlignType horizontalAlign = HorizontalAlignType::Left;
    VerticalAlignType verticallAlign = VerticalAlignType::Top;
    MaxAbsoluteWidthStrategyType maxAbsoluteWidthStrategy = MaxAbsoluteWidthStrategyType::JustParent;
    bool reverseSort = false;

    REFLECT_NESTED_ENUM(MaxAbsoluteWidthStrategyType, BothParantAndChildren, JustChildren, JustParent);
    REFLECTED(NVerticalLayout);
};
