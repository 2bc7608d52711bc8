#include "platform/device/Preferences.h"

#include "platform/base/Json.h"
#include "platform/base/Log.h"
#include "platform/device/Folders.h"
#include "platform/scene/FrameLoop.h"

#include <gtest/gtest.h>

#include <csignal>
#include <fstream>
#include <thread>

#include <sys/wait.h>
#include <unistd.h>

namespace {

namespace fs = std::filesystem;

class PreferencesTest : public testing::Test {
protected:
    // What another run of the game does, which is killed as soon as the file holds this key.
    template <class Run>
    static void RunAndKill(std::string_view key, Run run) {
        const pid_t other = fork();
        if (other == 0) {
            run();
            for (;;)
                pause();
        }
        for (int wait = 0; wait < 3000 && SavedText().find(key) == std::string::npos; ++wait)
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
        kill(other, SIGKILL);
        int status = 0;
        waitpid(other, &status, 0);
        EXPECT_TRUE(WIFSIGNALED(status));
    }

    static fs::path File() { return Folders::Get().gameData / "preferences.json"; }
    static std::string SavedText() {
        std::ifstream file(File());
        return {std::istreambuf_iterator<char>(file), {}};
    }

    ScratchFolders folders;
};

TEST_F(PreferencesTest, OutliveAKilledProcess) {
    RunAndKill("empty", [] {
        Preferences::SetText("userId", "9007199254740993");
        Preferences::SetInt("vibration", -7);
        Preferences::SetFloat("volume", 0.1f);
        Preferences::SetText("gone", "x");
        Preferences::DeleteKey("gone");
        Preferences::SetText("empty", "");
    });
    EXPECT_EQ(Preferences::GetText("userId"), "9007199254740993");
    EXPECT_EQ(Preferences::GetInt("vibration"), -7);
    EXPECT_EQ(Preferences::GetFloat("volume"), 0.1f);
    EXPECT_TRUE(Preferences::HasKey("empty"));
    EXPECT_FALSE(Preferences::HasKey("gone"));
    EXPECT_EQ(Preferences::GetInt("userId"), 0);
    EXPECT_EQ(fs::status(File()).permissions(), fs::perms::owner_read | fs::perms::owner_write);
}

TEST_F(PreferencesTest, AreSavedWhenTheGameIsPausedOrEnds) {
    for (void (*leave)() : {+[] { FrameLoop::SetPaused(true); }, +[] { FrameLoop::Quit(); }}) {
        fs::remove(File());
        Preferences::SetText("userId", "5");
        leave();
        EXPECT_TRUE(fs::exists(File()));
        std::this_thread::sleep_for(std::chrono::milliseconds(300));
    }
}

TEST(PreferencesWithoutUse, LeaveThePlayersFoldersAlone) {
    FrameLoop::Quit();
    EXPECT_NO_THROW(Folders::Set(Folders::Find())) << "nobody has asked for them";
}

TEST_F(PreferencesTest, KeepABrokenFileAndItsSecrets) {
    std::ofstream(File()) << R"({"texts": {"userId": "secret")";
    LogCollector log;
    EXPECT_FALSE(Preferences::HasKey("userId"));
    EXPECT_EQ(log.Count(LogLevel::Error), 1);
    EXPECT_FALSE(log.Contains("secret"));
    Preferences::SetText("userId", "6");
    Preferences::Save();
    EXPECT_TRUE(fs::exists(File()));
    EXPECT_TRUE(fs::exists(File().string() + ".broken"));
}

TEST_F(PreferencesTest, TwoGamesAtOnceKeepWhatEitherHasChanged) {
    Preferences::SetText("userId", "5");
    Preferences::SetInt("volume", 3);
    Preferences::Save();
    RunAndKill("club", [] {
        Preferences::DeleteKey("volume");
        Preferences::SetText("club", "Reds");
        Preferences::Save();
    });
    Preferences::SetInt("level", 2);
    Preferences::Save();
    const Json saved = Json::Parse(SavedText());
    EXPECT_EQ(saved["texts"].Write(), R"({"club":"Reds","userId":"5"})");
    EXPECT_EQ(saved["integers"].Write(), R"({"level":2})");
}

TEST_F(PreferencesTest, AFileThatCantBeOpenedIsNeverReplaced) {
    fs::create_symlink(File(), File()); // leads nowhere, without being missing
    LogCollector log;
    EXPECT_EQ(Preferences::GetText("userId"), "");
    Preferences::SetText("userId", "6");
    Preferences::Save();
    EXPECT_TRUE(fs::is_symlink(File()));
    EXPECT_TRUE(log.Contains("can't be read"));
}

} // namespace
