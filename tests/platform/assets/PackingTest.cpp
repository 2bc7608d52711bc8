#include "platform/assets/AssetBundle.h"
#include "platform/assets/FilePack.h"
#include "platform/assets/Gzip.h"
#include "platform/assets/TextAsset.h"
#include "platform/base/Encoding.h"
#include "platform/base/Log.h"
#include "platform/scene/SceneObject.h"

#include <gmock/gmock.h>

namespace {

std::vector<std::uint8_t> ToBytes(std::string_view text) { return {text.begin(), text.end()}; }

std::string Unpack(std::string_view packed, Crc32& sum) {
    GzipReader reader([&](std::span<std::uint8_t> target) {
        const std::size_t size = std::min<std::size_t>({target.size(), packed.size(), 3});
        std::copy_n(packed.begin(), size, target.begin());
        packed.remove_prefix(size);
        return size;
    });
    std::string text;
    std::uint8_t buffer[5];
    while (const std::size_t size = reader.Read(buffer)) {
        sum.Add(std::span(buffer).first(size));
        text.append(buffer, buffer + size);
    }
    return text;
}

TEST(Packing, GzipDataComesBitByBit) {
    const std::string packed = FromBase64("H4sIAAAAAAACA8tIzcnJV8hAkACAiPnlEQAAAA==");
    Crc32 sum;
    EXPECT_EQ(Unpack(packed, sum), "hello hello hello");
    EXPECT_EQ(std::uint32_t(sum.Value()), 0xE5F98880u);
    EXPECT_THROW(Unpack(packed.substr(0, packed.size() - 9), sum), IOException);
    EXPECT_THROW(Unpack("no gzip data", sum), IOException);
    std::string damaged = packed;
    damaged[14] ^= 1;
    EXPECT_THROW(Unpack(damaged, sum), IOException);
}

TEST(Packing, ABrokenBundleIsRefusedWhole) {
    AssetStore::SetFolder("tests/platform/assets/files");
    LogCollector log;
    const std::string good = "bundle 1\n5 AssetBundles/a.txt\n0 b.txt\n\nhello";
    for (const std::string& broken : {std::string(), std::string("bundle 2\n\n"), good.substr(0, 20), good + "!",
                                      good.substr(0, good.size() - 1), std::string("bundle 1\n-1 a.txt\n\n"),
                                      std::string("bundle 1\n99999999999999999999 a.txt\n\n")})
        EXPECT_FALSE(AssetBundle::Load(ToBytes(broken), "broken")) << broken;
    EXPECT_EQ(log.Count(LogLevel::Error), 7);
    EXPECT_FALSE(AssetBundle::Load("tests/platform/assets/missing"));

    const Ref<AssetBundle> bundle = AssetBundle::Load(ToBytes(good), "good");
    for (const char* path : {"assets/AssetBundles/A.txt", "assets/AssetBundles/a", "a", "a.txt"})
        EXPECT_EQ(bundle->LoadAsset<TextAsset>(path)->Text(), "hello") << path;
    EXPECT_FALSE(bundle->Contains("AssetBundles/c.txt"));
    const Ref<TextAsset> text = AssetStore::Get().Load<TextAsset>("AssetBundles/a");
    EXPECT_EQ(text->Text(), "hello");
    bundle->Unload(true);
    EXPECT_FALSE(bundle || text);
    EXPECT_FALSE(AssetStore::Get().Contains("AssetBundles/a"));
}

TEST(Packing, ABundledFileThatNestsWithoutEndIsRefused) {
    AssetStore::SetFolder("tests/platform/assets/files");
    LogCollector log;
    std::string objects;
    for (std::size_t level = 0; level < 300; ++level)
        objects += std::string(level, ' ') + "- A\n";
    for (const std::string& file : {"- A x=" + std::string(1'000'000, '('), objects}) {
        const std::string bundle = "bundle 1\n" + std::to_string(file.size()) + " deep.template\n\n" + file;
        EXPECT_FALSE(AssetBundle::Load(ToBytes(bundle), "deep")->LoadAsset<SceneObject>("deep"));
        EXPECT_TRUE(log.Contains("nest too deeply"));
        log.Clear();
    }
}

} // namespace
