#pragma once

#include <cstdint>
#include <vector>

// A bundle with rules of the game that could come from the network. This game brings its own.
class GameMechanicsLoader {
public:
    enum class Status { NotStarted = 0, Started = 1, Failed = 2, Complete = 3 };
    static constexpr const char* BundleName = "game_mechanics";

    static void Fetch() { status = Status::Complete; }
    // Nullptr when there is none.
    static void OnGameMechanicsFetched(const std::vector<std::uint8_t>* packed);
    static void UnloadMechanics();

    static Status GameMechanicsStatus() { return status; }
    static bool IsDone() { return status == Status::Complete; }
    static bool HasFailed() { return status == Status::Failed; }
    static int TryCount() { return tryCount; }

private:
    inline static Status status = Status::NotStarted;
    inline static int tryCount = 0;
};
