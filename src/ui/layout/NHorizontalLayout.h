#pragma once

#include "ui/components/Dimension.h"
#include "ui/layout/NLayout.h"

class NVerticalLayout;

// Lines the children up from left to right, as NVerticalLayout stacks them.
class NHorizontalLayout final : public NLayout {
public:
    // What the height of the row is made of.
    enum class MaxAbsoluteHeightStrategyType { BothParantAndChildren = 0, JustChildren = 1, JustParent = 2 };

    LayoutTypes LayoutType() const override { return LayoutTypes::Horizontal; }
    void SizeChanged(float contentLeft, float contentTop, float contentWidth, float contentHeight) override;
    // Takes over the settings of a stack.
    NHorizontalLayout& Initialize(const NVerticalLayout& other);

    float HorizontalGap() const { return horizontalGap.ActualValue(); }
    void SetHorizontalGap(float value) { horizontalGap = Dimension(value); }
    // Of each child across the row.
    VerticalAlignType VerticalAlignOfChildren() const { return verticalAlign; }
    void SetVerticalAlignOfChildren(VerticalAlignType value) { verticalAlign = value; }
    // Of the whole row.
    HorizontalAlignType HorizontalAlignOfChildren() const { return horizontalAlign; }
    void SetHorizontalAlignOfChildren(HorizontalAlignType value) { horizontalAlign = value; }
    MaxAbsoluteHeightStrategyType MaxAbsoluteHeightStrategy() const { return maxAbsoluteHeightStrategy; }
    void SetMaxAbsoluteHeightStrategy(MaxAbsoluteHeightStrategyType value) { maxAbsoluteHeightStrategy = value; }
    // The last child comes first.
    bool ReverseSort() const { return reverseSort; }
    void SetReverseSort(bool value) { reverseSort = value; }

private:
    Dimension horizontalGap;
    VerticalAlignType verticalAlign = VerticalAlignType::Top;
    HorizontalAlignType horizontalAlign = HorizontalAlignType::Left;
    MaxAbsoluteHeightStrategyType maxAbsoluteHeightStrategy = MaxAbsoluteHeightStrategyType::JustParent;
    bool reverseSort = false;

    REFLECT_NESTED_ENUM(MaxAbsoluteHeightStrategyType, BothParantAndChildren, JustChildren, JustParent);
    REFLECTED(NHorizontalLayout);
};
