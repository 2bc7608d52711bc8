/*
 * Works out one cell size for all children, then places them by their running number. CellsFor
 * settles the columns first, since the shared width and the number of rows depend on them, and the
 * height last, since it may follow from the width. SizeChanged and CountLaidOutChildren have to
 * skip the same children, or the rows and the centering would not match what is placed.
 */
#include "ui/layout/NGridLayout.h"

#include "ui/components/NGroup.h"

DESCRIBE(NGridLayout) {
    type.Base<NLayout>()
        PRIVATE_FIELDS(NGridLayout, cellWidth, cellHeight, horizontalGap, verticalGap, cellsPerWidth, relativeToWidth,
                       relativeToHeight, keepAspectRatio, aspectRatio, horizontalAlign, verticalAlign);
}

int NGridLayout::CountLaidOutChildren() const {
    int count = 0;
    for (const NComponent* child : GetNTransform())
        count += ShouldLayoutComponent(child);
    return count;
}

NGridLayout::Cells NGridLayout::CellsFor(int count, float contentWidth, float contentHeight) const {
    Cells cells{.perRow = cellsPerWidth, .rows = 0, .width = CellWidth(), .height = CellHeight()};
    if (cells.perRow < 1) {
        // Of cells without a width any number would fit.
        constexpr float Most = 10000;
        const float step = cells.width + HorizontalGap();
        // A row has one gap less than cells, so one is added to the content: cells of 100 with
        // gaps of 10 in 320 give 330 / 110 = 3. Even when none fits, the row gets one.
        const float fitting = step > 0 ? std::floor((HorizontalGap() + contentWidth) / step) : 1;
        cells.perRow = int(Clamp(fitting, 1.0f, Most));
    }
    // Done after the count, which needs the width that was set. Three cells with gaps of 10 share
    // 320 as 100 each.
    if (relativeToWidth)
        cells.width = (contentWidth - HorizontalGap() * float(cells.perRow - 1)) / float(cells.perRow);
    // Rounds up: 7 children at 3 per row need 3 rows.
    cells.rows = (count + cells.perRow - 1) / cells.perRow;
    // The ratio goes before the shared height. No children means no rows, and nothing to divide
    // by.
    if (keepAspectRatio)
        cells.height = cells.width / aspectRatio;
    else if (relativeToHeight && cells.rows > 0)
        cells.height = (contentHeight - VerticalGap() * float(cells.rows - 1)) / float(cells.rows);
    return cells;
}

void NGridLayout::SizeChanged(float contentLeft, float contentTop, float contentWidth, float contentHeight) {
    const int count = CountLaidOutChildren();
    if (count == 0)
        return;
    const Cells cells = CellsFor(count, contentWidth, contentHeight);
    const float stepX = cells.width + HorizontalGap();
    const float stepY = cells.height + VerticalGap();
    // The last cell has no gap after it: 3 steps of 110 less 10 make 320.
    const auto lengthOf = [](int number, float step, float gap) { return float(number) * step - gap; };

    int index = 0;
    for (NComponent* child : GetNTransform()) {
        if (!ShouldLayoutComponent(child))
            continue;
        const int column = index % cells.perRow;
        const int row = index / cells.perRow;
        // Counts laid out children only, so skipped ones leave no holes.
        ++index;
        float x = contentLeft + stepX * float(column);
        if (horizontalAlign == GridHorizontalAlignType::Right) {
            // Mirrored: the first child of a row stands at the right edge and the next ones go
            // left.
            x = contentLeft + contentWidth - cells.width - stepX * float(column);
        } else if (horizontalAlign == GridHorizontalAlignType::Center) {
            // Each row by itself: the last one may be shorter.
            const int inRow = std::min(cells.perRow, count - row * cells.perRow);
            // With 7 children at 3 per row, the third row centers a single cell.
            x += (contentWidth - lengthOf(inRow, stepX, HorizontalGap())) * 0.5f;
        }
        float y = contentTop + stepY * float(row);
        // The first row is the lowest here, and later rows go up.
        if (verticalAlign == GridVerticalAlignType::Bottom)
            y = contentTop + contentHeight - cells.height - stepY * float(row);
        else if (verticalAlign == GridVerticalAlignType::Middle)
            y += (contentHeight - lengthOf(cells.rows, stepY, VerticalGap())) * 0.5f;
        // Offsets are measured within the cell, not the content.
        const Rect bounds = ApplyOffsets(cells.width, cells.height, *child, &FillAvailableSpace);
        child->MoveTo(x + bounds.x, y + bounds.y);
        child->Resize(bounds.width, bounds.height);
    }
}
