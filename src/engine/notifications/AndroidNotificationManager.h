/*
 * The Android form of INotificationManager, which keeps the last known device token and whether
 * push messages are set up.
 */
#pragma once

#include "engine/notifications/INotificationManager.h"

class AndroidNotificationManager final : public INotificationManager {
public:
    void Initialize(Callback<void(bool)> onComplete) override;
    void Deinitialize() override;
    void RequestPermissionForSendingPushNotifications() override;
    void CancelAllNotifications() override;
    std::string DeviceToken() override;
    void ScheduleLocalNotification(const LocalNotificationData& data) override;

    bool IsInitialized() const { return isInitialized; }
    const Lifetime& GetLifetime() const { return lifetime; }

private:
    void OnTokenReceived(const std::string& token);

    /* Set by the answer to the topic subscription, so it is still false while Initialize waits for
       that. */
    bool isInitialized = false;
    std::string deviceToken;
    Lifetime lifetime;
};
