#include "platform/scene/FrameLoop.h"

#include <gtest/gtest.h>

#include <thread>

using namespace std::chrono_literals;
using std::chrono::steady_clock;

TEST(FrameLoop, NewsEndTheSleepBeforeAFrame) {
    const auto due = steady_clock::now() + 20ms;
    EXPECT_FALSE(FrameLoop::SleepUntil(due));
    EXPECT_GE(steady_clock::now(), due);

    FrameLoop::WakeUp(); // while a frame runs
    EXPECT_TRUE(FrameLoop::SleepUntil(steady_clock::now() + 1h));

    const std::jthread sender([] {
        std::this_thread::sleep_for(20ms);
        FrameLoop::WakeUp();
    });
    EXPECT_TRUE(FrameLoop::SleepUntil(steady_clock::now() + 1h));
}
