#include "platform/device/DeviceFacts.h"
#include "platform/render/Screen.h"
#include "ui/components/DimensionVector2.h"

#include <gtest/gtest.h>

namespace {

TEST(Dimension, IsAtLeastItsMinimum) {
    Dimension::MillimeterPixelScale = 10;
    struct Case {
        float scale;
        Dimension dimension;
        float pixels;
    };
    for (const auto& [scale, dimension, pixels] : {
             Case{1.5f, {10, 0}, 15},
             {1, {10, 5}, 50},
             {1, {10, 0.5f}, 10},
             {1, {0, 2}, 20},
             {1, {-10, 5}, -10},
             {1, {-10, -5}, -50},
         }) {
        Dimension::ScaledPixelScale = scale;
        EXPECT_EQ(dimension.ActualValue(), pixels) << dimension.ToString();
    }
}

TEST(Dimension, TakesPixels) {
    Dimension::ScaledPixelScale = 2;
    Dimension dimension(50, 1);
    Dimension::Assign(dimension, 100.00005f);
    EXPECT_EQ(dimension.MinimumInMm, 1);
    Dimension::Assign(dimension, 60);
    EXPECT_EQ(dimension.NominalInSp, 30);
    EXPECT_EQ(dimension.MinimumInMm, 0);
    EXPECT_EQ(DimensionVector2(Vector2{100, 50}).Vector2(), (Vector2{200, 100}));
}

TEST(Dimension, FollowsTheScreen) {
    DeviceFacts::Set({});
    Screen::SetResolution(900, 1600, false);
    Dimension::RecalculateScalingData();
    EXPECT_EQ(Dimension::ScaledPixelScale, 2);
    EXPECT_EQ(Dimension::ScreenDpi(), 133);
    EXPECT_FLOAT_EQ(Dimension::MillimeterPixelScale, 5.2362204f);
    EXPECT_FLOAT_EQ(Dimension::ScreenHeightInMillimeters(), 1600 / 133.0f * 25.4f);

    DeviceFacts::Set({.screenDpi = 254});
    Dimension::RecalculateScalingData();
    EXPECT_FLOAT_EQ(Dimension::ScreenWidthInMillimeters(), 90);
}

} // namespace
