#include "ContentTest.h"

#include "content/cache/NCache.h"
#include "content/downloads/DownloadManager.h"
#include "content/downloads/ThreadedDownloadManager.h"
#include "platform/assets/AssetKind.h"

using testing::ElementsAre;

namespace {

using Status = DownloadManager::DownloadStatus;

class Downloads : public ContentTest {
protected:
    // What the server answers for the path, or nothing for ever.
    std::string Serve(const std::string& path, std::optional<LocalServer::Answer> answer) {
        server.Replace(path, [answer](const LocalServer::Request&) { return answer; });
        return server.Url(path);
    }
    DownloadManager::DownloadHandler Note(const std::string& name) {
        return Bind(this, [this, name](Status status, const Ptr<WebRequest>& request) {
            constexpr const char* Names[] = {"success", "stopped", "failed"};
            events.push_back(name + " " + Names[int(status)] + (request ? " " + request->Text() : ""));
        });
    }
    void WaitForEvents(std::size_t count) {
        EXPECT_TRUE(host.StepUntil([&] { return events.size() >= count; }));
        host.Step(10);
    }

    DownloadManager& manager = DownloadManager::Instance();
    std::vector<std::string> events;
};

TEST_F(Downloads, TenRunAtATime) {
    for (int i = 0; i < 12; ++i)
        manager.AddRequest(Serve("/" + std::to_string(i), std::nullopt), Note(std::to_string(i)));
    EXPECT_TRUE(host.StepUntil([&] { return server.Requests().size() >= 10; }));
    host.Step(20);
    EXPECT_EQ(server.Requests().size(), 10u);
    EXPECT_EQ(manager.GetProgress(server.Url("/11")), 0);
    EXPECT_EQ(manager.GetProgress(server.Url("/12")), std::nullopt);

    manager.RemoveRequest(server.Url("/10")); // one that waits
    EXPECT_THAT(events, ElementsAre("10 stopped"));
    manager.SetMaxParallelDownloads(0);
    EXPECT_TRUE(log.Contains("Max parallel download count cannot be < 1."));
    manager.SetMaxParallelDownloads(11);
    EXPECT_TRUE(host.StepUntil([&] { return server.Requests().size() == 11; }));
    EXPECT_EQ(server.Requests().back().path, "/11");
}

TEST_F(Downloads, ThoseThatWaitComeNext) {
    manager.SetMaxParallelDownloads(2);
    for (int i = 0; i < 7; ++i)
        manager.AddRequest(Serve("/" + std::to_string(i), LocalServer::Answer{.body = "x"}), Note(""));
    WaitForEvents(7);
    EXPECT_EQ(events, std::vector<std::string>(7, " success x"));
}

TEST_F(Downloads, OneAddressIsOneDownload) {
    const std::string url = Serve("/a", LocalServer::Answer{.body = "x"});
    manager.AddRequest(url, Bind([](Status, const Ptr<WebRequest>&) { throw Exception("broken"); }));
    manager.AddRequest(url, Note("first"));
    manager.AddRequest(url, Note("second"));
    manager.AddRequest(Serve("/missing", LocalServer::Answer{.status = 404}), Note("missing"));
    WaitForEvents(3);
    EXPECT_THAT(events, testing::UnorderedElementsAre("first success x", "second success x", "missing failed"));
    EXPECT_TRUE(log.Contains("broken"));
    EXPECT_EQ(server.Requests().size(), 2u);

    // One that is under way ends unheard.
    events.clear();
    manager.AddRequest(url, Note("third"));
    manager.RemoveRequest(url);
    manager.AddRequest(Serve("/b", LocalServer::Answer{.body = "y"}), Note("fourth"));
    WaitForEvents(2);
    EXPECT_THAT(events, ElementsAre("third stopped", "fourth success y"));
}

TEST_F(Downloads, AreKeptOnTheDisk) {
    const std::string url = Serve("/a.txt", LocalServer::Answer{.body = "x"});
    const auto note = Bind(this, [this](const std::vector<std::uint8_t>* bytes) {
        events.push_back(bytes ? std::string(bytes->begin(), bytes->end()) : "none");
    });
    manager.LoadFromCacheOrDownload("", note);
    manager.LoadFromCacheOrDownload(url, note, 1);
    WaitForEvents(2);
    manager.LoadFromCacheOrDownload(url, note, 1);
    EXPECT_THAT(events, ElementsAre("none", "x", "x"));
    manager.LoadFromCacheOrDownload(url, note, 2);
    WaitForEvents(4);
    manager.LoadFromCacheOrDownload(url, note, 3, "pictures/a");
    WaitForEvents(5);
    EXPECT_TRUE(NCache::IsCached("pictures/a"));
    EXPECT_FALSE(NCache::IsCachedURL(url, 3));
    EXPECT_EQ(server.Requests().size(), 3u);
}

TEST_F(Downloads, ThePrioritySaysHowManyLargeFilesComeAtOnce) {
    ThreadedDownloadManager& files = ThreadedDownloadManager::Instance();
    const auto download = [&](const std::string& url, DownloadHandlerType type) {
        files.Download(url, {}, 1, type, ThreadedDownloadHandler::DefaultBufferSize, false, 0);
    };
    const auto expectRequests = [&](std::size_t count) {
        EXPECT_TRUE(host.StepUntil([&] { return server.Requests().size() >= count; }));
        host.Step(20);
        EXPECT_EQ(server.Requests().size(), count);
    };
    for (int i = 0; i < 4; ++i)
        download(Serve("/" + std::to_string(i), std::nullopt), DownloadHandlerType::Deflate);
    expectRequests(1);
    files.SetPriorityOnAllDownloads(ThreadPriority::High);
    EXPECT_TRUE(log.Contains("Changing threaded download manager thread priority to: HIGH"));
    expectRequests(3);

    const std::string url = Serve("/plain", LocalServer::Answer{.body = "x"});
    download(url, DownloadHandlerType::Default);
    EXPECT_TRUE(host.StepUntil([&] { return log.Contains("Success " + url + " at path "); }));
}

TEST_F(Downloads, PicturesBecomeTextures) {
    const LocalServer::Answer picture{.body = AssetFile{.file = "assets/models/shadow.png"}.ReadText()};
    const auto note = Bind(this, [this](const Ref<Texture>& texture) {
        events.push_back(texture ? texture->Name() + " " + std::to_string(texture->Width()) : "none");
    });
    const std::string url = Serve("/a.png", LocalServer::Answer{.body = "a login page"});
    manager.LoadFromCacheOrDownloadTexture(url, note, 1, "pictures/a");
    WaitForEvents(1);
    EXPECT_FALSE(NCache::IsCached("pictures/a"));

    // The next try gets a good one.
    Serve("/a.png", picture);
    manager.LoadFromCacheOrDownloadTexture(url, note, 1, "pictures/a");
    WaitForEvents(2);
    manager.LoadFromCacheOrDownloadTexture(url, note, 1, "pictures/a");
    EXPECT_THAT(events, ElementsAre("none", url + " 64", url + " 64"));
    EXPECT_EQ(server.Requests().size(), 2u);
}

} // namespace
