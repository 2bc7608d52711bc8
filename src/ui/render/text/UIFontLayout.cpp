// How UIFont measures, cuts and prints texts.
#include "core/logger/NLog.h"
#include "core/text/StringExtensions.h"
#include "platform/base/Text.h"
#include "settings/localization/LanguageUtil.h"
#include "ui/render/text/MarkupTags.h"
#include "ui/render/text/UIFont.h"

#include <algorithm>

using Kavrin::Util::BaseLib::StringExtensions::IsRightToLeftCharacter;
using Kavrin::Util::Localization::LanguageUtil;

namespace {

bool PrintsNothing(char16_t character) { return character < u' ' || character == UIFont::ZeroWidthSpace; }

bool HasRightToLeftCharacters(std::u16string_view text) {
    return std::ranges::any_of(text, [](char16_t character) { return IsRightToLeftCharacter(character); });
}

} // namespace

bool UIFont::IsReadFromRightToLeft(std::u16string_view text, bool isOfTheGame) {
    if (!HasRightToLeftCharacters(text))
        return false;
    return !isOfTheGame || LanguageUtil::IsRightToLeftLanguageActive() || std::ranges::none_of(text, [](char16_t character) {
               return !IsRightToLeftCharacter(character) && (IsLetter(character) || IsDigit(character));
           });
}

int UIFont::CheckIfItIsPlaceholder(std::u16string_view text, int index, int& numberOfCharacters) {
    numberOfCharacters = 0;
    const std::size_t start = std::size_t(index);
    if (start + 2 > text.size() || text[start] != u'{')
        return -1;
    // No list is that long.
    constexpr int Largest = 1000000;
    int value = 0;
    for (std::size_t i = start + 1; i < text.size(); ++i) {
        if (text[i] == u'}') {
            numberOfCharacters = int(i - start) + 1;
            return value;
        }
        if (text[i] < u'0' || text[i] > u'9' || value > Largest)
            return -1;
        value = value * 10 + (text[i] - u'0');
    }
    return -1;
}

int UIFont::FindPlaceholder(std::u16string_view text, int fontSize, int indexInText, const Placeholders* placeholders,
                            Glyph& characterInfo, int& placeholderIndex) {
    placeholderIndex = -1;
    if (!placeholders || placeholders->empty())
        return 0;
    int length = 0;
    placeholderIndex = CheckIfItIsPlaceholder(text, indexInText, length);
    if (placeholderIndex < 0 || placeholderIndex >= int(placeholders->size()))
        return 0;
    const UIFontPlaceholderProperties& placeholder = (*placeholders)[std::size_t(placeholderIndex)];
    characterInfo = {};
    characterInfo.advance = FloorToInt(float(fontSize) * placeholder.DesiredRatio * placeholder.HeightMultiplier);
    return length;
}

int UIFont::FindPlaceholder(std::u16string_view text, int fontSize, int indexInText, const Placeholders* placeholders,
                            Glyph& characterInfo) {
    int placeholderIndex = 0;
    return FindPlaceholder(text, fontSize, indexInText, placeholders, characterInfo, placeholderIndex);
}

Vector2 UIFont::CalculatePrintedSize(std::u16string_view text, int fontSize, FontStyle fontStyle, bool encoding,
                                     const Placeholders* placeholders, int spacingX, int spacingY) {
    if (const Ref<UIFont> replacement = ReplacementFont())
        return replacement->CalculatePrintedSize(text, fontSize, fontStyle, encoding, placeholders, spacingX, spacingY);
    if (!mDynamicFont || text.empty())
        return {};
    int x = 0;
    int y = 0;
    int widest = 0;
    try {
        const std::u16string printed = encoding ? GuiTools::StripAllTags(text) : std::u16string(text);
        mDynamicFont->Request(printed, fontSize, fontStyle);
        for (std::size_t i = 0; i < printed.size(); ++i) {
            const char16_t character = printed[i];
            if (character == u'\n') {
                widest = std::max(widest, x);
                x = 0;
                y += fontSize + spacingY;
                continue;
            }
            if (PrintsNothing(character))
                continue;
            Glyph box;
            if (const int length = FindPlaceholder(printed, fontSize, int(i), placeholders, box); length > 0) {
                x += box.advance + spacingX;
                i += std::size_t(length) - 1;
            } else if (const Glyph* glyph = mDynamicFont->Find(character, fontSize, fontStyle)) {
                x += glyph->advance + spacingX;
            }
        }
    } catch (...) {
        NLog::CurrentFatalError("Error calculating string printed size in UIFont method.");
    }
    return {float(std::max(widest, x)), float(y + fontSize + spacingY)};
}

std::u16string UIFont::ClipLastLineToWidth(std::u16string_view text, int fontSize, FontStyle fontStyle, int width,
                                           bool encoding, const Placeholders* placeholders, int spacingX) {
    if (const Ref<UIFont> replacement = ReplacementFont())
        return replacement->ClipLastLineToWidth(text, fontSize, fontStyle, width, encoding, placeholders, spacingX);
    if (!mDynamicFont || text.empty())
        return std::u16string(text);
    try {
        mDynamicFont->Request(text, fontSize, fontStyle);
        const std::size_t lineFeed = text.rfind(u'\n');
        int total = 0;
        for (std::size_t i = lineFeed == std::u16string_view::npos ? 0 : lineFeed; i < text.size(); ++i) {
            if (PrintsNothing(text[i]))
                continue;
            if (const int length = GuiTools::SkipTag(text, int(i)); length > 0) {
                i += std::size_t(length) - 1;
                continue;
            }
            Glyph box;
            const int length = FindPlaceholder(text, fontSize, int(i), placeholders, box);
            if (length > 0)
                total += box.advance + spacingX;
            else if (const Glyph* glyph = mDynamicFont->Find(text[i], fontSize, fontStyle))
                total += glyph->advance + spacingX;
            if (total > width)
                return std::u16string(text.substr(0, i));
            i += std::size_t(std::max(length, 1)) - 1;
        }
    } catch (...) {
        NLog::CurrentFatalError("Error clipping last line in UIFont method.");
    }
    return std::u16string(text);
}

