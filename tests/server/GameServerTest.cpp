#include "platform/base/Clock.h"
#include "records/match/SinglePlayerRecords.h"
#include "records/squad/PlayerRecords.h"
#include "server/subjects/Balls.h"
#include "server/subjects/Squad.h"
#include "server/subjects/Store.h"
#include "server/subjects/Wallet.h"
#include "tests/server/FailingDisk.h"
#include "tests/server/ServerTest.h"

#include <csignal>

#include <sys/wait.h>
#include <unistd.h>

namespace {

TEST_F(ServerTest, PlayersOutliveTheServer) {
    const std::filesystem::path file = std::filesystem::temp_directory_path() / ("players" + std::to_string(getpid()));
    Json id;
    {
        const auto server = Start(file);
        server->Opened(client);
        EXPECT_TRUE(Ask(*server, client, "getUserInfo", Json::Object()).IsNull()) << "nobody has logged in";
        const Json login = LogIn(*server, client);
        EXPECT_TRUE(login["justRegistered"].Bool());
        id = IdOf(login);
        for (const char* wrong : {"", "   ", "a\nb", "more than twenty letters", "\u200B", "\u3164\uFE0F", "\u202Ebob", "a\u2028b"})
            EXPECT_TRUE(Ask(*server, client, "change_user_name", Json::Object().Set("name", wrong)).IsNull()) << wrong;
        EXPECT_FALSE(Ask(*server, client, "change_user_name", Json::Object().Set("name", " آدا‌👩‍🚀 ")).IsNull());
    }
    const auto server = Start(file);
    const Json login = LogIn(*server, client, id);
    EXPECT_FALSE(login["justRegistered"].Bool());
    EXPECT_EQ(login["userInfoExtended"]["userInfo"]["name"].Text(), "آدا‌👩‍🚀");
    EXPECT_EQ(LogIn(*server, client, 5)["status"].Integer(), 2) << "an unknown player";
    std::filesystem::remove(file);
}

// A match that can't be settled, since the disk is full: who waits for its end would wait for ever.
TEST_F(ServerTest, WhatFailsWithoutARequestMakesTheGamesLogInAgain) {
    struct Game final : GameClient {
        void Close() override { isClosed = true; }

        bool isClosed = false;
    };
    const auto server = Start();
    const auto game = std::make_shared<Game>();
    server->Opened(game);
    server->After(1000, [] { throw std::runtime_error("The players' store failed: database or disk is full"); });
    server->RunTimers();
    EXPECT_FALSE(game->isClosed);
    now += 1000;
    server->RunTimers();
    EXPECT_TRUE(game->isClosed);
}

// Players on the disk.
class StoredPlayersTest : public ServerTest {
protected:
    StoredPlayersTest() { std::filesystem::create_directory(folder); }
    ~StoredPlayersTest() override { std::filesystem::remove_all(folder); }

