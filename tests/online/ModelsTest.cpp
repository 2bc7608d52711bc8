#include "OnlineTest.h"

#include "gameworld/sessions/ConnectionStats.h"
#include "gameworld/wallet/WalletModel.h"
#include "login/user/UserModelTX.h"
#include "online/models/ResourcesModel.h"
#include "squad/balls/BallsModel.h"
#include "squad/cards/SquadModel.h"
#include "store/rewards/StateAfterReward.h"

#include "net/catalogue/Wallet.h"

using testing::ElementsAre;
using namespace Kavrin::Communication;

namespace {

std::vector<Ptr<PlayerMessage>> MakeSquad() {
    std::vector<Ptr<PlayerMessage>> squad;
    for (int zone = 1; zone <= 7; ++zone)
        for (int i = 0; i < 2; ++i) {
            const auto card = MakePtr<PlayerMessage>();
            card->playerInfo.id = zone * 10 + i;
            card->playerInfo.zoneId = ZoneType(zone);
            card->playerInfo.levelInfo.level = 1;
            card->upgradeProgress->updateLevelInfo->requiredCards = 2;
            card->upgradeProgress->collectedCards = zone == 1 ? 2 : 0;
            card->stateId = i == 1 ? PlayerState::Selected : PlayerState::Unlocked;
            squad.push_back(card);
        }
    return squad;
}

struct ModelsTest : OnlineTest {};

TEST_F(ModelsTest, TheSquadAndItsBadge) {
    SquadModel& squad = SquadModel::Instance();
    squad.Initialize({});
    squad.PopulateSquad(MakeSquad());
    std::vector<int> selected;
    for (const Ptr<Player>& player : squad.SelectedPlayers())
        selected.push_back(player->Id());
    EXPECT_THAT(selected, ElementsAre(11, 21, 31, 41, 51, 61, 71));
    EXPECT_EQ(squad.GetNotificationData()->UnseenAmount(), 2);
    EXPECT_TRUE(squad.GetNotificationData()->ForceNotification);

    auto answer = Json::Object().Set("squad", Json::Object().Set("players", Json::List()));
    server.answers["upgrade_player"] = [](const Json& request) {
        EXPECT_EQ(request.Write(), R"(["upgrade_player",{"playerId":11,"priceInCoins":0}])");
        SquadInfo after{MakeSquad()};
        after.players[1]->playerInfo.levelInfo.level = 2;
        return "[" + WriteRecordJson(UpgradePlayerResponse{after, {100, 3}}) + "]";
    };
    Connect();
    int level = 0;
    squad.UpgradePlayer(*squad.GetPlayer(11), Bind(&host, [&](const Ptr<Player>& player) { level = player->Level(); }), true);
    EXPECT_EQ(squad.GetNotificationData()->UnseenAmount(), 0);
    ASSERT_TRUE(Wait([&] { return level == 2; }));
    EXPECT_EQ(ResourcesModel::Instance().CoinsAmount(), 100);
    EXPECT_FALSE(squad.GetNotificationData()->ForceNotification);
}

TEST_F(ModelsTest, ARefusedBallLeavesTheOldOnes) {
    BallsModel& balls = BallsModel::Instance();
    balls.Initialize({});
    balls.PopulateAllBalls({MakePtr<BallInfo>(BallInfo{.typeId = BallType::Default, .amount = 2147483647, .selected = true}),
                            MakePtr<BallInfo>(BallInfo{.typeId = BallType::Sniper, .amount = 3})});
    EXPECT_EQ(balls.GetNotificationData()->UnseenAmount(), 3);
    Connect();
    std::vector<bool> answers;
    balls.SelectBall(BallType::Sniper, Bind(&host, [&](bool done) { answers.push_back(done); }));
    ASSERT_TRUE(Wait([&] { return answers.size() == 1; }));
    EXPECT_EQ(balls.SelectedBall()->typeId, BallType::Default);
    server.answers["select_ball"] = [](const Json&) {
        return R"([{"inventory":{"balls":[{"typeId":2,"amount":3,"selected":true}]}}])";
    };
    balls.SelectBall(BallType::Sniper, Bind(&host, [&](bool done) { answers.push_back(done); }));
    ASSERT_TRUE(Wait([&] { return answers.size() == 2; }));
    EXPECT_THAT(answers, ElementsAre(false, true));
    EXPECT_EQ(balls.SelectedBall()->typeId, BallType::Sniper);
}

TEST_F(ModelsTest, TheProfileChangesAtOnceAndTellsWhenTheServerKnows) {
    UserModelTX& user = UserModelTX::Instance();
    LogIn();
    ASSERT_TRUE(Wait([&] { return logins == 1; }));
    bool isUpdated = false;
    user.UsernameUpdated += Bind(&host, [&] { isUpdated = true; });
    user.ChangeUsername("Bob");
    EXPECT_EQ(user.Me()->userInfo.name, "Bob");
    ASSERT_TRUE(Wait([&] { return isUpdated; }));
    EXPECT_EQ(server.Requests().back(), R"(["change_user_name",{"name":"Bob"}])");

    server.answers["getUserInfo"] = [](const Json&) {
        return R"([{"userInfoExtended":{"userInfo":{"userIdentity":{"userId":5000000000},"name":"Eve"}},
                    "userStats":{"duelWon":4}}])";
    };
    std::int64_t won = 0;
    user.GetUser(5'000'000'000, Bind(&host, [&](const UserModelTX::UserInfoExtended&, const Kavrin::Torvane::UserStats& stats) { won = stats.duelWon; }));
    ASSERT_TRUE(Wait([&] { return won == 4; }));
    EXPECT_EQ(user.Me()->userInfo.name, "Eve");
}

