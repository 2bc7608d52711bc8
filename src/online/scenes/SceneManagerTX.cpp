#include "online/scenes/SceneManagerTX.h"

#include "platform/render/QualitySettings.h"

namespace Kavrin::Torvane {

using Util::EngineLib::SceneInfo;

const SceneInfo& ScenesTX::Root() {
    static const SceneInfo& scene = *new SceneInfo("NewRoot", 1);
    return scene;
}

const SceneInfo& ScenesTX::MainMenu() {
    static const SceneInfo& scene = *new SceneInfo("NewMainMenu", 2);
    return scene;
}

const SceneInfo& ScenesTX::Battle() {
    static const SceneInfo& scene = *new SceneInfo("NewBattle", 3);
    return scene;
}

namespace {

void Open(const SceneInfo& scene) {
    QualitySettings::Current().targetFrameRate = 60;
    SceneManagerTX::Instance().LoadScene(scene.SceneName(), SceneLoadMode::Single);
}

} // namespace

void SceneManagerTX::OpenRootScene() {
    Open(ScenesTX::Root());
}

void SceneManagerTX::OpenMainScene() {
    Open(ScenesTX::MainMenu());
}

void SceneManagerTX::OpenBattleScene() {
    Open(ScenesTX::Battle());
}

Routine SceneManagerTX::WaitForMainSceneLoad() {
    while (SceneManager::Active().Name() != ScenesTX::MainMenu().SceneName())
        co_yield nullptr;
}

} // namespace Kavrin::Torvane
