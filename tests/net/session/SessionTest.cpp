#include "SessionTest.h"

#include "core/injection/InjectionMapper.h"
#include "core/logger/NLog.h"
#include "engine/frame/NEngineProxy.h"
#include "engine/startup/AppInitializer.h"
#include "net/session/MessageCodeZU.h"
#include "net/session/SessionServerClock.h"

#include <chrono>
#include <thread>

using namespace Kavrin::Communication;
using Kavrin::Util::InjectionMapping::InjectionMapper;

DESCRIBE(AppInitializerExecutor) {
    type.Method<&AppInitializerExecutor::InitializeNonMainThreadStuff>("InitializeNonMainThreadStuff")
        .Method<&AppInitializerExecutor::InitializeMainThreadStuff>("InitializeMainThreadStuff");
}

void AppInitializerExecutor::InitializeNonMainThreadStuff() {
    SessionServerClock::Inject();
    InjectionMapper::RegisterSubstitution<HandlerCode, MessageCodeZU>();
    InjectionMapper::MarkAsInitialized();
}

void AppInitializerExecutor::InitializeMainThreadStuff() {
    NLog::Initialize();
    Kavrin::Util::EngineLib::NEngineProxy::Initialize();
}

SessionTest::SessionTest() {
    Kavrin::Util::AppInitialization::AppInitializer::Start();
}

bool SessionTest::Wait(const std::function<bool()>& condition) {
    constexpr int FewSteps = 100; // one that tells of an error with its stack can take seconds
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(10);
    for (int step = 0; !condition(); ++step) {
        if (step > FewSteps && std::chrono::steady_clock::now() > end)
            return false;
        std::this_thread::sleep_for(std::chrono::microseconds(100));
        Step();
    }
    return true;
}

std::unique_ptr<Peer> SessionTest::Accept(Listener& listener) {
    std::unique_ptr<Peer> peer;
    if (!Wait([&] { return (peer = listener.Accept()) != nullptr; }))
        throw std::runtime_error("Nobody has connected.");
    return peer;
}

Frame SessionTest::Next(Peer& peer) {
    std::optional<Frame> frame;
    if (!Wait([&] { return (frame = peer.Read()).has_value(); }))
        throw std::runtime_error("The client says nothing.");
    return *frame;
}

Ptr<Session> SessionTest::Connect(int port, const SessionSettings& settings, Ptr<ISerializationStrategy> strategy) {
    const auto session = MakePtr<Session>();
    Watch(*session);
    session->Connect("127.0.0.1", port, settings, std::move(strategy), true);
    return session;
}

void SessionTest::Watch(Session& session) {
    session.SubscribeForSessionEvents(Bind<&SessionTest::NoteEvent>(this));
    session.SubscribeAll(Bind<&SessionTest::NoteMessage>(this));
}

void SessionTest::NoteEvent(Session::SessionEventCode code, const std::optional<HostInfo>&) {
    static constexpr const char* Names[] = {"Connected", "Disconnected", "SessionExpired", "ServerDisconnected",
                                            "ServerConnected"};
    notes.push_back(Names[int(code)]);
}

void SessionTest::NoteMessage(int code, const ProtoObject& message) {
    const std::string name = message ? message.Type().name : "none";
    notes.push_back(std::to_string(code) + ": " + name.substr(name.rfind('.') + 1));
}
