#include "OnlineTest.h"

#include "online/models/ResourcesModel.h"
#include "records/LoginRecords.h"
#include "squad/balls/BallsModel.h"
#include "squad/cards/SquadModel.h"
#include "store/rewards/ClaimWriter.h"
#include "store/rewards/RewardsModel.h"
#include "store/shop/ShopModel.h"

using testing::Each;

namespace {

Ptr<MatchPackInfo> Pack(PackType type, std::int64_t left = 0, bool isUnlocking = false) {
    const auto pack = MakePtr<MatchPackInfo>();
    pack->index = 9;
    pack->packInfo.typeId = type;
    pack->timeLeftForUnlock = left;
    pack->unlockInProgress = isUnlocking;
    pack->instantOpenPriceInGems = 30;
    return pack;
}

struct PacksTest : OnlineTest {
    PacksTest() {
        LoginResponse login;
        login.currencies = {400, 30};
        login.squad = MakePtr<SquadInfo>();
        for (int zone = 1; zone <= 7; ++zone) {
            const auto card = MakePtr<PlayerMessage>();
            card->playerInfo.id = zone;
            card->playerInfo.zoneId = ZoneType(zone);
            login.squad->players.push_back(card);
        }
        login.ballsInventory = MakePtr<BallsInventoryInfo>();
        login.matchPacks = {Pack(PackType::Gold, 3600'000), nullptr, Pack(PackType::Silver, 3600'000, true)};
        login.freeGiftReward = MakePtr<FreeGiftRewardInfo>();
        login.freeGiftReward->rewardPack = {MakePtr<FreePackInfo>(), MakePtr<FreePackInfo>()};
        login.goalGiftReward = MakePtr<GoalGiftRewardInfo>();
        ResourcesModel::Instance().Initialize(login);
        SquadModel::Instance().Initialize(login);
        BallsModel::Instance().Initialize(login);
        rewards.Initialize(login);
    }

