#include "analytics/transport/TcpAnalytics.h"

#include "analytics/transport/HandlerCodeAnalytics.h"
#include "platform/base/Clock.h"
#include "net/settings/ServerCommunicationSettings.h"

namespace Kavrin::Analytics {

using Util::BaseLib::ActionRequestStatus;

void TcpAnalytics::StartAnalytics(const std::string& serverAddress, int serverPort) {
    this->serverAddress = serverAddress;
    this->serverPort = serverPort;
    ConnectToAnalyticsServer();
}

void TcpAnalytics::ConnectToAnalyticsServer() {
    if (session)
        session->UnubscribeFromSessionEvents(Bind<&TcpAnalytics::OnSessionEvent>(this));
    connectToServerStatus = ActionRequestStatus::Processing;
    session = MakePtr<Session>();
    session->SubscribeForSessionEvents(Bind<&TcpAnalytics::OnSessionEvent>(this));
    session->Connect(serverAddress, serverPort,
                     *ServerCommunicationSettings::Instance().Item(ServerType::KavrinAnalytics),
                     SerializationStrategy(), true);
}

// With settings that switch the session layer on, the session connects again by itself before it says Disconnected.
void TcpAnalytics::OnSessionEvent(Session::SessionEventCode eventCode, const std::optional<Communication::HostInfo>&) {
    if (eventCode == Session::SessionEventCode::Connected) {
        lastReconnectTime = 0;
        Flush();
    } else if (eventCode == Session::SessionEventCode::Disconnected) {
        connectToServerStatus = ActionRequestStatus::NotProcessing;
    }
}

bool TcpAnalytics::Initialized() const {
    return session && session->IsConnected();
}

void TcpAnalytics::SendImpl(const Event& event) {
    session->Send(HandlerCodeAnalytics::Track, event);
}

void TcpAnalytics::SendBatchImpl(std::vector<Event> events) {
    session->Send(HandlerCodeAnalytics::TrackBatch, BuildBatchRequest(std::move(events)));
}

void TcpAnalytics::OnEventBatched(const Event&) {
    if (!GetBatchingStrategy())
        Reconnect();
}

void TcpAnalytics::OnFailedFlush() {
    Reconnect();
}

void TcpAnalytics::Reconnect() {
    if (!session || connectToServerStatus == ActionRequestStatus::Processing)
        return;
    const double now = Clock::SinceStart();
    if (now - lastReconnectTime < ReconnectIntervalSeconds)
        return;
    lastReconnectTime = now;
    ConnectToAnalyticsServer();
}

void TcpAnalytics::Reset() {
    AnalyticsBase::Reset();
    if (session) {
        session->Disconnect();
        session->UnubscribeFromSessionEvents(Bind<&TcpAnalytics::OnSessionEvent>(this));
    }
    session = nullptr;
    lastReconnectTime = 0;
}

} // namespace Kavrin::Analytics
