#include "content/bundles/AssetBundleDatabase.h"
#include "content/bundles/AssetBundleManager.h"
#include "content/resources/NResourcesImpl.h"
#include "engine/startup/AppInitializer.h"
#include "platform/assets/TextAsset.h"
#include "platform/audio/AudioSource.h"
#include "platform/base/Log.h"
#include "platform/device/Folders.h"
#include "platform/render/Texture.h"
#include "platform/scene/SceneManager.h"
#include "platform/text/TextMesh.h"
#include "settings/application/VersionSettings.h"

#include <gmock/gmock.h>

#include <cstdlib>
#include <fstream>
#include <sstream>
#include <unistd.h>

using Kavrin::Util::EngineLib::NResources;
using testing::ElementsAre;
namespace fs = std::filesystem;

namespace {

// A small game, packed as the build packs the real one.
class Bundles : public testing::Test {
protected:
    Bundles() { Kavrin::Util::AppInitialization::AppInitializer::Start(); }
    ~Bundles() override { fs::remove_all(Folders::Get().package); }

    static Folders Pack() {
        Folders folders = Folders::Find();
        folders.packagedContent = "tests/content/game";
        folders.package = fs::temp_directory_path() / ("free-kick-package-" + std::to_string(getpid()));
        const std::string command = "python3 tools/package/build.py tests/content/game " + folders.package.string();
        EXPECT_EQ(std::system(command.c_str()), 0);
        return folders;
    }
    static AssetSource Find(const std::string& path) { return NResourcesImpl::Instance()->GetAssetSource(path); }
    static void Write(const fs::path& path, const std::string& text) {
        fs::create_directories(path.parent_path());
        std::ofstream(path) << text;
    }

