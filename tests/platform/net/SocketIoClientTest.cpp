#include "SocketIoPeer.h"
#include "TestServer.h"

#include "platform/app/EngineHost.h"
#include "platform/base/Clock.h"
#include "platform/net/SocketIoClient.h"

#include <gmock/gmock.h>

#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <memory>
#include <optional>

#include <unistd.h>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

using State = SocketIoClient::ConnectionState;

std::size_t ThreadCount() {
    return std::size_t(std::distance(std::filesystem::directory_iterator("/proc/self/task"), {}));
}

class SocketIoClientTest : public testing::Test {
protected:
    void Open(const SocketIoPeer& peer, double timeOut = 10, const std::string& host = "127.0.0.1") {
        OpenAt(peer.Url(host), timeOut, peer.Certificate());
    }
    void OpenAt(const std::string& url, double timeOut = 10, const std::string& certificate = {}) {
        client.emplace(url, SocketIoClient::Options{.timeOut = timeOut, .trustedCertificates = certificate});
        for (const char* name : {"connect", "connect_error", "connect_timeout", "disconnect", "error", "push"})
            client->On(name, Note(name));
        client->Open();
    }
    SocketIoClient::Handler Note(std::string name) {
        return Bind([this, name](const SocketIoPacket& packet) {
            told.push_back(name);
            payloads.push_back(packet.payload);
        });
    }
    bool Hear(std::size_t count, double seconds = 20) {
        return host.StepUntil([&] { return told.size() >= count; }, seconds);
    }

    EngineHost host{{}};
    std::vector<std::string> told;
    std::vector<std::string> payloads;
    std::optional<SocketIoClient> client;
};

TEST_F(SocketIoClientTest, TalksWithTheServer) {
    const std::string large(300000, 'x');
    const SocketIoPeer peer([&](SocketIoPeer::Connection& server) {
        server.Greet();
        server.Send("420[\"push\",{\"a\":1}]");
        EXPECT_EQ(server.ReadPacket(), "420[\"early\",{}]");
        EXPECT_EQ(server.ReadPacket(), "421[\"login\",{\"name\":\"Jörg\"}]");
        EXPECT_EQ(server.ReadPacket(), "42[\"told\",{}]");
        server.Send("4399[{}]"); // nobody waits for it
        server.Send("431[{\"text\":\"" + large + "\"}]");
        server.Send("430[]");
        server.ReadUntilEnd();
    });
    Open(peer);
    EXPECT_EQ(client->State(), State::Opening);
    client->Emit("[\"early\",{}]", Note("early answered"));
    ASSERT_TRUE(Hear(2));
    EXPECT_EQ(client->State(), State::Open);
    EXPECT_EQ(client->Id(), "peer-1");
    client->Emit("[\"login\",{\"name\":\"Jörg\"}]", Note("login answered"));
    client->Emit("[\"told\",{}]");

    ASSERT_TRUE(Hear(4));
    EXPECT_THAT(told, ElementsAre("connect", "push", "login answered", "early answered"));
    EXPECT_THAT(payloads, ElementsAre("", "[\"push\",{\"a\":1}]", "[{\"text\":\"" + large + "\"}]", "[]"));
}

TEST_F(SocketIoClientTest, TellsHowAConnectionFails) {
    using Connection = SocketIoPeer::Connection;
    struct Case {
        const char* name;
        SocketIoPeer::Script script;
        std::vector<std::string> told;
        double timeOut = 10;
    };
    const auto stay = [](const char* text) {
        return [text](Connection& server) {
            server.Greet();
            server.Send(text);
            server.ReadUntilEnd();
        };
    };
    const Case cases[] = {
        {"a greeting of rubbish", [](Connection& server) { server.Send("0{\"sid\":3}"); server.ReadUntilEnd(); }, {"connect_error"}},
        {"silence", [](Connection& server) { server.ReadUntilEnd(); }, {"connect_error", "connect_timeout"}, 0.3},
        {"no permission",
         [](Connection& server) {
             server.Send("0{\"sid\":\"a\",\"pingInterval\":25000,\"pingTimeout\":5000}");
             server.ReadUntilEnd();
         },
         {"connect_error", "connect_timeout"}, 0.3},
        {"refused",
         [](Connection& server) {
             server.Send("0{\"sid\":\"a\",\"pingInterval\":25000,\"pingTimeout\":5000}");
             server.Send("44\"refused\"");
             server.ReadUntilEnd();
         },
         {"error"}},
        {"cut", [](Connection& server) { server.Greet(); }, {"connect", "disconnect"}},
        {"sent away", stay("41"), {"connect", "disconnect"}},
        {"broken JSON", stay("42[\"push\",{]"), {"connect", "error", "disconnect"}},
        {"no kind of frame", stay("x"), {"connect", "error", "disconnect"}},
        {"an unknown packet", stay("47"), {"connect"}},
        {"bytes", [](Connection& server) { server.Greet(); server.SendBinary("4"); server.ReadUntilEnd(); },
         {"connect", "error", "disconnect"}},
        {"no answer to a ping",
         [](Connection& server) {
             server.Greet(50, 50);
             for (;;)
                 server.Read();
         },
         {"connect", "disconnect"}},
    };
    for (const Case& one : cases) {
        SCOPED_TRACE(one.name);
        const SocketIoPeer peer(one.script);
        told.clear();
        Open(peer, one.timeOut);
        EXPECT_TRUE(Hear(one.told.size()));
        host.Rest(0.4);
        EXPECT_EQ(told, one.told);
        client.reset();
    }
}

