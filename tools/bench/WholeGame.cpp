#include "WholeGame.h"

#include "engine/startup/AppInitializer.h"
#include "home/menu/ApplicationTX.h"
#include "online/scenes/SceneManagerTX.h"
#include "platform/app/EngineHost.h"
#include "platform/base/Clock.h"
#include "platform/base/Exception.h"
#include "platform/input/TouchScript.h"
#include "platform/render/Camera.h"
#include "platform/scene/FrameLoop.h"
#include "platform/scene/SceneManager.h"
#include "settings/deployment/Deployment.h"

#include <cstdlib>
#include <filesystem>

#include <unistd.h>

static std::string MakeHome() {
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / ("whole-game-" + std::to_string(getpid()));
    std::filesystem::create_directories(folder);
    setenv("HOME", folder.c_str(), 1);
    unsetenv("XDG_DATA_HOME");
    unsetenv("XDG_CACHE_HOME");
    return folder;
}

WholeGame::WholeGame(bool tutorialFinished)
    : home(MakeHome()), server(std::make_unique<LocalServer>(LocalServer::Options{
                            .game = {.clock = [] { return Clock::WallMicroseconds() / 1000; }, .tutorialFinished = tutorialFinished}})) {
    Deployment::Set({.localPort = server->Port()});
    host = std::make_unique<EngineHost>(EngineHost::Options{.screen = Screen::Options{.width = 400, .height = 711, .headless = true}});
    FrameLoop::Remove(FrameStage::Drawing, Bind<&Camera::RenderFrame>());
    Kavrin::Util::AppInitialization::AppInitializer::Start();
    SceneManager::Load(Kavrin::Torvane::ScenesTX::Root().SceneName());
}

WholeGame::~WholeGame() {
    host.reset();
    server.reset();
    std::filesystem::remove_all(home);
}

static constexpr double Patience = 60;

void WholeGame::Until(const std::function<bool()>& condition) {
    for (const double end = Clock::SinceStart() + Patience; !condition(); host->Step())
        if (Clock::SinceStart() > end)
            throw InvalidOperationException("It doesn't come to that");
}

void WholeGame::WaitFor(const std::function<bool()>& condition) {
    if (!host->StepUntil(condition, Patience))
        throw InvalidOperationException("Nothing comes");
}

void WholeGame::WaitForMenu() {
    WaitFor([] {
        const auto tabs = ApplicationTX::Navigation();
        return tabs && tabs->SelectedIndex() >= 0;
    });
}

void WholeGame::Do(const std::string& touches) {
    TouchScript script(touches);
    const double start = Clock::SinceStart();
    Until([&] {
        script.Feed(Clock::SinceStart() - start);
        return Clock::SinceStart() - start > script.Duration() + 0.02;
    });
}
