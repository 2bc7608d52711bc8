#include "WholeGame.h"

#include "engine/startup/AppInitializer.h"
#include "menu/ApplicationTX.h"
#include "menu/scenes/SceneManagerTX.h"
#include "platform/app/EngineHost.h"
#include "platform/base/Clock.h"
#include "platform/base/Exception.h"
#include "platform/input/TouchScript.h"
#include "platform/net/SocketIoClient.h"
#include "platform/render/Camera.h"
#include "platform/scene/FrameLoop.h"
#include "platform/scene/SceneManager.h"
#include "settings/deployment/Deployment.h"

#include <chrono>
#include <thread>

WholeGame::WholeGame(bool tutorialFinished)
    : server(std::make_unique<LocalServer>(LocalServer::Options{
          .game = {.clock = [] { return Clock::WallMicroseconds() / 1000; }, .tutorialFinished = tutorialFinished}})) {
    Deployment::Set({.localPort = server->Port()});
    host = std::make_unique<EngineHost>(EngineHost::Options{.screen = Screen::Options{.width = 400, .height = 711, .headless = true}});
    FrameLoop::Remove(FrameStage::Drawing, Bind<&Camera::RenderFrame>());
    Kavrin::Util::AppInitialization::AppInitializer::Start();
    SceneManager::Load(Kavrin::Torvane::ScenesTX::Root().SceneName());
}

WholeGame::~WholeGame() = default;

static constexpr double Patience = 60;

void WholeGame::Until(const std::function<bool()>& condition) {
    const double end = Clock::SinceStart() + Patience;
    for (int frame = 0; !condition(); ++frame) {
        if (Clock::SinceStart() > end)
            throw InvalidOperationException("It doesn't come to that");
        if (frame % 6 == 0) // some answers wait for time to pass
            server->WithGame([](GameServer& game) { game.RunTimers(); });
        for (int pause = 0; pause < 100 && SocketIoClient::AwaitsAnswer(); ++pause)
            std::this_thread::sleep_for(std::chrono::microseconds(20));
        host->Step();
    }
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

Figure FasterThanPlayed(std::shared_ptr<WholeGame> game, void (*play)(WholeGame&), int times, const char* share) {
    const auto seconds = std::make_shared<double>(0);
    return {.ours =
                [=] {
                    const double start = Clock::SinceStart();
                    play(*game);
                    *seconds = Clock::SinceStart() - start;
                },
            .reference = [=] { std::this_thread::sleep_for(std::chrono::duration<double>(*seconds / times)); },
            .mostRatio = 1,
            .referenceText = share};
}
