/*
 * Keeps integers, floats and texts by key in memory and saves them to a JSON file in the
 * background. The functions of Preferences go through one Store, which loads the file when it is
 * first asked for. A setter changes the memory under a mutex, notes the key and wakes a saving
 * thread; that one waits a little, then merges the noted keys into what the file holds by then. A
 * second mutex keeps the saves of this process apart, a lock file those of several processes.
 */
#include "platform/device/Preferences.h"

#include "platform/base/Json.h"
#include "platform/base/Log.h"
#include "platform/device/Folders.h"
#include "platform/device/PrivateFile.h"

#include <condition_variable>
#include <set>
#include <thread>

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

namespace {

namespace fs = std::filesystem;

// Long enough to take in what is written together.
constexpr auto SaveDelay = std::chrono::milliseconds(200);

// A key lies in one of the three maps at most, since Write removes it from all of them before it
// is set. So SetText on a key that held an integer makes GetInt return 0.
struct Contents {
    std::map<std::string, std::int32_t> integers;
    std::map<std::string, float> floats;
    std::map<std::string, std::string> texts;

    REFLECT(Contents, integers, floats, texts);

    void Remove(const std::string& key) {
        integers.erase(key);
        floats.erase(key);
        texts.erase(key);
    }
    // What the others hold under the key, maybe nothing.
    void Take(const std::string& key, const Contents& others) {
        // Removing first carries deletions over too: a key that the others lack is gone
        // afterwards.
        Remove(key);
        const auto take = [&key](auto& own, const auto& from) {
            if (const auto found = from.find(key); found != from.end())
                own.insert(*found);
        };
        take(integers, others.integers);
        take(floats, others.floats);
        take(texts, others.texts);
    }
};

template <class T>
T FindOrDefault(const std::map<std::string, T>& values, const std::string& key) {
    const auto found = values.find(key);
    return found == values.end() ? T() : found->second;
}

[[noreturn]] void ThrowSystemError(const std::string& action) {
    throw IOException(action + ": " + std::generic_category().message(errno));
}

// None when there is no such file. Throws when it can't be read, which is something else.
std::optional<std::string> ReadFile(const fs::path& path) {
    const int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    if (file < 0 && errno == ENOENT)
        return std::nullopt;
    if (file < 0)
        ThrowSystemError("Opening " + path.string());
    std::string text;
    char buffer[4096];
    ssize_t count = 0;
    // An interrupted read gives -1 with EINTR and is tried again; max turns that -1 into 0 bytes
    // to append.
    while ((count = read(file, buffer, sizeof buffer)) > 0 || (count < 0 && errno == EINTR))
        text.append(buffer, std::size_t(std::max<ssize_t>(count, 0)));
    const int error = errno;
    close(file);
    if (count < 0) {
        errno = error;
        ThrowSystemError("Reading " + path.string());
    }
    return text;
}

// Held by the one game that saves at the moment. It goes with the process, however that ends.
class FileLock {
public:
    explicit FileLock(const fs::path& path) : file(open(path.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, S_IRUSR | S_IWUSR)) {
        if (file < 0)
            ThrowSystemError("Opening " + path.string());
        // Tried without blocking, so that a game that hangs with the lock can't stop this one for
        // good: after 100 pauses of 10 ms, about a second, the constructor gives up.
        for (int attempt = 0; flock(file, LOCK_EX | LOCK_NB) != 0; ++attempt) {
            if (errno != EWOULDBLOCK && errno != EINTR)
                return; // some network folders know no locks; better saved without than never
            if (attempt == 100) {
                // A constructor that throws gets no destructor call, so the file is closed by
                // hand.
                close(file);
                throw IOException("Another game holds " + path.string());
            }
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
        }
    }
    ~FileLock() { close(file); }
    FileLock(const FileLock&) = delete;

private:
    const int file;
};

class Store {
public:
    static Store& Get() {
        // Never destroyed, because the detached saving thread may still use it while the process
        // ends.
        static Store& store = *new Store;
        isInUse = true;
        return store;
    }
    // Tools that keep nothing leave the player's folders alone.
    static bool IsInUse() { return isInUse; }

    template <class Reader>
    auto Read(Reader read) {
        // The result is returned by value, so a text is copied while the lock is held. The mutex
        // isn't recursive: what runs under it must not call the Store again.
        const std::lock_guard lock(mutex);
        return read(std::as_const(contents));
    }

    template <class Change>
    void Write(const std::string& key, Change change) {
        const std::lock_guard lock(mutex);
        contents.Remove(key);
        change(contents);
        changedKeys.insert(key);
        isSaveDue = true;
        // Only the first write starts the thread, and the mutex held here keeps two writers from
        // both doing so.
        if (!std::exchange(hasSaver, true))
            std::thread(&Store::SaveChanges, this).detach();
        changed.notify_one();
    }

