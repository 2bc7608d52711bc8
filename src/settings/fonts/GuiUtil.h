#pragma once

#include <vector>

// Steps through the sizes that texts may have.
namespace GuiUtil {

// The largest allowed size not above it; the smallest one when all are. The list is in ascending order.
int RoundDownToClosestAllowedFontSize(int fontSize, const std::vector<int>& allowed);
int RoundDownToClosestAllowedFontSize(int fontSize);
// The next size that is smaller on the screen. False when there is none.
bool GetSmallerFontSizeInActualPixels(int& fontSize);

} // namespace GuiUtil
