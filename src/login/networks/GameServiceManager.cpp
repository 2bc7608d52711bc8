#include "login/networks/GameServiceManager.h"

#include "platform/device/services/GameServices.h"
#include "settings/social/SocialNetworkSettings.h"

bool GameServiceManager::IsLoggedIn() const {
    return GameServices::Get().IsSignedIn();
}

void GameServiceManager::GetUser(const std::string& id, UserReceived callback, Done onError, Fields, int,
                                 const Parameters&) {
    if (loggedInUser && loggedInUser->Id == id)
        InvokeIfNotNull(callback, loggedInUser);
    else
        InvokeIfNotNull(onError);
}

void GameServiceManager::ReportAchievementProgress(bool forceCache, const std::set<std::string>& achievementIds) {
    forceCache = forceCache || !CanReport();
    if (forceCache)
        unsentAchievements.insert(achievementIds.begin(), achievementIds.end());
    else
        Report(achievementIds.empty() ? std::exchange(unsentAchievements, {}) : achievementIds);
}

void GameServiceManager::Report(const std::set<std::string>& achievementIds) {
    const auto& known = SocialNetworkSettings::Instance().AchievementIds;
    for (const std::string& name : achievementIds)
        if (const auto found = known.find(name); found != known.end())
            GameServices::Get().ReportProgress(found->second, 100, [](bool) {});
}
