#include "platform/text/Font.h"

#include "platform/device/Folders.h"
#include "platform/render/Texture.h"
#include "platform/scene/FrameLoop.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

class FontTest : public testing::Test {
protected:
    Font font{"Test",
              {{{.file = "assets/fonts/text.ttf"}},
               {{.file = "assets/fonts/bold.ttf"}, FontStyle::Bold},
               {{.file = "assets/fonts/hebrew.ttf"}},
               {{.file = "assets/fonts/japanese.otf"}}}};

    const Glyph& Get(char16_t character, int size, FontStyle style = FontStyle::Normal) {
        font.Request({&character, 1}, size, style);
        const Glyph* glyph = font.Find(character, size, style);
        EXPECT_TRUE(glyph) << int(character);
        static const Glyph none;
        return glyph ? *glyph : none;
    }
};

TEST_F(FontTest, GlyphsAreMeasuredFromTheBaseline) {
    EXPECT_EQ(font.Find(u'H', 40), nullptr) << "before it was requested";
    const Glyph h = Get(u'H', 40);
    EXPECT_EQ(h.minY, 0);
    EXPECT_EQ(h.maxY, h.height);
    EXPECT_NEAR(h.height, 0.714 * 40, 1.5);
    EXPECT_GE(h.advance, h.minX + h.width);
    EXPECT_LT(Get(u'j', 40).minY, -3);
    EXPECT_NEAR(Get(u'H', 80).height, 2 * h.height, 2);

    const Glyph space = Get(u' ', 40);
    EXPECT_GT(space.advance, 0);
    EXPECT_EQ(space.width, 0);
}

TEST_F(FontTest, StylesAndOtherScripts) {
    const int normal = Get(u'H', 60).width;
    EXPECT_NE(Get(u'H', 60, FontStyle::Bold).width, normal);
    EXPECT_GT(Get(u'H', 60, FontStyle::Italic).width, normal) << "derived from the upright letters";
    Get(u'\u05D0', 40);                  // Hebrew
    Get(u'\u3042', 40, FontStyle::Bold); // Japanese

    // What nobody has is a box, once for a pair; marks leave none.
    const int box = Get(u'\u0928', 40).width;
    EXPECT_GT(box, 0);
    font.Request(u"\uE123\U0001F600\u200D\uFE0F", 40);
    EXPECT_EQ(font.Find(u'\xD83D', 40)->width, box);
    for (const char16_t silent : {u'\xDE00', u'\uFE0F', u'\uE123'})
        EXPECT_EQ(font.Find(silent, 40), nullptr) << int(silent);
}

TEST_F(FontTest, TheTextureGrowsAndStaysTheSameObject) {
    const Ref<Texture> texture = font.GetTexture();
    const int height = texture->Height();
    const Glyph before = Get(u'A', 50);

    int told = 0;
    Glyph corrected;
    Font::TextureRebuilt().Add(Bind([&](Font& rebuilt) {
        ++told;
        corrected = *rebuilt.Find(u'A', 50);
    }));
    for (char16_t character = u'!'; character < 0x100; ++character)
        font.Request({&character, 1}, 90);

    EXPECT_TRUE(font.GetTexture() == texture);
    EXPECT_GT(texture->Width() * texture->Height(), height * height);
    EXPECT_GE(told, 1);
    const auto pixels = [&](const Glyph& glyph, int width) { return glyph.uvTopRight.x * float(width); };
    EXPECT_NEAR(pixels(*font.Find(u'A', 50), texture->Width()), pixels(before, height), 0.01f);
    EXPECT_EQ(corrected.uvTopRight, font.Find(u'A', 50)->uvTopRight) << "the corners are right when it is told";
}

TEST_F(FontTest, TheDevicesFontsHaveMoreLetters) {
    // A device with the fonts of the game.
    const ScratchFolders folders;
    const std::filesystem::path& folder = Folders::Get().temporary;
    std::ofstream(folder / "fonts.conf") << "<fontconfig><dir prefix=\"cwd\">assets/fonts</dir><cachedir>" << folder.string()
                                         << "</cachedir></fontconfig>";
    setenv("FONTCONFIG_FILE", (folder / "fonts.conf").c_str(), 1);

    const int box = Get(u'\u0E01', 40).width;
    const int width = Get(u'H', 40).width;
    font.SetSystemFontNames({"No such font", "Noto Sans Thai Blk"});
    EXPECT_NE(Get(u'\u0E01', 40).width, box);
    EXPECT_EQ(Get(u'H', 40).width, width);
    font.SetSystemFontNames({});
    EXPECT_EQ(Get(u'\u0E02', 40).width, box);
}

TEST_F(FontTest, AFullTextureStartsAgainAfterTheFrame) {
    const Glyph kept = Get(u'A', 50);
    for (int size = 200; size < 420; ++size)
        font.Request(u"ABCDEFGHIJKLMNOPQRSTUVWXYZ", size);
    EXPECT_EQ(font.Find(u'Z', 419), nullptr);
    ASSERT_NE(font.Find(u'A', 50), nullptr) << "nothing is dropped while somebody lays out texts";
    EXPECT_EQ(font.Find(u'A', 50)->advance, kept.advance);

    const unsigned version = font.TextureVersion();
    FrameLoop::RunFrame();
    EXPECT_GT(font.TextureVersion(), version);
    EXPECT_EQ(font.Find(u'A', 50), nullptr);
    Get(u'Z', 419);
}
