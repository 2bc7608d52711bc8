/*
 * Switches sound and vibration through the shared SettingsModel. Initialize sets the sound from
 * its argument but reads the vibration from Storage.
 */
#include "engine/audio/SoundManager.h"
#include "engine/preferences/Storage.h"
#include "platform/device/Folders.h"
#include "settings/player/SettingsModel.h"

#include <gtest/gtest.h>

using Kavrin::Util::EngineLib::Storage;

TEST(SettingsModel, KeepsThePlayersSwitches) {
    // Declared first, so that the stored switches land in folders of this test.
    const ScratchFolders folders;
    SettingsModel& settings = SettingsModel::Instance();
    EXPECT_FALSE(settings.SoundEnabled());
    settings.Initialize(true);
    EXPECT_TRUE(settings.SoundEnabled());
    EXPECT_TRUE(settings.VibrationEnabled());

    settings.ChangeVibrationEnable();
    EXPECT_EQ(Storage::Instance().GetStringForKey("vibration_enabled"), "False");
    // Reads the stored "False" back, as a new start would.
    settings.Initialize(false);
    EXPECT_FALSE(settings.VibrationEnabled());
    settings.ChangeVibrationEnable();
    EXPECT_TRUE(settings.VibrationEnabled());
    // Nothing but its own word counts.
    Storage::Instance().StoreStringForKey("vibration_enabled", "true");
    settings.Initialize(false);
    EXPECT_FALSE(settings.VibrationEnabled());

    // The last Initialize(false) turned the sound off, so one change turns it on.
    settings.ChangeSoundEnable();
    EXPECT_TRUE(settings.SoundEnabled());
}
