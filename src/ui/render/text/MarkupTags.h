#pragma once

#include "platform/math/Color.h"
#include "platform/text/Font.h"

#include <string>
#include <string_view>
#include <vector>

// Tags inside the texts of labels: "[ff8000]orange[-]", "[b]bold[/b]". Both brackets count on either side of a tag, since
// lines from right to left come mirrored. Indexes count UTF-16 units.
namespace GuiTools {

// Of the six digits at the offset; what is no digit counts as 0.
Color ParseColor(std::u16string_view text, int offset);
// "FF8000"
std::string EncodeColor(const Color& color);

// Applies the tag that begins at the index, and gives its length, or 0 when there is none. The list
// holds the colours that are open, the first one for good; without it colours are skipped.
int ParseTag(std::u16string_view text, int index, FontStyle& fontStyle, std::vector<Color>* colors, bool premultiply);
int SkipTag(std::u16string_view text, int index);
std::u16string StripAllTags(std::u16string_view text);
std::string StripAllTags(std::string_view text);

// Colours for shaders that expect them multiplied with their alpha.
Color ApplyPMA(const Color& color);

} // namespace GuiTools

namespace GuiUtil {

// Texts of languages from right to left have no bold words.
std::string ConvertToBold(const std::string& text);
// What stands between the tags for bold, without anything between.
std::u16string GetBoldedCharacters(std::u16string_view text);
std::string GetBoldedCharacters(std::string_view text);

} // namespace GuiUtil
