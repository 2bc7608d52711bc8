#include "records/pvp/ArenaRecords.h"
#include "records/pvp/PvPMatchRecords.h"
#include "server/subjects/Account.h"
#include "server/subjects/Arenas.h"
#include "server/subjects/Duels.h"
#include "server/subjects/Rival.h"
#include "server/subjects/Wallet.h"
#include "tests/server/ServerTest.h"

#include <cstdio>

namespace {

constexpr std::int64_t Second = 1000;

class DuelTest : public ServerTest {
protected:
    // A game that keeps what it was told, and reports honest shots.
    struct Game {
        std::shared_ptr<Client> client = std::make_shared<Client>();
        Json id;
        UpdatePvPMatchStatusMessage report;
    };

    void SetUp() override {
        server = Start();
        Enter(ada);
    }

    Json Enter(Game& game) {
        server->Opened(game.client);
        const Json login = Ask(game, "login", Json::Object().Set("userId", game.id));
        game.id = IdOf(login);
        return login;
    }
    Json Ask(Game& game, const std::string& event, const Json& body = Json::Object()) {
        return game.client->Ask(*server, event, body).value_or(Json());
    }
    static std::vector<Json> Told(const Game& game, const std::string& event) { return game.client->Told(event); }
    void Pass(std::int64_t milliseconds) {
        for (const std::int64_t end = now + milliseconds; now < end;) {
            now = std::min(now + 100, end);
            server->RunTimers();
        }
    }

    Json Search(Game& game, int arena = 0) {
        return Ask(game, "start_global_match_making_in_arena", Json::Object().Set("arenaLevel", arena));
    }
    std::int64_t Coins(Game& game) { return Enter(game)["currencies"]["coins"].Integer(); }
    // Until the ball lies before the players.
    MatchStartingResponse WaitForKickOff(Game& game) {
        const std::size_t before = Told(game, "global_match_starting").size();
        while (Told(game, "global_match_starting").size() == before)
            Pass(100);
        Pass(13 * Second);
        game.report = {};
        return Told(game, "global_match_starting").back().As<MatchStartingResponse>();
    }
    static UpdatePvPMatchStatusMessage Next(const Game& game, int points) {
        UpdatePvPMatchStatusMessage next = game.report;
        ++(points > 0 ? next.goals : next.misses);
        next.score += points;
        next.shot = {.outcome = points > 0 ? ScenarioOutcomes::Goal : ScenarioOutcomes::Missed,
                     .shotScoreTotal = points,
                     .shotScoreBase = points,
                     .id = "shot " + std::to_string(next.goals + next.misses)};
        return next;
    }
    bool Report(Game& game, const UpdatePvPMatchStatusMessage& message) {
        const Json answer = Ask(game, "update_multiplayer_match_status", Json::Parse(WriteRecordJson(message)));
        if (!answer.IsNull())
            game.report = message;
        return !answer.IsNull();
    }

