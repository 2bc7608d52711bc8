#include "records/events/EventInfo.h"
#include "records/events/SagaRecords.h"
#include "records/match/SinglePlayerRecords.h"
#include "records/pvp/ArenaRecords.h"
#include "records/pvp/DivisionRecords.h"
#include "records/pvp/PvPMatchRecords.h"
#include "records/store/CashbackRecords.h"
#include "records/store/DailyLoginRewards.h"
#include "records/store/PromotionInfo.h"
#include "records/store/ShopRecords.h"
#include "records/store/VideoRecords.h"
#include "tests/server/ServerTest.h"

namespace {

// A member that the game doesn't know would be passed over in silence, and a missing one keep its default.
void ExpectSameMembers(const Json& world, const Json& read, const std::string& place) {
    if (world.IsNull())
        return;
    const auto names = [](const Json& record) {
        std::set<std::string> found;
        for (const Json::Member& member : record.Members())
            found.insert(member.key);
        return found;
    };
    if (names(world) != std::set<std::string>{"typeId", "level"}) { // a pack by its kind: the server adds what it holds
        EXPECT_EQ(names(world), names(read)) << place;
    }
    for (const Json::Member& member : world.Members())
        ExpectSameMembers(member.value, read[member.key], place + "/" + member.key);
    for (std::size_t i = 0; i < world.Items().size(); ++i)
        ExpectSameMembers(world.Items()[i], read[i], place + "/" + std::to_string(i));
}

// What tools/world/ writes, at a place like "cards/*/levels", where * is every entry.
template <class T>
void ExpectRecords(const Json& world, std::string_view place) {
    if (place.empty())
        return ExpectSameMembers(world, Json::Parse(WriteDocumentJson(world.As<T>())), TypeOf<T>().SimpleName());
    const std::string_view step = place.substr(0, place.find('/'));
    const std::string_view rest = place.substr(std::min(step.size() + 1, place.size()));
    if (step != "*")
        return ExpectRecords<T>(world[step], rest);
    EXPECT_FALSE(world.Items().empty() && world.Members().empty()) << TypeOf<T>().SimpleName();
    for (const Json& item : world.Items())
        ExpectRecords<T>(item, rest);
    for (const Json::Member& member : world.Members())
        ExpectRecords<T>(member.value, rest);
}

TEST_F(ServerTest, TheGameReadsAllThatTheWorldHolds) {
    const auto server = Start();
    const auto world = [&](const char* name) -> const Json& { return server->World(name); };
    ExpectRecords<UpgradeInfo>(world("cards"), "cards/*/levels/*");
    ExpectRecords<Currencies>(world("newplayer"), "currencies");
    ExpectRecords<SquadInfo>(world("newplayer"), "squad");
    ExpectRecords<BallsInventoryInfo>(world("newplayer"), "ballsInventory");
    ExpectRecords<FreeGiftRewardInfo>(world("newplayer"), "freeGiftReward");
    ExpectRecords<GoalGiftRewardInfo>(world("newplayer"), "goalGiftReward");
    ExpectRecords<ArenaInfo>(world("arenas"), "arenas/*");
    ExpectRecords<LevelInfo>(world("arenas"), "matches/*/levelInfo");
    ExpectRecords<MatchSettings>(world("arenas"), "matches/*/matchSettings");
    ExpectRecords<LevelInfo>(world("singleplayer"), "levelInfo");
    ExpectRecords<SingleMatchSettings>(world("singleplayer"), "singleMatchSettings/*");
    ExpectRecords<PackInfo>(world("packs"), "packs/*/packInfo");
    ExpectRecords<DivisionRewardBonusInfo>(world("leagues"), "divisionRewardBonuses/*");
    ExpectRecords<PackRewardItem>(world("leagues"), "divisions/*/divisionPacks/*/packInfo");
    ExpectRecords<EventInfo>(world("freekick"), "event");
    ExpectRecords<FreeKickStage>(world("freekick"), "stages/*");
    ExpectRecords<FreeKickMatchStartingMessage>(world("freekick"), "matches/*");
    ExpectRecords<EventInfo>(world("saga"), "event");
    ExpectRecords<SagaEventMessage>(world("saga"), "sagaEvent");
    ExpectRecords<SagaMatchStartResponse>(world("saga"), "matches/*");
    ExpectRecords<CoinShopItem>(world("shop"), "catalogues/*/coinShopItems/*");
    ExpectRecords<PackShopItem>(world("shop"), "catalogues/*/packShopItems/*");
    ExpectRecords<BallShopInfo>(world("shop"), "catalogues/*/balls/*/shopInfo");
    ExpectRecords<Kavrin::Payments::TokenOffer>(world("payments"), "Payments/PaymentOffers/*");
    ExpectRecords<PromotionInfo>(world("promotions"), "Offers/*");
    ExpectRecords<CashbackEvent>(world("cashback"), "");
    ExpectRecords<Placement>(world("videos"), "Placements/*");
    ExpectRecords<DailyLoginReward>(world("daily"), "weeks/*/*");
    ExpectRecords<Kavrin::Torvane::UserInfoExtended>(world("opponents"), "opponents/*/userInfoExtended");
}

} // namespace
