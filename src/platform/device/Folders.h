#pragma once

#include <filesystem>

// Where the game's files are. Found at the first use, the same from then on, readable from every thread.
struct Folders {
    std::filesystem::path application;     // the program's, only to be read
    std::filesystem::path packagedContent; // what comes with it, "assets" beside or above it; only to be read
    std::filesystem::path package;         // what the build made of it, "package" beside the program; only to be read
    std::filesystem::path gameData;        // what the game keeps
    std::filesystem::path temporary;       // what it can do without

    static const Folders& Get();
    // Only before the first use; the last two are created when they are missing. Where nothing can be written, others
    // take their place, and the log says that nothing will be kept.
    static void Set(Folders folders);
    // Those of the device.
    static Folders Find();
};

// New empty folders for what the program writes, removed at the end: for tests and tools.
class ScratchFolders {
public:
    explicit ScratchFolders(Folders others = Folders::Find());
    ~ScratchFolders();
    ScratchFolders(const ScratchFolders&) = delete;

private:
    std::filesystem::path folder;
};

// A new user's home, for this process and all that it starts; removed at the end. Made before the folders' first use.
class ScratchHome {
public:
    ScratchHome();
    ~ScratchHome();
    ScratchHome(const ScratchHome&) = delete;

    const std::filesystem::path folder;
};
