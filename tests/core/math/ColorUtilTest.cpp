/*
 * Checks the packing of colour channels into text, integers and vectors, and the conversion from
 * RGB to HSL, against values worked out by hand.
 */
#include "core/math/ColorUtil.h"

#include <gtest/gtest.h>

namespace Kavrin::Util::BaseLib {
namespace {

TEST(ColorUtil, ReadsAndWritesPackedColors) {
    EXPECT_EQ(ColorUtil::ColorToWebColor({255, 128, 0, 7}), "FF8000");
    EXPECT_EQ(ColorUtil::ColorToWebColor({10, 11, 12, 255}), "0A0B0C");
    // Alpha is the top byte here, 0x80 = 128, whereas the RGBA forms below keep it in the lowest.
    EXPECT_EQ(ColorUtil::ConvertSRGBColor(0x80FF0000), (Color{1, 0, 0, 128.0f / 255}));
    EXPECT_EQ(ColorUtil::UnpackColorFromRGBA(0x11223344), (Color32{0x11, 0x22, 0x33, 0x44}));
    // 0 * 2^24 + 1 * 65536 + 2 * 256 + 3 = 66051. With a red of 128 or more the sign bit is set,
    // so 0xFFFFFF00 reads as -256.
    EXPECT_EQ(ColorUtil::PackColorToRGBA({0, 1, 2, 3}), 66051);
    EXPECT_EQ(ColorUtil::PackColorToRGBA({255, 255, 255, 0}), -256);
    const Vector2 packed = ColorUtil::PackToVector2({1, 2, 3, 4});
    EXPECT_EQ(packed.x, 66051);
    EXPECT_EQ(packed.y, 4);
}

TEST(ColorUtil, FindsHueSaturationAndLightness) {
    // HSL travels in the r, g and b of a Color. For the last row, lightness is (0.5 + 0.25) / 2 =
    // 0.375 and saturation 0.25 / 0.75 = 1/3.
    const struct {
        Color rgb, hsl;
    } cases[] = {{Color::White, {0, 0, 1, 1}},
                 {Color::Black, {0, 0, 0, 1}},
                 {Color::Red, {0, 1, 0.5f, 1}},
                 {Color::Green, {1.0f / 3, 1, 0.5f, 1}},
                 {Color::Blue, {2.0f / 3, 1, 0.5f, 1}},
                 {{0.5f, 0.5f, 0.5f, 0.2f}, {0, 0, 0.5f, 0.2f}},
                 {{0.5f, 0.25f, 0.25f, 1}, {0, 1.0f / 3, 0.375f, 1}}};
    for (const auto& c : cases) {
        const Color hsl = ColorUtil::RGBtoHSL(c.rgb);
        // Greys have no hue.
        if (c.hsl.g > 0) {
            EXPECT_NEAR(hsl.r, c.hsl.r, 0.00001);
        }
        EXPECT_NEAR(hsl.g, c.hsl.g, 0.00001);
        EXPECT_NEAR(hsl.b, c.hsl.b, 0.00001);
        EXPECT_EQ(hsl.a, c.hsl.a);
    }
    EXPECT_FALSE(ColorUtil::EqualsMemorySafe({0, 0, 0, 1}, {0, 0.000001f, 0, 1}));
}

} // namespace
} // namespace Kavrin::Util::BaseLib
