/*
 * Places squares turned by 45 degrees in interlocking rows, with sizes taken from the content's
 * width alone.
 */
#include "ui/layout/NIsometricGridLayout.h"

#include "ui/components/NGroup.h"

#include <numbers>

DESCRIBE(NIsometricGridLayout) {
    type.Base<NLayout>().PrivateField("cellsPerWidth", &NIsometricGridLayout::cellsPerWidth);
}

void NIsometricGridLayout::SizeChanged(float contentLeft, float contentTop, float contentWidth, float) {
    RepositionChildren(contentLeft, contentTop, contentWidth, 0);
}

void NIsometricGridLayout::RepositionChildren(float contentLeft, float contentTop, float contentWidth, float) {
    // Keeps the division below valid for 0 and negative settings.
    const int perRow = std::max(cellsPerWidth, 1);
    const float diagonal = contentWidth / float(perRow);
    // The diagonal spans a column, so a column of 100 gets squares with sides of about 70.7.
    const float side = diagonal / std::numbers::sqrt2_v<float>;
    int row = 0;
    int column = 0;
    for (NComponent* child : GetNTransform()) {
        if (!ShouldLayoutComponent(child))
            continue;
        const bool isOdd = row % 2 != 0;
        const Rect bounds = ApplyOffsets(side, side, *child, &FillAvailableSpace);
        // Rows are half a diagonal apart, so that the corners of one reach between those of the
        // next.
        child->MoveTo(contentLeft + bounds.x + diagonal * (float(column) - (isOdd ? 0.5f : 0.0f)),
                      contentTop + bounds.y + 0.5f * diagonal * float(row));
        child->Resize(bounds.width, bounds.height);
        child->GetTransform().SetRotation(Quaternion::Euler({0, 0, 45}));
        // An odd row counts one more: 2 per row gives 2, 3, 2.
        if (++column == perRow + isOdd) {
            ++row;
            column = 0;
        }
    }
}
