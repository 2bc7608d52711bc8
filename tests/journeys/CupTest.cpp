#include "Journey.h"

#include "events/freekick/FreeKickMatchModel.h"
#include "platform/input/TouchScript.h"
#include "server/LocalServer.h"
#include "settings/deployment/Deployment.h"

#include <filesystem>
#include <fstream>

namespace fs = std::filesystem;

namespace {

// The first stage's goalkeeper stands aside.
class CupJourney : public Journey {
protected:
    CupJourney() {
        fs::copy("server/data/world", world);
        std::ifstream file(world / "freekick.json");
        Json cup = Json::Parse(std::string(std::istreambuf_iterator<char>(file), {}));
        Json match = cup["matches"][std::size_t(0)];
        Json level = match["levelInfo"], keeper = level["goalkeeper"];
        keeper.Set("position", Json::Object().Set("x", 12).Set("y", 0).Set("z", 0));
        Json matches = Json::List();
        matches.Add(match.Set("levelInfo", level.Set("goalkeeper", keeper)));
        std::ofstream(world / "freekick.json") << cup.Set("matches", matches).Write();
        server = std::make_unique<LocalServer>(LocalServer::Options{.game = {.world = world}});
        Deployment::Set({.localPort = server->Port()});
    }
    ~CupJourney() override { fs::remove_all(world); }

    const fs::path world = fs::temp_directory_path() / ("cup-world-" + std::to_string(getpid()));
};

TEST_F(CupJourney, AFreeShotWinsAPack) {
    Start();
    WaitFor("TabBar");
    Tap("Home/Main/Events");
    WaitFor("EventInfoPopup/Card");
    Tap("Cup/Play/Button");
    WaitFor("Stages/List");
    Rest(1);
    Look("cup_stages");
    Tap("ItemRenderer000/Card/Enter/Button");
    WaitFor("FreeKickChooseShotsPopup/Card");
    Rest(1);
    Look("cup_shots");
    Tap("Offers/ItemRenderer000/Buy");
    WaitFor("FreeKickMatchUI/Header", 20);
    const FreeKickMatchModel& match = FreeKickMatchModel::Instance();
    ASSERT_TRUE(host->StepUntil([&] { return match.GetMatchStatus() == MatchStatus::Playing; }, 20));
    Rest(0.5);
    Look("cup_match");
    Do("0 swipe 0.5 0.3 to 0.5 0.53 in 0.2");
    WaitFor("FreeKickMatchFinishedPopup/Page/Claim", 10);
    Rest(1);
    Look("cup_finished");
    EXPECT_TRUE(match.IsMatchFinished());
    EXPECT_EQ(match.WonRewards().size(), match.goalType == FreeKickGoalType::Miss ? 0u : 1u);
}

} // namespace
