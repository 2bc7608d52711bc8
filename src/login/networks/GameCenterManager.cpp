#include "login/networks/GameCenterManager.h"

#include "content/downloads/DownloadManager.h"
#include "platform/device/services/GameServices.h"
#include "settings/localization/NLocalization.h"
#include "settings/modules/OptionalModulesSettings.h"
#include "ui/popups/Toaster.h"

using Kavrin::Util::EngineLib::NTimer;

bool GameCenterManager::CanReport() const {
    return IsLoggedIn() && loggedInUser && loggedInUser->Id == GameServices::Get().GetPlayer().id;
}

void GameCenterManager::SignIn(Done loginCallback, Done onError, bool forceLogin) {
    if (!forceLogin && IsLoggedIn())
        return InvokeIfNotNull(loginCallback);
    if (!LinkingFromGame)
        timer = NTimer::Start(OptionalModulesSettings::Instance().SocialNetworkTimeOutDuration,
                              Bind(this, [onError] { InvokeIfNotNull(onError); }));
    GameServices::Get().SignIn(Bind(this, [this, loginCallback, onError](bool success) {
        LinkingFromGame = false;
        NTimer::TerminateAndClear(timer, false);
        if (!success)
            return InvokeIfNotNull(onError);
        InvokeIfNotNull(loginCallback);
        if (!loginCallback)
            LoadUserInfo(nullptr, nullptr);
    }));
}

void GameCenterManager::LoadUserInfo(UserReceived callback, Done onError) {
    const GameServices::Player player = GameServices::Get().GetPlayer();
    if (IsLoggedIn() && (!loggedInUser || loggedInUser->Id == player.id)) {
        loggedInUser = MakePtr<SocialNetworkUser>();
        loggedInUser->Id = player.id;
        loggedInUser->FirstName = loggedInUser->Name = loggedInUser->Username = player.displayName;
        loggedInUser->PictureUri = DownloadManager::GetMemoryImagePath(player.id);
        loggedInUser->ValidationData = ThirdPartyIdPrefix + player.id;
    }
    if (loggedInUser)
        InvokeIfNotNull(callback, loggedInUser);
    else
        InvokeIfNotNull(onError);
}

void GameCenterManager::Clear() {
    NTimer::TerminateAndClear(timer, false);
}

void GameCenterManager::ShowAchievementsUI() {
    if (CanReport())
        GameServices::Get().ShowAchievements();
    else
        Toaster::ToastLocalized("Linking_bad_current_account",
                                {loggedInUser ? loggedInUser->Name : "", NLocalization::Get("GameCenter")});
}
