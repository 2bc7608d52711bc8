#pragma once

#include "platform/base/Callback.h"

#include <string>

// A notification that the device shows after a while, also when the game isn't running.
struct LocalNotificationData {
    int Id = 0;
    std::string Title;
    std::string Message;
    int Seconds = 0;
    std::string Campaign;
    std::string Medium;
    std::string Screen;
    std::string Icon = "notif_icon";
    std::string SoundName;
    bool IsExact = false;
    bool AllowWhileIdle = false;
    std::string ChannelId;
};

// The notifications of one kind of device.
class INotificationManager {
public:
    virtual ~INotificationManager() = default;

    virtual void Initialize(Callback<void(bool)> onComplete) = 0;
    virtual void Deinitialize() = 0;
    virtual void RequestPermissionForSendingPushNotifications() = 0;
    virtual void CancelAllNotifications() = 0;
    // The address of this device for push messages; empty until it is known.
    virtual std::string DeviceToken() = 0;
    virtual void ScheduleLocalNotification(const LocalNotificationData& data) = 0;
};
