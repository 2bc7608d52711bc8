#include "engine/audio/SoundManager.h"
#include "online/feedback/ButtonClick.h"
#include "platform/app/EngineHost.h"
#include "platform/scene/SceneObject.h"

#include <gtest/gtest.h>

namespace {

int Clicks() {
    std::size_t count = 0;
    for (const Ref<AudioSource>& source : FindAll<AudioSource>())
        count += source->OneShots().size();
    return int(count);
}

TEST(ButtonClick, IsHeardOnceForATapWhoeverAsksForIt) {
    EngineHost host({});
    Kavrin::Audio::SoundManager::SoundEnabled = [] { return true; };
    PlayButtonClick();
    PlayButtonClick();
    EXPECT_EQ(Clicks(), 1);
    host.Step();
    PlayButtonClick();
    EXPECT_EQ(Clicks(), 2);
}

} // namespace
