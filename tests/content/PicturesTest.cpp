#include "ContentTest.h"

#include "content/pictures/TextureProvider.h"
#include "settings/gui/GuiSettingsZU.h"

#include <fstream>
#include <thread>

using testing::ElementsAre;

namespace {

class Pictures : public ContentTest {
protected:
    Pictures() { GuiSettings::SetInstance(MakePtr<GuiSettingsZU>()); }

    static LocalServer::Answer Avatar() {
        std::ifstream file("assets/Torvane/Avatars/TX_avatar-01.png", std::ios::binary);
        return {.body = std::string(std::istreambuf_iterator<char>(file), {})};
    }
    Ptr<Url> Serve(const std::string& path, std::optional<LocalServer::Answer> answer) {
        server.Replace(path, [answer](const LocalServer::Request&) { return answer; });
        return Url::Create(server.Url(path));
    }
    TextureProvider::Listener Note(const std::string& name) {
        return Bind(this, [this, name](const Ref<Texture>& texture) {
            events.push_back(name + " " + (texture ? std::to_string(texture->Width()) : "none"));
        });
    }
    void WaitForEvents(std::size_t count) {
        EXPECT_TRUE(host.StepUntil([&] { return events.size() >= count; }));
        host.Step(5);
    }

    TextureProvider& provider = TextureProvider::Instance();
    std::vector<std::string> events;
};

TEST_F(Pictures, AreLoadedOnceForAllWhoShowThem) {
    const Ptr<Url> url = Serve("/face.png", Avatar());
    const auto first = Note("first");
    const auto second = Note("second");
    EXPECT_FALSE(provider.Acquire(url, first));
    EXPECT_FALSE(provider.Acquire(url, second));
    WaitForEvents(2);
    EXPECT_THAT(events, ElementsAre("first 240", "second 240"));
    provider.Release(url, first);
    provider.Release(url, second);
    provider.Release(url, second);

    EXPECT_TRUE(provider.Acquire(url, Note("third")));
    EXPECT_EQ(events.back(), "third 240");
    EXPECT_EQ(server.Requests().size(), 1u);
    EXPECT_TRUE(provider.Acquire(Url::Create(" "), first));
    EXPECT_TRUE(provider.Acquire(url, nullptr));
}

TEST_F(Pictures, AreTriedAgainWhenTheyCouldNotBeHad) {
    const Ptr<Url> url = Serve("/face.png", LocalServer::Answer{.status = 404});
    const auto first = Note("first");
    EXPECT_FALSE(provider.Acquire(url, first));
    WaitForEvents(1);
    Serve("/face.png", Avatar());
    EXPECT_FALSE(provider.Acquire(url, Note("second")));
    WaitForEvents(2);
    EXPECT_THAT(events, ElementsAre("first none", "second 240"));
}

TEST_F(Pictures, StayWhenSomebodyGoesWhoNeverGotThem) {
    const auto first = Note("first");
    provider.Acquire(Serve("/face.png", LocalServer::Answer{.status = 404}), first);
    WaitForEvents(1);
    const Ptr<Url> url = Serve("/face.png", Avatar());
    const auto second = Note("second");
    provider.Acquire(url, second);
    provider.Release(url, second);
    provider.Acquire(Serve("/later.png", Avatar()), Note("later"));
    WaitForEvents(2); // by then the first one is there, too

    provider.Acquire(url, Note("third"));
    WaitForEvents(3);
    provider.Release(url, first);
    provider.ClearListOfUnusedTextures();
    EXPECT_TRUE(provider.Acquire(url, Note("fourth"))) << "the third one still shows it";
}

TEST_F(Pictures, OnlyComeToThoseWhoStillWantThem) {
    std::atomic<bool> answers = false;
    server.Replace("/face.png", [&answers](const LocalServer::Request&) {
        while (!answers)
            std::this_thread::yield();
        return std::optional(Avatar());
    });
    const Ptr<Url> url = Url::Create(server.Url("/face.png"));
    const auto first = Note("first");
    provider.Acquire(url, first);
    EXPECT_TRUE(host.StepUntil([&] { return server.Requests().size() == 1; }));
    provider.Release(url, first);
    EXPECT_FALSE(provider.Acquire(url, Note("second")));
    answers = true;
    WaitForEvents(1);
    EXPECT_THAT(events, ElementsAre("second 240"));
}

TEST_F(Pictures, LockKeepsThem) {
    const Ptr<Url> url = Serve("/face.png", Avatar());
    const auto listener = Note("picture");
    provider.Acquire(url, listener);
    WaitForEvents(1);
    {
        TextureProviderLock lock;
        lock.HoldOnTexture(url->URL());
        lock.HoldOnTexture(url->URL());
        provider.Release(url, listener);
        provider.ClearListOfUnusedTextures();
        EXPECT_TRUE(provider.Acquire(url, listener));
        provider.Release(url, listener);
    }
    provider.ClearListOfUnusedTextures();
    EXPECT_FALSE(provider.Acquire(url, listener)); // from the disk
}

} // namespace
