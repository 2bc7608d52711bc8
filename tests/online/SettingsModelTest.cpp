#include "engine/audio/SoundManager.h"
#include "engine/preferences/Storage.h"
#include "online/models/SettingsModel.h"
#include "platform/device/Folders.h"
#include "records/LoginRecords.h"

#include <gtest/gtest.h>

using Kavrin::Util::EngineLib::Storage;

TEST(SettingsModel, KeepsThePlayersSwitches) {
    const ScratchFolders folders;
    SettingsModel& settings = SettingsModel::Instance();
    EXPECT_FALSE(settings.SoundEnabled());
    settings.Initialize({.soundEnabled = true});
    EXPECT_TRUE(settings.SoundEnabled());
    EXPECT_TRUE(settings.VibrationEnabled());

    settings.ChangeVibrationEnable();
    EXPECT_EQ(Storage::Instance().GetStringForKey("vibration_enabled"), "False");
    settings.Initialize({});
    EXPECT_FALSE(settings.VibrationEnabled());
    settings.ChangeVibrationEnable();
    EXPECT_TRUE(settings.VibrationEnabled());
    // Nothing but its own word counts.
    Storage::Instance().StoreStringForKey("vibration_enabled", "true");
    settings.Initialize({});
    EXPECT_FALSE(settings.VibrationEnabled());

    settings.ChangeSoundEnable();
    EXPECT_TRUE(settings.SoundEnabled());
}
