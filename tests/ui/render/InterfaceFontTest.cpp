#include "core/injection/InjectionMapper.h"
#include "core/logger/NLog.h"
#include "platform/assets/AssetStore.h"
#include "platform/base/Log.h"
#include "settings/localization/NLocalizationZU.h"
#include "ui/render/text/MarkupTags.h"
#include "ui/render/text/UIFont.h"

#include <gmock/gmock.h>

namespace {

using testing::ElementsAre;

constexpr int Size = 20;

class InterfaceFontTest : public testing::Test {
protected:
    InterfaceFontTest() {
        Kavrin::Util::InjectionMapping::InjectionMapper::RegisterInstantiator<NLocalization>(
            [] { return MakePtr<NLocalizationZU>(); });
        NLog::Initialize();
        font.SetDynamicFont(AssetStore::Get().Load<Font>("fonts/Interface"));
    }

    int Width(std::u16string_view text, const UIFont::Placeholders* placeholders = nullptr) {
        return int(font.CalculatePrintedSize(text, Size, FontStyle::Normal, true, placeholders).x);
    }
    // As wide as the given words.
    std::pair<std::u16string, bool> Wrap(std::u16string_view text, std::u16string_view wide, int maxLines = 0,
                                         bool isFontShrinking = false, int height = 1000) {
        std::u16string wrapped;
        const bool fits = font.WrapText(text, Size, FontStyle::Normal, wrapped, Width(wide), height, maxLines, true,
                                        isFontShrinking, &placeholders);
        return {wrapped, fits};
    }

    struct Printed {
        UIFont::BetterList<Vector3> verts;
        UIFont::BetterList<Vector2> uvs;
        UIFont::BetterList<Color32> cols;
        UIFont::BetterList<Vector2> colorsOver;
    };
    Printed Print(std::u16string_view text, UIFont::Alignment alignment = UIFont::Alignment::Left, int lineWidth = 0,
                  int spacingX = 0) {
        Printed printed;
        font.Print(text, Size, FontStyle::Normal, {255, 255, 255, 128}, {}, printed.verts, printed.uvs, printed.cols,
                   printed.colorsOver, true, alignment, lineWidth, false, &placeholders, spacingX);
        EXPECT_EQ(printed.verts.Count() % 4, 0);
        EXPECT_EQ(printed.verts.Count(), printed.uvs.Count());
        EXPECT_EQ(printed.verts.Count(), printed.cols.Count());
        return printed;
    }
    const Glyph& GlyphOf(char16_t character, FontStyle style = FontStyle::Normal) {
        return *font.DynamicFont()->Find(character, Size, style);
    }

