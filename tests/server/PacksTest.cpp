#include "records/MessageEvents.h"
#include "server/subjects/Account.h"
#include "server/subjects/Packs.h"
#include "server/subjects/Squad.h"
#include "server/subjects/Wallet.h"
#include "tests/server/ServerTest.h"

#include <sys/wait.h>
#include <unistd.h>

#include <array>
#include <csignal>
#include <cstdio>
#include <thread>

namespace {

constexpr std::int64_t Hour = 60 * 60 * 1000;

// What a player has at a moment, and how long his free packs still take.
struct Belongings {
    std::int64_t now = 0;
    std::array<std::int64_t, 2> waits{};
    std::int64_t coins = 0;
    std::int64_t copies = 0;

    static Belongings Of(const Json& packs, const Json& purse, const Json& squad, std::int64_t now) {
        Belongings result{.now = now};
        for (std::size_t i = 0; i < result.waits.size(); ++i)
            result.waits[i] = packs["rewardPack"][i]["timeLeftForUnlock"].Integer();
        result.coins = purse["coins"].Integer();
        for (const Json& card : squad["players"].Items())
            result.copies += card["upgradeProgress"]["collectedCards"].Integer();
        return result;
    }

    bool operator==(const Belongings&) const = default;
};

class PacksTest : public ServerTest {
protected:
    Belongings LogInAgain(const Json& id) {
        const auto server = Start(file);
        const Json login = LogIn(*server, client, id);
        return Belongings::Of(login["freeGiftReward"], login["currencies"], login["squad"], now);
    }

    // One pack after the other, and tells what came of each.
    [[noreturn]] void OpenPacksForever(const Json& id, int told) {
        const auto server = Start(file);
        LogIn(*server, client, id);
        while (true) {
            now += 9 * Hour;
            const Json answer = Ask(*server, client, MessageEvents::ClaimFreeGiftReward, Json::Object());
            const Json& content = answer["packContent"];
            const auto after = Belongings::Of(answer["freePacks"], content["currencies"], content["squad"], now);
            if (write(told, &after, sizeof after) != sizeof after)
                _exit(1);
        }
    }

