#include "EngineTest.h"

#include "engine/preferences/PreferenceVariables.h"
#include "engine/preferences/Storage.h"
#include "engine/preferences/VibrationUtils.h"
#include "platform/base/Exception.h"
#include "platform/device/Folders.h"
#include "platform/device/Preferences.h"

#include <csignal>
#include <thread>

#include <sys/wait.h>
#include <unistd.h>

using namespace Kavrin::Util::EngineLib;

namespace {

class PreferenceVariablesTest : public testing::Test {
    ScratchFolders folders;
};

// The first start registers the player, and is killed when his id has been saved.
TEST_F(PreferenceVariablesTest, ASecondStartFindsTheUserId) {
    const pid_t firstStart = fork();
    if (firstStart == 0) {
        Storage::Instance().StoreStringForKey("userId", "4611686018427387904");
        for (;;)
            pause();
    }
    for (int wait = 0; wait < 3000 && !std::filesystem::exists(Folders::Get().gameData / "preferences.json"); ++wait)
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    kill(firstStart, SIGKILL);
    waitpid(firstStart, nullptr, 0);
    EXPECT_EQ(Storage::Instance().GetStringForKey("userId"), "4611686018427387904");
}

TEST_F(PreferenceVariablesTest, EachTypeIsReadAsItWasWritten) {
    const DateTime moment(2026, 5, 14, 9, 30, 15, 0, DateTimeKind::Utc);
    PreferenceVariables::GetInt("int").SetValue(-5);
    PreferenceVariables::GetLong("long").SetValue(std::numeric_limits<std::int64_t>::min());
    PreferenceVariables::GetFloat("float").SetValue(0.1f);
    PreferenceVariables::GetBool("bool").SetValue(true);
    PreferenceVariables::GetString("text").SetValue("");
    PreferenceVariables::GetDateTime("date").SetValue(moment);
    EXPECT_EQ(Preferences::GetText("long"), "-9223372036854775808");
    EXPECT_EQ(Preferences::GetInt("bool"), 1);

    // Under other keys a variable doesn't know the value yet.
    Preferences::SetInt("int 2", -5);
    Preferences::SetText("long 2", Preferences::GetText("long"));
    Preferences::SetInt("bool 2", 7);
    Preferences::SetText("text 2", "");
    Preferences::SetText("date 2", Preferences::GetText("date"));
    EXPECT_EQ(PreferenceVariables::GetInt("int 2").Value(), -5);
    EXPECT_EQ(PreferenceVariables::GetLong("long 2").Value(), std::numeric_limits<std::int64_t>::min());
    EXPECT_TRUE(PreferenceVariables::GetBool("bool 2").Value());
    EXPECT_TRUE(PreferenceVariables::GetString("text 2").HasValue());
    EXPECT_EQ(PreferenceVariables::GetDateTime("date 2").Value(), moment);
}

TEST_F(PreferenceVariablesTest, WhatCantBeReadCountsAsNoValue) {
    Preferences::SetText("id", "12x");
    auto& id = PreferenceVariables::GetLong("id");
    EXPECT_FALSE(id.HasValue());
    EXPECT_EQ(id.Value(), 0);
    EXPECT_EQ(id.GetValueOrDefault(5), 5);
    id.SetValue(12);
    EXPECT_EQ(Preferences::GetText("id"), "12");
    id.DeleteKey();
    EXPECT_FALSE(Preferences::HasKey("id"));
    EXPECT_EQ(id.Value(), 0);
}

TEST_F(PreferenceVariablesTest, TheFirstRequestSettlesAKeysType) {
    EXPECT_EQ(&PreferenceVariables::GetInt("key"), &PreferenceVariables::GetInt("key", true));
    try {
        PreferenceVariables::GetBool("key");
        FAIL();
    } catch (const Exception& exception) {
        EXPECT_EQ(exception.Message(), "Key 'key' is already initialized as key of different type.");
    }
    for (const char* blank : {"", " \t"})
        EXPECT_THROW(PreferenceVariables::GetInt(blank), ArgumentNullException);
}

// On phones one value serves all users.
TEST_F(PreferenceVariablesTest, KeysStayAsTheyAreForEveryUser) {
    auto& variable = PreferenceVariables::GetInt("key", true);
    variable.SetValue(1);
    PreferenceVariables::SetUserSufix("_2");
    EXPECT_EQ(variable.Key(), "key");
    EXPECT_EQ(variable.Value(), 1);
}

TEST_F(PreferenceVariablesTest, VibrationIsOnUntilItIsSwitchedOff) {
    VibrationUtils::Vibrate();
    VibrationUtils::SetVibrationsEnabled(false);
    VibrationUtils::Vibrate();
    EXPECT_EQ(Vibration::Count(), 1);
}

} // namespace
