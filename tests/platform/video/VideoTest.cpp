#include "MakeVideo.h"

#include "platform/app/EngineHost.h"
#include "platform/base/Clock.h"
#include "platform/base/Exception.h"
#include "platform/render/Texture.h"
#include "platform/scene/SceneObject.h"
#include "platform/video/VideoDecoder.h"
#include "platform/video/VideoPlayer.h"

#include <gtest/gtest.h>

TEST(VideoTest, PicturesComeInAnyOrderAndBrokenFilesAreRefused) {
    const std::vector<std::uint8_t> file = MakeVideo({16, 126, 235});
    const VideoClip clip(file);
    EXPECT_EQ(clip.FrameCount(), 3);
    EXPECT_NEAR(clip.Length(), 0.3, 0.001);
    VideoDecoder decoder(clip);
    for (const auto& [frame, light] : {std::pair(2, 255), std::pair(0, 0), std::pair(1, 128)}) {
        ASSERT_TRUE(decoder.GoTo(frame));
        EXPECT_NEAR(decoder.Picture().At(5, 5).g, light, 6) << frame;
    }

    EXPECT_THROW(VideoClip({file.begin(), file.end() - 1}), IOException);
    EXPECT_THROW(VideoClip({file.begin(), file.begin() + 32}), IOException);
    EXPECT_THROW(VideoClip({1, 2, 3}), IOException);
}

TEST(VideoTest, APlayerKeepsTimePausesAndBeginsAgain) {
    EngineHost host({});
    const Ref<VideoClip> clip = MakeObject<VideoClip>(MakeVideo({16, 126, 235}));
    const Ref<VideoPlayer> player = SceneObject::Create("Player")->AddComponent<VideoPlayer>();
    static std::vector<int> frames;
    player->FrameReady().Add([](VideoPlayer&, int frame) { frames.push_back(frame); });
    player->SetSendsFrameReadyEvents(true);
    player->SetLoops(true);
    player->SetClip(clip);
    host.Step(5, 0.1);
    EXPECT_FALSE(player->CurrentTexture());

    player->Play();
    host.Step(2, 0.1);
    player->Pause();
    host.Step(20, 0.1);
    player->Play();
    host.Step(3, 0.1);
    EXPECT_EQ(frames, (std::vector{0, 1, 2, 0, 1}));
    EXPECT_EQ(player->CurrentTexture()->Width(), 32);
}

TEST(VideoTest, APlayerGoesOnWhereItWasWhenTheGameComesBack) {
    EngineHost host({});
    const Ref<VideoPlayer> player = SceneObject::Create("Player")->AddComponent<VideoPlayer>();
    static int shown = -1;
    player->FrameReady().Add([](VideoPlayer&, int frame) { shown = frame; });
    player->SetSendsFrameReadyEvents(true);
    player->SetClip(MakeObject<VideoClip>(MakeVideo({16, 50, 90, 126, 160, 200, 235, 235})));
    player->Play();
    host.Step(2, 0.1);
    ASSERT_EQ(shown, 1);
    Clock::Advance(60);
    host.Step(1, 0.1);
    EXPECT_LE(shown, 5);
}
