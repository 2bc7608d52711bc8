#include "ui/render/text/MarkupTags.h"

#include "core/math/ColorUtil.h"
#include "platform/base/Text.h"
#include "settings/localization/LanguageUtil.h"

namespace {

constexpr int ColorDigits = 6;

bool IsBracket(char16_t character) { return character == u'[' || character == u']'; }

// -1 for what is no hexadecimal digit.
int DigitOf(char16_t character) {
    if (character >= u'0' && character <= u'9')
        return character - u'0';
    const char16_t letter = character | 0x20;
    return letter >= u'a' && letter <= u'f' ? letter - u'a' + 10 : -1;
}

enum class Tag { None, EndOfColor, Bold, EndOfBold, Color };

struct FoundTag {
    Tag tag = Tag::None;
    int length = 0;
};

FoundTag FindTag(std::u16string_view text, int index) {
    const std::u16string_view rest = text.substr(std::min(std::size_t(index), text.size()));
    if (rest.empty() || !IsBracket(rest.front()))
        return {};
    if (rest.size() > 2 && IsBracket(rest[2])) {
        if (rest[1] == u'-')
            return {Tag::EndOfColor, 3};
        if (rest[1] == u'b')
            return {Tag::Bold, 3};
    }
    if (rest.size() > 3 && (rest.substr(1, 3) == u"/b]" || rest.substr(1, 3) == u"b/["))
        return {Tag::EndOfBold, 4};
    if (rest.size() > ColorDigits + 1 && IsBracket(rest[ColorDigits + 1]) &&
        std::ranges::all_of(rest.substr(1, ColorDigits), [](char16_t c) { return DigitOf(c) >= 0; }))
        return {Tag::Color, ColorDigits + 2};
    return {};
}

} // namespace

Color GuiTools::ParseColor(std::u16string_view text, int offset) {
    const auto channel = [&](int index) {
        const int high = std::max(DigitOf(text.at(std::size_t(offset + index))), 0);
        const int low = std::max(DigitOf(text.at(std::size_t(offset + index + 1))), 0);
        return float(high * 16 + low) / 255;
    };
    return {channel(0), channel(2), channel(4), 1};
}

std::string GuiTools::EncodeColor(const Color& color) {
    return Kavrin::Util::BaseLib::ColorUtil::ColorToWebColor(ToColor32(color));
}

int GuiTools::ParseTag(std::u16string_view text, int index, FontStyle& fontStyle, std::vector<Color>* colors,
                       bool premultiply) {
    const FoundTag found = FindTag(text, index);
    switch (found.tag) {
    case Tag::None: break;
    case Tag::EndOfColor:
        if (colors && colors->size() > 1)
            colors->pop_back();
        break;
    case Tag::Bold: fontStyle = FontStyle(int(fontStyle) | int(FontStyle::Bold)); break;
    case Tag::EndOfBold: fontStyle = FontStyle(int(fontStyle) & ~int(FontStyle::Bold)); break;
    case Tag::Color:
        if (colors) {
            const float alpha = colors->back().a;
            Color color = ParseColor(text, index + 1);
            if (premultiply && alpha != 1)
                color = color * alpha;
            else
                color.a = alpha;
            colors->push_back(color);
        }
        break;
    }
    return found.length;
}

int GuiTools::SkipTag(std::u16string_view text, int index) { return FindTag(text, index).length; }

std::u16string GuiTools::StripAllTags(std::u16string_view text) {
    // What stands around a tag may form another one.
    std::u16string result(text);
    for (std::size_t i = 0; i < result.size();) {
        const int length = SkipTag(result, int(i));
        if (length > 0)
            result.erase(i, std::size_t(length));
        else
            ++i;
    }
    return result;
}

std::string GuiTools::StripAllTags(std::string_view text) { return ToUtf8(StripAllTags(ToUtf16(text))); }

Color GuiTools::ApplyPMA(const Color& color) {
    return color.a == 1 ? color : Color{color.r * color.a, color.g * color.a, color.b * color.a, color.a};
}

std::string GuiUtil::ConvertToBold(const std::string& text) {
    return Kavrin::Util::Localization::LanguageUtil::IsRightToLeftLanguageActive() ? text : "[b]" + text + "[/b]";
}

std::u16string GuiUtil::GetBoldedCharacters(std::u16string_view text) {
    std::u16string result;
    bool isBold = false;
    for (std::size_t i = 0; i < text.size();) {
        const FoundTag found = FindTag(text, int(i));
        if (found.tag == Tag::Bold || found.tag == Tag::EndOfBold) {
            isBold = found.tag == Tag::Bold;
            i += std::size_t(found.length);
            continue;
        }
        if (isBold)
            result += text[i];
        ++i;
    }
    return result;
}

std::string GuiUtil::GetBoldedCharacters(std::string_view text) { return ToUtf8(GetBoldedCharacters(ToUtf16(text))); }
