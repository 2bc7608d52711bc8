#pragma once

#include "Peer.h"
#include "net/session/SerializationStrategyZU.h"
#include "net/session/Session.h"
#include "platform/app/EngineHost.h"
#include "platform/base/Log.h"
#include "net/settings/SessionSettings.h"

#include <functional>
#include <gmock/gmock.h>

// The start-up of these tests. The game's own lies above this room.
class AppInitializerExecutor {
public:
    static void InitializeNonMainThreadStuff();
    static void InitializeMainThreadStuff();

    REFLECTED(AppInitializerExecutor);
};

// Sessions in the real engine, and their servers in the same thread. The game's time passes only in Step, so that
// nothing times out while the network is waited for.
class SessionTest : public testing::Test {
public:
    using Session = Kavrin::Communication::Session;
    using ProtoObject = Kavrin::Communication::ProtoObject;

    SessionTest();

    void Step(int frames = 1, double secondsPerFrame = 0) { host.Step(frames, secondsPerFrame); }
    // Steps until it holds. False after ten real seconds at least.
    bool Wait(const std::function<bool()>& condition);

    // These throw when nothing comes.
    std::unique_ptr<Peer> Accept(Listener& listener);
    Frame Next(Peer& peer);

    // Notes what the session tells, as "Connected" and "2: Wallet".
    Ptr<Session> Connect(int port, const SessionSettings& settings,
                         Ptr<Kavrin::Communication::ISerializationStrategy> strategy =
                             MakePtr<Kavrin::Communication::SerializationStrategyZU>());
    void Watch(Session& session);
    void NoteEvent(Session::SessionEventCode code, const std::optional<Kavrin::Communication::HostInfo>&);
    void NoteMessage(int code, const ProtoObject& message);
    std::vector<std::string> TakeNotes() { return std::exchange(notes, {}); }

    EngineHost host{EngineHost::Options{}};
    LogCollector log;
    Listener server;
    std::vector<std::string> notes;
};