    ScratchFolders folders{Pack()};
    LogCollector log;
    // Where an unpacked bundle is.
    const fs::path store = Folders::Get().gameData / "DecompressedAssetBundles";
    const fs::path shop = store / "42/shop/42";
};

TEST_F(Bundles, TheBuildsOwnAssetsAreFoundByTheirListing) {
    EXPECT_TRUE(NResources::Load<SceneObject>("ui/Button"));
    EXPECT_EQ(NResources::Load<TextMesh>("UI/button")->Text(), "Press");
    EXPECT_EQ(NResources::Load<TextAsset>("Texts/Greeting.txt")->Text(), "Hello\n");
    EXPECT_EQ(AssetBundleConfiguration::I()->EmbeddedVersion(), 42);
    EXPECT_TRUE(NResources::IsValid("texts/greeting"));
    EXPECT_FALSE(NResources::IsValid("ui/Missing"));
    log.Clear();

    // Silent when there is nothing at all; else the log tells what is missing there.
    EXPECT_FALSE(NResources::Load<TextMesh>("ui/Missing"));
    EXPECT_TRUE(log.Lines().empty());
    EXPECT_FALSE(NResources::Load<TextMesh>("Texts/Greeting"));
    EXPECT_TRUE(log.Contains("The template is not found in Resources on path Texts/Greeting"));
    EXPECT_FALSE(NResources::Load<AudioListener>("ui/Button"));
    EXPECT_TRUE(log.Contains("has no AudioListener attached"));
    EXPECT_FALSE(NResources::Load<Texture>("ui/Button"));
    EXPECT_TRUE(log.Contains("Texture is not found in Resources on path ui/Button, returning null"));
}

TEST_F(Bundles, CompressedOnesAreUnpackedAtTheFirstStartOnly) {
    Write(store / "41/shop/41", "old");
    const auto start = [] {
        AssetBundleManager::Initialize();
        _exit(0);
    };
    EXPECT_EXIT(start(), testing::ExitedWithCode(0), "");
    EXPECT_FALSE(fs::exists(store / "41"));
    EXPECT_THAT(AssetFile{.file = shop}.ReadText(), testing::StartsWith("bundle 1\n"));

    Write(shop, "unpacked before");
    AssetBundleManager::Initialize();
    EXPECT_EQ(AssetFile{.file = shop}.ReadText(), "unpacked before");
    EXPECT_EQ(std::distance(fs::directory_iterator(shop.parent_path()), {}), 1);
}

TEST_F(Bundles, ADamagedOneIsNotKept) {
    // The manifest tells only of the version that the servers want.
    const auto isKept = [this](int serverVersion) {
        VersionSettings::Instance().SetAssetBundlesVersion(serverVersion);
        AssetBundleConfiguration::I()->Manifest = CDNManifest::Read(R"({"BundleData": [{"BundleName": "shop", "CRC": -1}]})");
        AssetBundleManager::Initialize();
        _exit(fs::exists(shop));
    };
    EXPECT_EXIT(isKept(42), testing::ExitedWithCode(0), "");
    EXPECT_TRUE(fs::is_empty(shop.parent_path()));
    EXPECT_EXIT(isKept(43), testing::ExitedWithCode(1), "");
}

TEST_F(Bundles, AssetsComeOutOfThem) {
    static std::vector<std::string> loaded;
    AssetBundleWrapper::OnTryLoadBundle += [](const std::string& name) { loaded.push_back(name); };

    // With what it depends on, unless that is ignored.
    const Ref<TextMesh> card = NResources::Load<TextMesh>("shop/cards/Card");
    EXPECT_EQ(card->Text(), "A card");
    EXPECT_TRUE(card->GetTransform().Find("Frame"));
    EXPECT_THAT(loaded, ElementsAre("frames", "shop"));
    const Ref<Texture> picture = NResources::Load<Texture>("shop/card_back.png");
    EXPECT_EQ(picture->Width(), 64);
    EXPECT_EQ(picture->Options().filter, TextureFilter::Nearest);

    EXPECT_EQ(Find("shop/cards/Card").ToString(), "shop::Card");
    EXPECT_EQ(Find("shop/card_back.png").ToString(), "shop::assets/AssetBundles/shop/card_back.png");
    // Of several bundles the first by name.
    EXPECT_EQ(Find("shop/offer.txt").ToString(), "ads::assets/AssetBundles/shop/offer.txt");
    EXPECT_FALSE(Find("shop/cards/Missing.png").IsValid());

    EXPECT_FALSE(AssetBundleManager::GetBundle("other", true));
    const Ptr<AssetBundleWrapper> shopBundle = AssetBundleManager::GetBundle("shop", true);
    const Ref<AssetBundle> bundle = shopBundle->Bundle();
    shopBundle->Unload();
    EXPECT_FALSE(bundle);
    EXPECT_EQ(card->Text(), "A card");
    EXPECT_TRUE(shopBundle->Contains("Card"));
    EXPECT_THAT(loaded, ElementsAre("frames", "shop", "ads", "shop"));
}

TEST_F(Bundles, ScenesCanBeInThem) {
    AssetBundleDatabase& database = AssetBundleDatabase::Instance();
    EXPECT_FALSE(SceneManager::Load("Sale"));
    EXPECT_EQ(database.GetAssetBundleForScene("Sale"), "shop");
    EXPECT_EQ(database.GetAssetBundleForScene("Other"), std::nullopt);
    EXPECT_THROW(database.GetAssetBundleForScene(" "), ArgumentNullException);
    EXPECT_TRUE(log.Contains("Scene already exists : Sale"));
    AssetBundleManager::LoadBundle("shop");
    EXPECT_TRUE(SceneManager::Load("Sale"));

    EXPECT_EQ(database.Get("other"), nullptr);
    EXPECT_TRUE(log.Contains("Asset bundle with name 'other' not found."));
    std::ostringstream text;
    for (const AssetBundleInfo& bundle : database.AssetBundles())
        bundle.WriteToStream(text);
    EXPECT_EQ(text.str(), AssetFile{.file = Folders::Get().package / "resources/AllAssetBundlesFiles.txt"}.ReadText());
}

TEST_F(Bundles, FilesHaveTheirPlaces) {
    using Paths = AssetBundleManager::Paths;
    using RawPaths = AssetBundleManager::RawPaths;
    VersionSettings::Instance().SetAssetBundlesVersion(7);
    const std::string network = "https://content.example/game/AssetBundles/";
    EXPECT_EQ(Paths::GetUrl("a"), network + "7/Android/a");
    EXPECT_EQ(RawPaths::GetUrl("b/c.bnk"), network + "7/Android/Raw/b/c.bnk");
    EXPECT_EQ(Paths::GetManifestUrl(8), network + "8/Android/manifest.json");
    EXPECT_EQ(AssetBundleManager::GetAssetBundlePath("shop"), shop);
    EXPECT_TRUE(Paths::IsEmbedded("frames"));
    EXPECT_EQ(AssetBundleManager::GetAssetBundlePath("a"),
              Folders::Get().gameData / "Cached files/content.example/game/AssetBundles/7/Android/a/7");
    EXPECT_THROW(Paths::GetPlatformName(RuntimePlatform::MacPlayer), ArgumentException);
    EXPECT_EQ(RawPaths::GetPlatformName(RuntimePlatform::LinuxPlayer), "DesktopWindows64");

    EXPECT_EQ(AssetBundleManager::LoadRawFile("sound/Init.bnk"), (std::vector<std::uint8_t>{1, 2, 3}));
    EXPECT_THROW(AssetBundleManager::LoadRawFile("sound/Other.bnk"), IOException);
    const fs::path downloaded = AssetBundleManager::GetRawFilePath("sound/Other.bnk");
    Write(downloaded, "a");
    EXPECT_TRUE(RawPaths::IsCachedOrEmbedded("sound/Other.bnk"));
    EXPECT_EQ(AssetBundleManager::LoadRawFile("sound/Other.bnk"), (std::vector<std::uint8_t>{'a'}));
}

TEST(AssetSources, AreEqualWhenTheyLeadToTheSame) {
    const AssetSource resource("p");
    const AssetSource bundled("p", "b");
    const std::tuple<AssetSource, AssetSource, bool> cases[] = {
        {resource, AssetSource("p", " "), true}, {resource, bundled, false},
        {resource, AssetSource("q"), false},     {bundled, AssetSource("p", "c"), false},
        {AssetSource(), AssetSource(" "), true}, {AssetSource("", "b"), AssetSource(" ", "b"), true},
    };
    for (const auto& [left, right, areEqual] : cases) {
        EXPECT_EQ(left == right, areEqual) << left.ToString() << right.ToString();
        EXPECT_EQ(left.GetHashCode() == right.GetHashCode(), areEqual) << left.ToString() << right.ToString();
    }
    EXPECT_EQ(resource.ToString() + " " + bundled.ToString(), "Resources::p b::p");

    std::stringstream stream;
    const AssetSource longOne(std::string(300, 'x'), "b");
    AssetSourceSerializationSupport::WriteAssetSource(stream, longOne);
    EXPECT_THAT(stream.str(), testing::StartsWith("\xAC\x02xxx"));
    EXPECT_EQ(AssetSourceSerializationSupport::ReadAssetSource(stream), longOne);
    EXPECT_THROW(AssetSourceSerializationSupport::ReadAssetSource(stream), IOException);
}

TEST(Manifests, AreReadFromJson) {
    const Ptr<CDNManifest> manifest = CDNManifest::Read(R"({
        "BundleData": [{"BundleName": "a\\b", "CRC": -1, "ContentsType": 1, "New": true,
                        "AvailablePatchVersions": [{"version": 3, "type": 1}]}, {"BundleName": "a\\b"}],
        "RawData": [{"BundleName": "sound\\\\menu\\Init.bnk"}]})");
    const CDNManifest::Data* bundle = CDNManifest::Find(manifest->BundleData, "a\\b");
    EXPECT_EQ(bundle, &manifest->BundleData[0]);
    EXPECT_EQ(bundle->CRC, -1);
    EXPECT_EQ(bundle->ContentsType, CDNManifest::ContentsType::Deflate);
    EXPECT_EQ(bundle->AvailablePatchVersions.at(0).version, 3);
    EXPECT_TRUE(CDNManifest::Find(manifest->RawData, "sound/menu/Init.bnk"));
    EXPECT_TRUE(CDNManifest::Read("{}")->RawData.empty());
}

} // namespace