    std::unique_ptr<GameServer> server;
    Game ada, ben;
};

TEST_F(DuelTest, AVictoryOpensTheNextArena) {
    EXPECT_EQ(Search(ada), Json("OK"));
    Pass(1900);
    EXPECT_TRUE(Told(ada, "global_match_starting").empty()) << "rivals need two seconds at least";
    const MatchStartingResponse start = WaitForKickOff(ada);
    EXPECT_EQ(start.startsIn, 12000);
    EXPECT_EQ(start.homeClub->players.size(), 7u);
    EXPECT_EQ(start.awayClub->players.size(), 7u);
    EXPECT_EQ(Told(ada, "update_currencies").back()["coins"].Integer(), 350);

    std::int64_t rival = 0;
    for (int match = 0; match < 2; ++match) {
        if (match > 0) {
            EXPECT_EQ(Search(ada), Json("OK"));
            const auto next = WaitForKickOff(ada);
            EXPECT_NE(next.awayClub->userInfoExtended->userInfo.userIdentity.userId, rival) << "never twice in a row";
        } else {
            rival = start.awayClub->userInfoExtended->userInfo.userIdentity.userId;
        }
        for (int second = 3; second < 60; second += 3) {
            Pass(3 * Second);
            EXPECT_TRUE(Report(ada, Next(ada, 40)));
        }
        Pass(3 * Second);
        ASSERT_EQ(Told(ada, "match_time_is_up").size(), std::size_t(match + 1));
        Ask(ada, "finish_multiplayer_match");
        Pass(2 * Second);
        ASSERT_EQ(Told(ada, "match_finished").size(), std::size_t(match + 1));
    }

    // What ticks told of the rival's shots is his score.
    int told = 0, shots = 0;
    for (const Json& tick : Told(ada, "match_tick"))
        if (!tick["awayShot"].IsNull()) {
            told += int(tick["awayShot"]["shotScoreTotal"].Integer());
            ++shots;
        }
    int scored = 0, counted = 0;
    for (const Json& end : Told(ada, "match_finished")) {
        scored += int(end["awayMatchStats"]["score"].Integer());
        counted += int(end["awayMatchStats"]["shots"].Integer());
    }
    EXPECT_EQ(told, scored);
    EXPECT_EQ(shots, counted);

    const auto result = Told(ada, "match_finished").back().As<MatchFinishedResponse>();
    EXPECT_EQ(result.prize, 100);
    EXPECT_EQ(result.currencies.coins, 500);
    EXPECT_EQ(result.userTrophiesTotal, 20);
    EXPECT_TRUE(result.newArenaUnlocked);
    EXPECT_EQ(result.matchRewardPack->newestPackSlot, 1);
    EXPECT_EQ(result.goalGiftRewardInfo->goalsCollected, 38);
    const Json first = Told(ada, "match_finished").front();
    EXPECT_EQ(first["oldLeaderboardPosition"].Integer(), 19);
    EXPECT_EQ(first["newLeaderboardFragment"]["members"][std::size_t(1)]["position"].Integer(), 4);

    const Json login = Enter(ada);
    EXPECT_TRUE(login["arenas"][std::size_t(1)]["unlocked"].Bool());
    EXPECT_EQ(login["arenas"][std::size_t(0)]["trophiesCollected"].Integer(), 20);
    const Json profile = Ask(ada, "getUserInfo", Json::Object().Set("userId", ada.id));
    EXPECT_EQ(profile["userStats"]["duelWon"].Integer(), 2);
    EXPECT_EQ(profile["userStats"]["maximalWinningStreak"].Integer(), 2);
    EXPECT_FALSE(Ask(ada, "getUserInfo", Json::Object().Set("userId", rival)).IsNull());
}

TEST_F(DuelTest, AnArenaTellsWhatTheNextDuelChanges) {
    const auto told = [&](int arena) { return Ask(ada, "get_arenas")["arenas"][std::size_t(arena)].As<ArenaInfo>(); };
    for (const auto& [arena, hasWon] : {std::pair(0, true), {0, true}, {0, true}, {0, true}, {1, false}, {1, true}, {1, false}}) {
        const ArenaInfo before = told(arena);
        server->Transact([&] { CountTrophies(*server->Find(ada.id.Integer()), arena, hasWon); });
        EXPECT_EQ(told(arena).trophiesCollected, before.trophiesCollected + (hasWon ? before.trophiesForWin : -before.trophiesForLoss));
    }
    EXPECT_EQ(told(0).trophiesForWin, 0) << "it is full";
    EXPECT_GT(told(5).trophiesForLoss, 0) << "it isn't open yet";
}

// Somebody who watches only him sees a player.
TEST_F(DuelTest, TheRivalPlaysAsPeopleDo) {
    int late = 0;
    for (int match = 0; match < 10; ++match) {
        server->Transact([&] { Wallet(*server->Find(ada.id.Integer())).Add({.coins = 50}); });
        ASSERT_EQ(Search(ada), Json("OK"));
        WaitForKickOff(ada);
        std::size_t told = Told(ada, "match_tick").size();
        std::int64_t last = now, lastPoints = 0;
        const std::int64_t end = now + 60 * Second;
        for (int shots = 0, second = 0; Told(ada, "match_finished").size() == std::size_t(match); ++second) {
            if (second % 3 == 2 && second < 59) {
                ASSERT_TRUE(Report(ada, Next(ada, 40))); // he is far behind
            }
            Pass(now < end ? 1 * Second : 100);
            if (now == end) {
                ASSERT_TRUE(Report(ada, Next(ada, 40)));
                lastPoints = now;
                Ask(ada, "finish_multiplayer_match");
            }
            const std::vector<Json> ticks = Told(ada, "match_tick");
            for (; told < ticks.size(); ++told) {
                const Json& shot = ticks[told]["awayShot"];
                if (shot.IsNull())
                    continue;
                EXPECT_GE(now - last, (shots++ == 0 ? 2 : 1) * Second) << "match " << match << ", second " << second;
                last = now;
                if (shot["shotScoreTotal"].Integer() > 0)
                    lastPoints = now;
                late += second > 40 && shot["shotScoreTotal"].Integer() > 0;
            }
            EXPECT_LE(last, end + 1250) << "that ball was kicked after the end";
        }
        EXPECT_GE(now, lastPoints + Second) << "the player can't see why he has won or lost";
    }
    EXPECT_GT(late, 10) << "he gives up";
}

TEST_F(DuelTest, TwoPlayersMeetAndGoIntoExtraTime) {
    Enter(ben);
    EXPECT_EQ(Search(ada), Json("OK"));
    Pass(300);
    EXPECT_EQ(Search(ben), Json("OK"));
    const auto start = WaitForKickOff(ben);
    ASSERT_EQ(Told(ada, "global_match_starting").back()["matchId"].Text(), start.matchId);
    ada.report = {};

    Pass(3 * Second);
    EXPECT_TRUE(Report(ada, Next(ada, 15)));
    EXPECT_TRUE(Report(ben, Next(ben, 15)));
    Pass(57 * Second);
    Ask(ada, "finish_multiplayer_match");
    UpdatePvPMatchStatusMessage last = Next(ben, 0); // was in the air
    last.lastShot = true;
    Pass(1 * Second);
    EXPECT_TRUE(Told(ada, "match_extra_time").empty()) << "the last ball still counts";
    EXPECT_TRUE(Report(ben, last));
    Pass(1 * Second);
    ASSERT_EQ(Told(ada, "match_extra_time").size(), 1u);
    EXPECT_EQ(Told(ben, "match_extra_time").front()["remainingSeconds"].Integer(), 15);

    // Both close what stood there: one a scenario without a shot, the other the last one for the second time.
    UpdatePvPMatchStatusMessage closing = ada.report;
    closing.score = std::numeric_limits<int>::min();
    EXPECT_FALSE(Report(ada, closing));
    closing = ada.report;
    ++closing.misses;
    closing.shot = {.id = "never taken"};
    EXPECT_TRUE(Report(ada, closing));
    closing = ben.report;
    ++closing.misses;
    closing.lastShot = false;
    EXPECT_TRUE(Report(ben, closing));
    EXPECT_TRUE(Report(ben, ben.report)) << "once more is no new shot";
    Pass(3 * Second);
    EXPECT_TRUE(Report(ben, Next(ben, 15)));
    Pass(18 * Second);

    const auto lost = Told(ada, "match_finished").back().As<MatchFinishedResponse>();
    const auto won = Told(ben, "match_finished").back().As<MatchFinishedResponse>();
    EXPECT_EQ(WriteRecordJson(*lost.homeMatchStats), WriteRecordJson(*won.homeMatchStats));
    EXPECT_EQ(WriteRecordJson(*lost.awayMatchStats), WriteRecordJson(*won.awayMatchStats));
    EXPECT_EQ(won.updateMatchStatusResponse->homeScore + won.updateMatchStatusResponse->awayScore, 45);
    EXPECT_EQ(lost.currencies.coins, 350);
    EXPECT_EQ(won.currencies.coins, 450);
    EXPECT_FALSE(lost.matchRewardPack);
}

TEST_F(DuelTest, ALevelMatchCostsNothing) {
    Enter(ben);
    Search(ada);
    Search(ben);
    WaitForKickOff(ben);
    Pass(90 * Second); // both have gone to sleep
    const auto result = Told(ada, "match_finished").back().As<MatchFinishedResponse>();
    EXPECT_EQ(result.currencies.coins, 400);
    EXPECT_EQ(result.prize, 0);
    EXPECT_EQ(result.userTrophiesTotal, 0);
}

TEST_F(DuelTest, WhoeverLiesGainsNothing) {
    EXPECT_TRUE(Search(ada, 1).IsNull()) << "the arena is closed";
    EXPECT_TRUE(Search(ada, -1).IsNull());
    server->Transact([&] { Wallet(*server->Find(ada.id.Integer())).Pay({.coins = 360}); });
    EXPECT_TRUE(Search(ada).IsNull()) << "he can't pay the fee";
    server->Transact([&] { Wallet(*server->Find(ada.id.Integer())).Add({.coins = 360}); });
    EXPECT_TRUE(Ask(ada, "cancel_global_match_making")["success"].Bool()) << "nothing to cancel";
    EXPECT_FALSE(Report(ada, Next(ada, 15))) << "no match";
    EXPECT_EQ(Search(ada), Json("OK"));
    EXPECT_TRUE(Search(ada).IsNull()) << "he searches already";
    while (Told(ada, "global_match_starting").empty())
        Pass(100);
    EXPECT_FALSE(Ask(ada, "cancel_global_match_making")["success"].Bool()) << "too late";
    EXPECT_TRUE(Search(ada).IsNull()) << "he plays";

    const Json match = Told(ada, "global_match_starting").front()["matchId"];
    const auto choose = [&](const Json& id, int type) {
        return Ask(ada, "select_zerkos_ball", Json::Object().Set("matchId", id).Set("typeId", type));
    };
    EXPECT_TRUE(choose(match, 2).IsNull()) << "he has no such ball";
    EXPECT_TRUE(choose("another match", 6).IsNull());
    EXPECT_FALSE(choose(match, 6).IsNull());
    const Json purchase = Json::Object().Set("matchId", match).Set("productId", "ball_2_3");
    EXPECT_TRUE(Ask(ada, "purchase_zerkos_ball", Json(purchase).Set("priceInGems", 1)).IsNull()) << "another price";
    EXPECT_EQ(Ask(ada, "purchase_zerkos_ball", Json(purchase).Set("priceInGems", 0))["currencies"]["coins"].Integer(), 300);
    EXPECT_FALSE(Report(ada, Next(ada, 15))) << "before the kick-off";
    EXPECT_EQ(Ask(ada, "get_active_match")["activePvpMatch"]["matchStartingResponse"]["homeClub"]["ball"]["typeId"].Integer(), 2);
    Pass(14 * Second);
    EXPECT_TRUE(choose(match, 6).IsNull()) << "after the kick-off";

    Pass(3 * Second);
    EXPECT_TRUE(Report(ada, Next(ada, 15)));
    EXPECT_TRUE(Report(ada, ada.report)) << "sent twice, counted once";
    using Message = UpdatePvPMatchStatusMessage;
    const std::pair<const char*, void (*)(Message&)> lies[] = {
        {"no target brings so much", [](Message& m) { m.shot.shotScoreBase = m.shot.shotScoreTotal = 900, m.score += 885; }},
        {"a score of its own", [](Message& m) { m.score += 100; }},
        {"two goals at once", [](Message& m) { ++m.goals; }},
        {"a goal that missed", [](Message& m) { m.shot.outcome = ScenarioOutcomes::Missed; }},
        {"a bonus from nobody", [](Message& m) { m.shot.shotScorePlayerBonus = 50, m.shot.shotScoreTotal += 50, m.score += 50; }},
        {"more than the ball brings", [](Message& m) { m.shot.shotScoreBallBonus = 16, m.shot.shotScoreTotal += 16, m.score += 16; }},
        {"a scenario that nobody closes", [](Message& m) { m.shot.outcome = ScenarioOutcomes::NotDecided; }}};
    Pass(3 * Second);
    for (const auto& [name, lie] : lies) {
        Message message = Next(ada, 15);
        lie(message);
        EXPECT_FALSE(Report(ada, message)) << name;
    }
    Message corner = Next(ada, 15);
    corner.shot.shotScoreBallBonus = 15, corner.shot.shotScoreTotal += 15, corner.score += 15;
    EXPECT_TRUE(Report(ada, corner)) << "what this ball brings for a corner";
    int hasty = 0;
    while (hasty < 10 && Report(ada, Next(ada, 15)))
        ++hasty;
    EXPECT_LE(hasty, 3) << "so many shots don't fit into that time";
    Pass(60 * Second);
    EXPECT_FALSE(Report(ada, Next(ada, 15))) << "the match is long over";
}

// At any moment: a fee is gone only for a match. CANCELS=1000 tries more of them.
TEST_F(DuelTest, ACancelledSearchNeverCosts) {
    Random dice(3);
    Enter(ben);
    int played = 0;
    for (int i = 0; i < Cancels(); ++i) {
        server->Transact([&] { Wallet(*server->Find(ada.id.Integer())).Add({.coins = 50}); });
        const std::int64_t coins = Coins(ada);
        ada.client->packets.clear();
        ben.client->packets.clear();
        ASSERT_EQ(Search(ada), Json("OK")) << i;
        if (i % 3 == 0)
            Search(ben);
        Pass(dice.Range(0, 7000));
        const bool isCancelled = Ask(ada, "cancel_global_match_making")["success"].Bool();
        Ask(ben, "cancel_global_match_making");
        Pass(10 * Second);
        ASSERT_EQ(Told(ada, "global_match_starting").size(), isCancelled ? 0u : 1u) << i;
        if (!isCancelled) {
            ++played;
            Pass(110 * Second);
            ASSERT_EQ(Told(ada, "match_finished").size(), 1u) << i;
        }
        const std::int64_t now = Coins(ada);
        ASSERT_TRUE(now == coins || (!isCancelled && now == coins - 50)) << i << ": " << coins << " coins were " << now;
    }
    EXPECT_GT(played, 0);
}

TEST_F(DuelTest, WhoeverLogsInAsSomebodyElseSearchesNoMore) {
    const std::int64_t coins = Coins(ada);
    ASSERT_EQ(Search(ada), Json("OK"));
    Ask(ada, "login", Json::Object().Set("userId", nullptr));
    Pass(10 * Second);
    EXPECT_EQ(Coins(ada), coins);
}

TEST_F(DuelTest, AMatchGoesOnWithoutItsPlayer) {
    Search(ada);
    const auto start = WaitForKickOff(ada);
    Pass(3 * Second);
    EXPECT_TRUE(Report(ada, Next(ada, 15)));
    server->Closed(ada.client);
    Pass(10 * Second);
    Enter(ada);
    const Json active = Ask(ada, "get_active_match")["activePvpMatch"];
    EXPECT_EQ(active["matchStartingResponse"]["matchId"].Text(), start.matchId);
    EXPECT_EQ(active["homeMatchStats"]["score"].Integer(), 15);
    EXPECT_EQ(active["remainingSeconds"].Integer(), 47);
    server->Closed(ada.client);
    Pass(70 * Second);
    EXPECT_EQ(Coins(ada), 350);
    EXPECT_TRUE(Ask(ada, "get_active_match")["activePvpMatch"].IsNull());

    Search(ada);
    server->Closed(ada.client);
    Pass(10 * Second);
    EXPECT_EQ(Coins(ada), 350) << "a search ends with its connection";
}

TEST_F(DuelTest, WhatALostMatchHasCostIsPaidBack) {
    const std::filesystem::path file = std::filesystem::temp_directory_path() / ("duels" + std::to_string(getpid()));
    server = Start(file);
    ada = {};
    Enter(ada);
    EXPECT_FALSE(Ask(ada, "select_ball", Json::Object().Set("typeId", 6)).IsNull());
    Search(ada);
    WaitForKickOff(ada);
    const auto balls = [](const Json& login) { return login["ballsInventory"]["balls"][std::size_t(6)]["amount"].Integer(); };
    const Json during = Enter(ada);
    EXPECT_EQ(during["currencies"]["coins"].Integer(), 350);
    EXPECT_EQ(balls(during), 1);
    server.reset(); // killed
    server = Start(file);
    for (int i = 0; i < 2; ++i) {
        const Json login = Enter(ada);
        EXPECT_EQ(login["currencies"]["coins"].Integer(), 400);
        EXPECT_EQ(balls(login), 2);
    }
    EXPECT_EQ(Search(ada), Json("OK"));
    std::filesystem::remove(file);
}

TEST_F(DuelTest, FriendsPlayForNothingButTheWin) {
    Enter(ben);
    server->Transact([&] {
        ServedPlayer& challenger = *server->Find(ada.id.Integer());
        ServedPlayer& challenged = *server->Find(ben.id.Integer());
        EXPECT_EQ(EngagementOf(challenged), Engagement::None);
        StartFriendsMatch(challenger, challenged);
        EXPECT_EQ(EngagementOf(challenged), Engagement::Match);
    });
    EXPECT_EQ(Told(ben, "challenge_match_starting").back()["matchType"].Integer(), int(MatchMode::Challenge));
    Pass(16 * Second);
    EXPECT_TRUE(Report(ben, Next(ben, 15)));
    Pass(70 * Second);
    const auto result = Told(ben, "challenge_match_finished").back().As<MatchFinishedResponse>();
    EXPECT_EQ(result.currencies.coins, 400);
    EXPECT_EQ(result.userTrophiesTotal, 0);
    EXPECT_EQ(result.goalGiftRewardInfo->goalsCollected, 1);
    server->Transact([&] {
        EXPECT_EQ(WinsAgainst(*server->Find(ben.id.Integer()), ada.id.Integer()), 1);
        EXPECT_EQ(WinsAgainst(*server->Find(ada.id.Integer()), ben.id.Integer()), 0);
    });
}

TEST_F(DuelTest, AWeekInTheLeagueEndsWithTheNextLogin) {
    const auto win = [&](int matches) {
        for (int match = 0; match < matches; ++match) {
            ada.client->packets.clear();
            ASSERT_EQ(Search(ada), Json("OK"));
            WaitForKickOff(ada);
            for (int second = 3; second < 60; second += 3) {
                Pass(3 * Second);
                ASSERT_TRUE(Report(ada, Next(ada, 40)));
            }
            Pass(10 * Second);
        }
    };
    const auto nextWeek = [&] {
        now += 7 * 24 * 60 * 60 * Second;
        return Enter(ada)["divisionInfo"];
    };
    EXPECT_EQ(Enter(ada)["divisionInfo"]["division"].Integer(), 1);
    win(6);
    const Json up = nextWeek();
    EXPECT_EQ(up["division"].Integer(), 2);
    EXPECT_EQ(up["divisionReward"]["previousPosition"].Integer(), 5);
    EXPECT_FALSE(Ask(ada, "claim_league_reward").IsNull());
    win(5);
    const Json same = nextWeek();
    EXPECT_EQ(same["division"].Integer(), 2);
    EXPECT_EQ(same["divisionReward"]["currentDivision"].Integer(), 2);
    Ask(ada, "claim_league_reward");
    EXPECT_EQ(nextWeek()["division"].Integer(), 1) << "without a match";
}

TEST_F(DuelTest, EachDayHasItsGiftOnce) {
    const auto claim = [&](const char* event, int day) { return Ask(ada, event, Json::Object().Set("day", day).Set("reward", nullptr)); };
    EXPECT_TRUE(claim("claim_daily_login_reward", 2).IsNull());
    EXPECT_TRUE(claim("claim_video_ad_daily_login_reward", 1).IsNull()) << "nothing to double yet";
    const Json first = claim("claim_daily_login_reward", 1)["stateAfterClaiming"]["temporaryStates"][std::size_t(0)];
    EXPECT_EQ(first["currencies"]["coins"].Integer(), 600);
    EXPECT_TRUE(claim("claim_daily_login_reward", 1).IsNull());
    EXPECT_TRUE(claim("claim_video_ad_daily_login_reward", 1)["status"].Bool());
    EXPECT_TRUE(claim("claim_video_ad_daily_login_reward", 1).IsNull());
    EXPECT_TRUE(Enter(ada)["dailyLoginRewardsInfo"]["claimed"].Bool());
    EXPECT_EQ(Coins(ada), 800);
    for (int day = 2; day <= 15; ++day) {
        now += 24 * 60 * 60 * Second;
        const Json calendar = Enter(ada)["dailyLoginRewardsInfo"];
        EXPECT_EQ(calendar["currentDay"].Integer(), (day - 1) % 7 + 1);
        EXPECT_FALSE(claim("claim_daily_login_reward", (day - 1) % 7 + 1).IsNull()) << day;
    }
}

TEST_F(DuelTest, ASponsorPaysOnceAfterADuel) {
    server->Transact([&] { AccountOf(*server->Find(ada.id.Integer())).bestArena = 3; }); // sponsors come late
    const auto claim = [&](int coins) {
        const Json reward = Json::Object().Set("currencies", Json::Object().Set("coins", coins).Set("gems", 0));
        return Ask(ada, "video_ad_pvp_match_finished", Json::Object().Set("rewardInfo", Json::List({reward})));
    };
    EXPECT_TRUE(claim(200).IsNull()) << "no duel yet";
    Search(ada);
    WaitForKickOff(ada);
    EXPECT_TRUE(claim(200).IsNull()) << "it isn't over";
    Pass(70 * Second);
    const std::int64_t coins = Coins(ada);
    EXPECT_TRUE(claim(201).IsNull()) << "the fee's share is less than the least";
    const Json answer = claim(200);
    EXPECT_TRUE(answer["success"].Bool());
    EXPECT_EQ(answer["temporaryStates"][std::size_t(0)]["currencies"]["coins"].Integer(), coins + 200);
    EXPECT_TRUE(claim(200).IsNull()) << "once";
}

// The same matches, rolled by the simulation that the world's prices were balanced with.
TEST(Rival, PlaysAsTheSimulationDoes) {
    constexpr int Rolls = 50; // for each of two hundred opponents
    const std::unique_ptr<FILE, int (*)(FILE*)> program(popen(("python3 tools/world/rivals.py " + std::to_string(Rolls)).c_str(), "r"),
                                                        &pclose);
    std::string text;
    char part[65536];
    while (const std::size_t size = std::fread(part, 1, sizeof part, program.get()))
        text.append(part, size);
    GameServer server({});
    const Json& world = server.World("opponents");
    Random dice(1);
    double simulated = 0, rolled = 0;
    std::size_t index = 0;
    const Json matches = Json::Parse(text);
    for (const Json& match : matches.Items()) {
        const Json& rules = server.World("arenas")["matches"][std::size_t(match["arena"].Integer())];
        simulated += match["points"].Number();
        for (int roll = 0; roll < Rolls; ++roll) {
            Rival rival(world, world["opponents"][index], rules["matchSettings"].As<MatchSettings>(), int(match["keeper"].Integer()), 3, dice);
            const auto pause = [&] { return double(rival.PauseBeforeShot()) / 1000; };
            std::size_t told = 0;
            int points = 0;
            for (double left = rules["maxGameTime"].Number() - pause(); left >= -1; left -= pause()) { // his last ball is in the air
                for (; told < match["story"].Items().size() && match["story"][told]["left"].Number() >= left; ++told)
                    points = int(match["story"][told]["points"].Number());
                rolled += double(rival.Shoot(points).shotScoreTotal) / Rolls;
            }
        }
        ++index;
    }
    EXPECT_EQ(index, 200u);
    EXPECT_NEAR(rolled / simulated, 1, 0.02);
    std::printf("%.1f points in the simulation, %.1f here\n", simulated / 200, rolled / 200);
}

} // namespace
