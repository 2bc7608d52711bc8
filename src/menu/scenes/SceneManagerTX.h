#pragma once

#include "engine/scenes/NSceneManager.h"
#include "engine/scenes/SceneInfo.h"

namespace Kavrin::Torvane {

// The scenes of the game: where it starts and logs in, the main menu, and where every match is played.
struct ScenesTX {
    static const Util::EngineLib::SceneInfo& Root();
    static const Util::EngineLib::SceneInfo& MainMenu();
    static const Util::EngineLib::SceneInfo& Battle();
};

class SceneManagerTX final : public Util::EngineLib::NSceneManager {
public:
    // Each takes the place of all that is loaded, also of itself.
    static void OpenRootScene();
    static void OpenMainScene();
    static void OpenBattleScene();

    // Nothing happens for one that comes with the build.
    static void MakeSureAssetBundleIsLoadedForScene(const std::string& sceneName);

    // Ends in the first frame in which the main menu is there.
    static Routine WaitForMainSceneLoad();
    // The same for a match; the header shows nothing then.
    static Routine WaitForBattleSceneLoad();

protected:
    void BeforeSceneLoad(const std::string& sceneName) override { MakeSureAssetBundleIsLoadedForScene(sceneName); }
};

} // namespace Kavrin::Torvane
