/*
 * Ties the notification manager to the game's coming and going. The start and each return from the
 * background cancel the notifications, with wentToBackground telling a real return from a repeated
 * event. Push messages are set up only when permission is asked for.
 */
#include "engine/notifications/NativeNotificationManager.h"

#include "engine/frame/NEngineEvents.h"

using Kavrin::Util::EngineLib::NEngineEvents;

DESCRIBE(NativeNotificationManager) {
    type.Base<Kavrin::Util::Singleton::GenericBehaviourSingletonBase>();
}

void NativeNotificationManager::Init() {
    // Makes the start count as a return, so that the call below cancels what an earlier run left.
    wentToBackground = true;
    OnApplicationEnteredForeground();
    NEngineEvents::ApplicationEnteredForeground().Subscribe(
        Bind<&NativeNotificationManager::OnApplicationEnteredForeground>(this));
    NEngineEvents::ApplicationEnteredBackground().Subscribe(
        Bind<&NativeNotificationManager::OnApplicationEnteredBackground>(this));
}

void NativeNotificationManager::HandleDestroy() {
    GenericBehaviourSingleton::HandleDestroy();
    NEngineEvents::ApplicationEnteredForeground().Unsubscribe(
        Bind<&NativeNotificationManager::OnApplicationEnteredForeground>(this));
    NEngineEvents::ApplicationEnteredBackground().Unsubscribe(
        Bind<&NativeNotificationManager::OnApplicationEnteredBackground>(this));
    notificationManager.Deinitialize();
}

void NativeNotificationManager::RequestPermissionForSendingPushNotifications() {
    // The request waits for the answer, because the manager ignores it until its set-up has
    // succeeded.
    notificationManager.Initialize(Bind(this, [this](bool isReady) {
        if (isReady)
            notificationManager.RequestPermissionForSendingPushNotifications();
    }));
}

void NativeNotificationManager::OnApplicationEnteredForeground() {
    if (std::exchange(wentToBackground, false))
        notificationManager.CancelAllNotifications();
}
