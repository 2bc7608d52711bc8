#pragma once

#include <cstdint>
#include <filesystem>

// The time of several games that each step by hand in a process of their own: none gets ahead of the others. Lies in a file
// that all of them have open.
class CommonTime {
public:
    explicit CommonTime(const std::filesystem::path& file);
    ~CommonTime();
    CommonTime(const CommonTime&) = delete;

    // Microseconds since the file was made: those of the slowest game.
    std::int64_t Now() const;

    // From here on the others wait for this game. Whoever starts a process for it does so first.
    void Join(int game);
    // It has ended, or was killed.
    void Leave(int game);
    // It is there; waits until the others nearly are.
    void Reach(int game, std::int64_t time);

    // Counts those who have come to a place where they meet.
    int Arrive();
    int Arrived() const;

private:
    struct Content;
    Content* content;
};
