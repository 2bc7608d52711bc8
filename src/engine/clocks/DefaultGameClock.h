/*
 * Stands in for a synchronized clock where server and device time are treated as equal.
 * Conversions therefore return their input, the accuracy is a perfect 0, and both accuracy checks
 * pass from the start. Only the current time and the durations derived from it read the device's
 * clock.
 */
#pragma once

#include "engine/clocks/ServerClock.h"
#include "engine/singletons/GenericSingleton.h"

namespace Kavrin::Communication {

// Takes the device's clock for the server's.
class DefaultGameClock final : public Util::Singleton::GenericSingleton<DefaultGameClock>, public ServerClock {
public:
    std::int64_t Accuracy() const override { return 0; }
    bool DesiredAccuracyAchieved() const override { return true; }
    bool RequiredAccuracyAchieved() const override { return true; }

    ServerTime CurrentTime() const override { return Util::BaseLib::TimeUtils::ToEpochTimestamp(DateTime::Now()); }
    std::int64_t GetLocalTime(ServerTime serverTime) const override { return serverTime; }
    ServerTime GetServerTime(std::int64_t localTimestamp) const override { return localTimestamp; }
    // Negative once the moment has passed: at 5000, a server time of 7000 gives 2000 and one of
    // 4000 gives -1000.
    std::int64_t GetTimeTo(ServerTime serverTime) const override { return serverTime - CurrentTime(); }
    std::int64_t GetTimeSince(ServerTime serverTime) const override { return CurrentTime() - serverTime; }
    // With an accuracy of 0 there is never a reason to raise the proposed margin.
    std::int64_t GetMargin(std::int64_t proposition) const override { return proposition; }
    std::int64_t InverseMargin() const override { return 0; }

    // It never changes.
    void Subscribe(EventManager::EventType, EventManager::GenericEventListener) override {}
    void Unsubscribe(EventManager::EventType, const EventManager::GenericEventListener&) override {}
};

} // namespace Kavrin::Communication
