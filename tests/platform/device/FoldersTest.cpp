#include "platform/device/Folders.h"

#include "platform/base/Exception.h"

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