    // Another game may have saved meanwhile: only what this one has changed is changed in the file.
    void Save() {
        // Held to the end, so that a save asked for by the game and one of the saving thread
        // follow each other. The other mutex is held only for the copy: the game can read and
        // write during the disk work.
        const std::lock_guard saving(fileMutex);
        Contents own;
        std::set<std::string> keys;
        {
            const std::lock_guard lock(mutex);
            if (changedKeys.empty() || !isReadable)
                return;
            own = contents;
            // Taken out together with the copy: a key written from here on is noted anew and goes
            // into the next save.
            keys = std::exchange(changedKeys, {});
        }
        try {
            // The lock is on a file of its own, since WritePrivateFile puts a new file in the
            // place of the old one, and a lock on that would stay with the old.
            const FileLock lock(path.string() + ".lock");
            // If the file holds a=1, b=5 and only a was set to 2 here, it becomes a=2, b=5, even
            // if b is still 1 in this game's memory. Without a usable file, everything in memory
            // is written.
            Contents saved = ReadContents().value_or(own);
            for (const std::string& key : keys)
                saved.Take(key, own);
            WritePrivateFile(path, WriteRecordJson(saved, JsonLayout::Indented));
        } catch (const std::exception& exception) {
            EngineLog::Error(std::string("The preferences aren't saved. ") + exception.what());
            const std::lock_guard lock(mutex);
            changedKeys.merge(keys);
        }
    }

private:
    Store() : path(Folders::Get().gameData / "preferences.json") { Load(); }

    void Load() {
        try {
            contents = ReadContents().value_or(Contents());
        } catch (const IOException& exception) {
            // It may hold the player's account: nothing is to take its place.
            isReadable = false;
            EngineLog::Error("The preferences can't be read, and nothing will be saved. " + exception.Message());
        }
    }

    // None when there is no file or a broken one.
    std::optional<Contents> ReadContents() const {
        const std::optional<std::string> text = ReadFile(path);
        if (!text)
            return std::nullopt;
        try {
            return ReadJson<Contents>(*text);
        } catch (const FormatException&) {
            // The error may quote the text, which nobody else is to see.
            const fs::path kept = path.string() + ".broken";
            EngineLog::Error("The preferences can't be read. They are kept as " + kept.string());
            std::error_code error;
            fs::rename(path, kept, error);
            return std::nullopt;
        }
    }

    [[noreturn]] void SaveChanges() {
        for (;;) {
            {
                std::unique_lock lock(mutex);
                changed.wait(lock, [this] { return isSaveDue; });
                // Cleared before the pause, so a write during it sets the flag again and brings
                // another round. That round finds no changed keys if this save has already taken
                // them.
                isSaveDue = false;
            }
            std::this_thread::sleep_for(SaveDelay);
            Save();
        }
    }

    inline static std::atomic<bool> isInUse = false;

    const fs::path path;
    std::mutex fileMutex; // taken before the other one
    std::mutex mutex;
    std::condition_variable changed;
    Contents contents;
    std::set<std::string> changedKeys; // since the last save
    bool isReadable = true;
    bool isSaveDue = false;
    bool hasSaver = false;
};

} // namespace

bool Preferences::HasKey(const std::string& key) {
    return Store::Get().Read([&](const Contents& contents) {
        return contents.integers.contains(key) || contents.floats.contains(key) || contents.texts.contains(key);
    });
}

std::int32_t Preferences::GetInt(const std::string& key) {
    return Store::Get().Read([&](const Contents& contents) { return FindOrDefault(contents.integers, key); });
}

float Preferences::GetFloat(const std::string& key) {
    return Store::Get().Read([&](const Contents& contents) { return FindOrDefault(contents.floats, key); });
}

std::string Preferences::GetText(const std::string& key) {
    return Store::Get().Read([&](const Contents& contents) { return FindOrDefault(contents.texts, key); });
}

void Preferences::SetInt(const std::string& key, std::int32_t value) {
    Store::Get().Write(key, [&](Contents& contents) { contents.integers[key] = value; });
}

void Preferences::SetFloat(const std::string& key, float value) {
    // JSON has no number for NaN or infinity.
    if (!std::isfinite(value))
        throw ArgumentException("Not a finite number", "value");
    Store::Get().Write(key, [&](Contents& contents) { contents.floats[key] = value; });
}

void Preferences::SetText(const std::string& key, std::string value) {
    Store::Get().Write(key, [&](Contents& contents) { contents.texts[key] = std::move(value); });
}

void Preferences::DeleteKey(const std::string& key) {
    // Write itself removes the key and notes it, so the next save removes it from the file too.
    Store::Get().Write(key, [](Contents&) {});
}

void Preferences::Save() {
    // Asking first avoids making a Store, and with it reading the file, just to save nothing.
    if (Store::IsInUse())
        Store::Get().Save();
}
