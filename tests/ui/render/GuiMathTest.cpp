/*
 * Checks the arithmetic that widgets share: wrapping, conversion between pixels and texture
 * coordinates, springs, and the placing of rectangles. The functions keep no state, but the damped
 * spring changes the velocity it is given and returns the way covered.
 */
#include "ui/render/core/GuiMath.h"

#include <gtest/gtest.h>

TEST(GuiMathTest, IndicesAnglesAndDigitsWrap) {
    // The % of C++ would give -1 here, and for a size of 0 it would be undefined, so that gives 0.
    EXPECT_EQ(GuiMath::RepeatIndex(-1, 4), 3);
    EXPECT_EQ(GuiMath::RepeatIndex(9, 4), 1);
    EXPECT_EQ(GuiMath::RepeatIndex(5, 0), 0);
    EXPECT_EQ(GuiMath::ClampIndex(7, 4), 3);
    EXPECT_FLOAT_EQ(GuiMath::WrapAngle(540), 180);
    EXPECT_FLOAT_EQ(GuiMath::WrapAngle(-190), 170);
    // Takes the short way over 360: the difference of -340 wraps to 20, of which 5 are allowed.
    EXPECT_FLOAT_EQ(GuiMath::RotateTowards(350, 10, 5), 355);
    EXPECT_EQ(GuiMath::HexToDecimal('g'), 15);
    EXPECT_EQ(GuiMath::DecimalToHex(0x1FFFFFF), "FFFFFF");
    EXPECT_EQ(GuiMath::DecimalToHex(255), "0000FF");
    // A space goes before each full group of eight, the first one too.
    EXPECT_EQ(GuiMath::IntToBinary(5, 8), " 00000101");
    EXPECT_EQ(GuiMath::IntToBinary(5, 10), "00 00000101");
    EXPECT_EQ(GuiMath::ColorToInt(Color::White), -1);
    EXPECT_EQ(GuiMath::IntToColor(GuiMath::ColorToInt({1, 0.2f, 0, 0.4f})), (Color{1, 0.2f, 0, 0.4f}));
}

TEST(GuiMathTest, PixelsCountFromTheTopAndTextureCoordinatesFromTheBottom) {
    const Rect pixels{64, 0, 64, 32};
    const Rect texCoords = GuiMath::ConvertToTexCoords(pixels, 256, 128);
    // The rectangle ends 32 of 128 pixels below the top, so its lower edge is at 1 - 0.25 = 0.75.
    EXPECT_EQ(texCoords, (Rect{0.25f, 0.75f, 0.25f, 0.25f}));
    EXPECT_EQ(GuiMath::ConvertToPixels(texCoords, 256, 128, true), pixels);
    // Without a width there is nothing to divide by, and the pixels come back as they are.
    EXPECT_EQ(GuiMath::ConvertToTexCoords(pixels, 0, 128), pixels);
}

TEST(GuiMathTest, SpringsPullTheSameAtAnyFrameRate) {
    // Six steps of 10 ms and one of 60.
    float steps = 100;
    float way = 0;
    for (int i = 0; i < 6; ++i)
        way += GuiMath::SpringDampen(steps, 9, 0.01f);
    float once = 100;
    EXPECT_NEAR(GuiMath::SpringDampen(once, 9, 0.06f), way, 0.01f);
    EXPECT_NEAR(once, steps, 0.001f);

    // Without damping it goes on for good; the way is still a number.
    float velocity = 10;
    // Velocity counts per sixtieth of a second: 10 × 0.1 × 60 = 60.
    EXPECT_FLOAT_EQ(GuiMath::SpringDampen(velocity, 0, 0.1f), 60);
    EXPECT_FLOAT_EQ(velocity, 10);

    EXPECT_FLOAT_EQ(GuiMath::SpringLerp(5, 2), GuiMath::SpringLerp(5, 1)); // No frame counts for more than a second.
    EXPECT_NEAR(GuiMath::SpringLerp(0.0f, 10.0f, 5, 0.1f), 10 * GuiMath::SpringLerp(5, 0.1f), 0.001f);
}

TEST(GuiMathTest, RectanglesAreBroughtIntoAreas) {
    // The result is the shift that brings it inside: 10 to the right, and 5 back from 55 to 50.
    EXPECT_EQ(GuiMath::ConstrainRect({-10, 5}, {40, 55}, {0, 0}, {100, 50}), (Vector2{10, -5}));
    // The area is smaller: it grows on both sides.
    EXPECT_EQ(GuiMath::ConstrainRect({0, 0}, {200, 10}, {0, 0}, {100, 10}), Vector2::Zero);

    const std::array<Vector2, 4> square{{{0, 0}, {0, 10}, {10, 10}, {10, 0}}};
    EXPECT_FLOAT_EQ(GuiMath::DistanceToRectangle(square, {5, 5}), 0);
    // Outside, the nearest point is the corner 10, 10, at 3 across and 4 up.
    EXPECT_FLOAT_EQ(GuiMath::DistanceToRectangle(square, {13, 14}), 5);
}

TEST(GuiMathTest, PivotsAreFractionsFromTheLeftAndTheBottom) {
    EXPECT_EQ(GuiMath::GetPivotOffset(Pivot::TopLeft), (Vector2{0, 1}));
    EXPECT_EQ(GuiMath::GetPivotOffset(Pivot::Right), (Vector2{1, 0.5f}));
    EXPECT_EQ(GuiMath::GetPivotOffset(Pivot::Bottom), (Vector2{0.5f, 0}));
}
