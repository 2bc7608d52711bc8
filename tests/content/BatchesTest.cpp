#include "ContentTest.h"

#include "analytics/tracking/KavrinAnalyticsTrackerBase.h"
#include "content/batches/BatchFetcher.h"
#include "content/batches/FetchableFile.h"
#include "content/cache/NCache.h"
#include "content/patches/Delta.h"
#include "platform/assets/Gzip.h"
#include "platform/base/Exception.h"
#include "platform/base/Format.h"
#include "settings/application/VersionSettings.h"
#include "settings/deployment/Deployment.h"

#include <sstream>

using testing::ElementsAre;

namespace {

using Bytes = Fossil::Bytes;

Bytes ToBytes(std::string_view text) {
    return {text.begin(), text.end()};
}
std::string ToText(const Bytes& bytes) {
    return {bytes.begin(), bytes.end()};
}
int ChecksumOf(std::string_view text) {
    Crc32 crc;
    crc.Add(ToBytes(text));
    return crc.Value();
}
std::string ApplyToFile(const std::string& origin, const Bytes& delta) {
    std::istringstream stream(origin);
    Fossil::Writer writer;
    Fossil::Delta::ApplyToFile(stream, delta, writer);
    return ToText(writer.ToArray());
}

TEST(Delta, MakesTheNewFileOfTheOldOne) {
    std::string old;
    for (int i = 0; i < 5000; ++i)
        old += std::to_string(i * 7919 % 1000) + ",";
    std::string changed = old;
    changed.replace(200, 40, "something else");
    changed.insert(9000, old.substr(100, 3000));
    changed += "the end";
    for (const std::string& target : {changed, old, std::string(), std::string("short")}) {
        const Bytes delta = Fossil::Delta::Create(ToBytes(old), ToBytes(target));
        EXPECT_LT(delta.size(), 300u);
        EXPECT_EQ(Fossil::Delta::OutputSize(delta), target.size());
        EXPECT_EQ(ToText(Fossil::Delta::Apply(ToBytes(old), delta)), target);
        EXPECT_EQ(ApplyToFile(old, delta), target);
    }
}

TEST(Delta, RefusesDamagedPatches) {
    const std::pair<const char*, const char*> cases[] = {
        {"", "out of bounds"},
        {"5;", "size integer not terminated by '\\n'"},
        {"5\n5@0,", "unterminated delta"},
        {"5\n5@0;", "copy command not terminated by ','"},
        {"5\n6@0,0;", "copy exceeds output file size"},
        {"5\n5@6,0;", "copy extends past end of input"},
        {"5\n6:abcdef0;", "insert command gives an output larger than predicted"},
        {"5\n5:abc", "insert count exceeds size of delta"},
        {"5\n4@0,0;", "generated size does not match predicted size"},
        {"5\n5!", "unknown delta operator"},
    };
    for (const auto& [delta, message] : cases) {
        try {
            ApplyToFile("0123456789", ToBytes(delta));
            ADD_FAILURE() << delta;
        } catch (const FormatException& exception) {
            EXPECT_EQ(exception.Message(), message);
        }
    }
    EXPECT_EQ(ApplyToFile("0123456789", ToBytes("A\nA@0,0;")), "0123456789");
    EXPECT_THROW(Fossil::Delta::Apply(ToBytes("0123456789"), ToBytes("A\nA@0,0;")), FormatException); // the checksum
}

struct SilentTracker final : Kavrin::Analytics::ITrackerImpl {
    void Track(int, const std::vector<Kavrin::Analytics::EventParam>&) override {}
    void Track(int, std::span<const std::uint8_t>) override {}
};

struct Batches : ContentTest {
    Batches() {
        Kavrin::Analytics::KavrinAnalyticsTrackerBase::SetTrackerImpl(std::make_shared<SilentTracker>());
        Deployment::Set({.localPort = server.Port()});
        VersionSettings::Instance().SetAssetBundlesVersion(12);
        AssetBundleConfiguration::I()->Manifest = MakePtr<CDNManifest>();
    }

