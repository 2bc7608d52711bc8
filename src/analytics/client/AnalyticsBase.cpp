#include "analytics/client/AnalyticsBase.h"

#include "core/text/StringExtensions.h"
#include "core/time/TimeUtils.h"
#include "engine/device/PlatformInfo.h"
#include "net/session/SerializationStrategyAnalytics.h"
#include "platform/base/Guid.h"

namespace Kavrin::Analytics {

using Util::BaseLib::StringExtensions::IsNullOrWhiteSpace;

static std::int64_t Now() {
    return Util::BaseLib::TimeUtils::ToEpochTimestamp(DateTime::UtcNow());
}

AnalyticsBase::AnalyticsBase() : serializationStrategy(MakePtr<Communication::SerializationStrategyAnalytics>()) {}

void AnalyticsBase::Track(int eventId, const std::vector<EventParam>& parameters) {
    Event event{.eventId = eventId};
    for (const EventParam& parameter : parameters)
        if (!IsNullOrWhiteSpace(parameter.Key()) && !IsNullOrWhiteSpace(parameter.Value()))
            event.pairs.push_back({.key = parameter.Key(), .value = parameter.Value()});
    TrackImpl(std::move(event));
}

void AnalyticsBase::Track(int eventId, std::span<const std::uint8_t> payload) {
    TrackImpl({.eventId = eventId, .customEventProto = std::string(payload.begin(), payload.end())});
}

void AnalyticsBase::TrackImpl(Event event) {
    event.loginId = userId;
    event.timestamp = Now();
    event.eventUniqueId = NewGuid();
    PopulateCommStackSpecificFields(event);
    if (Initialized() && !batchingStrategy)
        return SendImpl(event);

    batch.push_back(event);
    OnEventBatched(event);
    if (!batchingStrategy)
        return;
    batchingStrategy->OnEventBatched(event);
    if (batchingStrategy->ShouldFlush())
        Flush();
}

bool AnalyticsBase::Flush() {
    if (!Initialized()) {
        OnFailedFlush();
        return false;
    }
    if (!PlatformCanSendAnalytics() || batch.empty())
        return true;
    SendBatchImpl(std::exchange(batch, {}));
    if (batchingStrategy)
        batchingStrategy->OnFlush();
    return true;
}

bool AnalyticsBase::PlatformCanSendAnalytics() {
    return Util::EngineLib::PlatformInfo::IsMobilePlatform;
}

BatchEventRequest AnalyticsBase::BuildBatchRequest(std::vector<Event> events) const {
    BatchEventRequest request{.events = std::move(events)};
    if (batchCompressionEnabled) {
        request.game = "zentac";
        request.sendTimestamp = Now();
        request.env = "production";
    }
    return request;
}

void AnalyticsBase::SetBatchingStrategy(Ptr<BatchingStrategy> value) {
    Flush();
    if (batchingStrategy)
        batchingStrategy->Cleanup();
    batchingStrategy = std::move(value);
}

void AnalyticsBase::Reset() {
    serverAddress.clear();
    serverPort = 0;
    userId = 0;
}

} // namespace Kavrin::Analytics
