#include "Journey.h"

#include "settings/application/LocationSettings.h"
#include "settings/deployment/Deployment.h"
#include "tests/platform/net/SocketIoPeer.h"

#include <filesystem>

namespace {

class ServerFails : public Journey {
protected:
    ServerFails() { areErrorsExpected = true; }

    void Restart(int port) {
        server.reset();
        server = std::make_unique<LocalServer>(LocalServer::Options{.port = port});
    }

    // Starts with one bad server after the other; only the last is a good one.
    void StartWith(std::vector<std::pair<const char*, SocketIoPeer::Script>> scripts) {
        Start();
        const std::string goodServer = LocationSettings::Instance().ServerAddress;
        const Deployment goodDeployment = Deployment::Get();
        for (const auto& [title, script] : scripts) {
            const SocketIoPeer peer(script);
            Trust(peer);
            LocationSettings::Instance().ServerAddress = peer.Url();
            if (IsShown("Card/Content/Message"))
                Tap("Buttons/Confirm");
            ExpectAlert(title);
            EXPECT_GE(peer.Connections(), 1) << "still the last alert";
        }
        LocationSettings::Instance().ServerAddress = goodServer;
        Deployment::Set(goodDeployment);
        Tap("Buttons/Confirm");
        WaitForMenu();
        EXPECT_FALSE(IsShown("Card/Content/Message"));
    }
    void Trust(const SocketIoPeer& peer) {
        Deployment deployment = Deployment::Get();
        deployment.localPort = 0; // has done its work
        deployment.serverCertificates = peer.Certificate();
        Deployment::Set(deployment);
    }
    void ExpectAlert(const char* title) {
        WaitFor("Card/Content/Message", 600); // the server's silence takes real time
        Rest(1);
        EXPECT_EQ(TextOf("Card/Title"), title);
        EXPECT_FALSE(IsShown("SpinnerPopup"));
    }
    void Send(const std::string& packet) {
        server->WithGame([&packet](GameServer& game) { game.SendToAll(packet); });
    }
};

constexpr const char* CannotConnect = "Can’t connect";
constexpr const char* ConnectionLost = "Connection lost";
constexpr const char* Greeting = R"(0{"sid":"a","pingInterval":25000,"pingTimeout":5000})";

SocketIoPeer::Script Say(std::vector<std::string> lines) {
    return [lines = std::move(lines)](SocketIoPeer::Connection& game) {
        for (const std::string& line : lines)
            game.Send(line);
        game.ReadUntilEnd();
    };
}

TEST_F(ServerFails, AStartWithABadServerHasOneAlertAndOkTriesAgain) {
    StartWith({{CannotConnect, Say({"0{\"sid\":3}"})},
               {CannotConnect, [](SocketIoPeer::Connection&) {}},
               {ConnectionLost, Say({Greeting, "44\"refused\""})},
               {ConnectionLost, Say({Greeting, "40", "41"})}});
}

// Each is given up after ten seconds.
TEST_F(ServerFails, DISABLED_AStartWithASilentServer) {
    StartWith({{CannotConnect, Say({})}, {CannotConnect, Say({Greeting})}});
    server->Replace("/settings", [](const LocalServer::Request&) { return std::nullopt; });
    server->WithGame([](GameServer& game) { game.CloseConnections(); });
    ExpectAlert(ConnectionLost);
    Tap("Buttons/Confirm");
    WaitForMenu(1200);
}

TEST_F(ServerFails, WithoutSettingsTheGameHasItsOwn) {
    for (const char* const body : {"rubbish", R"({"Versions": []})", "{}"}) {
        server->Replace("/settings", [body](const LocalServer::Request&) {
            return LocalServer::Answer{.status = std::string_view(body) == "{}" ? 500 : 200, .body = body};
        });
        if (!host)
            Start();
        CloseNews(); // what runs now may cover the menu at once
        EXPECT_FALSE(IsShown("Card/Content/Message"));
        // Whoever has just come back to the game sees no alert, only the new start.
        PutAway(0);
        WaitUntilGone("TabBar");
        EXPECT_FALSE(IsShown("Card/Content/Message"));
    }
}

TEST_F(ServerFails, InTheMenuOneAlertTellsIt) {
    Start();
    WaitForMenu();
    Send(R"(42["update_currencies",{"coins":"many","gems":7}])");
    Send("47");
    Rest(1);
    EXPECT_FALSE(IsShown("Card/Content/Message"));
    EXPECT_EQ(TextOf("Coins/Amount"), "400");
    EXPECT_EQ(TextOf("Gems/Amount"), "30");

    for (const char* const packet : {"41", "x", "42[\"update_currencies\",{]"}) {
        SCOPED_TRACE(packet);
        // A request still waits.
        server->WithGame([](GameServer& game) { game.Replace("getUserInfo", [](const Json&) { return std::nullopt; }); });
        Tap("Page/Player/Avatar");
        Rest(1);
        EXPECT_TRUE(IsShown("SpinnerPopup"));
        Send(packet);
        ExpectAlert(ConnectionLost);
        Look("connection_lost_while_waiting");
        Tap("Buttons/Confirm");
        WaitForMenu();
        Rest(2);
        EXPECT_FALSE(IsShown("Card/Content/Message"));
        EXPECT_FALSE(IsShown("SpinnerPopup"));
        if (IsShown("EventInfoPopup/Card")) // what runs now, once a day
            Tap("Card/Close");
    }
}

TEST_F(ServerFails, ASlowLoginKeepsTheLoadingScreen) {
    server->WithGame([](GameServer& game) { game.Replace("login", [](const Json&) { return std::nullopt; }); });
    Start();
    Rest(3);
    Look("slow_login");
    EXPECT_TRUE(IsShown("Loading/Page/Spinner"));
    EXPECT_FALSE(IsShown("SpinnerPopup")) << "one is enough";
}

// Takes minutes: the whole game, with all that it opens at a start.
TEST_F(ServerFails, DISABLED_TwentyStartsLeaveNothingOpen) {
    const auto count = [](const char* folder) {
        return std::distance(std::filesystem::directory_iterator(std::string("/proc/self/") + folder), {});
    };
    Start();
    WaitForMenu();
    std::ptrdiff_t threads = 0, files = 0;
    for (int i = 1; i <= 20; ++i) {
        server->WithGame([](GameServer& game) { game.CloseConnections(); });
        ExpectAlert(ConnectionLost);
        Tap("Buttons/Confirm");
        WaitForMenu();
        Rest(2);
        if (i == 2) { // the first brings the day's popup
            threads = count("task");
            files = count("fd");
        }
    }
    EXPECT_LE(count("task"), threads);
    EXPECT_LE(count("fd"), files);
}

TEST_F(ServerFails, ARefusedLoginIsTriedAgain) {
    for (const char* const event : {"login", "get_active_match"}) {
        SCOPED_TRACE(event);
        Answer(event, BadAnswers[event == std::string_view("login")]);
        if (host)
            Tap("Buttons/Confirm");
        else
            Start();
        ExpectAlert(CannotConnect);
        Answer(event);
    }
    Tap("Buttons/Confirm");
    WaitForMenu();
}

TEST_F(ServerFails, ALostConnectionLeadsBackToTheMenuOnceTheServerIsThere) {
    Start();
    WaitForMenu();
    const int port = server->Port();
    server.reset();
    WaitFor("Card/Content/Message");
    Look("connection_lost");
    EXPECT_EQ(TextOf("Card/Title"), "Connection lost");

    Restart(port);
    Tap("Buttons/Confirm");
    WaitForMenu();
    EXPECT_FALSE(IsShown("Card/Content/Message"));
    Look("connected_again");
}

TEST_F(ServerFails, WithoutAServerOneAlertTellsIt) {
    const int port = server->Port();
    server.reset();
    Start();
    WaitFor("Card/Content/Message");
    Look("cannot_connect");
    Tap("Buttons/Confirm");
    WaitFor("Card/Content/Message"); // still none
    Restart(port);
    Tap("Buttons/Confirm");
    WaitForMenu();
}

TEST_F(ServerFails, NothingLeadsPastAForcedUpdate) {
    server->Replace("/settings", [](const LocalServer::Request&) {
        return LocalServer::Answer{.body = R"({"Versions": {"Minimal": 1000000, "Latest": 1000000}})"};
    });
    Start();
    WaitFor("Card/Content/Message");
    Look("update_needed");
    Tap("Buttons/Confirm");
    Key("Escape");
    Rest(2);
    EXPECT_TRUE(IsShown("Card/Content/Message"));
    EXPECT_FALSE(IsShown("TabBar"));
}

TEST_F(ServerFails, ANewerVersionCanWait) {
    server->Replace("/settings", [](const LocalServer::Request&) {
        return LocalServer::Answer{.body = R"({"Versions": {"Latest": 1000000}})"};
    });
    Start();
    WaitFor("Card/Content/Message");
    Look("update_available");
    Tap("Buttons/Cancel");
    WaitForMenu();
}

} // namespace
