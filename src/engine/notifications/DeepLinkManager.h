#pragma once

#include "engine/singletons/GenericBehaviourSingleton.h"

#include <map>
#include <vector>

// What brought the player here: the link that opened the game, the campaign behind it, and messages from servers.
class DeepLinkManager final : public Kavrin::Util::Singleton::GenericBehaviourSingleton<DeepLinkManager> {
public:
    using RemoteNotificationAction = Callback<void(const std::string& data)>;
    using QueryTable = std::map<std::string, std::string>;

    // Each path is given once. It is a new one whenever the player comes back to the game.
    std::string GetAndClearPath() { return std::exchange(path, {}); }
    void SetPath(std::string value) { path = std::move(value); }

    std::string Source;
    std::string Medium;
    std::string Campaign;
    std::string ViralId;
    void CleanUtmValues();

    // One that was registered twice is called twice.
    void RegisterActionForRemoteNotification(RemoteNotificationAction action);
    void UnregisterActionForRemoteNotification(const RemoteNotificationAction& action);

    // Called by name from the device's side.
    void OnGetDeepLinkComplete(const std::string& url);
    void OnDidReceiveRemoteNotification(const std::string& data);

    // Names in lower case. Throws when one occurs twice.
    static QueryTable ParseQueryString(std::string_view query);
    static std::string GetValueWithDefault(const QueryTable& table, const std::string& key,
                                           const std::string& defaultValue);

protected:
    void Init() override;

private:
    void OnApplicationEnteredForeground();

    std::string path;
    std::vector<RemoteNotificationAction> onReceiveRemoteNotificationActions;

    REFLECTED(DeepLinkManager);
};
