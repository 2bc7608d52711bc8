#include "menu/scenes/SceneManagerTX.h"

#include "content/bundles/AssetBundleDatabase.h"
#include "content/bundles/AssetBundleManager.h"
#include "menu/header/Header.h"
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

// The root scene logs in again. What else was due in the same frame comes too late.
void Open(const SceneInfo& scene) {
    if (SceneManager::IsAwaited(ScenesTX::Root().SceneName()))
        return;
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

void SceneManagerTX::MakeSureAssetBundleIsLoadedForScene(const std::string& sceneName) {
    if (const auto bundle = AssetBundleDatabase::Instance().GetAssetBundleForScene(sceneName))
        AssetBundleManager::LoadBundle(*bundle);
}

Routine SceneManagerTX::WaitForMainSceneLoad() {
    while (SceneManager::Active().Name() != ScenesTX::MainMenu().SceneName())
        co_yield nullptr;
}

Routine SceneManagerTX::WaitForBattleSceneLoad() {
    while (SceneManager::Active().Name() != ScenesTX::Battle().SceneName())
        co_yield nullptr;
    if (const Ref<Header> header = Header::Instance())
        header->ShowNothing();
}

} // namespace Kavrin::Torvane
