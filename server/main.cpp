#include "platform/base/Json.h"
#include "records/LocalServices.h"
#include "server/LocalServer.h"

#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <fcntl.h>
#include <fstream>
#include <sys/file.h>

namespace {

constexpr int SecondsAfterLastGame = 5;
constexpr int AnalyticsPort = 7705; // every game knows it

// Each game that ./play opens holds a lock on this file together with the others, until it ends, however that happens. Whoever
// can have it alone knows that no game is left. The server keeps it then, so that the next game waits and starts a new one.
bool IsLastGameGone(int lock) { return flock(lock, LOCK_EX | LOCK_NB) == 0; }

void WaitForEnd(const sigset_t& endings, const char* lockFile) {
    if (!lockFile) {
        int signal = 0;
        sigwait(&endings, &signal);
        return;
    }
    const int lock = open(lockFile, O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    if (lock < 0)
        throw std::runtime_error(std::string("there is no ") + lockFile);
    const timespec second{.tv_sec = 1, .tv_nsec = 0};
    for (int idle = 0; sigtimedwait(&endings, nullptr, &second) < 0;) {
        if (!IsLastGameGone(lock)) {
            idle = 0;
            continue;
        }
        if (++idle >= SecondsAfterLastGame)
            return;
        flock(lock, LOCK_UN);
    }
}

// That which the game has, too.
std::string DeskKey() {
    std::ifstream file("assets/deployment.json");
    return Json::Parse(std::string{std::istreambuf_iterator<char>(file), {}})["supportDeskKey"].Text();
}

} // namespace

// local-server PORT [GAMES]   starts in the repository's top folder. Runs until it is told to end, or with a file that games
// lock until some seconds after the last one has gone.
int main(int count, char** arguments) {
    if (count != 2 && count != 3) {
        std::fputs("local-server PORT [GAMES]\n", stderr);
        return 2;
    }
    sigset_t endings;
    sigemptyset(&endings);
    sigaddset(&endings, SIGINT);
    sigaddset(&endings, SIGTERM);
    sigprocmask(SIG_BLOCK, &endings, nullptr); // before there are threads: they all leave them to this one

    try {
        const std::filesystem::path folder = LocalServicesFolder();
        std::filesystem::create_directories(folder);
        const LocalServer server({.port = std::atoi(arguments[1]),
                                  .deskKey = DeskKey(),
                                  .analyticsPort = AnalyticsPort,
                                  .keepsRequests = false,
                                  .game = {.players = folder / "players.db", .tutorialFinished = false, .tellsDailyGift = true}});
        std::printf("The local services listen at %s; the shop takes play money\n", server.Url("/").c_str());
        std::fflush(stdout);
        WaitForEnd(endings, count == 3 ? arguments[2] : nullptr);
    } catch (const std::exception& exception) {
        std::fprintf(stderr, "The local services can't start: %s\n", exception.what());
        return 1;
    }
}
