#include "analytics/client/KavrinAnalytics.h"
#include "app/startup/ApplicationStarterTX.h"
#include "engine/preferences/Storage.h"
#include "engine/startup/AppInitializer.h"
#include "platform/app/EngineHost.h"
#include "platform/device/Folders.h"
#include "server/LocalServer.h"
#include "settings/application/AppSettings.h"
#include "settings/deployment/Deployment.h"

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

    // Time hardly passes for the game, however busy the machine is.
    for (int i = 0; i < 30000 && server.Requests().size() < 2; ++i) {
        host.Step(1, 0.0001);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    EXPECT_EQ(AppSettings::Instance().LocationCode(), "DE");
    ASSERT_EQ(server.Requests().size(), 2u);
    EXPECT_EQ(server.Requests()[1].path, "/content/locales/v112/engine/en_US.zip");
}

} // namespace
