#include "platform/device/Folders.h"
#include "platform/device/Secrets.h"

#include <gtest/gtest.h>

#include <fstream>

TEST(Secrets, AreReadableOnlyWithTheirKey) {
    const ScratchFolders folders;
    const auto folder = Folders::Get().gameData;
    EXPECT_FALSE(Secrets::Get("code"));
    Secrets::Set("code", "open sesame");
    Secrets::Set("other", "");
    EXPECT_EQ(Secrets::Get("code"), "open sesame");
    EXPECT_EQ(Secrets::Get("other"), "");
    std::ifstream file(folder / "secrets.json");
    const std::string kept{std::istreambuf_iterator<char>(file), {}};
    EXPECT_EQ(kept.find("sesame"), kept.npos);
    for (const char* name : {"secrets.json", "secrets.key"})
        EXPECT_EQ(std::filesystem::status(folder / name).permissions(),
                  std::filesystem::perms::owner_read | std::filesystem::perms::owner_write);
    Secrets::Remove("other");
    EXPECT_FALSE(Secrets::Get("other"));
    std::filesystem::remove(folder / "secrets.key");
    EXPECT_FALSE(Secrets::Get("code"));
}
