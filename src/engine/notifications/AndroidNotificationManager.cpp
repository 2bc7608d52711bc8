/*
 * Sends push matters to PushMessages and local notifications to a Java controller whose methods
 * are called by name. Initialize checks the dependencies, then listens for tokens and subscribes
 * to a topic. Only a subscription that succeeded sets isInitialized, without which the permission
 * request and Deinitialize do nothing. A token that arrives goes to deviceToken and to the
 * preferences, so that DeviceToken can answer in a later run before a new one comes.
 */
#include "engine/notifications/AndroidNotificationManager.h"

#include "engine/device/AndroidHelperLibrary.h"
#include "engine/device/NAndroidJavaClass.h"
#include "engine/preferences/PreferenceVariables.h"
#include "platform/device/Preferences.h"
#include "platform/device/services/PushMessages.h"

using namespace Kavrin::Util::EngineLib;

namespace {

IPreferenceVariable<std::string>& StoredToken() {
    return PreferenceVariables::GetString("AndroidNotificationManager_DeviceTokenId");
}

// Notifications are an extra: when the device can't show them, the game goes on as if it had none.
void CallController(std::string_view method, const JavaArguments& arguments) {
    try {
        // Made once and never destroyed. If making it throws, the static stays unset and the next
        // call tries again.
        static const auto& controller = *new NAndroidJavaObject(NAndroidJavaObject::GetSingletonInstanceSafe(
            Kavrin::Android::LocalNotificationsControllerName, "getInstance"));
        controller.Call(method, arguments);
    } catch (const std::exception&) {
    }
}

} // namespace

void AndroidNotificationManager::Initialize(Callback<void(bool)> onComplete) {
    PushMessages::Get().CheckDependencies(Bind(this, [this, onComplete](bool isAvailable) {
        if (!isAvailable)
            return onComplete(false);
        PushMessages& messages = PushMessages::Get();
        messages.SetTokenRegistrationOnStart(false);
        messages.TokenReceived().Add(Bind<&AndroidNotificationManager::OnTokenReceived>(this));
        messages.SubscribeToTopic("All", Bind(this, [this, onComplete](bool isSubscribed) {
            // The caller hears true once the dependencies are there, whatever became of the
            // subscription.
            isInitialized = isSubscribed;
            onComplete(true);
        }));
    }));
}

void AndroidNotificationManager::Deinitialize() {
    if (isInitialized)
        PushMessages::Get().TokenReceived().Remove(Bind<&AndroidNotificationManager::OnTokenReceived>(this));
}

void AndroidNotificationManager::RequestPermissionForSendingPushNotifications() {
    if (isInitialized)
        PushMessages::Get().RequestPermission();
}

void AndroidNotificationManager::CancelAllNotifications() {
    CallController("cancelAllNotifications", {});
}

std::string AndroidNotificationManager::DeviceToken() {
    // Read from the preferences only while no token is known in this run.
    if (deviceToken.empty())
        deviceToken = StoredToken().Value();
    return deviceToken;
}

void AndroidNotificationManager::OnTokenReceived(const std::string& token) {
    if (token == deviceToken)
        return;
    deviceToken = token;
    StoredToken().SetValue(token);
    // Saved here because SetValue saves by itself only with AutoPreferencesSave on.
    Preferences::Save();
}

void AndroidNotificationManager::ScheduleLocalNotification(const LocalNotificationData& data) {
    // The Java method takes these by position, so their order and types must match it. SoundName
    // and ChannelId aren't passed on.
    CallController("scheduleNotification", {data.Title, data.Message, data.Campaign, data.Medium, data.Screen,
                                            data.Icon, data.Seconds, data.Id, data.IsExact, data.AllowWhileIdle});
}
