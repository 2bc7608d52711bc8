#pragma once

#include "ui/layout/NLayout.h"

// Squares that stand on a corner. Every second row lies half a square to the left and has one more.
class NIsometricGridLayout final : public NLayout {
public:
    LayoutTypes LayoutType() const override { return LayoutTypes::IsometricGrid; }
    void SizeChanged(float contentLeft, float contentTop, float contentWidth, float contentHeight) override;
    void RepositionChildren(float contentLeft, float contentTop, float contentWidth, float contentHeight);

    // Of the first row; at least 1.
    int CellsPerWidth() const { return cellsPerWidth; }
    void SetCellsPerWidth(int value) { cellsPerWidth = value; }

private:
    int cellsPerWidth = 1;

    REFLECTED(NIsometricGridLayout);
};
