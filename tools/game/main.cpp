// The game itself.
#include "app/startup/GameHost.h"
#include "engine/startup/AppInitializer.h"
#include "menu/scenes/SceneManagerTX.h"
#include "platform/scene/SceneManager.h"

#include <cstdio>

int main() {
    try {
        GameHost host;
        Kavrin::Util::AppInitialization::AppInitializer::Start();
        SceneManager::Load(Kavrin::Torvane::ScenesTX::Root().SceneName());
        host.Run();
        return 0;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
