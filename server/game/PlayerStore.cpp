#include "server/game/PlayerStore.h"

#include <sqlite3.h>

#include <cstdio>
#include <fstream>
#include <limits>
#include <stdexcept>

// A command with its values, which never become part of its text.
class PlayerStore::Statement {
public:
    Statement(sqlite3* database, const char* command) : database(database) {
        Check(sqlite3_prepare_v2(database, command, -1, &statement, nullptr));
    }
    ~Statement() { sqlite3_finalize(statement); }
    Statement(const Statement&) = delete;

    Statement& Bind(std::int64_t value) {
        Check(sqlite3_bind_int64(statement, ++bound, value));
        return *this;
    }
    Statement& Bind(const std::string& value) {
        Check(sqlite3_bind_text(statement, ++bound, value.data(), int(value.size()), SQLITE_TRANSIENT));
        return *this;
    }
    // Whether there is a row.
    bool Step() {
        const int result = sqlite3_step(statement);
        if (result != SQLITE_ROW && result != SQLITE_DONE)
            Check(result);
        return result == SQLITE_ROW;
    }
    std::int64_t Number() const { return sqlite3_column_int64(statement, 0); }
    std::string Text() const {
        const auto* const text = reinterpret_cast<const char*>(sqlite3_column_text(statement, 0));
        return {text, std::size_t(sqlite3_column_bytes(statement, 0))};
    }

private:
    void Check(int result) const {
        if (result != SQLITE_OK)
            throw std::runtime_error(std::string("The players' store failed: ") + sqlite3_errmsg(database));
    }

    sqlite3* database;
    sqlite3_stmt* statement = nullptr;
    int bound = 0;
};

// One that isn't there passes it.
static bool FailsCheck(const std::filesystem::path& path) {
    sqlite3* database = nullptr;
    sqlite3_stmt* check = nullptr;
    sqlite3_open(path.c_str(), &database);
    sqlite3_busy_timeout(database, 2000);
    int result = sqlite3_prepare_v2(database, "PRAGMA quick_check(1)", -1, &check, nullptr);
    if (result == SQLITE_OK)
        result = sqlite3_step(check);
    const bool fails = result == SQLITE_CORRUPT || result == SQLITE_NOTADB ||
                       (result == SQLITE_ROW && std::string(reinterpret_cast<const char*>(sqlite3_column_text(check, 0))) != "ok");
    sqlite3_finalize(check);
    sqlite3_close(database);
    return fails;
}

// The check takes a disk that fails for a moment for a damaged file.
static bool IsDamaged(const std::filesystem::path& path) {
    if (!FailsCheck(path))
        return false;
    std::ifstream file(path, std::ios::binary);
    file.ignore(std::numeric_limits<std::streamsize>::max());
    return file.eof() && FailsCheck(path);
}

// Those that were set aside lie beside it.
static std::string Kept(const std::filesystem::path& path, int number) {
    return path.string() + ".broken" + (number > 1 ? std::to_string(number) : "");
}

static int CountKept(const std::filesystem::path& path) {
    int count = 0;
    while (std::filesystem::exists(Kept(path, count + 1)))
        ++count;
    return count;
}

static void SetAside(const std::filesystem::path& path) {
    const std::string kept = Kept(path, CountKept(path) + 1);
    std::fprintf(stderr, "The players' store is damaged. It is kept as %s\n", kept.c_str());
    for (const char* const part : {"", "-wal", "-shm"})
        if (const std::string name = path.string() + part; std::filesystem::exists(name))
            std::filesystem::rename(name, kept + part);
}

PlayerStore::PlayerStore(const std::filesystem::path& path) {
    if (!path.empty() && IsDamaged(path))
        SetAside(path);
    const std::string name = path.empty() ? ":memory:" : path.string();
    if (sqlite3_open(name.c_str(), &database) != SQLITE_OK) {
        const std::string reason = sqlite3_errmsg(database);
        sqlite3_close(database);
        throw std::runtime_error("The players' store " + name + " can't be opened: " + reason);
    }
    sqlite3_busy_timeout(database, 2000);
    Run("PRAGMA journal_mode = WAL");
    Run("PRAGMA synchronous = FULL");
    // Other players get to see these numbers. Those below are the stand-in opponents'. Phones go on naming players who were
    // set aside: their numbers become nobody else's.
    Run("CREATE TABLE IF NOT EXISTS players (id INTEGER PRIMARY KEY AUTOINCREMENT)");
    Run("CREATE TABLE IF NOT EXISTS identities (network INTEGER, identity TEXT, player INTEGER NOT NULL, "
        "PRIMARY KEY (network, identity))");
    Run("CREATE TABLE IF NOT EXISTS documents (player INTEGER, subject TEXT, text TEXT NOT NULL, "
        "PRIMARY KEY (player, subject))");
    Statement(database, "INSERT INTO sqlite_sequence (name, seq) SELECT 'players', ? "
                        "WHERE NOT EXISTS (SELECT 1 FROM sqlite_sequence WHERE name = 'players')")
        .Bind(100000 * std::int64_t(1 + CountKept(path)))
        .Step();
}

PlayerStore::~PlayerStore() { sqlite3_close(database); }

void PlayerStore::Run(const char* command) { Statement(database, command).Step(); }
void PlayerStore::Begin() { Run("BEGIN IMMEDIATE"); }
void PlayerStore::Commit() { Run("COMMIT"); }
void PlayerStore::Rollback() {
    if (!sqlite3_get_autocommit(database)) // some errors have rolled back already
        Run("ROLLBACK");
}

std::int64_t PlayerStore::AddPlayer() {
    Run("INSERT INTO players DEFAULT VALUES");
    return sqlite3_last_insert_rowid(database);
}

bool PlayerStore::HasPlayer(std::int64_t id) {
    return Statement(database, "SELECT 1 FROM players WHERE id = ?").Bind(id).Step();
}

std::vector<std::int64_t> PlayerStore::Players() {
    std::vector<std::int64_t> ids;
    Statement statement(database, "SELECT id FROM players ORDER BY id");
    while (statement.Step())
        ids.push_back(statement.Number());
    return ids;
}

std::optional<std::string> PlayerStore::Document(std::int64_t player, const std::string& subject) {
    Statement statement(database, "SELECT text FROM documents WHERE player = ? AND subject = ?");
    if (!statement.Bind(player).Bind(subject).Step())
        return std::nullopt;
    return statement.Text();
}

void PlayerStore::SetDocument(std::int64_t player, const std::string& subject, const std::string& text) {
    Statement(database, "INSERT OR REPLACE INTO documents (player, subject, text) VALUES (?, ?, ?)")
        .Bind(player)
        .Bind(subject)
        .Bind(text)
        .Step();
}

std::optional<std::int64_t> PlayerStore::PlayerOf(int network, const std::string& identity) {
    Statement statement(database, "SELECT player FROM identities WHERE network = ? AND identity = ?");
    if (!statement.Bind(std::int64_t(network)).Bind(identity).Step())
        return std::nullopt;
    return statement.Number();
}

void PlayerStore::SetIdentity(int network, const std::string& identity, std::int64_t player) {
    Statement(database, "INSERT OR REPLACE INTO identities (network, identity, player) VALUES (?, ?, ?)")
        .Bind(std::int64_t(network))
        .Bind(identity)
        .Bind(player)
        .Step();
}

void PlayerStore::RemoveIdentity(int network, const std::string& identity) {
    Statement(database, "DELETE FROM identities WHERE network = ? AND identity = ?")
        .Bind(std::int64_t(network))
        .Bind(identity)
        .Step();
}