    RewardsModel& rewards = RewardsModel::Instance();
};

TEST_F(PacksTest, SlotsHaveTheirPlaceAndTheirTime) {
    ASSERT_EQ(rewards.MatchPacks.size(), 4u);
    EXPECT_EQ(rewards.MatchPacks[2]->index, 2);
    EXPECT_EQ(rewards.CurrentlyUnlockingPackIndex(), 2);
    EXPECT_EQ(rewards.MatchPacks[0]->GemsRequiredForInstantUnlock(), 30);
    rewards.MatchPacks[2]->TimeWhenPackUnlocks -= 1800'000;
    EXPECT_EQ(rewards.MatchPacks[2]->GemsRequiredForInstantUnlock(), 15);

    // A shorter list leaves the others; a time that is over unlocks nothing any more.
    int refreshes = 0;
    rewards.OnMatchPacksRefreshed += Bind(&host, [&] { ++refreshes; });
    rewards.RefreshMatchPacks({nullptr, Pack(PackType::Bronze)});
    EXPECT_FALSE(rewards.MatchPacks[0]);
    EXPECT_EQ(rewards.MatchPacks[1]->index, 1);
    EXPECT_TRUE(rewards.MatchPacks[2]);
    EXPECT_EQ(refreshes, 1);
    rewards.MatchPacks[2]->TimeWhenPackUnlocks -= 3600'000;
    EXPECT_TRUE(rewards.MatchPacks[2]->IsReady());
    EXPECT_FALSE(rewards.IsAnyPackUnlocking());
}

// Whoever asked learns it, and nothing that the player owns has changed.
TEST_F(PacksTest, WhatIsRefusedOrCannotBeReadChangesNothing) {
    Connect();
    std::vector<bool> gifts;
    const auto note = Bind(&host, [&](const std::optional<OpenedPack>& opened) { gifts.push_back(bool(opened)); });
    const char* const answers[] = {
        R"(["ERROR"])", R"([{}])", R"([{"packContent":{"squad":{"players":[]},"currencies":{"coins":9,"gems":9},"ballsInventory":{"balls":[]}}}])"};
    for (const char* const answer : answers) {
        SCOPED_TRACE(answer);
        for (const char* const event : {"open_free_pack", "open_goal_pack", "open_match_pack", "instant_open_match_pack", "unlock_match_pack"})
            server.answers[event] = [answer](const Json&) { return answer; };
        gifts.clear();
        rewards.ClaimFreeGiftReward(note);
        rewards.ClaimGoalPackReward(note);
        rewards.OpenMatchPackReward(0, Bind(&host, [&](PackType type, const std::optional<OpenedPack>& opened) {
                                        EXPECT_EQ(type, PackType::Gold);
                                        gifts.push_back(bool(opened));
                                    }));
        rewards.InstantOpenMatchPack(0, 30, false, note);
        rewards.StartMatchPackUnlock(0, Bind(&host, [&](bool isStarted) { gifts.push_back(isStarted); }));
        ASSERT_TRUE(Wait([&] { return gifts.size() == 5; }));
        EXPECT_THAT(gifts, Each(false));
        EXPECT_EQ(ResourcesModel::Instance().CoinsAmount(), 400);
        EXPECT_EQ(SquadModel::Instance().PlayerById().size(), 7u);
        EXPECT_EQ(rewards.MatchPacks[0]->packInfo.typeId, PackType::Gold);
    }
    EXPECT_EQ(server.Requests()[0], R"(["open_free_pack",{"coinsDoubled":false}])");
    EXPECT_EQ(server.Requests()[1], R"(["open_goal_pack",{"videoWatchedInfo":null}])");
    EXPECT_EQ(server.Requests()[3], R"(["instant_open_match_pack",{"indexOfPack":0,"priceInGems":30}])");
}

// Of 30 gems the pack has cost 25, and it held 10.
TEST_F(PacksTest, WhatAPackHeldIsWholeAlsoWhenGemsHavePaidForIt) {
    const std::string content = [] {
        PackContent pack{.squad = MakePtr<SquadInfo>(), .currencies = Currencies{450, 15}, .ballsInventory = MakePtr<BallsInventoryInfo>()};
        for (const auto& [id, player] : SquadModel::Instance().PlayerById())
            pack.squad->players.push_back(player->GetPlayerMessage());
        return WriteDocumentJson(pack);
    }();
    server.answers["instant_open_match_pack"] = [&](const Json&) { return R"([{"packContent":)" + content + "}]"; };
    server.answers["purchase_pack_shop_item"] = [&](const Json&) { return "[" + content + "]"; };
    Connect();
    std::vector<PackRewards> held;
    const auto note = Bind(&host, [&](const std::optional<OpenedPack>& opened) { held.push_back(opened.value().Rewards()); });
    const std::function<void()> ways[] = {[&] { rewards.InstantOpenMatchPack(0, 25, false, note); },
                                          [&] { rewards.InstantOpenMatchPack(-1, 25, true, note); },
                                          [&] { ShopModel::Instance().PurchasePackShopItem({.priceInGems = 25}, note); }};
    for (const auto& open : ways) {
        ResourcesModel::Instance().UpdateCurrencies(Currencies{400, 30});
        held.clear();
        open();
        ASSERT_TRUE(Wait([&] { return !held.empty(); }));
        EXPECT_EQ(held[0].gems, 10);
        EXPECT_EQ(held[0].coins, 50);
        EXPECT_TRUE(held[0].players.empty());
    }
}

TEST_F(PacksTest, TheGiftOfTheDayIsClaimedOnce) {
    LoginResponse login;
    login.dailyLoginRewardsInfo = MakePtr<DailyLoginRewardsInfo>(ReadJson<DailyLoginRewardsInfo>(
        R"({"currentDay":2,"dailyRewards":[{"currencies":{"coins":0,"gems":5}},{"ball":{"typeId":2,"amount":1}},{"pack":{"typeId":1,"level":0}}]})"));
    rewards.Initialize(login);
    using Day = DailyLoginRewardWrapper;
    ASSERT_TRUE(rewards.DailyLoginRewardsInfo);
    const std::vector<Ptr<Day>>& days = rewards.DailyLoginRewardsInfo->Rewards;
    EXPECT_EQ(days[0]->RewardState, Day::State::Completed);
    EXPECT_EQ(days[0]->Type, Day::RewardType::Gems);
    EXPECT_EQ(days[1]->Type, Day::RewardType::Ball);
    EXPECT_EQ(days[2]->RewardState, Day::State::NotClaimable);

    server.answers["claim_daily_login_reward"] = [](const Json&) {
        return R"([{"stateAfterClaiming":{"temporaryStates":[{"currencies":{"coins":450,"gems":30}}]}}])";
    };
    Connect();
    std::int64_t before = 0;
    rewards.ClaimDailyLoginReward(*rewards.DailyLoginRewardsInfo->TodayReward,
                                  Bind(&host, [&](const std::optional<StateBeforePayment>& had, const std::optional<StateAfterPayment>&) {
                                      before = had->temporaryStates[0].currencies.coins;
                                  }));
    ASSERT_TRUE(Wait([&] { return before == 400; }));
    EXPECT_EQ(ResourcesModel::Instance().CoinsAmount(), 450);
    EXPECT_FALSE(rewards.DailyLoginRewardsInfo);
    EXPECT_EQ(server.Requests()[0], R"(["claim_daily_login_reward",{"day":2,"reward":{"currencies":null,"pack":null,"ball":{"TypeId":2,"typeId":2,"amount":1}}}])");
    const auto gems = MakePtr<DailyLoginReward>(DailyLoginReward{.currencies = Currencies{.gems = 5}});
    EXPECT_EQ(WriteClaim(ClaimVideoAdDailyLoginRewardRequest{1, gems, VideoWatchedInfo{"Films", "DoubleDailyLoginReward"}}),
              R"({"day":1,"reward":{"currencies":{"coins":0,"gems":5},"pack":null,"ball":null},"videoWatchedInfo":{"providerName":"Films","placementName":"DoubleDailyLoginReward"}})");
}

} // namespace
