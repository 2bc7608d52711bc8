#include "CommonTime.h"

#include "platform/base/Exception.h"

#include <algorithm>
#include <atomic>
#include <chrono>
#include <limits>
#include <thread>

#include <fcntl.h>
#include <sys/mman.h>
#include <unistd.h>

static constexpr std::int64_t Ahead = 50'000;
static constexpr std::int64_t Absent = std::numeric_limits<std::int64_t>::max();

// Zeros are a fresh one.
struct CommonTime::Content {
    struct Game {
        std::atomic<bool> isThere;
        std::atomic<std::int64_t> time;
    };
    Game games[4];
    std::atomic<std::int64_t> latest; // goes on while nobody is there
    std::atomic<int> arrived;
};

CommonTime::CommonTime(const std::filesystem::path& file) {
    const int opened = open(file.c_str(), O_RDWR | O_CREAT, 0600);
    if (opened < 0 || ftruncate(opened, sizeof(Content)) != 0)
        throw InvalidOperationException("the games have no time in common: " + file.string());
    content = static_cast<Content*>(mmap(nullptr, sizeof(Content), PROT_READ | PROT_WRITE, MAP_SHARED, opened, 0));
    close(opened);
}
CommonTime::~CommonTime() { munmap(content, sizeof(Content)); }

std::int64_t CommonTime::Now() const {
    std::int64_t slowest = Absent;
    for (const Content::Game& game : content->games)
        if (game.isThere)
            slowest = std::min(slowest, game.time.load());
    std::int64_t latest = content->latest;
    while (slowest != Absent && slowest > latest && !content->latest.compare_exchange_weak(latest, slowest))
        ;
    return content->latest;
}

void CommonTime::Join(int game) {
    content->games[game].time = Now();
    content->games[game].isThere = true;
}
void CommonTime::Leave(int game) { content->games[game].isThere = false; }

void CommonTime::Reach(int game, std::int64_t time) {
    content->games[game].time = time;
    const auto patience = std::chrono::steady_clock::now() + std::chrono::minutes(2);
    while (time > Now() + Ahead) {
        std::this_thread::sleep_for(std::chrono::microseconds(200));
        if (std::chrono::steady_clock::now() > patience) // it has died
            for (Content::Game& other : content->games)
                if (other.time + Ahead < time)
                    other.isThere = false;
    }
}

int CommonTime::Arrive() { return ++content->arrived; }
int CommonTime::Arrived() const { return content->arrived; }