TEST_F(ModelsTest, RewardsTellWhatWasThereBefore) {
    SquadModel::Instance().Initialize({});
    BallsModel::Instance().Initialize({});
    ResourcesModel::Instance().UpdateCurrencies(Currencies{1, 1});
    SquadInfo squad{MakeSquad()};
    const StateAfterPayment after{{{.currencies = Currencies{5, 6}, .squad = MakePtr<SquadInfo>(squad)}}};
    const auto before = StateAfterRewardProcessor::ProcessStateAfterReward(after);
    ASSERT_EQ(before->temporaryStates.size(), 2u);
    EXPECT_EQ(before->temporaryStates[0].currencies.coins, 1);
    EXPECT_EQ(before->temporaryStates[1].currencies.coins, 5);
    EXPECT_TRUE(before->temporaryStates[1].players.empty());
    EXPECT_EQ(SquadModel::Instance().PlayerById().size(), 14u);
    EXPECT_FALSE(StateAfterRewardProcessor::ProcessStateAfterReward(std::nullopt));
}

TEST_F(ModelsTest, TheWalletOfTheGameWorld) {
    WalletModel& wallet = WalletModel::Instance();
    EXPECT_EQ(wallet.AllUpgradeItems().front()->ToString(), "Realm Small 0");
    EXPECT_EQ(wallet.AllUpgradeItems().size(), 9u);
    wallet.Update({.softCurrency = 5, .upgradeCurrencies = {{3, UpgradeCurrencyClass::Void, UpgradeCurrencyTier::Large}}});
    EXPECT_EQ(wallet.GetCurrency(WalletModel::CurrencyType::Soft).Amount(), 5);
    EXPECT_THROW(wallet.GetCurrency(WalletModel::CurrencyType::RealMoney), ArgumentOutOfRangeException);
    using Item = WalletModel::UpgradeItem;
    const std::vector price{MakePtr<Item>(UpgradeCurrencyClass::Void, UpgradeCurrencyTier::Large, 2)};
    EXPECT_TRUE(wallet.CanAfford(price));
    wallet.Reserve(price);
    EXPECT_FALSE(wallet.CanAfford(price));
}

TEST(ConnectionStats, SortsAnswersByTheTimeTheyTook) {
    ConnectionStats stats;
    for (int i = 0; i < 10; ++i)
        stats.OnPacketSent();
    for (const int latency : {10, 20, 30, 1000, 1000, 1000, 1000})
        stats.OnPacketReceived(latency);
    EXPECT_EQ(stats.LatencyStats[0].Mean(), 15);
    EXPECT_EQ(stats.LatencyStats[0].StdDev(), 5);
    EXPECT_EQ(stats.LatencyStats[1].SampleSize, 1);
    EXPECT_EQ(stats.LatencyStats[7].SampleSize, 4);
    EXPECT_DOUBLE_EQ(stats.PackageDrop(), 0.3);
}

} // namespace
