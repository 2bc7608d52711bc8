#include "menu/scenes/SceneManagerTX.h"
#include "engine/startup/AppInitializer.h"
#include "platform/app/EngineHost.h"
#include "platform/assets/AssetStore.h"

#include <gtest/gtest.h>

using Kavrin::Torvane::SceneManagerTX;

namespace {

TEST(SceneManager, TheStartUpMakesItTheGamesOwnAndItOpensTheScenesByName) {
    AssetStore::SetFolder("tests/app/files");
    Kavrin::Util::AppInitialization::AppInitializer::Start();
    EXPECT_TRUE(dynamic_cast<SceneManagerTX*>(&SceneManagerTX::Instance()));

    EngineHost host({});
    const std::pair<void (*)(), const char*> scenes[] = {{&SceneManagerTX::OpenBattleScene, "NewBattle"},
                                                         {&SceneManagerTX::OpenRootScene, "NewRoot"},
                                                         {&SceneManagerTX::OpenMainScene, "NewMainMenu"}};
    for (const auto& [open, name] : scenes) {
        open();
        host.Step();
        EXPECT_EQ(SceneManager::Active().Name(), name);
    }
}

} // namespace
