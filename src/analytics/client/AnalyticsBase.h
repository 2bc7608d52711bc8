#pragma once

#include "analytics/client/IAnalytics.h"
#include "net/catalogue/BatchEventRequest.h"
#include "net/session/ISerializationStrategy.h"

namespace Kavrin::Analytics {

// Makes events of what is tracked and keeps them until they are sent, which the transports do that derive from it. What
// wasn't sent is lost when the game ends. For the main thread.
class AnalyticsBase : public IAnalytics {
public:
    AnalyticsBase();

    bool Flush() override;
    Ptr<BatchingStrategy> GetBatchingStrategy() const override { return batchingStrategy; }
    void SetBatchingStrategy(Ptr<BatchingStrategy> value) override;
    bool BatchCompressionEnabled() const override { return batchCompressionEnabled; }
    void SetBatchCompressionEnabled(bool value) override { batchCompressionEnabled = value; }

    // Parameters with a blank key or value are left out.
    void Track(int eventId, const std::vector<EventParam>& parameters) override;
    void Track(int eventId, std::span<const std::uint8_t> payload) override;

    // Whose events they are; -1 before the start, 0 as long as the player isn't known.
    std::int64_t UserId() const { return userId; }
    void SetUserId(std::int64_t value) { userId = value; }

    // Forgets the server and the player, not the events.
    virtual void Reset();

protected:
    // Whether events can be sent.
    virtual bool Initialized() const = 0;
    // Nothing waits for an answer.
    virtual void SendImpl(const Event& event) = 0;
    virtual void SendBatchImpl(std::vector<Event> events) = 0;

    virtual void OnEventBatched(const Event&) {}
    virtual void OnFailedFlush() {}
    // Adds what only events of this transport tell.
    virtual void PopulateCommStackSpecificFields(Event&) {}

    BatchEventRequest BuildBatchRequest(std::vector<Event> events) const;
    const Ptr<Communication::ISerializationStrategy>& SerializationStrategy() const { return serializationStrategy; }

    std::string serverAddress;
    int serverPort = 0;

private:
    static bool PlatformCanSendAnalytics();
    void TrackImpl(Event event);

    const Ptr<Communication::ISerializationStrategy> serializationStrategy;
    std::int64_t userId = -1;
    std::vector<Event> batch;
    Ptr<BatchingStrategy> batchingStrategy;
    bool batchCompressionEnabled = true;
};

} // namespace Kavrin::Analytics
