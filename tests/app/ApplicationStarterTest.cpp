#include "analytics/client/KavrinAnalytics.h"
#include "app/login/LoginModelTX.h"
#include "app/startup/ApplicationStarterTX.h"
#include "engine/preferences/Storage.h"
#include "engine/startup/AppInitializer.h"
#include "online/channel/SocketIOSession.h"
#include "online/models/ResourcesModel.h"
#include "online/models/TutorialModel.h"
#include "platform/app/EngineHost.h"
#include "platform/device/Folders.h"
#include "server/LocalServer.h"
#include "settings/application/AppSettings.h"
#include "settings/deployment/Deployment.h"
#include "squad/balls/BallsModel.h"
#include "squad/cards/SquadModel.h"

#include <gtest/gtest.h>

#include <thread>

namespace {

TEST(ApplicationStarter, EventsAreThoseOfThePlayerWhoLastLoggedIn) {
    const ScratchFolders folders;
    Deployment::Set({});
    Kavrin::Util::AppInitialization::AppInitializer::Start();
    EngineHost host({});
    Kavrin::Util::EngineLib::Storage::Instance().StoreStringForKey("userId", "5000000000");
    SceneObject::Create("Starter")->AddComponent<ApplicationStarterTX>();
    host.Step();
    EXPECT_EQ(Kavrin::Analytics::KavrinAnalytics::Instance().UserId(), 5'000'000'000);
}

TEST(ApplicationStarter, FetchesTheSettingsAndNewerTexts) {
    const ScratchFolders folders;
    LocalServer server;
    server.Replace("/settings", [](const LocalServer::Request&) {
        return LocalServer::Answer{.body = R"({"Versions": {"Localization": 112}, "ClientInfo": {"CountryCode": "DE"}})"};
    });
    Deployment::Set({.localPort = server.Port()});
    Kavrin::Util::AppInitialization::AppInitializer::Start();
    EngineHost host({});
    SceneObject::Create("Starter")->AddComponent<ApplicationStarterTX>();

    const auto hasAskedFor = [&server](std::string_view path) {
        const std::vector<LocalServer::Request> requests = server.Requests();
        return std::any_of(requests.begin(), requests.end(), [path](const LocalServer::Request& one) { return one.path == path; });
    };
    // Time hardly passes for the game, however busy the machine is.
    const std::string_view texts = "/content/locales/v112/engine/en_US.zip";
    for (int i = 0; i < 30000 && !hasAskedFor(texts); ++i) {
        host.Step(1, 0.0001);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    EXPECT_EQ(AppSettings::Instance().LocationCode(), "DE");
    EXPECT_TRUE(hasAskedFor(texts));
}

// With the stand-in of the game server. The second start is that of a player who is known.
TEST(ApplicationStarter, LeadsNewPlayersToTheMenu) {
    const ScratchFolders folders;
    LocalServer server;
    Deployment::Set({.localPort = server.Port()});
    Kavrin::Util::AppInitialization::AppInitializer::Start();
    EngineHost host({});
    auto& storage = Kavrin::Util::EngineLib::Storage::Instance();
    std::string userId;
    for (int start = 1; start <= 2; ++start) {
        SceneObject::Create("Starter")->AddComponent<ApplicationStarterTX>();
        ASSERT_TRUE(host.StepUntil([] { return LoginModelTX::Instance().IsLoggedIn(); }, 30));
        EXPECT_EQ(ResourcesModel::Instance().CoinsAmount(), 400);
        EXPECT_EQ(ResourcesModel::Instance().GemsAmount(), 30);
        EXPECT_EQ(SquadModel::Instance().SelectedPlayers().size(), 7u);
        EXPECT_TRUE(BallsModel::Instance().SelectedBall());
        EXPECT_TRUE(TutorialModel::Instance().AllTutorialsFinished());
        const std::string id = storage.GetStringForKey("userId");
        EXPECT_TRUE(start == 1 || id == userId);
        userId = id;
        SocketIOSession::Instance().ReconnectClient(false, "", "", "");
    }
}

} // namespace
