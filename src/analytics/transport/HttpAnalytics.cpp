#include "analytics/transport/HttpAnalytics.h"

#include "engine/device/StoreData.h"
#include "platform/net/WebRequest.h"

namespace Kavrin::Analytics {

void HttpAnalytics::StartAnalytics(const std::string& serverAddress, int serverPort) {
    this->serverAddress = serverAddress;
    this->serverPort = serverPort;
    const std::string server = "https://" + serverAddress + ":" + std::to_string(serverPort);
    eventServletAddress = server + "/track-event";
    eventBatchServletAddress = server + "/track-events";
}

void HttpAnalytics::PopulateCommStackSpecificFields(Event& event) {
    event.pairs.push_back({.key = "platformId", .value = std::to_string(StoreData::Instance().PlatformId)});
}

void HttpAnalytics::SendImpl(const Event& event) {
    Post(eventServletAddress, event, {});
}

void HttpAnalytics::SendBatchImpl(std::vector<Event> events) {
    Post(eventBatchServletAddress, BuildBatchRequest(std::move(events)), {{"Event-Source", "client"}});
}

void HttpAnalytics::Post(const std::string& address, const Communication::ProtoObject& message,
                         const WebHeaders& headers) const {
    if (std::optional<std::string> body = SerializationStrategy()->Serialize(message))
        WebRequest::Post(address, std::move(*body), headers);
}

void HttpAnalytics::Reset() {
    AnalyticsBase::Reset();
    eventServletAddress.clear();
}

} // namespace Kavrin::Analytics
