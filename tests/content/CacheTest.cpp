#include "content/cache/NCache.h"
#include "content/downloads/DownloadManager.h"
#include "platform/base/Exception.h"
#include "platform/base/Format.h"
#include "platform/device/Folders.h"

#include <gmock/gmock.h>

namespace {

const NCache::Bytes Content = {1, 2, 3};

TEST(Cache, PlacesComeFromAddresses) {
    const std::pair<std::string, std::string> places[] = {
        {"https://H.example:8080/AssetBundles/12/manifest.json?a=/b#c", "h.example/AssetBundles/12/manifest.json/3.json"},
        {"http://h.example/a.png", "h.example/a.png/3.png"},
        {"http://h.example", "h.example/3"},
        {"http://h.example/api/", "h.example/api/3"},
        {"http://me:secret@h.example/a b", "h.example/a%20b/3"},
        // None leads out of the folder.
        {"http://h.example/a/../../../../etc/passwd", "h.example/etc/passwd/3"},
        {"http://h.example\\..\\..\\x.png", "h.example/x.png/3.png"},
        {"http://h.example/a/./b//c/..", "h.example/a/b/3"},
    };
    for (const auto& [url, place] : places)
        EXPECT_EQ(NCache::UrlToRelativeCachePath(url, 3), "Cached files/" + place) << url;
    for (const char* url : {"", "/a.png", "a.png", "file:///etc/passwd", "ftp://h.example/a", "http://../a", "http:///a", "http://"})
        EXPECT_FALSE(NCache::UrlToRelativeCachePath(url, 3)) << url;
}

TEST(Cache, KeepsFiles) {
    const ScratchFolders folders;
    const std::string longName(3000, 'x');
    for (const std::string& url : {std::string("http://h.example/a.png"), "http://h.example/" + longName + "." + longName}) {
        EXPECT_FALSE(NCache::IsCachedURL(url, 1));
        EXPECT_FALSE(NCache::TryReadURL(url, 1));
        NCache::WriteURL(Content, url, 1);
        EXPECT_EQ(NCache::ReadURL(url, 1), Content);
        EXPECT_FALSE(NCache::IsCachedURL(url, 2));
        EXPECT_TRUE(NCache::TryDeleteURL(url, 1));
        EXPECT_FALSE(NCache::ReadURL(url, 1));
    }
    EXPECT_THROW(NCache::WriteURL(Content, "a.png", 1), ArgumentException);
    EXPECT_THROW(NCache::Write(Content, "../a"), ArgumentException);
    EXPECT_THROW(NCache::Read("a/../../b"), ArgumentException);
    EXPECT_FALSE(NCache::TryWrite(Content, "/tmp/a"));
}

TEST(Cache, OldVersionsCanGo) {
    const ScratchFolders folders;
    const std::string pattern = "http://h.example/bundles/{0}/Android/a.bin";
    const auto isCached = [&](int version) { return NCache::IsCachedURL(FormatInvariant(pattern, version), version); };
    for (const int version : {10, 11, 12, 13})
        NCache::WriteURL(Content, FormatInvariant(pattern, version), version);
    NCache::Write(Content, "Cached files/h.example/bundles/tmp/a");
    EXPECT_EQ(NCache::GetLatestVersion(pattern, 20, 1), 13);
    DownloadManager::DeleteOldVersions(pattern, 12);
    EXPECT_FALSE(isCached(10) || isCached(11));
    EXPECT_TRUE(isCached(12) && isCached(13));
    EXPECT_TRUE(NCache::IsCached("Cached files/h.example/bundles/tmp/a"));
    DownloadManager::DeleteOldVersions("http://h.example/bundles/12/Android/a.bin", 99);
    EXPECT_TRUE(isCached(12));
}

} // namespace