    static std::string Url(const std::string& name, int version) {
        return FormatInvariant(AssetBundleManager::RawPaths::GetVersionedUrl(name), version);
    }
    void Serve(const std::string& url, const std::string& body) {
        server.Replace(url.substr(url.find("/content/")),
                       [body](const LocalServer::Request&) { return LocalServer::Answer{.body = body}; });
    }
    static std::string Read(const std::string& name) {
        const auto bytes = NCache::ReadURL(Url(name, 12), 12);
        return bytes ? ToText(*bytes) : "nothing";
    }
};

TEST_F(Batches, PatchesWhatIsThereAndDownloadsTheRest) {
    const std::string old = "the old text of a file that has hardly changed";
    const std::string text = "the new text of a file that has hardly changed";
    using Patch = CDNManifest::Data::PatchVersion;
    AssetBundleConfiguration::I()->Manifest->RawData = {
        {.BundleName = "patched", .CRC = ChecksumOf(text), .AvailablePatchVersions = {Patch{8}, Patch{10}, Patch{9}}},
        {.BundleName = "broken", .CRC = ChecksumOf(text), .AvailablePatchVersions = {Patch{10}}},
        {.BundleName = "whole", .CRC = ChecksumOf(text)},
        {.BundleName = "gone", .CRC = 1},
    };
    for (const char* name : {"patched", "broken"}) {
        NCache::WriteURL(ToBytes(old), Url(name, 10), 10);
        NCache::WriteURL(ToBytes("older"), Url(name, 9), 9);
    }
    Serve(Url("patched", 12) + "-10-12.patch", ToText(Fossil::Delta::Create(ToBytes(old), ToBytes(text))));
    Serve(Url("broken", 12) + "-10-12.patch", "rubbish");
    Serve(Url("broken", 12), text);
    Serve(Url("whole", 12), text);

    BatchFetcher::Resources resources;
    for (const char* name : {"patched", "broken", "whole", "gone", "unknown"})
        resources.push_back(MakePtr<FetchableRawFile>(name));
    BatchFetcher fetcher(resources);
    int failed = 0;
    fetcher.Subscribe(BatchFetcher::Events::BatchFailed, Bind(this, [&] { ++failed; }));
    fetcher.Fetch();
    fetcher.Fetch();
    ASSERT_TRUE(host.StepUntil([&] { return failed == 1; }, 30));

    using enum Kavrin::Util::Download::FetchStatus;
    std::vector<Kavrin::Util::Download::FetchStatus> how;
    for (const auto& resource : resources)
        how.push_back(resource->Status());
    EXPECT_THAT(how, ElementsAre(Patched, DownloadedInFull, DownloadedInFull, Failed, NotStarted));
    EXPECT_EQ(fetcher.FetchedResourcesCount(), 3);
    for (const char* name : {"patched", "broken", "whole"})
        EXPECT_EQ(Read(name), text);
    EXPECT_EQ(Read("gone"), "nothing");
    EXPECT_FALSE(fetcher.IsEverythingCached());
}

TEST_F(Batches, AnEmptyOneIsDoneAtOnce) {
    BatchFetcher fetcher({});
    fetcher.Fetch();
    EXPECT_EQ(fetcher.FetchingStatus(), BatchFetcher::Status::FinishedSuccessfully);
}

TEST_F(Batches, AWrongChecksumIsTriedThreeTimesWhenItCounts) {
    AssetBundleConfiguration::I()->Manifest->RawData = {{.BundleName = "file", .CRC = 5}};
    Serve(Url("file", 12), "text");
    const auto file = MakePtr<FetchableRawFile>("file");
    file->EnableCRCCheck = true;
    BatchFetcher fetcher({file});
    fetcher.Fetch();
    ASSERT_TRUE(host.StepUntil([&] { return fetcher.FetchingStatus() == BatchFetcher::Status::Failed; }, 30));
    EXPECT_EQ(server.Requests().size(), 3u);
    EXPECT_EQ(Read("file"), "nothing");

    file->EnableCRCCheck = false;
    fetcher.Fetch();
    ASSERT_TRUE(host.StepUntil([&] { return fetcher.FetchingStatus() == BatchFetcher::Status::FinishedSuccessfully; }, 30));
    EXPECT_EQ(Read("file"), "text");
}

} // namespace
