#include "online/channel/MessageEvents.h"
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

} // namespace
