/*
 * Decides where the program reads and writes, once per process. Set may choose folders beforehand;
 * the first Get takes those or looks for the device's own, makes sure that the two writable ones
 * can be used, and publishes them for good. Later calls read an atomic pointer without locking.
 * ScratchFolders and ScratchHome steer this choice towards a temporary folder, so they have to
 * come before the first Get.
 */
#include "platform/device/Folders.h"

#include "platform/base/Exception.h"
#include "platform/base/Log.h"

#include <atomic>
#include <cstdlib>
#include <mutex>

#include <unistd.h>

namespace {

namespace fs = std::filesystem;

constexpr const char* GameFolder = "free-kick-football";

std::mutex foldersMutex;
// Once set it is neither changed nor deleted, so references from Get stay valid. The mutex guards
// this step and chosenFolders.
std::atomic<const Folders*> foldersInUse = nullptr;
const Folders* chosenFolders = nullptr;

// By the convention of Linux desktops: a variable, or a folder in the player's home.
fs::path UserFolder(const char* variable, const char* folderAtHome) {
    // A relative path in the variable is ignored. With HOME as "/home/player" and no variable, the
    // data goes below "/home/player/.local/share"; without HOME, below the system's temporary
    // folder.
    if (const char* folder = std::getenv(variable); folder && fs::path(folder).is_absolute())
        return folder;
    const char* home = std::getenv("HOME");
    return home && *home ? fs::path(home) / folderAtHome : fs::temp_directory_path() / folderAtHome;
}

// Where the game was built the content lies above the program.
fs::path FindContent(const fs::path& program) {
    // Climbs from the program's folder and takes the nearest "assets"; the root itself isn't
    // looked at. If none is found, the path beside the program is returned although it doesn't
    // exist.
    for (fs::path folder = program; folder != folder.root_path(); folder = folder.parent_path())
        if (fs::is_directory(folder / "assets"))
            return folder / "assets";
    return program / "assets";
}

bool CanKeepFilesIn(const fs::path& folder) {
    // A folder that exists already is no error here, so access has to tell whether it can be
    // written.
    std::error_code error;
    fs::create_directories(folder, error);
    return !error && access(folder.c_str(), W_OK) == 0;
}

fs::path MakeScratchFolder() {
    std::string name = (fs::temp_directory_path() / "free-kick-XXXXXX").string();
    // mkdtemp creates the folder and writes its real name over the six X in place.
    if (!mkdtemp(name.data()))
        throw IOException("No temporary folder can be made at " + name);
    return name;
}

} // namespace

Folders Folders::Find() {
    const fs::path program = fs::read_symlink("/proc/self/exe").parent_path();
    return {.application = program,
            .packagedContent = FindContent(program),
            .package = program / "package",
            .gameData = UserFolder("XDG_DATA_HOME", ".local/share") / GameFolder,
            .temporary = UserFolder("XDG_CACHE_HOME", ".cache") / GameFolder};
}

const Folders& Folders::Get() {
    if (const Folders* folders = foldersInUse)
        return *folders;
    std::string forgetfulFolder;
    {
        const std::lock_guard lock(foldersMutex);
        // Asked again under the lock: another thread may have finished while this one waited.
        if (!foldersInUse) {
            auto* folders = new Folders(chosenFolders ? *chosenFolders : Find());
            if (!CanKeepFilesIn(folders->gameData)) {
                forgetfulFolder = folders->gameData;
                folders->gameData = MakeScratchFolder();
            }
            if (!CanKeepFilesIn(folders->temporary))
                folders->temporary = MakeScratchFolder();
            // Stored last, so that a thread which skips the lock only sees finished folders.
            foldersInUse = folders;
        }
    }
    // Logged after the lock is released and the folders are set, so a log that asks for them
    // itself doesn't block here.
    if (!forgetfulFolder.empty())
        EngineLog::Warning("Nothing of this game will be kept: " + forgetfulFolder + " can't be written");
    return *foldersInUse;
}

void Folders::Set(Folders folders) {
    const std::lock_guard lock(foldersMutex);
    if (foldersInUse)
        throw InvalidOperationException("The folders are in use already. Tests run one in a process: ctest does it");
    // Several calls before the first Get are allowed; the last one counts and the earlier choice
    // is freed.
    delete std::exchange(chosenFolders, new Folders(std::move(folders)));
}

ScratchFolders::ScratchFolders(Folders folders) {
    folder = MakeScratchFolder();
    folders.gameData = folder / "data";
    folders.temporary = folder / "temporary";
    Folders::Set(std::move(folders));
    // Fixes the choice at once and creates both folders, which don't exist until then.
    Folders::Get();
}

ScratchFolders::~ScratchFolders() {
    // With an error code, a failed removal doesn't throw out of the destructor.
    std::error_code error;
    fs::remove_all(folder, error);
}

ScratchHome::ScratchHome() : folder(MakeScratchFolder()) {
    // The two variables would win over HOME in UserFolder, so they have to go.
    setenv("HOME", folder.c_str(), 1);
    unsetenv("XDG_DATA_HOME");
    unsetenv("XDG_CACHE_HOME");
}

ScratchHome::~ScratchHome() {
    std::error_code error;
    fs::remove_all(folder, error);
}
