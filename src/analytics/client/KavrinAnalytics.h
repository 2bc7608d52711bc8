#pragma once

#include "analytics/client/AnalyticsBase.h"
#include "engine/singletons/GenericSingleton.h"

namespace Kavrin::Analytics {

// Takes all events from the moment it is made, and sends them once it is started.
class KavrinAnalytics final : public Util::Singleton::GenericSingleton<KavrinAnalytics> {
public:
    KavrinAnalytics();

    static void InitIfEnabled() { Instance(); }

    // Nothing happens without an address. From here on it also tells of the game's way to the background, back, and of
    // its end.
    void StartAnalytics(const std::string& serverAddress, int serverPort);
    bool Flush() { return strategy->Flush(); }

    std::int64_t UserId() const { return strategy->UserId(); }
    void SetUserId(std::int64_t value) { strategy->SetUserId(value); }
    Ptr<BatchingStrategy> GetBatchingStrategy() const { return strategy->GetBatchingStrategy(); }
    void SetBatchingStrategy(Ptr<BatchingStrategy> value) { strategy->SetBatchingStrategy(std::move(value)); }
    bool BatchCompressionEnabled() const { return strategy->BatchCompressionEnabled(); }
    void SetBatchCompressionEnabled(bool value) { strategy->SetBatchCompressionEnabled(value); }

private:
    void OnApplicationEnteredBackground();
    void OnApplicationEnteredForeground();
    void OnApplicationQuit();

    const Ptr<AnalyticsBase> strategy;
};

} // namespace Kavrin::Analytics
