// How UIFont breaks a text into lines.
#include "core/logger/NLog.h"
#include "core/text/StringExtensions.h"
#include "platform/base/Text.h"
#include "settings/localization/LanguageUtil.h"
#include "settings/localization/NLocalization.h"
#include "ui/render/text/MarkupTags.h"
#include "ui/render/text/UIFont.h"

#include <algorithm>
#include <limits>

using Kavrin::Util::Localization::LanguageUtil;

namespace {

bool IsBreak(char16_t character) { return character == u' ' || character == UIFont::ZeroWidthSpace; }
bool IsDash(char16_t character) { return character == u'\u2013' || character == u'\u2014'; }
bool IsSecondHalf(char16_t character) { return character >= 0xDC00 && character <= 0xDFFF; }
bool IsKatakana(char16_t character) { return character > 0x30A0 && character <= 0x30FC; }

bool IsLatinLetter(char16_t character) {
    return ((character | 0x20) >= u'a' && (character | 0x20) <= u'z') || (character >= 0xC0 && character < 0x250);
}

bool EndsSomething(char16_t character) {
    return std::u16string_view(u"、。，．！？：；）」』】％…ー").find(character) != std::u16string_view::npos;
}

// Within a word that is wider than its line. Names among Japanese words stay whole, and no line begins with a full stop.
bool CanBreakBetween(char16_t before, char16_t after) {
    if (EndsSomething(after))
        return false;
    const auto* language = NLocalization::Instance().CurrentLanguage().GetLanguageInfo();
    return language && LanguageUtil::LanguageCanBreakWords(*language) && !(IsLatinLetter(before) && IsLatinLetter(after));
}

// After the hyphen of a long word, "Freistoß-Cup", but not in "E-Mail".
bool CanBreakAfterHyphen(std::u16string_view text, std::size_t next) {
    constexpr std::size_t Shortest = 3;
    return next > Shortest && next + Shortest <= text.size() && text[next - 1] == u'-' &&
           std::ranges::all_of(text.substr(next - 1 - Shortest, Shortest), IsLetter) &&
           std::ranges::all_of(text.substr(next, Shortest), IsLetter);
}

std::u16string FixWordOrder(std::u16string_view text, bool isRightToLeft) {
    return isRightToLeft ? ToUtf16(Kavrin::Util::BaseLib::StringExtensions::FixRightToLeftWordOrderPerLine(ToUtf8(text)))
                         : std::u16string(text);
}

// Fills one line after the other with the words of a text.
class LineFiller {
public:
    struct Rules {
        const Font& font; // with the letters of the text
        int fontSize;
        FontStyle fontStyle;
        int spacing; // after each letter
        bool hasTags;
        const UIFont::Placeholders* placeholders;
        bool isRightToLeft;
        bool keepsWordsWhole; // they get smaller instead
        int width;
        int lines;
    };

    LineFiller(std::u16string_view text, const Rules& rules) : text(text), rules(rules) {}

    // False when not all of it fits.
    bool Fill();
    const std::u16string& Lines() const { return lines; }

private:
    struct Letter {
        int width;
        std::size_t length; // in the text
    };

    Letter NextLetter() const;
    void EndWord();
    bool BreakWord(const Letter& letter);
    void BeginLine();
    bool IsInLastLine() const { return line == rules.lines; }
    void WriteUpTo(std::size_t end);

