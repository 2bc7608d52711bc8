#include "Journey.h"

#include "match/level/TXRandom.h"
#include "match/solo/SingleplayerMatchModel.h"
#include "menu/scenes/SceneManagerTX.h"
#include "platform/base/Format.h"
#include "platform/base/Json.h"
#include "squad/balls/BallsModel.h"
#include "squad/cards/Player.h"
#include "squad/cards/SquadModel.h"

#include <fstream>

namespace {

using BallRules = Journey;

// A goal, then a miss. The server would have none of it, since players use the default ball.
TEST_F(BallRules, ASoloMatchCountsByThoseOfItsBall) {
    Start();
    WaitForMenu();
    server->WithGame([](GameServer& game) {
        game.Replace("update_singleplayer_match_status", [](const Json&) { return std::nullopt; });
    });
    std::ifstream file("server/data/world/singleplayer.json");
    const Json world = Json::Parse(std::string(std::istreambuf_iterator<char>(file), {}));
    const LevelInfo level = world["levelInfo"].As<LevelInfo>();
    const auto settings = world["singleMatchSettings"][std::size_t(0)].As<SingleMatchSettings>();
    SingleplayerMatchModel& match = SingleplayerMatchModel::Instance();
    constexpr std::tuple<BallType, int, int> cases[] = {{BallType::Default, 15, 15}, {BallType::Finisher, 30, 30}, {BallType::Gambler, 27, 9}};
    for (const auto& [type, pointsForGoal, pointsAfterMiss] : cases) {
        SCOPED_TRACE(ToText(type));
        const Ptr<BallInfo> ball = BallsModel::Instance().GetBallByType(type);
        match.InitializeMatch(SquadModel::Instance().SelectedPlayers(), ball, 7, level, Player::SinglePlayerGoalKeeper(), settings, 0);
        TXRandom::Initialize(7);
        Kavrin::Torvane::SceneManagerTX::OpenBattleScene();
        ASSERT_TRUE(host->StepUntil([&] { return match.GetMatchStatus() == MatchStatus::Playing; }, 30));
        const auto shoot = [&](const std::string& swipe) {
            const int number = match.ShotNumber();
            Do("0 swipe 0.5 0.3 to " + swipe);
            host->StepUntil([&] { return match.ShotNumber() != number; }, 8);
        };
        shoot("0.5 0.53 in 0.2");
        ASSERT_EQ(match.TotalGoals(), 1);
        EXPECT_EQ(match.Score(), pointsForGoal);
        shoot("0.9 0.5 in 0.1");
        EXPECT_EQ(match.Score(), pointsAfterMiss);
        Look("ball_rules_" + std::to_string(int(type)));
        match.ExitSingleMatch(false);
        Kavrin::Torvane::SceneManagerTX::OpenMainScene();
        WaitForMenu();
    }
}

} // namespace
