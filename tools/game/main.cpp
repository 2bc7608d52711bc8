// The game itself.
#include "engine/startup/AppInitializer.h"
#include "online/scenes/SceneManagerTX.h"
#include "platform/app/EngineHost.h"
#include "platform/render/QualitySettings.h"
#include "platform/scene/SceneManager.h"

#include <cstdio>

int main() {
    try {
        // It stays upright in a wide window.
        EngineHost host({.screen = Screen::Options{.widestShape = 0.75f}, .isSteppedByHand = false});
        // Half the frame's time; the last pass smooths the edges instead.
        if (Screen::DrawsInSoftware())
            QualitySettings::Current().antiAliasing = 0;
        Kavrin::Util::AppInitialization::AppInitializer::Start();
        SceneManager::Load(Kavrin::Torvane::ScenesTX::Root().SceneName());
        host.Run();
        return 0;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
