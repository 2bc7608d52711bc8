#pragma once

#include "engine/notifications/AndroidNotificationManager.h"
#include "engine/singletons/GenericBehaviourSingleton.h"

// Push messages and the notifications that the game leaves for later. Those are taken back whenever the player is here.
class NativeNotificationManager final
    : public Kavrin::Util::Singleton::GenericBehaviourSingleton<NativeNotificationManager> {
public:
    // Of this device, for push messages; empty until it is known.
    std::string DeviceToken() { return notificationManager.DeviceToken(); }
    void RequestPermissionForSendingPushNotifications();
    void ScheduleLocalNotification(const LocalNotificationData& data) {
        notificationManager.ScheduleLocalNotification(data);
    }

protected:
    void Init() override;
    void HandleDestroy() override;

private:
    void OnApplicationEnteredBackground() { wentToBackground = true; }
    void OnApplicationEnteredForeground();

    bool wentToBackground = false;
    AndroidNotificationManager notificationManager;

    REFLECTED(NativeNotificationManager);
};
