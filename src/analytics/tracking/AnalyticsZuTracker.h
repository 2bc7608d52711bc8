#pragma once

#include "analytics/tracking/KavrinAnalyticsTrackerBase.h"

// The game's technical events.
class AnalyticsZuTracker : public Kavrin::Analytics::KavrinAnalyticsTrackerBase {
public:
    // Whether the player gets push messages; nothing on devices that can't tell.
    static void PushNotificationsState();

    REFLECTED(AnalyticsZuTracker);
};
