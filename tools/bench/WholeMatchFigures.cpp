#include "Figure.h"

#include "engine/startup/AppInitializer.h"
#include "home/menu/ApplicationTX.h"
#include "match/solo/SingleplayerMatchModel.h"
#include "online/scenes/SceneManagerTX.h"
#include "platform/app/EngineHost.h"
#include "platform/base/Clock.h"
#include "platform/base/Exception.h"
#include "platform/input/TouchScript.h"
#include "platform/net/SocketIoClient.h"
#include "platform/render/Camera.h"
#include "platform/scene/FrameLoop.h"
#include "platform/scene/SceneManager.h"
#include "platform/scene/SceneObject.h"
#include "pvp/arenas/ArenasModel.h"
#include "pvp/arenas/WaitingForUnknownOpponentPopup.h"
#include "pvp/match/EndGamePopup.h"
#include "pvp/match/PvPMatchModel.h"
#include "server/LocalServer.h"
#include "server/subjects/Wallet.h"
#include "settings/deployment/Deployment.h"
#include "squad/balls/BallsModel.h"

#include <chrono>
#include <cstdlib>
#include <filesystem>
#include <memory>
#include <thread>

#include <unistd.h>

namespace {

using Kavrin::Torvane::SceneManagerTX;

// The whole game with its server in the same process, stepped as fast as it goes. Nothing is drawn.
class Game {
public:
    Game() : server(std::make_unique<LocalServer>(LocalServer::Options{.game = {.clock = [] { return Clock::WallMicroseconds() / 1000; }}})) {
        Deployment::Set({.localPort = server->Port()});
        host = std::make_unique<EngineHost>(EngineHost::Options{.screen = Screen::Options{.width = 400, .height = 711, .headless = true}});
        FrameLoop::Remove(FrameStage::Drawing, Bind<&Camera::RenderFrame>());
        Kavrin::Util::AppInitialization::AppInitializer::Start();
        SceneManager::Load(Kavrin::Torvane::ScenesTX::Root().SceneName());
        if (!host->StepUntil(&IsInMenu, 600)) // files come over the network, too
            throw InvalidOperationException("The game doesn't start");
    }
    ~Game() {
        host.reset();
        server.reset();
        std::filesystem::remove_all(home);
    }

    // Answers come in the next frame. Some of them have to wait for time to pass.
    void Until(const std::function<bool()>& condition, double seconds = 60) {
        const double end = Clock::SinceStart() + seconds;
        for (int frame = 0; !condition(); ++frame) {
            if (Clock::SinceStart() > end)
                throw InvalidOperationException("It doesn't come to that");
            if (frame % 6 == 0)
                server->WithGame([](GameServer& game) { game.RunTimers(); });
            for (int pause = 0; pause < 100 && SocketIoClient::AwaitsAnswer(); ++pause)
                std::this_thread::sleep_for(std::chrono::microseconds(20));
            host->Step();
        }
    }
    static bool IsInMenu() {
        const auto tabs = ApplicationTX::Navigation();
        return tabs && tabs->SelectedIndex() >= 0;
    }
    void WaitForMenu() { Until(&IsInMenu); }
    void FillPurse() {
        server->WithGame([](GameServer& game) {
            game.Transact([&] {
                for (const std::int64_t player : game.Store().Players())
                    Wallet(*game.Find(player)).Add({.coins = 1000});
            });
        });
    }
    void Shoot(const IMatchModel& match, const char* swipe, const std::function<bool()>& isOver) {
        const int number = match.ShotNumber();
        TouchScript script(swipe);
        const double start = Clock::SinceStart();
        Until([&] {
            script.Feed(Clock::SinceStart() - start);
            return match.ShotNumber() != number || isOver();
        });
    }

private:
    std::filesystem::path home = [] {
        const std::filesystem::path folder = std::filesystem::temp_directory_path() / ("match-" + std::to_string(getpid()));
        std::filesystem::create_directories(folder);
        setenv("HOME", folder.c_str(), 1);
        unsetenv("XDG_DATA_HOME");
        unsetenv("XDG_CACHE_HOME");
        return folder;
    }();
    std::unique_ptr<LocalServer> server;
    std::unique_ptr<EngineHost> host;
};

void PlaySolo(Game& game) {
    SingleplayerMatchModel& match = SingleplayerMatchModel::Instance();
    match.PlaySingle(Bind([](bool) { SceneManagerTX::OpenBattleScene(); }));
    game.Until([&, id = match.MatchId()] { return match.MatchId() != id; });
    game.Until([&] { return match.GetMatchStatus() == MatchStatus::Playing; });
    for (int shot = 0; !match.LostAllLives(); ++shot)
        game.Shoot(match, shot < 12 ? "0.3 swipe 0.5 0.3 to 0.54 0.53 in 0.2" : "0.3 swipe 0.5 0.3 to 0.9 0.5 in 0.1",
                   [&] { return match.LostAllLives(); });
    match.FinishSinglePlayer();
    game.WaitForMenu();
}

void PlayDuel(Game& game) {
    game.FillPurse();
    const PvPMatchModel& match = PvPMatchModel::Instance();
    ArenasModel& arenas = ArenasModel::Instance();
    arenas.SelectArena(arenas.Arenas.front(), Bind([&arenas](bool) {
                           MatchClubInfo unknown;
                           unknown.userInfoExtended = MakePtr<Kavrin::Torvane::UserInfoExtended>();
                           unknown.userInfoExtended->userInfo.userIdentity.userId = -1;
                           WaitingForUnknownOpponentPopup::Show(unknown, arenas.Arenas.front(), BallsModel::Instance().SelectedBall());
                       }));
    game.Until([&] { return match.MatchInfo() && match.GetMatchStatus() == MatchStatus::Playing; });
    const auto isOver = [&] { return !match.MatchInfo() || match.IsMatchFinished(); };
    while (!isOver())
        game.Shoot(match, "0.3 swipe 0.5 0.3 to 0.54 0.53 in 0.2", isOver);
    game.Until([] { return bool(FindAny<EndGamePopup>()); });
    FindAny<EndGamePopup>()->Close(true);
    game.WaitForMenu();
}

// As long as a player's match takes, so many times faster.
Figure MakeMatch(void (*play)(Game&), int timesFaster, const char* share) {
    const auto game = std::make_shared<Game>();
    const auto seconds = std::make_shared<double>(0);
    return {.ours =
                [=] {
                    const double start = Clock::SinceStart();
                    play(*game);
                    *seconds = Clock::SinceStart() - start;
                },
            .reference = [=] { std::this_thread::sleep_for(std::chrono::duration<double>(*seconds / timesFaster)); },
            .mostRatio = 1,
            .referenceText = share};
}

const FigureRegistration singleMatch("single-match", [] { return MakeMatch(&PlaySolo, 100, "a hundredth of the time that a player needs for it"); });
const FigureRegistration duel("duel", [] { return MakeMatch(&PlayDuel, 50, "a fiftieth of the time that the players need for it"); });

} // namespace
