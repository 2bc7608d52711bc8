#pragma once

#include "../platform/net/SocketIoPeer.h"

#include "analytics/tracking/KavrinAnalyticsTrackerBase.h"
#include "app/login/LoginModelTX.h"
#include "engine/startup/AppInitializer.h"
#include "menu/scenes/SceneManagerTX.h"
#include "online/channel/SocketIOSession.h"
#include "platform/app/EngineHost.h"
#include "platform/assets/AssetStore.h"
#include "platform/base/Log.h"
#include "platform/device/DeviceFacts.h"
#include "platform/device/Folders.h"
#include "settings/application/LocationSettings.h"
#include "settings/deployment/Deployment.h"

#include <gmock/gmock.h>

#include <map>
#include <mutex>

// A game server that answers each request with a text, and keeps what it was asked.
class ScriptedServer {
public:
    // Gets the list of name and body, and gives the list of what is answered; empty for no answer.
    using Answer = std::function<std::string(const Json& request)>;
    static constexpr const char* HangUp = "hang up";

    ScriptedServer() {
        answers["login"] = [this](const Json&) { return "[" + loginAnswer + "]"; };
        answers["get_active_match"] = [](const Json&) {
            return R"([{"activePvpMatch":null,"activeFreeKickMatch":null}])";
        };
    }

    std::map<std::string, Answer> answers;
    std::string loginAnswer = R"({"status":1,"locale":"en_US","justRegistered":false,"sessionId":"s-1","worldId":"w-1",
        "trackingId":"t-1","soundEnabled":true,"tutorialShotExplanationFinished":true,
        "tutorialMetaExplanationFinished":true,"currencies":{"coins":400,"gems":30},
        "userInfoExtended":{"userInfo":{"userIdentity":{"userId":5000000000,"snIdentities":[{"type":7,"id":"g"}]},
        "name":"Ada","image":""},"trophiesTotal":12,"currentDivision":1}})";
    // Sent once the next request has been answered.
    std::vector<std::string> pushes;

    std::vector<std::string> Requests() const {
        const std::lock_guard lock(mutex);
        return requests;
    }
    int Count(const std::string& event) const {
        int count = 0;
        for (const std::string& request : Requests())
            count += request.starts_with("[\"" + event + "\"");
        return count;
    }
    const SocketIoPeer& Peer() const { return peer; }

private:
    void Serve(SocketIoPeer::Connection& client) {
        client.Greet();
        for (;;) {
            const std::string packet = client.ReadPacket();
            const std::size_t begin = packet.find('[');
            if (!packet.starts_with("42") || begin == std::string::npos)
                continue;
            const Json request = Json::Parse(packet.substr(begin));
            std::string answer;
            std::vector<std::string> told;
            {
                const std::lock_guard lock(mutex);
                requests.push_back(packet.substr(begin));
                const auto found = answers.find(request[std::size_t(0)].Text());
                answer = found == answers.end() ? "[\"ERROR\"]" : found->second(request);
                told = std::exchange(pushes, {});
            }
            if (answer == HangUp)
                return;
            if (begin > 2 && !answer.empty())
                client.Send("43" + packet.substr(2, begin - 2) + answer);
            for (const std::string& push : told)
                client.Send("42" + push);
        }
    }

    mutable std::mutex mutex;
    std::vector<std::string> requests;
    SocketIoPeer peer{[this](SocketIoPeer::Connection& client) { Serve(client); }};
};

// The game's services with the channel to a server of the test.
class OnlineTest : public testing::Test {
protected:
    OnlineTest() {
        AssetStore::SetFolder("tests/online/files");
        Deployment::Set({.serverCertificates = server.Peer().Certificate()});
        Kavrin::Util::AppInitialization::AppInitializer::Start();
        SocketIOSession::GetHooks() = {}; // there is no interface here
        LocationSettings::Instance().ServerAddress = server.Peer().Url();
    }

    void Connect() {
        LoginModelTX::Instance().Initialize();
        ASSERT_TRUE(Wait([] { return SocketIOSession::Instance().IsConnected(); }));
    }
    void LogIn() {
        LoginModelTX::Instance().Initialize();
        LoginModelTX::Instance().Login(Bind([this](bool, bool) { ++logins; }));
    }
    bool Wait(const std::function<bool()>& condition, double seconds = 20) { return host.StepUntil(condition, seconds); }
    void Rest(double seconds = 0.3) { host.Rest(seconds); }

    ScratchFolders folders;
    ScriptedServer server;
    EngineHost host{EngineHost::Options{}};
    LogCollector log;
    int logins = 0;
};
