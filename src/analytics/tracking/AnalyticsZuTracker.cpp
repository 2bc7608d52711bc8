#include "analytics/tracking/AnalyticsZuTracker.h"

#include "engine/device/DeviceInfo.h"
#include "engine/device/StoreData.h"

DESCRIBE(AnalyticsZuTracker) {
    type.Base<KavrinAnalyticsTrackerBase>();
}

void AnalyticsZuTracker::PushNotificationsState() {
    using Kavrin::Util::EngineLib::DeviceInfo;
    const auto state = DeviceInfo::Instance().GetPushNotificationsState();
    if (state == DeviceInfo::PushNotificationsState::NotImplemented)
        return;
    const char* text = "";
    switch (state) {
    case DeviceInfo::PushNotificationsState::Unsupported: text = "not supported"; break;
    case DeviceInfo::PushNotificationsState::Disabled: text = "disabled"; break;
    case DeviceInfo::PushNotificationsState::Enabled: text = "enabled"; break;
    default: break;
    }
    Track(2007, {{"platform_id", StoreData::Instance().PlatformId}, {"push_notif_state", text}});
}
