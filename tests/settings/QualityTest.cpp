/*
 * Sets the render size on a headless 400x800 screen and checks what is reported and what the
 * screen then has. A new size is read back after Screen::Present.
 */
#include "platform/render/Screen.h"
#include "settings/quality/QualityController.h"

#include <gtest/gtest.h>

TEST(Quality, DrawsNoMoreLinesThanTheScreenHas) {
    Screen::Open({.width = 400, .height = 800, .headless = true});
    EXPECT_EQ(QualityController::SetRenderSize(0),
              "ERROR: Invalid resolution. Must be larger than 0 and smaller than the device's screen");
    // The width follows the screen's shape: 400 * 400 / 800 = 200.
    EXPECT_EQ(QualityController::SetRenderSize(400), "Set resolution to 200x400");
    Screen::Present();
    EXPECT_EQ(Screen::Height(), 400);
    EXPECT_EQ(QualityController::OriginalScreenHeight(), 800);
    // 5000 is cut to the 800 lines of the original screen, not to the 400 now in use.
    EXPECT_EQ(QualityController::SetRenderSize(5000), "Set resolution to 400x800");
    Screen::Present();
    EXPECT_EQ(Screen::Height(), 800);

    QualitySetup wanted;
    wanted.Shadows = "fake";
    wanted.MSAA = 4;
    wanted.MainMenuRenderSize = 600;
    wanted.Apply();
    Screen::Present();
    EXPECT_EQ(QualityController::GetShadows(), int(ShadowsTypeEnum::FakeShadows));
    EXPECT_EQ(QualityController::GetRenderSize(), "Render size: 600");
}