void UIFont::Print(std::u16string_view text, int fontSize, FontStyle fontStyle, Color32 color, Color32 colorOver,
                   BetterList<Vector3>& verts, BetterList<Vector2>& uvs, BetterList<Color32>& cols,
                   BetterList<Vector2>& colorsOver, bool encoding, Alignment alignment, int lineWidth, bool premultiply,
                   Placeholders* placeholders, int spacingX, int spacingY) {
    if (const Ref<UIFont> replacement = ReplacementFont())
        return replacement->Print(text, fontSize, fontStyle, color, colorOver, verts, uvs, cols, colorsOver, encoding,
                                  alignment, lineWidth, premultiply, placeholders, spacingX, spacingY);
    if (!mDynamicFont) {
        NLog::FatalError("Attempting to print using an invalid font!");
        return;
    }
    if (text.empty())
        return;
    try {
        const FontStyle boldStyle = FontStyle(int(fontStyle) | int(FontStyle::Bold));
        // With everything requested, no letter moves in the texture while its corners are read.
        Request(text, fontSize, fontStyle);
        if (encoding && boldStyle != fontStyle)
            if (const std::u16string bold = GuiUtil::GetBoldedCharacters(text); !bold.empty())
                mDynamicFont->Request(bold, fontSize, boldStyle);

        const bool isRightToLeft = encoding && HasRightToLeftCharacters(text);
        mColors.assign(1, ToColor(color));
        Color32 current = color;
        bool isBold = false;
        int x = 0;
        int y = 0;
        int indexOffset = verts.Count();
        std::vector<UIFontPlaceholderProperties*> onLine;
        const auto endLine = [&] {
            if (alignment != Alignment::Left && verts.Count() > indexOffset) {
                const float shift = Align(verts, indexOffset, alignment, x, lineWidth);
                for (UIFontPlaceholderProperties* placeholder : onLine)
                    placeholder->X += shift;
            }
            indexOffset = verts.Count();
            onLine.clear();
        };

        for (std::size_t i = 0; i < text.size(); ++i) {
            const char16_t character = text[i];
            if (character == u'\n') {
                endLine();
                y += fontSize + spacingY;
                x = 0;
                continue;
            }
            if (PrintsNothing(character))
                continue;
            if (encoding) {
                FontStyle style = isBold ? FontStyle::Bold : FontStyle::Normal;
                const int length = isRightToLeft ? GuiTools::SkipTag(text, int(i))
                                                 : GuiTools::ParseTag(text, int(i), style, &mColors, premultiply);
                if (length > 0) {
                    isBold = style == FontStyle::Bold;
                    current = ToColor32(mColors.back());
                    i += std::size_t(length) - 1;
                    continue;
                }
            }

            Glyph glyph;
            int padding = 0;
            int index = 0;
            if (const int length = FindPlaceholder(text, fontSize, int(i), placeholders, glyph, index); length > 0) {
                UIFontPlaceholderProperties& placeholder = (*placeholders)[std::size_t(index)];
                placeholder.Width = float(glyph.advance);
                placeholder.Height = float(fontSize) * placeholder.HeightMultiplier;
                padding = CeilToInt(float(fontSize) * placeholder.RelativeHorizontalPadding);
                if (x != 0)
                    x += padding;
                placeholder.X = float(x);
                placeholder.Y = float(y) + float(fontSize) * 0.5f * (1 - placeholder.HeightMultiplier);
                placeholder.ContentVisible = true;
                onLine.push_back(&placeholder);
                i += std::size_t(length) - 1;
            } else if (const Glyph* found = mDynamicFont->Find(character, fontSize, isBold ? boldStyle : fontStyle)) {
                glyph = *found;
            } else {
                continue;
            }

            cols.AddRange(current, 4);
            uvs.Add(glyph.uvTopRight);
            uvs.Add(glyph.uvTopLeft);
            uvs.Add(glyph.uvBottomLeft);
            uvs.Add(glyph.uvBottomRight);
            const float left = float(x + glyph.minX);
            const float right = left + float(glyph.width);
            const float top = float(glyph.maxY - y) - mDynamicFontOffset;
            const float bottom = top - float(glyph.height);
            verts.Add({right, top, 0});
            verts.Add({left, top, 0});
            verts.Add({left, bottom, 0});
            verts.Add({right, bottom, 0});
            x += spacingX + padding + glyph.advance;
        }
        endLine();
    } catch (...) {
        NLog::CurrentFatalError("Error printing string in UIFont method.");
    }
}

float UIFont::Align(BetterList<Vector3>& verts, int indexOffset, Alignment alignment, int textWidth, int lineWidth) {
    float shift = 0;
    if (alignment == Alignment::Right)
        shift = float(std::max(lineWidth - textWidth, 0));
    else if (alignment == Alignment::Center)
        shift = float(std::max(RoundToInt(float(lineWidth - textWidth) * 0.5f), 0)) + (lineWidth % 2 != 0 ? 0.5f : 0);
    for (int i = indexOffset; shift != 0 && i < verts.Count(); ++i)
        verts.buffer[std::size_t(i)].x += shift;
    return shift;
}
