#include "platform/device/DeviceFacts.h"

#include "platform/base/Log.h"
#include "platform/device/Folders.h"

#include <gtest/gtest.h>

#include <fstream>

namespace {

TEST(DeviceFacts, ComeFromTheFileAndElseFromTheMachine) {
    const ScratchFolders folders;
    std::ofstream(Folders::Get().gameData / "device.json")
        << R"({"isTablet": true, "model": "Slate 8", "network": "None",
               "battery": {"level": 0.5, "status": "Charging"}})";
    const DeviceFacts& facts = DeviceFacts::Get();
    EXPECT_TRUE(facts.isTablet);
    EXPECT_EQ(facts.model, "Slate 8");
    EXPECT_EQ(facts.CurrentBattery().status, BatteryStatus::Charging);
    EXPECT_EQ(facts.CurrentNetwork(), NetworkKind::None);

    const DeviceFacts machine = DeviceFacts::Find();
    EXPECT_EQ(facts.system, machine.system);
    EXPECT_GT(facts.memory, 100);
    EXPECT_GT(facts.processorCount, 0);
    EXPECT_EQ(facts.advertisingId.size(), 36u);
    EXPECT_EQ(facts.advertisingId, machine.advertisingId);
    EXPECT_NE(facts.deviceId, facts.advertisingId);
}

TEST(DeviceFacts, ABrokenFileChangesNothing) {
    const ScratchFolders folders;
    std::ofstream(Folders::Get().gameData / "device.json") << R"({"isTablet": true, "memory": "much"})";
    LogCollector log;
    EXPECT_FALSE(DeviceFacts::Get().isTablet);
    EXPECT_TRUE(log.Contains("device.json"));
}

TEST(DeviceFacts, TheLanguageFollowsFromTheLocale) {
    const std::pair<const char*, SystemLanguage> cases[] = {
        {"en_US", SystemLanguage::English},
        {"pt-BR", SystemLanguage::Portuguese},
        {"nb_NO", SystemLanguage::Norwegian},
        {"zh_CN", SystemLanguage::ChineseSimplified},
        {"zh_TW", SystemLanguage::ChineseTraditional},
        {"zh_Hans_HK", SystemLanguage::ChineseSimplified},
        {"tlh", SystemLanguage::Unknown},
    };
    for (const auto& [locale, language] : cases)
        EXPECT_EQ(SystemLanguageOf(locale), language) << locale;
    EXPECT_EQ(int(SystemLanguage::German), 15);
    EXPECT_EQ(int(SystemLanguage::Unknown), 42);
}

} // namespace
