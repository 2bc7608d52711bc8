/*
 * Holds the settings of a grid and the step that turns them into numbers. The setters just store,
 * so a change shows with the next layout run. Some settings override others: a kept ratio beats a
 * shared height, and both beat the height that was set.
 */
#pragma once

#include "ui/components/Dimension.h"
#include "ui/layout/NLayout.h"

// Equal cells, row by row. A child fills its cell, less its offsets.
class NGridLayout final : public NLayout {
public:
    // The numbers differ from those of NLayout::HorizontalAlignType, where Center is 1 and Right
    // is 2, so a cast between the two would swap them.
    enum class GridHorizontalAlignType { Left = 0, Right = 1, Center = 2 };
    enum class GridVerticalAlignType { Top = 0, Middle = 1, Bottom = 2 };

    LayoutTypes LayoutType() const override { return LayoutTypes::Grid; }
    void SizeChanged(float contentLeft, float contentTop, float contentWidth, float contentHeight) override;

    // Even when the cells share the width, this one still decides how many fit, if no number per
    // row is set.
    float CellWidth() const { return cellWidth.ActualValue(); }
    void SetCellWidth(float value) { cellWidth = Dimension(value); }
    // Counts only when the height follows neither from the ratio nor from the rows.
    float CellHeight() const { return cellHeight.ActualValue(); }
    void SetCellHeight(float value) { cellHeight = Dimension(value); }
    float HorizontalGap() const { return horizontalGap.ActualValue(); }
    void SetHorizontalGap(float value) { horizontalGap = Dimension(value); }
    float VerticalGap() const { return verticalGap.ActualValue(); }
    void SetVerticalGap(float value) { verticalGap = Dimension(value); }
    // Below 1: as many as fit.
    int CellsPerWidth() const { return cellsPerWidth; }
    void SetCellsPerWidth(int value) { cellsPerWidth = value; }
    // The cells share the width.
    bool RelativeToWidth() const { return relativeToWidth; }
    void SetRelativeToWidth(bool value) { relativeToWidth = value; }
    // The rows share the height.
    bool RelativeToHeight() const { return relativeToHeight; }
    // Has no effect while the ratio is kept.
    void SetRelativeToHeight(bool value) { relativeToHeight = value; }
    // The cells' height follows from their width.
    bool KeepAspectRatio() const { return keepAspectRatio; }
    void SetKeepAspectRatio(bool value) { keepAspectRatio = value; }
    // Width by height: at 2, a cell 100 wide is 50 high.
    float AspectRatio() const { return aspectRatio; }
    void SetAspectRatio(float value) { aspectRatio = value; }
    GridHorizontalAlignType HorizontalAlign() const { return horizontalAlign; }
    void SetHorizontalAlign(GridHorizontalAlignType value) { horizontalAlign = value; }
    GridVerticalAlignType VerticalAlign() const { return verticalAlign; }
    void SetVerticalAlign(GridVerticalAlignType value) { verticalAlign = value; }

    // What the settings come to.
    struct Cells {
        // At least 1, so that SizeChanged can divide by it.
        int perRow;
        // Rounded up, with the last row possibly shorter; 0 without children.
        int rows;
        float width;
        float height;
    };
    // The count has to be that of the children laid out, not of all, or the rows come out wrong.
    // Sizes are those of the content, without padding.
    Cells CellsFor(int count, float contentWidth, float contentHeight) const;
    // Leaves out null children, those not included in the layout and those that act as background.
    int CountLaidOutChildren() const;

private:
    Dimension cellWidth{100, 0};
    Dimension cellHeight{50, 0};
    Dimension horizontalGap;
    Dimension verticalGap;
    int cellsPerWidth = 0;
    bool relativeToWidth = false;
    bool relativeToHeight = false;
    bool keepAspectRatio = false;
    float aspectRatio = 1;
    GridHorizontalAlignType horizontalAlign = GridHorizontalAlignType::Left;
    GridVerticalAlignType verticalAlign = GridVerticalAlignType::Top;

    REFLECT_NESTED_ENUM(GridHorizontalAlignType, Left, Right, Center);
    REFLECT_NESTED_ENUM(GridVerticalAlignType, Top, Middle, Bottom);
    REFLECTED(NGridLayout);
};
