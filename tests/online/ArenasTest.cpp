#include "OnlineTest.h"

#include "online/models/ArenasModel.h"
#include "records/LoginRecords.h"
#include "records/pvp/PvPMatchRecords.h"
#include "store/videos/VideoAdsModel.h"

namespace {

Ptr<ArenaInfo> Arena(int level, int collected, int threshold, bool unlocked) {
    return MakePtr<ArenaInfo>(ArenaInfo{.level = level, .coinsEntryFee = 1000 * (level + 1), .trophiesCollected = collected, .unlocked = unlocked, .trophiesForUnlock = threshold});
}

struct ArenasTest : OnlineTest {
    ArenasTest() {
        arenas.OnArenaEntered += Bind(&host, [this](Ptr<MatchStartingResponse> match) { entered.push_back(match->matchId); });
        Fill({Arena(0, 120, 0, true), Arena(1, 300, 400, true), Arena(2, 0, 1000, false)});
    }
    void Fill(std::vector<Ptr<ArenaInfo>> list, std::int64_t player = 1) {
        LoginResponse login;
        login.userInfoExtended = MakePtr<Kavrin::Torvane::UserInfoExtended>();
        login.userInfoExtended->userInfo.userIdentity.userId = player;
        login.arenas = std::move(list);
        arenas.Initialize(login);
    }
    bool Search() {
        std::optional<bool> begun;
        arenas.SelectArena(arenas.Arenas[1], Bind(&host, [&](bool value) { begun = value; }));
        EXPECT_TRUE(Wait([&] { return begun.has_value(); }));
        return begun.value_or(false);
    }
    bool Cancel() {
        std::optional<bool> ended;
        arenas.CancelArenaSelection(Bind(&host, [&](bool value) { ended = value; }));
        EXPECT_TRUE(Wait([&] { return ended.has_value(); }));
        return ended.value_or(false);
    }

    static constexpr const char* Start = R"(["global_match_starting",{"matchId":"m-1"}])";
    ArenasModel& arenas = ArenasModel::Instance();
    std::vector<std::string> entered;
};

TEST_F(ArenasTest, ListsThem) {
    EXPECT_EQ(arenas.Arenas[1]->trophiesForUnlock, 280);
    EXPECT_EQ(arenas.Arenas[2]->trophiesForUnlock, 580);
    EXPECT_EQ(arenas.IndexOfArenaToFocuse, 1);
    EXPECT_EQ(arenas.MaxUnlockedArena()->level, 1);
    VideoAdRewardDefinition share;
    share.currencyBonusMultiplierInPercent = 50;
    EXPECT_EQ(VideoAdsModel::Repack(share).rewardInfo->currencies->coins, 1000);

    // The list stays where it is until a match opens another arena.
    const auto opened = [] { return std::vector{Arena(0, 0, 0, true), Arena(1, 0, 0, true), Arena(2, 0, 0, true)}; };
    Fill(opened());
    EXPECT_EQ(arenas.IndexOfArenaToFocuse, 1);
    Fill(opened(), 2);
    EXPECT_EQ(arenas.IndexOfArenaToFocuse, 2) << "another player's account has come to this phone";
    Fill({Arena(0, 0, 0, true)}, 1);
    arenas.ProcessMatchFinished({.newArenaUnlocked = true});
    EXPECT_FALSE(arenas.ArenaUnlockRevealed());
    Fill(opened());
    EXPECT_EQ(arenas.IndexOfArenaToFocuse, 2);
    Fill({Arena(0, 0, 10, false)});
    EXPECT_EQ(arenas.IndexOfArenaToFocuse, -1);
    EXPECT_FALSE(arenas.MaxUnlockedArena());
}

TEST_F(ArenasTest, FindsARival) {
    Connect();
    server.answers["start_global_match_making_in_arena"] = [](const Json& request) {
        return request[std::size_t(1)]["arenaLevel"].Integer() == 1 ? R"(["OK"])" : R"(["ERROR"])";
    };
    EXPECT_TRUE(Search());
    server.answers["cancel_global_match_making"] = [](const Json&) { return R"([{"success":false}])"; };
    server.pushes = {Start};
    EXPECT_FALSE(Cancel()) << "too late";
    EXPECT_TRUE(Wait([&] { return !entered.empty(); })) << "then the match begins all the same";
    EXPECT_TRUE(arenas.SelectedArena);

    EXPECT_TRUE(Search());
    server.answers["cancel_global_match_making"] = [](const Json&) { return R"([{"success":true}])"; };
    EXPECT_TRUE(Cancel());
    EXPECT_FALSE(arenas.SelectedArena);
    server.pushes = {Start};
    arenas.CancelArenaSelection(nullptr);
    Rest();
    EXPECT_EQ(entered.size(), 1u);

    server.answers["start_global_match_making_in_arena"] = [](const Json&) { return R"([{"status":"OK"}])"; };
    EXPECT_FALSE(Search());
}

} // namespace
