#include "OnlineTest.h"

#include "analytics/tracking/TXAnalytics.h"
#include "engine/preferences/Storage.h"
#include "events/freekick/FreeKickEventModel.h"
#include "login/networks/SocialNetworkModelTX.h"
#include "login/user/UserModelTX.h"
#include "online/models/ResourcesModel.h"
#include "online/models/SettingsModel.h"
#include "online/models/TutorialModel.h"

#include <filesystem>

using Kavrin::Torvane::SocialNetworkModelTX;
using Kavrin::Util::EngineLib::Storage;
using testing::ElementsAre;
using testing::StartsWith;

namespace {

std::vector<std::string> Keys(const Json& object) {
    std::vector<std::string> keys;
    for (const Json::Member& member : object.Members())
        keys.push_back(member.key);
    return keys;
}

struct LoginTest : OnlineTest {
    LoginTest() { Kavrin::Torvane::SceneManagerTX::OpenMainScene(); }

    bool IsAtRoot() const { return SceneManager::Active().Name() == "NewRoot"; }
};

TEST_F(LoginTest, ANewPlayerBecomesKnownAndHisModelsAreFilled) {
    TXAnalytics::TrackingSessionId = "run-1";
    server.loginAnswer.replace(server.loginAnswer.find("false"), 5, "true"); // has just registered
    LogIn();
    ASSERT_TRUE(Wait([&] { return logins == 1 && server.Requests().size() >= 3; })); // nobody waits for the last one's answer

    const std::vector<std::string> requests = server.Requests();
    ASSERT_THAT(requests, ElementsAre(StartsWith(R"(["login",{"snIdentity":null,"userId":null,"platform":"1",)"),
                                      R"(["get_active_match",{}])", R"(["change_user_locale",{"locale":"en_GB"}])"));
    const Json request = Json::Parse(requests[0])[std::size_t(1)];
    EXPECT_THAT(Keys(request), ElementsAre("snIdentity", "userId", "platform", "appVersion", "timeZone", "deviceInfo",
                                           "trackingInfo", "trackingSessionId", "countryCode"));
    EXPECT_THAT(Keys(request["timeZone"]),
                ElementsAre("rawOffsetMillis", "currentOffsetMillis", "daylightSavingsOffsetMillis"));
    EXPECT_THAT(Keys(request["deviceInfo"]),
                ElementsAre("deviceId", "deviceToken", "deviceLanguage", "manufacturer", "model", "cpuType", "osVersion",
                            "memorySize", "screenWidth", "screenHeight", "screenDpi", "gpu", "graphicsApi",
                            "graphicsMemory", "shaderLevel", "cpuCount", "cpuFrequency", "buildVersion"));
    EXPECT_EQ(request["trackingInfo"].Write(),
              R"({"source":null,"campaign":null,"medium":null,"store":"GooglePlay","viralLoginId":0})");
    EXPECT_EQ(request["trackingSessionId"].Text(), "run-1");

    EXPECT_TRUE(LoginModelTX::Instance().IsLoggedIn());
    EXPECT_EQ(Storage::Instance().GetStringForKey("userId"), "5000000000");
    EXPECT_EQ(UserModelTX::Instance().Me()->userInfo.name, "Ada");
    EXPECT_EQ(ResourcesModel::Instance().CoinsAmount(), 400);
    EXPECT_TRUE(SettingsModel::Instance().SoundEnabled());
    EXPECT_TRUE(TutorialModel::Instance().AllTutorialsFinished());
    EXPECT_EQ(SocialNetworkModelTX::Instance().SocialNetworkLoginInfoList().size(), 1u);
    EXPECT_EQ(TXAnalytics::SessionId, "s-1");
}

TEST_F(LoginTest, AnUnknownPlayerStartsAnew) {
    Storage::Instance().StoreStringForKey("userId", "17");
    server.loginAnswer = R"({"status":2})";
    LogIn();
    ASSERT_TRUE(Wait([&] { return IsAtRoot(); }));
    EXPECT_THAT(server.Requests(), ElementsAre(StartsWith(R"(["login",{"snIdentity":null,"userId":17,)")));
    EXPECT_FALSE(Storage::Instance().HasKey("userId"));
    EXPECT_FALSE(LoginModelTX::Instance().IsLoggedIn());
}

TEST_F(LoginTest, ARefusedLoginIsToldAndStartsOver) {
    std::vector<std::string> alerts;
    SocketIOSession::GetHooks().showAlert = [&](const std::string& message, const std::string&, const std::string&,
                                                Callback<void()> closed) {
        alerts.push_back(message);
        closed();
    };
    const auto login = server.answers["login"];
    const std::pair<const char*, const char*> cases[] = {{"login", R"(["ERROR"])"},
                                                         {"login", R"([{"status":3}])"},
                                                         {"login", R"([{"status":1,"currencies":[]}])"},
                                                         {"get_active_match", R"(["ERROR"])"}};
    for (const auto& [event, answer] : cases) {
        SCOPED_TRACE(answer);
        Kavrin::Torvane::SceneManagerTX::OpenMainScene();
        host.Step();
        alerts.clear();
        const auto before = server.answers[event];
        server.answers[event] = [text = std::string(answer)](const Json&) { return text; };
        LogIn();
        EXPECT_TRUE(Wait([&] { return IsAtRoot(); }));
        EXPECT_THAT(alerts, ElementsAre("loginScreen_CannotConnectToServer_Text"));
        EXPECT_FALSE(LoginModelTX::Instance().IsLoggedIn());
        server.answers[event] = before;
    }
    EXPECT_EQ(logins, 0);
    SocketIOSession::GetHooks() = {};
}

TEST_F(LoginTest, ManyLoginsAreLikeTheFirst) {
    server.answers["leave"] = [](const Json&) { return ScriptedServer::HangUp; };
    const auto count = [](const char* folder) {
        return std::distance(std::filesystem::directory_iterator(std::string("/proc/self/") + folder), {});
    };
    // The server keeps a file for each connection that it had.
    const auto threads = [&] { return count("task"); };
    const auto files = [&] { return count("fd") - server.Peer().Connections(); };
    std::ptrdiff_t threadsOnce = 0, filesOnce = 0;
    int updates = 0;
    for (int i = 1; i <= 20; ++i) {
        LogIn();
        ASSERT_TRUE(Wait([&] { return logins == i; }));
        ResourcesModel::Instance().GameModel::Subscribe(ResourcesModel::ResourcesChanged, Bind(&host, [&] { ++updates; }));
        server.pushes = {R"(["update_currencies",{"coins":1,"gems":2}])"};
        SocketIOSession::Instance().SendMessage("any", "{}");
        ASSERT_TRUE(Wait([&] { return updates == i; }));
        SocketIOSession::Instance().SendMessage("leave", "{}");
        ASSERT_TRUE(Wait([&] { return !LoginModelTX::Instance().IsLoggedIn(); }));
        if (i == 1) {
            Rest();
            threadsOnce = threads();
            filesOnce = files();
        }
    }
    EXPECT_EQ(server.Count("login"), 20);
    EXPECT_EQ(updates, 20);
    EXPECT_TRUE(Wait([&] { return threads() <= threadsOnce && files() <= filesOnce; }, 5))
        << threadsOnce << " threads became " << threads() << ", " << filesOnce << " files " << files();
}

TEST_F(LoginTest, TheNextPlayerSeesNoCupOfTheLastOne) {
    server.answers["leave"] = [](const Json&) { return ScriptedServer::HangUp; };
    server.answers[MessageEvents::GetFreeKickEvent] = [](const Json&) { return R"([{"stages":[{"id":3,"rewards":[],"prices":[]}]}])"; };
    FreeKickEventModel& cups = FreeKickEventModel::Instance();
    LogIn();
    ASSERT_TRUE(Wait([&] { return logins == 1; }));
    cups.GetFreeKickEvent("cup", nullptr);
    ASSERT_TRUE(Wait([&] { return bool(cups.GetStage("cup", 3)); }));
    SocketIOSession::Instance().SendMessage("leave", "{}");
    ASSERT_TRUE(Wait([&] { return !LoginModelTX::Instance().IsLoggedIn(); }));
    LogIn();
    ASSERT_TRUE(Wait([&] { return logins == 2; }));
    EXPECT_FALSE(cups.GetStages("cup"));
}

} // namespace
