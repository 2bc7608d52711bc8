#include "Journey.h"

#include "online/channel/SocketIOSession.h"

namespace {

class ServerFails : public Journey {
protected:
    ServerFails() { areErrorsExpected = true; }

    void Restart(int port) {
        server.reset();
        server = std::make_unique<LocalServer>(LocalServer::Options{.port = port});
    }
};

TEST_F(ServerFails, ALostConnectionLeadsBackToTheMenuOnceTheServerIsThere) {
    Start();
    WaitFor("TabBar");
    const int port = server->Port();
    server.reset();
    WaitFor("Card/Content/Message");
    Look("connection_lost");
    EXPECT_EQ(TextOf("Card/Title"), "Connection lost");

    Restart(port);
    Tap("Buttons/Confirm");
    WaitFor("TabBar");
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
    WaitFor("TabBar");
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
    WaitFor("TabBar");
}

} // namespace
