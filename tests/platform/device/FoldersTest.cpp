#include "platform/device/Folders.h"

#include "platform/base/Exception.h"
#include "platform/base/Log.h"

#include <fstream>
#include <gtest/gtest.h>

namespace {

TEST(Folders, AreChosenBeforeTheFirstUseOnly) {
    std::filesystem::path data;
    {
        const ScratchFolders scratch;
        data = Folders::Get().gameData;
        EXPECT_TRUE(std::filesystem::is_directory(data));
        EXPECT_TRUE(std::filesystem::is_directory(Folders::Get().temporary));
        EXPECT_THROW(Folders::Set(Folders::Find()), InvalidOperationException);
    }
    EXPECT_FALSE(std::filesystem::exists(data));
}

TEST(Folders, AGameThatCantWriteGoesOnInATemporaryFolder) {
    Folders folders = Folders::Find();
    folders.gameData = "/proc/data";
    folders.temporary = "/proc/temporary";
    Folders::Set(folders);
    LogCollector log;
    const std::filesystem::path data = Folders::Get().gameData;
    const std::filesystem::path temporary = Folders::Get().temporary;
    std::ofstream(data / "file") << "text";
    EXPECT_EQ(std::filesystem::file_size(data / "file"), 4u);
    EXPECT_TRUE(std::filesystem::is_directory(temporary));
    EXPECT_TRUE(log.Contains("Nothing of this game will be kept"));
    EXPECT_EQ(log.Lines().size(), 1u);
    std::filesystem::remove_all(data);
    std::filesystem::remove_all(temporary);
}

TEST(Folders, FollowTheDesktopsVariables) {
    setenv("XDG_DATA_HOME", "/data", 1);
    setenv("XDG_CACHE_HOME", "not/absolute", 1);
    setenv("HOME", "/home/player", 1);
    const Folders folders = Folders::Find();
    EXPECT_EQ(folders.gameData, "/data/free-kick-football");
    EXPECT_EQ(folders.temporary, "/home/player/.cache/free-kick-football");
    EXPECT_TRUE(std::filesystem::is_directory(folders.application));
}

} // namespace
