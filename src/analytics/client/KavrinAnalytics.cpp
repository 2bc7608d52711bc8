#include "analytics/client/KavrinAnalytics.h"

#include "analytics/tracking/AnalyticsUtilTracker.h"
#include "analytics/transport/TcpAnalytics.h"
#include "core/text/StringExtensions.h"
#include "engine/frame/NEngineEvents.h"
#include "engine/startup/NApplication.h"

namespace Kavrin::Analytics {

using Util::EngineLib::NEngineEvents;

KavrinAnalytics::KavrinAnalytics() : strategy(Util::Singleton::CreateInjected<TcpAnalytics>()) {
    KavrinAnalyticsTrackerBase::SetTrackerImpl(strategy.Shared());
}

void KavrinAnalytics::StartAnalytics(const std::string& serverAddress, int serverPort) {
    if (!Util::EngineLib::NApplication::IsPlaying ||
        Util::BaseLib::StringExtensions::IsNullOrWhiteSpace(serverAddress))
        return;
    NEngineEvents::ApplicationEnteredBackground().Subscribe(
        Bind<&KavrinAnalytics::OnApplicationEnteredBackground>(this));
    NEngineEvents::ApplicationEnteredForeground().Subscribe(
        Bind<&KavrinAnalytics::OnApplicationEnteredForeground>(this));
    // Before the transport makes its session, which ends with the game, too.
    NEngineEvents::ApplicationQuit().Subscribe(Bind<&KavrinAnalytics::OnApplicationQuit>(this));
    strategy->Reset();
    strategy->StartAnalytics(serverAddress, serverPort);
}

void KavrinAnalytics::OnApplicationEnteredBackground() {
    AnalyticsUtilTracker::AppGoToBackground();
    Flush();
}

void KavrinAnalytics::OnApplicationEnteredForeground() {
    AnalyticsUtilTracker::AppResumed();
}

void KavrinAnalytics::OnApplicationQuit() {
    AnalyticsUtilTracker::AppKilled();
    Flush();
}

} // namespace Kavrin::Analytics