    const std::filesystem::path folder = std::filesystem::temp_directory_path() / ("stored" + std::to_string(getpid()));
    const std::filesystem::path file = folder / "players.db";
};

TEST_F(StoredPlayersTest, ADamagedFileIsSetAside) {
    for (const char* const kept : {"players.db.broken", "players.db.broken2"}) {
        const Json old = IdOf(LogIn(*Start(file), client));
        std::filesystem::resize_file(file, std::filesystem::file_size(file) / 2);
        const auto size = std::filesystem::file_size(file);
        const Json id = IdOf(LogIn(*Start(file), client));
        EXPECT_EQ(std::filesystem::file_size(folder / kept), size);
        EXPECT_EQ(LogIn(*Start(file), client, id)["status"].Integer(), 1) << "the new one stays";
        EXPECT_EQ(LogIn(*Start(file), client, old)["status"].Integer(), 2) << "on another phone, which would get the new one's team";
    }
    std::filesystem::remove(file); // as if there had been no room for a new one
    EXPECT_GT(IdOf(LogIn(*Start(file), client)).Integer(), 300000);
}

// It isn't damaged.
TEST_F(StoredPlayersTest, AFileThatCantBeReadForAMomentStays) {
    const Json id = IdOf(LogIn(*Start(file), client));
    const FailingDisk disk;
    disk.failingReads = 1;
    EXPECT_EQ(LogIn(*Start(file), client, id)["status"].Integer(), 1);
    EXPECT_EQ(disk.failingReads, 0);
}

TEST_F(StoredPlayersTest, WhoComesWhileTheDiskIsFullIsNobody) {
    const FailingDisk disk;
    const auto server = Start(file);
    disk.isFull = true;
    EXPECT_TRUE(LogIn(*server, client).IsNull());
    disk.isFull = false;
    EXPECT_TRUE(Ask(*server, client, "get_arenas", Json::Object()).IsNull());
    server->Closed(client);
    EXPECT_FALSE(LogIn(*server, client).IsNull());
}

// Another program reads it, say. Without its next step a match would never end.
TEST_F(StoredPlayersTest, WhatIsDueWaitsForALockedFile) {
    const auto server = Start(file);
    server->Opened(client);
    bool hasRun = false;
    server->After(0, [&] { hasRun = true; });
    PlayerStore other(file);
    other.Begin();
    server->RunTimers();
    EXPECT_FALSE(hasRun);
    other.Rollback();
    server->RunTimers();
    EXPECT_TRUE(hasRun);
}

TEST_F(ServerTest, ADamagedDocumentBeginsAnew) {
    const auto server = Start();
    const Json first = LogIn(*server, client);
    const std::int64_t id = IdOf(first).Integer();
    const auto store = [&](const std::string& text) {
        server->Transact([&] {
            Wallet(*server->Find(id)).Add({.coins = 5});
            GiveBalls(*server->Find(id), BallType::Sniper, 1);
        });
        server->Store().SetDocument(id, "WalletState", text);
    };
    store(R"({"isFilled":true,"amou)");
    const Json login = LogIn(*server, client, id);
    EXPECT_EQ(login["currencies"], first["currencies"]);
    EXPECT_NE(login["ballsInventory"], first["ballsInventory"]) << "all else is still his";
    EXPECT_EQ(server->Store().Document(id, "WalletState.broken" + std::to_string(now)), R"({"isFilled":true,"amou)");

    const std::string another = R"({"isFilled":true,"amounts":[5,0]})";
    store(another);
    EXPECT_TRUE(LogIn(*server, client, id).IsNull()) << "as a newer server may write it";
    EXPECT_EQ(server->Store().Document(id, "WalletState"), another);
}

TEST_F(ServerTest, WhoPlaysAlreadyGetsTheCardsAndBallsOfToday) {
    const auto server = Start();
    const std::int64_t id = IdOf(LogIn(*server, client)).Integer();
    const auto change = [&](auto action) { server->Transact([&] { action(*server->Find(id)); }); };
    change([](ServedPlayer& player) {
        GiveCopies(player, 6, 3);
        GiveBalls(player, BallType::Sniper, 5);
    });
    const Json today = LogIn(*server, client, id);
    change([](ServedPlayer& player) { // as a server of last year left him
        std::vector<Ptr<BallInfo>>& balls = BallsOf(player).balls;
        balls.pop_back();
        balls[std::size_t(BallType::Sniper)]->scoreInfluenceInfo = {};
        std::vector<Ptr<PlayerMessage>>& cards = SquadOf(player).players;
        cards.pop_back();
        cards[0]->playerInfo.levelInfo.bonusPoints = 99;
        cards[0]->upgradeProgress->updateLevelInfo->upgradePrice = 1;
    });
    const Json login = LogIn(*server, client, id);
    EXPECT_EQ(login["squad"], today["squad"]);
    EXPECT_EQ(login["ballsInventory"], today["ballsInventory"]);
}

TEST_F(ServerTest, WhatTheWorldNoLongerHasLocksNobodyOut) {
    const auto server = Start();
    const Json id = IdOf(LogIn(*server, client));
    for (const auto& [subject, text] : {std::pair("OffersState", R"({"offers":[{"offerId":99,"start":1,"dealsBought":1}]})"),
                                        {"CupState", R"({"match":{"eventId":"1","stageId":99,"shots":1,"startTime":1,"outcomes":[5]}})"}}) {
        server->Store().SetDocument(id.Integer(), subject, text);
        LogIn(*server, client, id);
        EXPECT_FALSE(Ask(*server, client, "get_active_match", Json::Object()).IsNull()) << subject;
    }
}

TEST_F(ServerTest, AnotherDateOfTheDeviceMovesNothing) {
    Clock::StepByHand();
    const GameServer server({});
    const std::int64_t start = server.Now();
    Clock::SetDate(0);
    Clock::Advance(90);
    EXPECT_NEAR(server.Now(), start + 90'000, 1);
}

TEST_F(ServerTest, ALinkedAccountStaysWithItsPlayer) {
    const auto server = Start();
    const auto other = std::make_shared<Client>();
    LogIn(*server, client);
    LogIn(*server, other);
    const Json identity = Json::Object().Set("snIdentity", Json::Object().Set("type", 7).Set("id", "ada"));
    EXPECT_EQ(Ask(*server, client, "sn_link", identity)["status"].Integer(), 1);
    EXPECT_EQ(Ask(*server, other, "sn_link", identity)["status"].Integer(), 2);
    EXPECT_EQ(Ask(*server, client, "sn_unlink", identity)["snIdentities"].Items().size(), 0u);
    EXPECT_EQ(Ask(*server, other, "sn_link", identity)["status"].Integer(), 1);
    const Json second = Json::Object().Set("snIdentity", Json::Object().Set("type", 7).Set("id", "ada's second"));
    EXPECT_EQ(Ask(*server, other, "sn_link", second)["snIdentities"].Items().size(), 1u);
    EXPECT_EQ(Ask(*server, client, "sn_link", identity)["status"].Integer(), 1) << "nobody's any more";

    // Who comes with one is known by it from then on.
    const Json bob = Json::Object().Set("snIdentity", Json::Object().Set("type", 7).Set("id", "bob"));
    const Json first = Ask(*server, client, "login", bob);
    EXPECT_TRUE(first["justRegistered"].Bool());
    EXPECT_EQ(first["userInfoExtended"]["userInfo"]["userIdentity"]["snIdentities"][std::size_t(0)], bob["snIdentity"]);
    EXPECT_EQ(IdOf(Ask(*server, other, "login", bob)), IdOf(first));
}

TEST_F(ServerTest, WhatWasPaidIsBookedOnce) {
    const std::filesystem::path file = std::filesystem::temp_directory_path() / ("store" + std::to_string(getpid()));
    const auto order = [](const char* number, const char* product, const Json& user) {
        return Json::Object().Set("order", number).Set("productId", product).Set("userId", std::to_string(user.Integer()));
    };
    Json id;
    std::int64_t gems = 0;
    {
        const auto server = Start(file);
        const Json login = LogIn(*server, client);
        id = IdOf(login);
        gems = login["currencies"]["gems"].Integer();
        client->packets.clear();
        EXPECT_EQ(BuyInStore(*server, order("a", "gems_1", id)), "paid");
        ASSERT_EQ(client->packets.size(), 1u) << "his game is told";
        EXPECT_NE(client->packets[0].find("payment_completed"), std::string::npos);
        EXPECT_EQ(BuyInStore(*server, order("a", "gems_1", id)), "paid") << "the first answer may be lost";
        EXPECT_EQ(BuyInStore(*server, order("b", "offer_101", id)), "refused") << "it has a price, but isn't for sale";
        EXPECT_EQ(BuyInStore(*server, order("c", "gems_0", id)), "refused");
        EXPECT_EQ(BuyInStore(*server, order("d", "gems_1", id.Integer() + 1)), "refused") << "nobody";
        EXPECT_EQ(BuyInStore(*server, order("", "gems_1", id)), "refused");
    }
    const auto server = Start(file);
    EXPECT_EQ(BuyInStore(*server, order("a", "gems_1", id)), "paid");
    EXPECT_EQ(LogIn(*server, client, id)["currencies"]["gems"].Integer(), gems + 80);
    std::filesystem::remove(file);
}

// Twenty times in the middle of its work.
TEST_F(ServerTest, WhatWasAnsweredIsThereAfterItsProcessWasKilled) {
    const std::filesystem::path file = std::filesystem::temp_directory_path() / ("killed" + std::to_string(getpid()));
    Json id;
    std::int64_t gems = 0;
    {
        const Json login = LogIn(*Start(file), client);
        id = IdOf(login);
        gems = login["currencies"]["gems"].Integer();
    }
    int answered = 0; // each change is a name with its number, and a purchase
    for (int round = 0; round < 20; ++round) {
        int answers[2];
        ASSERT_EQ(pipe(answers), 0);
        const pid_t process = fork();
        if (process == 0) {
            const auto server = Start(file);
            LogIn(*server, client, id);
            for (int number = answered + 1;; ++number) {
                const std::string name = std::to_string(number);
                Ask(*server, client, "change_user_name", Json::Object().Set("name", name));
                BuyInStore(*server, Json::Object().Set("order", name).Set("productId", "gems_1").Set("userId", std::to_string(id.Integer())));
                if (write(answers[1], &number, sizeof number) != sizeof number)
                    _exit(1);
            }
        }
        close(answers[1]);
        for (int left = 1 + round % 3; left > 0 && read(answers[0], &answered, sizeof answered) > 0; --left) {
        }
        usleep(useconds_t(round * 137));
        kill(process, SIGKILL);
        waitpid(process, nullptr, 0);
        while (read(answers[0], &answered, sizeof answered) > 0) {
        }
        close(answers[0]);

        const Json login = LogIn(*Start(file), client, id);
        const int name = std::stoi(login["userInfoExtended"]["userInfo"]["name"].Text());
        const std::int64_t bought = (login["currencies"]["gems"].Integer() - gems) / 80;
        EXPECT_TRUE(name == answered || name == answered + 1) << name << " of " << answered;
        EXPECT_TRUE(bought == answered || bought == name) << bought << " of " << answered;
        answered = int(bought); // an order that is there already isn't booked again
    }
    std::filesystem::remove(file);
}

TEST_F(ServerTest, TheShopSellsAtItsPricesOnly) {
    const auto server = Start();
    const Json id = IdOf(LogIn(*server, client));
    BuyInStore(*server, Json::Object().Set("order", "a").Set("productId", "gems_3").Set("userId", std::to_string(id.Integer())));
    const Json shop = Ask(*server, client, "get_shop_info", Json::Object());
    const Json& coins = shop["coinShopItems"][std::size_t(0)];
    const Json& pack = shop["packShopItems"][std::size_t(0)];
    const auto purse = [&] { return Ask(*server, client, "login", Json::Object().Set("userId", id))["currencies"]; };

    const Json before = purse();
    const Json after = Ask(*server, client, "purchase_coin_shop_item", Json::Object().Set("productId", coins["productId"]));
    EXPECT_EQ(after["coins"].Integer(), before["coins"].Integer() + coins["coinAmount"].Integer());
    EXPECT_EQ(after["gems"].Integer(), before["gems"].Integer() - coins["priceInGems"].Integer());
    EXPECT_TRUE(Ask(*server, client, "purchase_coin_shop_item", Json::Object().Set("productId", "coins_0")).IsNull());

    Json order = Json::Object().Set("level", pack["packInfo"]["level"]).Set("typeId", pack["packInfo"]["typeId"]);
    EXPECT_TRUE(Ask(*server, client, "purchase_pack_shop_item", order.Set("priceInGems", 1)).IsNull()) << "too cheap";
    EXPECT_EQ(purse(), after);
    EXPECT_TRUE(Ask(*server, client, "purchase_pack_shop_item", order.Set("priceInGems", pack["priceInGems"]))["squad"].IsObject());
    EXPECT_LE(purse()["gems"].Integer(), after["gems"].Integer() - pack["priceInGems"].Integer() + 20) << "packs may hold a few";
}

class SoloTest : public ServerTest {
protected:
    void SetUp() override {
        server = Start();
        id = IdOf(LogIn(*server, client));
        Begin();
    }
    void Begin() {
        ASSERT_TRUE(Ask(*server, client, "start_single_match", Json::Object())["success"].Bool());
        report = {.status = "playing"};
    }

    // The next honest shot.
    UpdateSingleMatchStatusMessage Shot(int points) {
        now += 3000;
        UpdateSingleMatchStatusMessage next = report;
        ++(points > 0 ? next.goals : next.misses);
        next.score += points;
        next.shot = {.outcome = points > 0 ? ScenarioOutcomes::Goal : ScenarioOutcomes::Missed,
                     .shotScoreTotal = points,
                     .shotScoreBase = points,
                     .id = "shot " + std::to_string(++shots)};
        return next;
    }
    bool Accepts(const UpdateSingleMatchStatusMessage& message) {
        const bool accepted =
            !Ask(*server, client, "update_singleplayer_match_status", Json::Parse(WriteRecordJson(message))).IsNull();
        if (accepted)
            report = message;
        return accepted;
    }
    Currencies Purse() {
        return Ask(*server, client, "login", Json::Object().Set("userId", id))["currencies"].As<Currencies>();
    }

    std::unique_ptr<GameServer> server;
    Json id;
    UpdateSingleMatchStatusMessage report;
    int shots = 0;
};

TEST_F(SoloTest, WhoeverLiesGainsNothing) {
    EXPECT_TRUE(Accepts(Shot(25)));
    const UpdateSingleMatchStatusMessage honest = report;
    EXPECT_TRUE(Accepts(honest)) << "sent twice, counted once";

    using Message = UpdateSingleMatchStatusMessage;
    const std::pair<const char*, void (*)(Message&)> lies[] = {
        {"no target brings so much", [](Message& m) { m.shot.shotScoreBase = m.shot.shotScoreTotal = 900, m.score += 875; }},
        {"a score of its own", [](Message& m) { m.score += 100; }},
        {"two goals at once", [](Message& m) { ++m.goals; }},
        {"a goal that missed", [](Message& m) { m.shot.outcome = ScenarioOutcomes::Missed; }},
        {"a bonus from nobody", [](Message& m) { m.shot.shotScorePlayerBonus = 50, m.shot.shotScoreTotal += 50, m.score += 50; }},
        {"a ball that scores", [](Message& m) { m.shot.shotScoreBallBonus = 9, m.shot.shotScoreTotal += 9, m.score += 9; }}};
    for (const auto& [name, lie] : lies) {
        Message message = Shot(25);
        lie(message);
        EXPECT_FALSE(Accepts(message)) << name;
    }
    Message hasty = Shot(25);
    now -= 3000 * shots;
    EXPECT_FALSE(Accepts(hasty)) << "faster than anybody";
    now += 3000 * shots;

    const Json life = Json::Object().Set("price", 5);
    EXPECT_TRUE(Ask(*server, client, "buy_extra_life_singleplayer", life).IsNull()) << "there are lives left";
    const Json video = Json::Object().Set("amountOfLives", 1);
    EXPECT_TRUE(Ask(*server, client, "video_ad_single_player_no_lives", video).IsNull()) << "none was promised";
    for (int i = 0; i < 10; ++i)
        EXPECT_TRUE(Accepts(Shot(0)));
    EXPECT_TRUE(Accepts(Shot(0))) << "against the promise of a video";
    EXPECT_FALSE(Accepts(Shot(0))) << "once in a match";
    EXPECT_FALSE(Ask(*server, client, "video_ad_single_player_no_lives", video).IsNull());
    EXPECT_TRUE(Ask(*server, client, "video_ad_single_player_no_lives", video).IsNull());
    EXPECT_TRUE(Ask(*server, client, "buy_extra_life_singleplayer", Json::Object().Set("price", 1)).IsNull());
    EXPECT_EQ(Ask(*server, client, "buy_extra_life_singleplayer", life)["currencies"]["gems"].Integer(), 25);
    EXPECT_TRUE(Accepts(Shot(25)));

    const Json finish = Json::Object().Set("score", 100000).Set("coins", 9999).Set("claimCoins", true);
    EXPECT_FALSE(Ask(*server, client, "finish_singleplayer_match", finish).IsNull());
    EXPECT_TRUE(Ask(*server, client, "finish_singleplayer_match", finish).IsNull()) << "the second claim";
    EXPECT_EQ(Purse().coins, 400) << "fifty points reach no milestone";
}

TEST_F(SoloTest, AMatchThatWasCutOffIsSettledAtTheNextLogin) {
    now += 3 * 24 * 60 * 60 * 1000LL; // gems that are spent now come back in part
    Begin();
    for (int i = 0; i < 10; ++i)
        EXPECT_TRUE(Accepts(Shot(25)));
    for (int i = 0; i < 10; ++i)
        EXPECT_TRUE(Accepts(Shot(0)));
    EXPECT_FALSE(Ask(*server, client, "buy_extra_life_singleplayer", Json::Object().Set("price", 5)).IsNull());
    const Currencies purse = Purse();
    EXPECT_EQ(purse.coins, 420) << "the milestone of 200 points";
    EXPECT_EQ(purse.gems, 30) << "the unused life is paid back";
    EXPECT_EQ(Purse().coins, 420) << "once";
    const Json cashback = Ask(*server, client, "login", Json::Object().Set("userId", id))["cashbackEvent"];
    EXPECT_EQ(cashback["currentAmountOfGems"].Integer(), 0) << "nothing was spent";
}

TEST_F(ServerTest, AFirstPackMakesACardStronger) {
    const auto server = Start();
    LogIn(*server, client);
    EXPECT_TRUE(Ask(*server, client, "open_match_pack", Json::Object().Set("indexOfPack", 0)).IsNull());
    const Json opened = Ask(*server, client, "open_free_pack", Json::Object().Set("coinsDoubled", false));
    const SquadInfo squad = opened["packContent"]["squad"].As<SquadInfo>();
    const auto ready = std::find_if(squad.players.begin(), squad.players.end(), [](const Ptr<PlayerMessage>& card) {
        return card->stateId != PlayerState::Locked &&
               card->upgradeProgress->collectedCards >= card->upgradeProgress->updateLevelInfo->requiredCards;
    });
    ASSERT_NE(ready, squad.players.end());
    const UpgradeInfo& step = *(*ready)->upgradeProgress->updateLevelInfo;
    const auto upgrade = [&](std::int64_t price) {
        return Ask(*server, client, "upgrade_player",
                   Json::Object().Set("playerId", (*ready)->playerInfo.id).Set("priceInCoins", price));
    };
    EXPECT_TRUE(upgrade(1).IsNull());
    const Json answer = upgrade(step.upgradePrice);
    EXPECT_EQ(answer["currencies"]["coins"].Integer(),
              opened["packContent"]["currencies"]["coins"].Integer() - step.upgradePrice);

    EXPECT_FALSE(Ask(*server, client, "open_free_pack", Json::Object()).IsNull()) << "there are two";
    EXPECT_TRUE(Ask(*server, client, "open_free_pack", Json::Object()).IsNull());
    now += 4 * 60 * 60 * 1000;
    EXPECT_FALSE(Ask(*server, client, "open_free_pack", Json::Object()).IsNull()) << "ready again after four hours";
}

} // namespace
