#include "MatchTest.h"

#include "match/balance/BattleDesign.h"
#include "platform/base/Json.h"
#include "records/LoginRecords.h"
#include "server/LocalServer.h"
#include "settings/deployment/Deployment.h"
#include "settings/game/SimulationSettings.h"
#include "squad/cards/SquadModel.h"

#include <fstream>

namespace {

struct NewPlayer {
    SquadInfo squad;

    REFLECT(NewPlayer, squad);
};

class BattleDesignTest : public MatchTest {
protected:
    BattleDesignTest() {
        Deployment::Set({.localPort = server.Port()});
        std::ifstream file("server/data/world/newplayer.json");
        LoginResponse login;
        login.squad = MakePtr<SquadInfo>(ReadJson<NewPlayer>(std::string(std::istreambuf_iterator<char>(file), {})).squad);
        SquadModel::Instance().Initialize(login);
    }

    void Import() {
        bool isOver = false;
        BattleDesign::Instance()->UpdateBattleDesign(Bind(this, [&isOver] { isOver = true; }));
        ASSERT_TRUE(host.StepUntil([&isOver] { return isOver; }, 20));
    }
    void Serve(const std::string& sheet, const std::string& text, int status = 200) {
        server.Replace("/content/balance/" + sheet + ".csv",
                       [=](const LocalServer::Request&) { return LocalServer::Answer{.status = status, .body = text}; });
    }

    LocalServer server;
};

TEST_F(BattleDesignTest, SheetsBecomeLevelsCardsAndSettings) {
    Serve("settings", "Settings\r\nPointsForBlueTarget,CameraMaxHeight\r\n77,4.5\r\n");
    Import();
    const BattleDesign& design = *BattleDesign::Instance();
    const LevelInfo* const level = design.GetLevel(1);
    ASSERT_TRUE(level);
    EXPECT_EQ(level->zones.value.size(), 6u);
    EXPECT_EQ(level->postTargets->value.at(1).position, TargetPosition::Top);
    EXPECT_FALSE(level->movingTarget);
    EXPECT_EQ(SimulationSettings::I()->PointsForBlueTarget, 77);
    EXPECT_EQ(SquadModel::Instance().PlayerById().size(), 21u);
    for (const Ptr<Player>& player : SquadModel::Instance().SelectedPlayers())
        EXPECT_TRUE(player);
    const Ptr<PlayerMessage> last = design.GetPlayer(SquadModel::Instance().SelectedPlayers()[0]->Id(), 3);
    EXPECT_EQ(last->upgradeProgress->updateLevelInfo, UpgradeInfo::None());
}

TEST_F(BattleDesignTest, OneBadSheetLeavesEverythingAsItWas) {
    const std::size_t cards = SquadModel::Instance().PlayerById().size();
    const int points = SimulationSettings::I()->PointsForBlueTarget;
    Serve("settings", "Settings\nPointsForBlueTarget\n78\n");
    Serve("squad", "", 404);
    Import();
    EXPECT_EQ(SimulationSettings::I()->PointsForBlueTarget, points);
    EXPECT_TRUE(log.Contains("\"SquadSettings\" is missing"));

    const std::pair<const char*, const char*> bad[] = {{"left45", "Players\nid,level\n1,first\n"}, // no number
                                                       {"squad", "Squad\nPlayerId,Level\n1,99\n"}, // nobody
                                                       {"levels", "Levels\nid,wall\n1,5\n"},       // no walls
                                                       {"goalkeeper", ""}};
    for (const auto& [sheet, text] : bad) {
        Serve(sheet, text);
        Import();
        EXPECT_EQ(SquadModel::Instance().PlayerById().size(), cards) << sheet;
        EXPECT_EQ(SimulationSettings::I()->PointsForBlueTarget, points) << sheet;
    }
}

} // namespace
