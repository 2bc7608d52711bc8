/*
 * Measures a text by adding up its glyphs' advances, and bisects over whole font sizes to make it
 * fit a width. Each try measures the text anew, on a copy of the style whose size changes. For
 * several texts the search runs once for each, and the smallest result wins.
 */
#include "engine/extensions/TextStyleExtensions.h"

#include "core/logger/NLog.h"
#include "platform/base/Text.h"

namespace Kavrin::Util::EngineLib {

int TextStyleExtensions::WidthOf(const TextStyle& style, std::string_view text) {
    const std::u16string units = ToUtf16(text);
    // Has to come before the lookups below, at the same size and style. A unit that still has no
    // glyph adds nothing to the width.
    style.font->Request(units, style.fontSize, style.fontStyle);
    int width = 0;
    for (const char16_t unit : units)
        if (const Glyph* glyph = style.font->Find(unit, style.fontSize, style.fontStyle))
            width += glyph->advance;
    return width;
}

int TextStyleExtensions::FindAppropriateFontSizeForWidth(TextStyle style, float maxWidth, std::string_view text,
                                                         float maxFraction, int minimumSize, int maximumSize) {
    // All sizes up to the first fit, those from the second on don't.
    int fitting = std::min(minimumSize, maximumSize);
    // One past the range, so that the maximum itself can be tried. For 10 to 20 the first try is
    // 15; if that is too wide 12 follows, and if 12 fits, 13.
    int tooLarge = maximumSize + 1;
    style.fontSize = (fitting + maximumSize) / 2;
    for (; fitting + 1 < tooLarge; style.fontSize = (fitting + tooLarge) / 2) {
        const float width = float(WidthOf(style, text));
        if (width > maxWidth) {
            tooLarge = style.fontSize;
            continue;
        }
        fitting = style.fontSize;
        // Close enough: for a width of 200 and a fraction of 0.05, 190 ends the search even if a
        // larger size would fit.
        if (maxWidth - width <= maxWidth * maxFraction)
            break;
    }
    return fitting;
}

int TextStyleExtensions::FindFontSizeForStrings(const TextStyle& style, float maxWidth,
                                                const std::vector<std::string>& texts, float maxFraction,
                                                int minimumSize, int maximumSize) {
    if (texts.empty()) {
        NLog::FatalError("No strings passed to the method");
        return 0;
    }
    int smallest = maximumSize;
    for (const std::string& text : texts)
        smallest = std::min(smallest, FindAppropriateFontSizeForWidth(style, maxWidth, text, maxFraction, minimumSize,
                                                                      maximumSize));
    return smallest;
}

} // namespace Kavrin::Util::EngineLib
