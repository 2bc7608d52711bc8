#include "TestWidget.h"

#include "platform/assets/AssetStore.h"
#include "platform/base/Clock.h"
#include "platform/base/Log.h"
#include "platform/scene/FrameLoop.h"
#include "platform/scene/Layers.h"
#include "platform/scene/SceneManager.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

class SceneManagerTest : public testing::Test {
protected:
    SceneManagerTest() {
        AssetStore::SetFolder("tests/platform/assets/files");
        Layers::SetName(5, "UI");
        SceneManager::SceneLoaded().Add(
            Bind([](const Scene& scene) { Widget::events.push_back("loaded " + scene.Name()); }));
        SceneManager::SceneUnloaded().Add(
            Bind([](const Scene& scene) { Widget::events.push_back("unloaded " + scene.Name()); }));
    }

    static void RunFrame() {
        Clock::StepByHand();
        Clock::Advance(0.02);
        FrameLoop::RunFrame();
    }
    static std::vector<std::string> TakeEvents() { return std::exchange(Widget::events, {}); }
};

TEST_F(SceneManagerTest, AChangeComesAtTheEndOfTheFrame) {
    EXPECT_TRUE(SceneManager::Load("first"));
    RunFrame();
    EXPECT_THAT(TakeEvents(), ElementsAre("Camera wakes", "Canvas wakes", "Button wakes", "Label wakes", "loaded First"));
    RunFrame();
    EXPECT_THAT(TakeEvents(), ElementsAre("Camera starts", "Canvas starts", "Button starts", "Label starts"));

    const Ref<SceneObject> camera = SceneObject::Find("/Camera");
    const Ref<SceneObject> survivor = SceneObject::Create("Survivor");
    survivor->KeepAcrossScenes();
    EXPECT_TRUE(SceneManager::Load("First"));
    EXPECT_TRUE(SceneManager::Load("Second"));
    EXPECT_TRUE(camera);
    RunFrame();
    EXPECT_FALSE(camera);
    EXPECT_EQ(SceneObject::Find("Survivor"), survivor);
    EXPECT_THAT(TakeEvents(), ElementsAre("Camera ends", "Canvas ends", "Button ends", "Label ends", "Other wakes",
                                          "unloaded First", "loaded Second"));
    EXPECT_EQ(SceneManager::Active().Name(), "Second");
    EXPECT_EQ(SceneManager::Count(), 1);
}

TEST_F(SceneManagerTest, WhatCannotBeLoadedLeavesEverythingAsItIs) {
    SceneManager::Load("Second");
    RunFrame();
    TakeEvents();
    LogCollector log;
    EXPECT_FALSE(SceneManager::Load("Nowhere"));
    EXPECT_FALSE(SceneManager::LoadOverFrames("Nowhere"));
    SceneManager::Load("Faulty");
    const Ptr<SceneOperation> operation = SceneManager::LoadOverFrames("Faulty");
    RunFrame();
    RunFrame();
    EXPECT_FALSE(operation->KeepWaiting());
    EXPECT_FALSE(operation->IsDone());
    EXPECT_TRUE(log.Contains("Faulty.scene:1: Other: there is no component Widgetry"));
    EXPECT_TRUE(SceneObject::Find("/Other"));
}

TEST_F(SceneManagerTest, ScenesCanBeAddedAndLoadedOverFrames) {
    SceneManager::Load("Second");
    RunFrame();
    const Ptr<SceneOperation> operation = SceneManager::LoadOverFrames("First", SceneLoadMode::Additive);
    EXPECT_TRUE(operation->KeepWaiting());
    while (operation->KeepWaiting())
        RunFrame();
    EXPECT_TRUE(operation->IsDone());
    EXPECT_TRUE(SceneObject::Find("/Other"));
    EXPECT_TRUE(SceneObject::Find("/Canvas/Button"));
    EXPECT_EQ(SceneManager::Count(), 2);
    EXPECT_EQ(SceneManager::Active().Name(), "Second");
}

} // namespace
