#include "platform/render/Screen.h"

#include <gtest/gtest.h>

TEST(ScreenTest, AWideWindowKeepsAnUprightPicture) {
    Screen::Open({.width = 1000, .height = 400, .widestShape = 0.75f, .headless = true});
    EXPECT_EQ(Screen::Width(), 300);
    EXPECT_EQ(Screen::Height(), 400);
    // The bars are 350 wide.
    EXPECT_EQ(Screen::FromWindow(350, 0), (Vector2{0, 400}));
    EXPECT_EQ(Screen::FromWindow(500, 300), (Vector2{150, 100}));
}