    LogCollector log;
    UIFont font;
    UIFont::Placeholders placeholders;
};

TEST(Markup, TagsAreReadOrLeftAsText) {
    const struct {
        const char* text;
        const char* stripped;
    } cases[] = {
        {"[b]Hi[/b] [ff0000]there[-]", "Hi there"}, {"[Madrid] [Hello!]", "[Madrid] [Hello!]"},
        {"[ff80zz]x", "[ff80zz]x"},                 {"a[x", "a[x"},
        {"]b[ab]b/[", "ab"},                        {"[", "["},
        {"[]", "[]"},                               {"[b", "[b"},
    };
    for (const auto& [text, stripped] : cases)
        EXPECT_EQ(GuiTools::StripAllTags(text), stripped);

    std::vector<Color> colors{{1, 1, 1, 0.5f}};
    FontStyle style = FontStyle::Italic;
    EXPECT_EQ(GuiTools::ParseTag(u"[ff8000]x", 0, style, &colors, false), 8);
    EXPECT_EQ(colors.back(), (Color{1, 128 / 255.0f, 0, 0.5f}));
    EXPECT_EQ(GuiTools::ParseTag(u"[-]", 0, style, &colors, false), 3);
    EXPECT_EQ(GuiTools::ParseTag(u"[-]", 0, style, &colors, false), 3);
    EXPECT_EQ(colors.size(), 1u);
    EXPECT_EQ(GuiTools::ParseTag(u"[b]", 0, style, nullptr, false), 3);
    EXPECT_EQ(style, FontStyle::BoldItalic);
    EXPECT_EQ(GuiTools::ParseTag(u"[/b]", 0, style, nullptr, false), 4);
    EXPECT_EQ(style, FontStyle::Italic);

    EXPECT_EQ(GuiUtil::GetBoldedCharacters("x[b]ab[/b]y[b]cd"), "abcd");
    EXPECT_EQ(GuiUtil::GetBoldedCharacters("[/b]x"), "");
}

TEST_F(InterfaceFontTest, LinesBreakBetweenWords) {
    const struct {
        const char16_t* text;
        const char16_t* width;
        int maxLines;
        bool isFontShrinking;
        const char16_t* wrapped;
        bool fits;
    } cases[] = {
        {u"one two", u"one two", 0, false, u"one two", true},
        {u"one two", u"one", 0, false, u"one\ntwo", true},
        {u"one two six", u"one two", 2, false, u"one two\nsix", true},
        {u"one two six", u"one ", 2, false, u"one\ntwo ", false},
        {u"one\ntwo\nsix", u"one two", 2, false, u"one\ntwo", false},
        {u"half\u200Bway", u"halfw", 0, false, u"half\nway", true}, // and the mark is gone
        {u"Freisto\u00DF-Cup", u"Freisto\u00DF-C", 0, true, u"Freisto\u00DF-\nCup", true},
        {u"E-Mail", u"E-Mai", 0, true, u"E-Mai", false},
        {u"one two \u2014 six", u"one two", 0, false, u"one\ntwo \u2014\nsix", true},
        {u"nnnnnn", u"nnn", 0, false, u"nnn\nnnn", true},
        {u"nnnnnn", u"nnn", 0, true, u"nnn", false}, // rather smaller than broken
        {u"nnnnnn", u"nnn", 1, false, u"nnn", false},
        {u"[b]one[/b] [ff0000]two[-]", u"one two", 1, false, u"[b]one[/b] [ff0000]two[-]", true},
        {u"", u"one", 0, false, u"", true},
    };
    for (const auto& [text, width, maxLines, isFontShrinking, wrapped, fits] : cases)
        EXPECT_EQ(Wrap(text, width, maxLines, isFontShrinking), std::pair(std::u16string(wrapped), fits))
            << testing::PrintToString(text);
    // Three lines of room.
    EXPECT_EQ(Wrap(u"n n n n n", u"n", 0, false, 3 * Size + 5).first, u"n\nn\nn ");
    EXPECT_EQ(Wrap(u"n", u"n", 0, false, Size - 1), std::pair(std::u16string(), false));
}

TEST_F(InterfaceFontTest, TheLastLineIsCutForDots) {
    const auto cut = [this](std::u16string_view text, std::u16string_view width) {
        return font.ClipLastLineToWidth(text, Size, FontStyle::Normal, Width(width), true);
    };
    EXPECT_EQ(cut(u"a long first line\nnnnnn", u"nnn"), u"a long first line\nnnn");
    EXPECT_EQ(cut(u"[b]nn[/b]nn", u"nnn"), u"[b]nn[/b]n");
    EXPECT_EQ(cut(u"nn", u"nnn"), u"nn");
}

TEST_F(InterfaceFontTest, LettersStandSideBySideAndInColour) {
    const Printed spaced = Print(u"no", UIFont::Alignment::Left, 0, 2);
    ASSERT_EQ(spaced.verts.Count(), 8);
    EXPECT_EQ(spaced.verts[5].x, float(GlyphOf(u'n').advance + 2 + GlyphOf(u'o').minX));
    EXPECT_EQ(spaced.verts[0].x - spaced.verts[1].x, float(GlyphOf(u'n').width));
    EXPECT_EQ(spaced.verts[1].y - spaced.verts[2].y, float(GlyphOf(u'n').height));
    EXPECT_EQ(spaced.uvs[0], GlyphOf(u'n').uvTopRight);

    const Printed colored = Print(u"a[ff0000]b[-]c");
    EXPECT_EQ(colored.cols[0], (Color32{255, 255, 255, 128}));
    EXPECT_EQ(colored.cols[4], (Color32{255, 0, 0, 128}));
    EXPECT_EQ(colored.cols[8], (Color32{255, 255, 255, 128}));
    // Tags print nothing in lines from right to left.
    EXPECT_EQ(Print(u"a[ff0000]b[-]\u05D0").cols[4], (Color32{255, 255, 255, 128}));

    const Printed bold = Print(u"n[b]n[/b]");
    EXPECT_EQ(bold.uvs[4], GlyphOf(u'n', FontStyle::Bold).uvTopRight);
    EXPECT_NE(bold.uvs[4], bold.uvs[0]);
}

TEST_F(InterfaceFontTest, LinesAreAligned) {
    const float left = float(GlyphOf((Print(u"n"), u'n')).minX);
    const int width = Width(u"n");
    EXPECT_EQ(Print(u"n", UIFont::Alignment::Right, width + 11).verts[1].x, left + 11);
    EXPECT_EQ(Print(u"n", UIFont::Alignment::Right, width - 5).verts[1].x, left);
    const int even = width % 2 == 0 ? width + 10 : width + 11;
    EXPECT_EQ(Print(u"n", UIFont::Alignment::Center, even).verts[1].x, left + Round(float(even - width) / 2));
    const int odd = even + 1;
    EXPECT_EQ(Print(u"n", UIFont::Alignment::Center, odd).verts[1].x, left + Round(float(odd - width) / 2) + 0.5f);
    // Each line by itself.
    const Printed lines = Print(u"nn\nn", UIFont::Alignment::Right, 3 * width);
    EXPECT_EQ(lines.verts[1].x, left + float(width));
    EXPECT_EQ(lines.verts[9].x, left + float(2 * width));
    EXPECT_EQ(lines.verts[1].y - lines.verts[9].y, float(Size));
}

TEST_F(InterfaceFontTest, ComponentsGetRoomInTheText) {
    placeholders.resize(13);
    placeholders[12].DesiredRatio = 1.5f;
    placeholders[12].HeightMultiplier = 2;
    placeholders[12].RelativeHorizontalPadding = 0.1f;
    EXPECT_EQ(Width(u"{12}", &placeholders), 60);
    const int text = Width(u"{13}", &placeholders);
    EXPECT_EQ(text, Width(u"{13}"));

    Print(u"n{12}n");
    EXPECT_TRUE(placeholders[12].ContentVisible);
    EXPECT_EQ(placeholders[12].X, float(GlyphOf(u'n').advance + 2));
    EXPECT_EQ(placeholders[12].Y, -10);
    EXPECT_EQ(placeholders[12].Width, 60);
    EXPECT_EQ(placeholders[12].Height, 40);
    EXPECT_FALSE(placeholders[0].ContentVisible);
    Print(u"{12}");
    EXPECT_EQ(placeholders[12].X, 0);

    // Numbers that no list has, and tokens that end too early.
    int length = 0;
    EXPECT_EQ(UIFont::CheckIfItIsPlaceholder(u"{99999999999999999999}", 0, length), -1);
    EXPECT_EQ(UIFont::CheckIfItIsPlaceholder(u"{1", 0, length), -1);
    EXPECT_EQ(UIFont::CheckIfItIsPlaceholder(u"x{}", 1, length), 0);
    EXPECT_EQ(length, 2);
}

TEST_F(InterfaceFontTest, AnotherFontStandsIn) {
    UIFont other;
    other.SetDynamicFont(AssetStore::Get().Load<Font>("fonts/Display"));
    font.SetDefaultFont(Ref<UIFont>(&font));
    EXPECT_FALSE(font.DefaultFont());
    font.SetDefaultFont(Ref<UIFont>(&other));
    EXPECT_EQ(font.DynamicFont(), other.DynamicFont());
    EXPECT_TRUE(font.References(Ref<UIFont>(&other)));
    other.SetDefaultFont(Ref<UIFont>(&font)); // takes back the other way round
    EXPECT_FALSE(font.DefaultFont());
    EXPECT_EQ(other.DynamicFont(), font.DynamicFont());

    int missing = -1;
    EXPECT_TRUE(UIFont::AllGlyphsExistInFont(Ref<UIFont>(&font), u"Жя 珀{0}", Size, FontStyle::Normal, missing));
    EXPECT_FALSE(UIFont::AllGlyphsExistInFont(Ref<UIFont>(&font), u"a\uE000\uE001", Size, FontStyle::Normal, missing));
    EXPECT_EQ(missing, 2);
}

TEST_F(InterfaceFontTest, WithoutLettersNothingIsPrinted) {
    UIFont empty;
    UIFont::BetterList<Vector3> verts;
    UIFont::BetterList<Vector2> uvs;
    UIFont::BetterList<Color32> cols;
    empty.Print(u"text", Size, FontStyle::Normal, {}, {}, verts, uvs, cols, uvs, true, UIFont::Alignment::Left, 0, false);
    EXPECT_EQ(verts.Count(), 0);
    EXPECT_TRUE(log.Contains("Attempting to print using an invalid font!"));
    EXPECT_EQ(empty.GetThreeDotsWidth(Size, FontStyle::Normal), 0);
    std::u16string wrapped;
    EXPECT_FALSE(empty.WrapText(u"text", Size, FontStyle::Normal, wrapped, 100, 100, 0, true));
    EXPECT_EQ(wrapped, u"text");
}

} // namespace
