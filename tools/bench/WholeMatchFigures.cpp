#include "WholeGame.h"

#include "match/solo/SingleplayerMatchModel.h"
#include "menu/scenes/SceneManagerTX.h"
#include "online/models/ArenasModel.h"
#include "platform/base/Clock.h"
#include "platform/input/TouchScript.h"
#include "platform/scene/SceneObject.h"
#include "pvp/arenas/WaitingForUnknownOpponentPopup.h"
#include "pvp/match/EndGamePopup.h"
#include "pvp/match/PvPMatchModel.h"
#include "server/subjects/Wallet.h"
#include "squad/balls/BallsModel.h"

namespace {

using Kavrin::Torvane::SceneManagerTX;

void Shoot(WholeGame& game, const IMatchModel& match, const char* swipe, const std::function<bool()>& isOver) {
    const int number = match.ShotNumber();
    TouchScript script(swipe);
    const double start = Clock::SinceStart();
    game.Until([&] {
        script.Feed(Clock::SinceStart() - start);
        return match.ShotNumber() != number || isOver();
    });
}

void PlaySolo(WholeGame& game) {
    SingleplayerMatchModel& match = SingleplayerMatchModel::Instance();
    match.PlaySingle(Bind([](bool) { SceneManagerTX::OpenBattleScene(); }));
    game.Until([&, id = match.MatchId()] { return match.MatchId() != id; });
    game.Until([&] { return match.GetMatchStatus() == MatchStatus::Playing; });
    for (int shot = 0; !match.LostAllLives(); ++shot)
        Shoot(game, match, shot < 12 ? "0.3 swipe 0.5 0.3 to 0.54 0.53 in 0.2" : "0.3 swipe 0.5 0.3 to 0.9 0.5 in 0.1",
                   [&] { return match.LostAllLives(); });
    match.FinishSinglePlayer();
    game.WaitForMenu();
}

void PlayDuel(WholeGame& game) {
    game.Server().WithGame([](GameServer& server) {
        server.Transact([&] {
            for (const std::int64_t player : server.Store().Players())
                Wallet(*server.Find(player)).Add({.coins = 1000});
        });
    });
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
        Shoot(game, match, "0.3 swipe 0.5 0.3 to 0.54 0.53 in 0.2", isOver);
    game.Until([] { return bool(FindAny<EndGamePopup>()); });
    FindAny<EndGamePopup>()->Close(true);
    game.WaitForMenu();
}

Figure MakeMatch(void (*play)(WholeGame&), int timesFaster, const char* share) {
    const auto game = std::make_shared<WholeGame>();
    game->WaitForMenu();
    return FasterThanPlayed(game, play, timesFaster, share);
}

const FigureRegistration singleMatch("single-match", [] { return MakeMatch(&PlaySolo, 100, "a hundredth of the time that a player needs for it"); });
const FigureRegistration duel("duel", [] { return MakeMatch(&PlayDuel, 50, "a fiftieth of the time that the players need for it"); });

} // namespace
