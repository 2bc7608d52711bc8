#pragma once

#include "core/events/EventDispatcher.h"
#include "engine/clocks/ServerClock.h"
#include "engine/timers/NTimer.h"
#include "net/session/Session.h"

namespace Kavrin::Communication {

// Asks a server for its time until the answers tell it well enough. What it knows is an interval: the server's clock is
// ahead of the device's by the offset, give or take half the accuracy. For the main thread.
class SessionServerClock : public Util::EventManagement::EventDispatcher, public ServerClock {
public:
    // Sessions use this class from then on, unless another takes its place.
    static void Inject();

    SessionServerClock(Session& session, const SessionSettings& settings);

    // From now on it asks nothing; it keeps what it knows.
    void Terminate();

    std::int64_t Accuracy() const final { return accuracy; }
    bool DesiredAccuracyAchieved() const final { return accuracy <= desiredAccuracy; }
    bool RequiredAccuracyAchieved() const final { return accuracy <= requiredAccuracy; }

    ServerTime CurrentTime() const final;
    std::int64_t GetLocalTime(ServerTime serverTime) const final { return serverTime - serverTimeOffset; }
    ServerTime GetServerTime(std::int64_t localTimestamp) const final {
        return ServerTime(localTimestamp) + serverTimeOffset;
    }
    std::int64_t GetTimeTo(ServerTime serverTime) const final { return serverTime - CurrentTime(); }
    std::int64_t GetTimeSince(ServerTime serverTime) const final { return CurrentTime() - serverTime; }
    std::int64_t GetMargin(std::int64_t proposition) const final;
    std::int64_t InverseMargin() const final { return -(accuracy / 2); }

    using EventDispatcher::Subscribe;
    using EventDispatcher::Unsubscribe;
    void Subscribe(EventType type, GenericEventListener handler) final;
    void Unsubscribe(EventType type, const GenericEventListener& handler) final;

protected:
    // How the server is asked.
    virtual ProtoObject CreateServerTimeRequest() const;
    virtual int ServerTimeRequestHandlerCode() const;
    virtual ServerTime GetServerTime(const ProtoObject& response) const;

private:
    void SessionEventHandler(Session::SessionEventCode eventCode, const std::optional<HostInfo>& context);
    void AskUnlessAccurate();
    void SendRequest();
    void HandleAnswer(const ProtoObject& response, std::int64_t requestTimestamp);

    Ref<Session> server;
    std::int64_t serverTimeOffset = 0;
    std::int64_t accuracy = std::numeric_limits<std::int64_t>::max(); // nothing is known
    const std::int64_t desiredAccuracy;
    const std::int64_t requiredAccuracy;
    const float marginMultiplier;
    const std::vector<int> retryDelays; // in seconds; the last one repeats
    const int maxTries;
    int retryCount = 0; // in all its life
    Ptr<Util::EngineLib::NTimer::ITimerInfo> retryTimer;
};

} // namespace Kavrin::Communication
