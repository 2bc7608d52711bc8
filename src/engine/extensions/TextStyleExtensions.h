#pragma once

#include "platform/text/Font.h"

#include <vector>

// How a text is written, for measuring it.
struct TextStyle {
    Ref<Font> font;
    int fontSize = 0;
    FontStyle fontStyle = FontStyle::Normal;
};

namespace Kavrin::Util::EngineLib::TextStyleExtensions {

// On one line, in pixels.
int WidthOf(const TextStyle& style, std::string_view text);

// A font size at which the text fills the width, up to the given fraction of it, or else the largest one that fits; the
// smallest when none does.
int FindAppropriateFontSizeForWidth(TextStyle style, float maxWidth, std::string_view text, float maxFraction,
                                    int minimumSize, int maximumSize);
// One at which all of them fit.
int FindFontSizeForStrings(const TextStyle& style, float maxWidth, const std::vector<std::string>& texts,
                           float maxFraction, int minimumSize, int maximumSize);

} // namespace Kavrin::Util::EngineLib::TextStyleExtensions
