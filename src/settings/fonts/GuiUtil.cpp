#include "settings/fonts/GuiUtil.h"

#include "settings/fonts/FontSettings.h"

#include <algorithm>

namespace GuiUtil {

int RoundDownToClosestAllowedFontSize(int fontSize, const std::vector<int>& allowed) {
    const auto above = std::upper_bound(allowed.begin(), allowed.end(), fontSize);
    return above == allowed.begin() ? allowed.front() : *(above - 1);
}

int RoundDownToClosestAllowedFontSize(int fontSize) {
    return RoundDownToClosestAllowedFontSize(fontSize, FontSettings::Instance().SupportedFontSizes());
}

bool GetSmallerFontSizeInActualPixels(int& fontSize) {
    FontSettings& settings = FontSettings::Instance();
    const int pixels = settings.SizeInActualPixelsForRelativeFontSize(fontSize);
    const std::vector<int>& sizes = settings.SupportedFontSizes();
    const auto smaller = std::find_if(sizes.rbegin(), sizes.rend(), [&settings, pixels](int size) {
        return settings.SizeInActualPixelsForRelativeFontSize(size) < pixels;
    });
    if (smaller == sizes.rend())
        return false;
    fontSize = *smaller;
    return true;
}

} // namespace GuiUtil
