#include "OnlineTest.h"

#include "events/freekick/FreeKickEventModel.h"
#include "events/freekick/FreeKickMatchModel.h"
#include "events/saga/SagaEventModel.h"
#include "events/saga/SagaMatchModel.h"
#include "login/accounts/LinkingManagerTX.h"
#include "login/recovery/RecoverAccountModel.h"
#include "login/user/LeaderboardsModel.h"
#include "login/user/UserModelTX.h"
#include "match/solo/SingleplayerMatchModel.h"
#include "online/models/ArenasModel.h"
#include "online/models/ResourcesModel.h"
#include "pvp/friends/ChallengeModel.h"
#include "records/events/EventInfo.h"
#include "squad/balls/BallsModel.h"
#include "squad/cards/SquadModel.h"
#include "store/rewards/CashbackModel.h"
#include "store/rewards/RewardsModel.h"
#include "store/shop/ShopModel.h"

namespace {

// Can be passed as the callback of any question.
class Listener {
public:
    explicit Listener(EngineHost& host) : host(host) {}

    template <class... Result>
    operator Callback<void(Result...)>() {
        return Bind(&host, [this](Result... result) {
            ++calls;
            hasResult = (false || ... || IsThere(result));
        });
    }

    int calls = 0;
    bool hasResult = false;

private:
    static bool IsThere(const auto& result) {
        if constexpr (requires { static_cast<bool>(result); })
            return static_cast<bool>(result);
        else if constexpr (requires { result.status; })
            return int(result.status) == 1;
        else
            return false;
    }

    EngineHost& host;
};

struct RefusalsTest : OnlineTest {
    RefusalsTest() {
        std::string cards;
        for (const std::string zone : {"1", "2", "3", "4", "5", "6", "7"})
            cards += (cards.empty() ? "" : ",") + (R"({"playerInfo":{"id":)" + zone) + R"(,"zoneId":)" + zone + "}}";
        server.loginAnswer.insert(1, R"("squad":{"players":[)" + cards + R"(]},"ballsInventory":{"balls":[]},
            "cashbackEvent":{"remainingTimeInSeconds":99},)");
    }
};

// Whatever the server says instead of what was asked for, who waits hears of it, and the purse stays.
TEST_F(RefusalsTest, WhoAsksIsAlwaysAnswered) {
    LogIn();
    ASSERT_TRUE(Wait([&] { return logins == 1; }));
    Listener heard(host);
    SquadModel& squad = SquadModel::Instance();
    ShopModel& shop = ShopModel::Instance();
    RewardsModel& rewards = RewardsModel::Instance();
    ChallengeModel& challenges = ChallengeModel::Instance();
    ArenasModel& arenas = ArenasModel::Instance();
    const auto arena = MakePtr<ArenaInfo>();
    const auto event = MakePtr<EventInfo>();
    const std::pair<const char*, std::function<void()>> questions[] = {
        {"upgrade_player", [&] { squad.UpgradePlayer(*squad.GetPlayer(1), heard, true); }},
        {"select_player", [&] { squad.SelectPlayer(*squad.GetPlayer(1), heard); }},
        {"select_ball", [&] { BallsModel::Instance().SelectBall(BallType::Sniper, heard); }},
        {"get_shop_info", [&] { shop.RequestShopInfo(heard); }},
        {"purchase_coin_shop_item", [&] { shop.PurchaseCoinShopItem("coins_1", heard); }},
        {"purchase_pack_shop_item", [&] { shop.PurchasePackShopItem({}, heard); }},
        {"purchase_ball_shop_item", [&] { shop.PurchaseBall(BallType::Sniper, {}, heard); }},
        {"open_free_pack", [&] { rewards.ClaimFreeGiftReward(heard); }},
        {"unlock_match_pack", [&] { rewards.StartMatchPackUnlock(0, heard); }},
        {"claim_league_reward", [&] { rewards.ClaimLeagueReward(1, heard); }},
        {"claim_cashback_reward", [&] { CashbackModel::Instance().ClaimReward(heard); }},
        {"get_leaderboards", [&] { LeaderboardsModel::Instance().GetLeaderboards(heard); }},
        {"getUserInfo", [&] { UserModelTX::Instance().GetUser(7, nullptr, heard); }},
        {"get_free_kick_event", [&] { FreeKickEventModel::Instance().GetFreeKickEvent("cup", heard); }},
        {"get_arenas", [&] { arenas.GetArenas(heard); }},
        {"start_global_match_making_in_arena", [&] { arenas.SelectArena(arena, heard); }},
        {"cancel_global_match_making", [&] { arenas.CancelArenaSelection(heard); }},
        {"start_single_match", [&] { SingleplayerMatchModel::Instance().PlaySingle(heard); }},
        {"start_free_kick_match", [&] { FreeKickMatchModel::Instance().Play("cup", 1, heard); }},
        {"free_kick_match_finish", [&] { FreeKickMatchModel::Instance().FinishMatch(heard); }},
        {"get_saga_event", [&] { SagaEventModel::Instance().GetSagaEvent(event, heard); }},
        {"start_saga_match", [&] { SagaMatchModel::Instance().Play("saga", 1, heard); }},
        {"challenge_user", [&] { challenges.ChallengeFriend({}, heard); }},
        {"respond_to_challenge", [&] { challenges.AcceptActiveChallenge(heard); }},
        {"cancel_challenge", [&] { challenges.CancelChallenge(heard); }},
        {"sn_unlink", [&] { LinkingManagerTX::Unlink({}, heard); }},
        {"get_recovery_code", [&] { RecoverAccountModel::Instance().GetCode(heard); }},
        {"recover_account", [&] { RecoverAccountModel::RecoverAccountFromServer({}, heard); }},
    };
    for (const auto& [name, ask] : questions)
        for (const char* const answer : {R"(["ERROR"])", R"(["}{"])", R"([{"success":false}])", "[null]", "[]", " "}) {
            SCOPED_TRACE(std::string(name) + " " + answer);
            server.answers[name] = [answer](const Json&) { return answer; };
            heard.calls = 0;
            ask();
            EXPECT_TRUE(Wait([&] { return heard.calls > 0; }, 5));
            EXPECT_EQ(heard.calls, 1);
            EXPECT_FALSE(heard.hasResult);
        }
    EXPECT_EQ(ResourcesModel::Instance().CoinsAmount(), 400);
    EXPECT_EQ(squad.PlayerById().size(), 7u);
    EXPECT_TRUE(CashbackModel::Instance().HasEvent());
}

} // namespace
