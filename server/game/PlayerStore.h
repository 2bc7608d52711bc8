#pragma once

#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>
#include <vector>

struct sqlite3;
struct sqlite3_stmt;

// The players on disk: a table of players, one of their identities in other networks, and one with a document for each
// player and subject. What Commit has returned from survives a killed process.
class PlayerStore {
public:
    // An empty path keeps them in memory.
    explicit PlayerStore(const std::filesystem::path& path);
    ~PlayerStore();
    PlayerStore(const PlayerStore&) = delete;

    void Begin();
    void Commit();
    void Rollback();

    std::int64_t AddPlayer();
    bool HasPlayer(std::int64_t id);
    std::vector<std::int64_t> Players();

    std::optional<std::string> Document(std::int64_t player, const std::string& subject);
    void SetDocument(std::int64_t player, const std::string& subject, const std::string& text);

    // Who is known by that name in that network.
    std::optional<std::int64_t> PlayerOf(int network, const std::string& identity);
    void SetIdentity(int network, const std::string& identity, std::int64_t player);
    void RemoveIdentity(int network, const std::string& identity);

private:
    class Statement;

    void Run(const char* command);

    sqlite3* database = nullptr;
};
