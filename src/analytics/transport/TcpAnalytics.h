#pragma once

#include "analytics/client/AnalyticsBase.h"
#include "core/common/RequestStatus.h"
#include "net/session/Session.h"

namespace Kavrin::Analytics {

// Over a session of its own. Without one that works it tries again every few seconds, as long as there is something to
// send.
class TcpAnalytics : public AnalyticsBase {
public:
    void StartAnalytics(const std::string& serverAddress, int serverPort) override;
    void Reset() override;

    const Lifetime& GetLifetime() const { return lifetime; }

protected:
    bool Initialized() const override;
    void SendImpl(const Event& event) override;
    void SendBatchImpl(std::vector<Event> events) override;
    void OnEventBatched(const Event& event) override;
    void OnFailedFlush() override;

private:
    using Session = Communication::Session;

    static constexpr double ReconnectIntervalSeconds = 5;

    void ConnectToAnalyticsServer();
    void Reconnect();
    void OnSessionEvent(Session::SessionEventCode eventCode, const std::optional<Communication::HostInfo>& context);

    Ptr<Session> session;
    Util::BaseLib::ActionRequestStatus connectToServerStatus = Util::BaseLib::ActionRequestStatus::NotProcessing;
    double lastReconnectTime = 0; // since the start of the game
    Lifetime lifetime;
};

} // namespace Kavrin::Analytics
