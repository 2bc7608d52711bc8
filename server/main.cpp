#include "platform/base/Json.h"
#include "records/LocalServices.h"
#include "server/LocalServer.h"

#include <boost/asio/error.hpp>
#include <boost/system/system_error.hpp>

#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <fcntl.h>
#include <fstream>
#include <sys/file.h>
#include <unistd.h>

namespace fs = std::filesystem;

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

// Another user's services may have that port. Then these take a free one, and the same from then on: a game that is still open
// finds them when they start again. The file tells it to the games.
std::unique_ptr<LocalServer> Start(LocalServer::Options options, const fs::path& portFile) {
    std::ifstream(portFile) >> options.port;
    std::unique_ptr<LocalServer> server;
    try {
        server = std::make_unique<LocalServer>(options);
    } catch (const boost::system::system_error& error) {
        if (error.code() != boost::asio::error::address_in_use)
            throw;
        options.port = 0;
        server = std::make_unique<LocalServer>(options);
    }
    if (!(std::ofstream(portFile) << server->Port() << std::endl))
        throw std::runtime_error(portFile.string() + " can't be written");
    return server;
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
        const fs::path folder = LocalServicesFolder();
        fs::create_directories(folder);
        const fs::path portFile = folder / "port";
        const int running = open(portFile.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
        if (running < 0)
            throw std::runtime_error(portFile.string() + " can't be written");
        if (flock(running, LOCK_EX | LOCK_NB) != 0)
            throw std::runtime_error("they run already");
        auto server = Start({.port = std::atoi(arguments[1]),
                             .deskKey = DeskKey(),
                             .analyticsPort = AnalyticsPort,
                             .keepsRequests = false,
                             .game = {.players = folder / "players.db", .tutorialFinished = false, .tellsDailyGift = true}},
                            portFile);
        std::printf("The local services listen at %s; the shop takes play money\n", server->Url("/").c_str());
        std::fflush(stdout);
        WaitForEnd(endings, count == 3 ? arguments[2] : nullptr);
        server.reset();
        close(running); // before the games' lock, for which the next game waits
    } catch (const std::exception& exception) {
        std::fprintf(stderr, "The local services can't start: %s\n", exception.what());
        return 1;
    }
}
