#include "OnlineTest.h"

#include "analytics/tracking/ITrackerImpl.h"
#include "online/models/ResourcesModel.h"
#include "platform/scene/FrameLoop.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

namespace {

using Session = SocketIOSession;

std::string Extract(const std::string& payload) {
    return Session::ExtractJsonResponse({.payload = payload}).value_or("none");
}

TEST(Channel, FindsTheBodyInAPayload) {
    EXPECT_EQ(Extract(R"([{"a":{}}])"), R"({"a":{}})");
    EXPECT_EQ(Extract(R"(["event",{"a":1},{"b":2}])"), R"({"a":1},{"b":2})");
    EXPECT_EQ(Extract(R"(["ERROR"])"), R"("ERROR")");
    EXPECT_EQ(Extract("[]"), "");
    EXPECT_EQ(Extract(" "), "none");
    EXPECT_EQ(Session::TXJSonEncoder::Encode({"login", R"({"a":"b"})"}), R"(["login",{"a":"b"}])");
    EXPECT_EQ(Session::TXJSonEncoder::Encode({"a", "b", "c"}), R"(["a","b","c"])");
}

struct ChannelTest : OnlineTest {
    Session::Handler Note(std::string name) {
        return Bind(&host, [this, name](const std::string& json) { heard.push_back(name + " " + json); });
    }

    std::vector<std::string> heard;
};

TEST_F(ChannelTest, AnswersAndPushesReachWhoWantsThem) {
    Session& session = Session::Instance();
    session.SendMessage("early", "{}", Note("never")); // there is no connection yet
    const Session::Handler subscriber = Note("subscriber");
    const Session::Handler broken = [](const std::string&) { throw InvalidOperationException("broken"); };
    for (const char* name : {"get_arenas", "update_currencies"}) {
        session.Subscribe(name, broken);
        session.Subscribe(name, subscriber);
        session.Subscribe(name, subscriber);
    }
    server.answers["get_arenas"] = [](const Json&) { return R"([{"arenas":[]}])"; };
    server.answers["sound_enabled"] = [](const Json&) { return "[]"; };
    server.pushes = {R"(["update_currencies",{"coins":7,"gems":1}])"};
    Connect();
    session.SendMessage("get_arenas", "{}", Note("done"));
    ASSERT_TRUE(Wait([&] { return heard.size() == 3; }));
    EXPECT_THAT(heard, ElementsAre(R"(done {"arenas":[]})", R"(subscriber {"arenas":[]})",
                                   R"(subscriber {"coins":7,"gems":1})"));
    EXPECT_TRUE(log.Contains("Exception while handling the message update_currencies"));

    session.Unsubscribe("get_arenas", subscriber);
    heard.clear();
    session.SendMessage("get_arenas", "{}");
    session.SendMessage("sound_enabled", "{}", Note("done"));
    ASSERT_TRUE(Wait([&] { return !heard.empty(); }));
    EXPECT_THAT(heard, ElementsAre("done "));
}

TEST_F(ChannelTest, TheSpinnerStaysAsLongAsTheAnswerIsMissing) {
    int spinners = 0;
    Session::GetHooks().showSpinner = [&] { ++spinners; };
    Session::GetHooks().hideSpinner = [&] { --spinners; };
    server.answers["slow"] = [](const Json&) { return ""; };
    Connect();
    Session& session = Session::Instance();
    session.SendMessage("refused", "{}", Note("refused"), true);
    EXPECT_EQ(spinners, 1);
    ASSERT_TRUE(Wait([&] { return spinners == 0; }));
    EXPECT_THAT(heard, ElementsAre(R"(refused "ERROR")"));
    session.SendMessage("slow", "{}", nullptr, true);
    EXPECT_EQ(spinners, 0);
    session.SendMessage("slow", "{}", Note("slow"), true);
    EXPECT_EQ(spinners, 1);
    session.ReconnectClient(false, "", "", "");
    EXPECT_EQ(spinners, 0);
    Session::GetHooks() = {};
}

TEST_F(ChannelTest, RefusedRequestsAreToldWithoutTheirSecrets) {
    struct Notebook final : Kavrin::Analytics::ITrackerImpl {
        void Track(int eventId, const std::vector<Kavrin::Analytics::EventParam>& parameters) override {
            if (eventId == 6008)
                request = parameters.back().Value();
        }
        void Track(int, std::span<const std::uint8_t>) override {}

        std::string request;
    };
    const auto notebook = std::make_shared<Notebook>();
    Kavrin::Analytics::KavrinAnalyticsTrackerBase::SetTrackerImpl(notebook);
    Connect();
    Session::Instance().SendMessage(
        "refused", R"({"deviceInfo":{"deviceToken":"push","model":"m"},"snIdentity":{"type":100,"id":"code"},"n":1})");
    ASSERT_TRUE(Wait([&] { return !notebook->request.empty(); }));
    EXPECT_EQ(notebook->request, R"({"deviceInfo":{"deviceToken":"","model":"m"},"snIdentity":{"type":100,"id":""},"n":1})");
}

// With an alert, the game waits until it is gone, and there is only one.
TEST_F(ChannelTest, ALostConnectionLeadsBackToTheRootSceneOnce) {
    std::vector<std::string> alerts;
    Callback<void()> closed;
    Session::GetHooks().showAlert = [&](const std::string& message, const std::string&, const std::string&,
                                        Callback<void()> done) {
        alerts.push_back(message);
        closed = done;
    };
    Kavrin::Torvane::SceneManagerTX::OpenMainScene();
    server.answers["leave"] = [](const Json&) { return ScriptedServer::HangUp; };
    Connect();
    Session::Instance().SendMessage("leave", "{}");
    ASSERT_TRUE(Wait([&] { return !alerts.empty(); }));
    Session::Instance().ReconnectClient(true, "again", "", "");
    EXPECT_THAT(alerts, ElementsAre("Connection_Error_Popup_Description"));
    EXPECT_EQ(SceneManager::Active().Name(), "NewMainMenu");
    closed();
    closed();
    host.Step();
    EXPECT_EQ(SceneManager::Active().Name(), "NewRoot");
    EXPECT_FALSE(Session::Instance().IsConnected());

    // Whoever comes back to the game sees no alert.
    Connect();
    FrameLoop::SetPaused(true);
    FrameLoop::SetPaused(false);
    host.Step();
    Session::Instance().SendMessage("leave", "{}");
    for (int i = 0; i < 30000 && Session::Instance().IsConnected(); ++i) { // however slow the server is, he has just come back
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        host.Step(1, 0);
    }
    ASSERT_FALSE(Session::Instance().IsConnected());
    EXPECT_EQ(alerts.size(), 1u);

    LocationSettings::Instance().ServerAddress = "wss://127.0.0.1:1/socket.io/";
    Rest(1.2);
    Session::Instance().Connect();
    ASSERT_TRUE(Wait([&] { return alerts.size() == 2; }));
    EXPECT_EQ(alerts.back(), "loginScreen_CannotConnectToServer_Text");
    Session::GetHooks() = {};
}

} // namespace