    const std::u16string_view text;
    const Rules rules;
    std::u16string lines;
    std::size_t start = 0; // of what isn't written yet
    std::size_t next = 0;
    char16_t previous = 0; // letter of the line
    int line = 1;
    bool hasWord = false;
    int room = rules.width;
};

bool LineFiller::Fill() {
    while (next < text.size()) {
        if (text[next] == u'\n') {
            if (IsInLastLine())
                break;
            WriteUpTo(++next);
            BeginLine();
            continue;
        }
        EndWord();
        if (const int tag = rules.hasTags ? GuiTools::SkipTag(text, int(next)) : 0) {
            next += std::size_t(tag);
            continue;
        }
        const Letter letter = NextLetter();
        if (letter.width == 0 || letter.width <= room) {
            room -= letter.width;
            previous = text[next];
            next += letter.length;
        } else if (hasWord && !IsInLastLine()) {
            while (start < text.size() && IsBreak(text[start]))
                ++start;
            next = start;
            UIFont::EndLine(lines);
            BeginLine();
        } else if (!BreakWord(letter)) {
            return false;
        }
    }
    WriteUpTo(next);
    return next == text.size();
}

LineFiller::Letter LineFiller::NextLetter() const {
    Glyph box;
    if (const int length = UIFont::FindPlaceholder(text, rules.fontSize, int(next), rules.placeholders, box); length > 0)
        return {box.advance + rules.spacing, std::size_t(length)};
    if (const Glyph* glyph = rules.font.Find(text[next], rules.fontSize, rules.fontStyle))
        return {glyph->advance + rules.spacing, 1};
    return {IsSecondHalf(text[next]) ? 0 : rules.spacing, 1};
}

// If one ends before the next letter.
void LineFiller::EndWord() {
    if (start >= next)
        return;
    const bool isBeforeDash = next + 1 < text.size() && IsDash(text[next + 1]); // which ends a line
    if (IsBreak(text[next]) && !IsBreak(previous) && !isBeforeDash) {
        WriteUpTo(text[next] == u' ' ? next + 1 : next);
        start = next + 1;
        previous = text[next];
        hasWord = true;
    } else if (CanBreakAfterHyphen(text, next)) {
        WriteUpTo(next);
        hasWord = true;
    }
}

// One that is wider than a line, before the letter that has no room. False when the rest of the text goes.
bool LineFiller::BreakWord(const Letter& letter) {
    if (rules.isRightToLeft)
        return false;
    const bool isInKatakana = std::ranges::all_of(text.substr(start, next + 1 - start), IsKatakana);
    WriteUpTo(next);
    if (IsInLastLine() || (rules.keepsWordsWhole && (isInKatakana || !CanBreakBetween(previous, text[next]))))
        return false;
    UIFont::EndLine(lines);
    BeginLine();
    if (IsBreak(text[next]))
        start = next + 1;
    else
        room -= letter.width;
    next += letter.length;
    return true;
}

void LineFiller::BeginLine() {
    ++line;
    hasWord = false;
    previous = 0;
    room = rules.width;
}

void LineFiller::WriteUpTo(std::size_t end) {
    if (start >= end)
        return;
    lines += text.substr(start, end - start);
    start = end;
}

} // namespace

bool UIFont::WrapText(std::u16string_view text, int fontSize, FontStyle fontStyle, std::u16string& finalText, int width,
                      int height, int maxLines, bool encoding, bool isFontShrinking, const Placeholders* placeholders,
                      bool allowVerticalTextOverflow, int spacingX, int spacingY) {
    if (const Ref<UIFont> replacement = ReplacementFont())
        return replacement->WrapText(text, fontSize, fontStyle, finalText, width, height, maxLines, encoding,
                                     isFontShrinking, placeholders, allowVerticalTextOverflow, spacingX, spacingY);
    finalText.clear();
    const int lineHeight = fontSize + spacingY;
    if (width < 1 || lineHeight < 1 || (height < 1 && !allowVerticalTextOverflow))
        return false;
    const int lines = std::min(maxLines >= 1 ? maxLines : std::numeric_limits<int>::max(),
                               std::max(height / lineHeight, allowVerticalTextOverflow ? 1 : 0));
    if (lines == 0)
        return false;
    if (text.empty())
        return true;

    const bool isRightToLeft = IsReadFromRightToLeft(text, encoding);
    const std::u16string source = FixWordOrder(text, isRightToLeft);
    try {
        if (!mDynamicFont)
            throw InvalidOperationException("The font has no letters");
        mDynamicFont->Request(source, fontSize, fontStyle);
        LineFiller filler(source, {.font = *mDynamicFont,
                                   .fontSize = fontSize,
                                   .fontStyle = fontStyle,
                                   .spacing = spacingX,
                                   .hasTags = encoding,
                                   .placeholders = placeholders,
                                   .isRightToLeft = isRightToLeft,
                                   .keepsWordsWhole = isFontShrinking,
                                   .width = width,
                                   .lines = lines});
        const bool fits = filler.Fill();
        finalText = FixWordOrder(filler.Lines(), isRightToLeft);
        return fits;
    } catch (...) {
        NLog::CurrentFatalError("Error word wrapping string in UIFont " + Name());
        finalText = source;
        return false;
    }
}

void UIFont::EndLine(std::u16string& builder) {
    if (builder.size() >= 2 && IsBreak(builder.back()))
        builder.back() = u'\n';
    else
        builder += u'\n';
}