TEST_F(SocketIoClientTest, TrustsOnlyTheRightServer) {
    const SocketIoPeer peer([](SocketIoPeer::Connection& server) { server.Greet(); });
    const TestServer website([](const std::string&, const auto& send) { send(Ok("hello")); }, true);
    Open(peer, 10, "localhost"); // its certificate names only the address
    ASSERT_TRUE(Hear(1));
    OpenAt(peer.Url());
    ASSERT_TRUE(Hear(2));
    OpenAt("wss" + website.Url("/socket.io/").substr(5)); // not even a WebSocket
    ASSERT_TRUE(Hear(3));
    OpenAt("wss://127.0.0.1:1/socket.io/");
    ASSERT_TRUE(Hear(4));
    OpenAt("ws" + peer.Url().substr(3));
    ASSERT_TRUE(Hear(5));
    EXPECT_THAT(told, testing::Each("connect_error"));
    EXPECT_EQ(client->State(), State::Closed);
}

TEST_F(SocketIoClientTest, StaysConnectedWithoutFrames) {
    const SocketIoPeer peer([](SocketIoPeer::Connection& server) {
        server.Greet(100, 1000);
        server.ReadUntilEnd();
    });
    Open(peer);
    ASSERT_TRUE(Hear(1));
    std::this_thread::sleep_for(std::chrono::milliseconds(1500)); // longer than it waits for an answer
    host.Step();
    EXPECT_EQ(client->State(), State::Open);
    EXPECT_THAT(told, ElementsAre("connect"));
}

// The phone freezes the game while the answer to a ping is on its way.
TEST_F(SocketIoClientTest, StaysConnectedWhileTheGameIsFrozen) {
    std::atomic<int> pings = 0;
    const SocketIoPeer peer([&pings](SocketIoPeer::Connection& server) {
        server.Greet(50, 500);
        while (server.Read() == "2") {
            if (++pings == 1) {
                const std::string resume = "(sleep 1; kill -CONT " + std::to_string(getpid()) + ") &";
                ASSERT_EQ(std::system(resume.c_str()), 0);
                raise(SIGSTOP);
            }
            server.Send("3");
        }
    });
    Open(peer);
    EXPECT_TRUE(host.StepUntil([&] { return pings > 2; }, 30));
    EXPECT_THAT(told, ElementsAre("connect"));
}

// As the game does when its connection is lost.
TEST_F(SocketIoClientTest, WhatWasGivenUpTellsNothingMore) {
    std::atomic<int> goodbyes = 0;
    const SocketIoPeer peer([&](SocketIoPeer::Connection& server) {
        server.Greet();
        for (int i = 0; i < 5; ++i)
            server.Send("42[\"push\",{}]");
        EXPECT_EQ(server.ReadPacket(), "42[\"last words\",{}]");
        goodbyes += server.ReadPacket() == "41";
        server.ReadUntilEnd();
    });
    std::size_t threads = 0;
    for (int i = 0; i < 20; ++i) {
        told.clear();
        Open(peer);
        client->On("push", Bind([this](const SocketIoPacket&) {
                       told.push_back("push");
                       client->Emit("[\"last words\",{}]");
                       client.reset();
                   }));
        ASSERT_TRUE(Hear(2));
        host.Rest(0.02);
        ASSERT_THAT(told, ElementsAre("connect", "push"));
        ASSERT_TRUE(host.StepUntil([&] { return goodbyes > i; }, 10));
        if (i == 0)
            threads = ThreadCount();
    }
    // The peer's own come to an end with the connections.
    EXPECT_TRUE(host.StepUntil([&] { return ThreadCount() <= threads + 1; }, 10)) << ThreadCount() << " " << threads;
}

// The server that the protocol comes from.
TEST_F(SocketIoClientTest, UnderstandsTheRealServer) {
    const SocketIoPeer certified([](SocketIoPeer::Connection&) {});
    const std::string folder = std::filesystem::relative(certified.Certificate()).parent_path(); // without the checkout's name
    const std::string command = "tests/peers/run server.js " + folder + "/certificate.pem " + folder + "/key.pem";
    const std::unique_ptr<FILE, int (*)(FILE*)> program(popen(command.c_str(), "r"), &pclose);
    int port = 0;
    if (std::fscanf(program.get(), "%d", &port) != 1)
        GTEST_SKIP() << "Its packages can't be fetched";
    OpenAt("wss://127.0.0.1:" + std::to_string(port) + "/socket.io/", 10, certified.Certificate());
    client->On("update_currencies", Note("update_currencies"));
    client->Emit(R"(["login",{"name":"Jörg"}])", Note("login"));
    ASSERT_TRUE(Hear(3));
    EXPECT_THAT(told, ElementsAre("connect", "login", "update_currencies"));
    EXPECT_EQ(payloads[1], R"([{"name":"Jörg","text":")" + std::string(300000, 'x') + "\"}]");
    EXPECT_EQ(payloads[2], R"(["update_currencies",{"coins":1,"gems":2}])");
    std::this_thread::sleep_for(std::chrono::seconds(3)); // longer than it waits for a ping
    client->Emit(R"(["leave"])");
    ASSERT_TRUE(Hear(4));
    EXPECT_EQ(told.back(), "disconnect");
}

} // namespace
