#pragma once

#include "analytics/tracking/KavrinAnalyticsTrackerBase.h"

// The framework's events.
class AnalyticsUtilTracker : public Kavrin::Analytics::KavrinAnalyticsTrackerBase {
public:
    static void LanguageLoadingFailed(const std::string& errorMessage) { Track(417, {"Error message", errorMessage}); }
};