    std::filesystem::path file = std::filesystem::temp_directory_path() / ("packs" + std::to_string(getpid()));
};

TEST_F(PacksTest, AKilledServerHasOpenedAPackWhollyOrNotAtAll) {
    const Json id = IdOf(LogIn(*Start(file), client));
    int opened = 0;
    for (int round = 0; round < 20; ++round) {
        SCOPED_TRACE(round);
        Belongings last = LogInAgain(id);
        int ends[2];
        ASSERT_EQ(pipe(ends), 0);
        const pid_t process = fork();
        if (process == 0)
            OpenPacksForever(id, ends[1]);
        close(ends[1]);
        // It is in the midst of the next one.
        for (int i = 0; i < 2; ++i, ++opened)
            ASSERT_EQ(read(ends[0], &last, sizeof last), ssize_t(sizeof last));
        std::this_thread::sleep_for(std::chrono::microseconds(700 * round));
        kill(process, SIGKILL);
        waitpid(process, nullptr, 0);
        while (read(ends[0], &last, sizeof last) == ssize_t(sizeof last))
            ++opened;
        close(ends[0]);

        now = last.now;
        const Belongings found = LogInAgain(id);
        if (found.waits == last.waits) {
            EXPECT_EQ(found, last) << "still closed";
        } else {
            EXPECT_GT(found.coins, last.coins);
            EXPECT_GT(found.copies, last.copies);
        }
    }
    EXPECT_GE(opened, 40);
    std::filesystem::remove(file);
}

// A thousand of each, at each arena and in each division in turn, for somebody who owns nothing rare yet.
TEST_F(PacksTest, EachHoldsWhatItsWindowSays) {
    const auto server = Start();
    const std::int64_t id = IdOf(LogIn(*server, client)).Integer();
    const int arenas = int(server->World("arenas")["arenas"].Items().size());
    const int divisions = int(server->World("leagues")["divisions"].Items().size());
    const auto openThousand = [&](PackType type) {
        ServedPlayer& player = *server->Find(id);
        std::vector<Ptr<PlayerMessage>>& cards = SquadOf(player).players;
        for (int opened = 0; opened < 1000; ++opened) {
            for (const Ptr<PlayerMessage>& card : cards) {
                card->upgradeProgress->collectedCards = 0;
                if (card->stateId == PlayerState::Unlocked)
                    card->stateId = PlayerState::Locked;
            }
            AccountOf(player).currentDivision = 1 + opened / arenas % divisions;
            const PackInfo window = PackInfoOf(player, type, opened % arenas);
            GivePack(player, type, window.level);
            std::array<int, 5> found{};
            for (const Ptr<PlayerMessage>& card : cards)
                found[std::size_t(card->playerInfo.rarityId)] += card->upgradeProgress->collectedCards;
            const auto& [none, pro, elite, superstar, legend] = found;
            ASSERT_EQ(pro + elite + superstar + legend, window.totalCards + window.totalCardsBonus) << WriteRecordJson(window);
            ASSERT_GE(elite, window.eliteCards + window.eliteCardsBonus) << WriteRecordJson(window);
            ASSERT_GE(superstar, window.superstarCards + window.superstarCardsBonus) << WriteRecordJson(window);
            ASSERT_GE(legend, window.legendCards + window.legendCardsBonus) << WriteRecordJson(window);
        }
    };
    for (int type = 0; type <= int(PackType::Diamond); ++type)
        server->Transact([&] { openThousand(PackType(type)); });
}

TEST_F(PacksTest, NewFacesComeWithTheFirstPacksANewArenaAndGems) {
    const auto server = Start();
    const std::int64_t id = IdOf(LogIn(*server, client)).Integer();
    const auto newFaces = [&](auto open, int level) {
        int faces = 0;
        server->Transact([&] {
            ServedPlayer& player = *server->Find(id);
            const auto count = [&] {
                return int(std::ranges::count_if(SquadOf(player).players, [](const Ptr<PlayerMessage>& card) { return card->stateId != PlayerState::Locked; }));
            };
            faces = -count();
            open(player, PackType::Bronze, level);
            faces += count();
        });
        return faces;
    };
    for (int i = 0; i < 5; ++i)
        EXPECT_EQ(newFaces(OpenPack, 0), 1) << i;
    EXPECT_EQ(newFaces(OpenPack, 0), 0);
    EXPECT_EQ(newFaces(OpenBoughtPack, 0), 1);
    EXPECT_EQ(newFaces(OpenPack, 0), 0);
    EXPECT_GE(newFaces(OpenPack, 1), 1);
    now += 3 * Hour;
    EXPECT_EQ(newFaces(OpenPack, 0), 1);
    EXPECT_EQ(newFaces(OpenBoughtPack, 0), 0) << "all seven of that arena are his";
}

TEST_F(PacksTest, WhoeverLiesGainsNothing) {
    const auto server = Start();
    const Json id = IdOf(LogIn(*server, client));
    const auto change = [&](const std::function<void(ServedPlayer&)>& action) {
        server->Transact([&] { action(*server->Find(id.Integer())); });
    };
    const auto belongings = [&] {
        Json login = Ask(*server, client, "login", Json::Object().Set("userId", id));
        Json all = Json::Object();
        for (const char* const part : {"currencies", "squad", "ballsInventory", "matchPacks", "goalGiftReward", "freeGiftReward"})
            all.Set(part, login[part]);
        return all;
    };
    const auto refuse = [&](const char* lie, const char* event, const char* request) {
        EXPECT_TRUE(Ask(*server, client, event, Json::Parse(request)).IsNull()) << lie;
    };
    // Slots: a pack that waits, one whose time runs, none, none. Card 33 has copies for a level, 24 isn't his.
    change([](ServedPlayer& player) {
        WinMatchPack(player, 0);
        WinMatchPack(player, 0);
        GiveCopies(player, 33, 3);
        CountGoals(player, 9);
    });
    EXPECT_FALSE(Ask(*server, client, "unlock_match_pack", Json::Object().Set("indexOfPack", 1)).IsNull());

    const Json before = belongings();
    refuse("a card that he doesn't have", "select_player", R"({"playerId":24,"zoneId":1})");
    refuse("a striker in goal", "select_player", R"({"playerId":33,"zoneId":7})");
    refuse("a level of a strange card", "upgrade_player", R"({"playerId":24,"priceInCoins":100})");
    refuse("a level without copies", "upgrade_player", R"({"playerId":30,"priceInCoins":30})");
    refuse("a level for nothing", "upgrade_player", R"({"playerId":33,"priceInCoins":0})");
    refuse("a ball that he doesn't have", "select_ball", R"({"typeId":2})");
    refuse("an offer of nobody", "purchase_ball_shop_item", R"({"productId":"ball_0_3","priceInGems":0})");
    refuse("balls at half the price", "purchase_ball_shop_item", R"({"productId":"ball_1_10","priceInGems":7})");
    refuse("nine goals of ten", "open_goal_pack", R"({"videoWatchedInfo":null})");
    refuse("two packs at a time", "unlock_match_pack", R"({"indexOfPack":0})");
    refuse("an empty slot", "unlock_match_pack", R"({"indexOfPack":2})");
    refuse("a locked pack", "open_match_pack", R"({"indexOfPack":0})");
    refuse("a pack before its time", "open_match_pack", R"({"indexOfPack":1})");
    refuse("the pack after a match, without a match", "instant_open_match_pack", R"({"indexOfPack":-1,"priceInGems":2})");
    refuse("a pack for less", "instant_open_match_pack", R"({"indexOfPack":1,"priceInGems":7})");
    refuse("a pack of no arena", "get_pack_info", R"({"typeId":0,"level":99})");
    refuse("another ball than the video's", "video_ad_add_ball", R"({"rewardInfo":{"ball":{"typeId":1,"amount":50}}})");
    refuse("a day for half an hour's video", "video_ad_match_pack_speed_up", R"({"indexOfPack":1,"speedUpIntervalInSeconds":86400})");
    refuse("less time than none", "video_ad_match_pack_speed_up", R"({"indexOfPack":1,"speedUpIntervalInSeconds":-9223372036854775807})");
    EXPECT_EQ(belongings(), before);

    // What a minute ago was the price is one still.
    now += 60'000;
    EXPECT_FALSE(Ask(*server, client, "instant_open_match_pack", Json::Parse(R"({"indexOfPack":1,"priceInGems":8})")).IsNull());
    change([](ServedPlayer& player) { CountGoals(player, 30); });
    EXPECT_FALSE(Ask(*server, client, "open_goal_pack", Json::Object()).IsNull());
    change([](ServedPlayer& player) { CountGoals(player, 30); });
    refuse("the next one at once", "open_goal_pack", R"({"videoWatchedInfo":null})");
    change([](ServedPlayer& player) {
        Wallet purse(player);
        purse.Pay(purse.Amounts());
    });
    refuse("a level without coins", "upgrade_player", R"({"playerId":33,"priceInCoins":30})");
    refuse("balls without gems", "purchase_ball_shop_item", R"({"productId":"ball_1_10","priceInGems":14})");
    refuse("a pack without gems", "instant_open_match_pack", R"({"indexOfPack":0,"priceInGems":2})");
}

} // namespace
