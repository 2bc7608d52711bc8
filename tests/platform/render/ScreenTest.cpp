#include "platform/render/Graphics.h"
#include "platform/render/Screen.h"
#include "platform/render/Texture.h"

#include <gtest/gtest.h>

#include <cstdlib>

#include <epoxy/gl.h>

TEST(ScreenTest, AWideWindowKeepsAnUprightPicture) {
    Screen::Open({.width = 1000, .height = 400, .widestShape = 0.75f, .headless = true});
    EXPECT_EQ(Screen::Width(), 300);
    EXPECT_EQ(Screen::Height(), 400);
    // The bars are 350 wide.
    EXPECT_EQ(Screen::FromWindow(350, 0), (Vector2{0, 400}));
    EXPECT_EQ(Screen::FromWindow(500, 300), (Vector2{150, 100}));
}

TEST(ScreenTest, TheWindowShowsThePictureBetweenItsBars) {
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    Screen::Open({.width = 1000, .height = 400, .widestShape = 0.75f});
    Image greenBelowRed(1, 2, {0, 255, 0, 255});
    greenBelowRed.At(0, 1) = {255, 0, 0, 255};
    Texture picture(greenBelowRed);
    const auto windowAt = [](int x, int y) {
        Color32 pixel{};
        glBindFramebuffer(GL_FRAMEBUFFER, 0);
        glReadPixels(x, y, 1, 1, GL_RGBA, GL_UNSIGNED_BYTE, &pixel);
        return std::array{pixel.r, pixel.g, pixel.b};
    };
    using Pixel = std::array<std::uint8_t, 3>;
    Graphics::Copy(picture, nullptr);
    Screen::Present();
    EXPECT_EQ(windowAt(349, 0), (Pixel{0, 0, 0}));
    EXPECT_EQ(windowAt(350, 0), (Pixel{0, 255, 0}));
    EXPECT_EQ(windowAt(649, 399), (Pixel{255, 0, 0}));
    EXPECT_EQ(windowAt(650, 399), (Pixel{0, 0, 0}));
}
