#include "login/networks/GoogleManager.h"

#include "platform/device/services/GameServices.h"

void GoogleManager::Init(Done initCallback, Done) {
    if (State() == SocialManagerState::Initializing)
        return;
    SetState(SocialManagerState::Initialized);
    InvokeIfNotNull(initCallback);
}

void GoogleManager::SignIn(Done loginCallback, Done onError, bool forceLogin) {
    if (!forceLogin && IsLoggedIn())
        return InvokeIfNotNull(loginCallback);
    GameServices::Get().SignIn(Bind(this, [this, loginCallback, onError](bool success) {
        InvokeIfNotNull(success && IsLoggedIn() ? loginCallback : onError);
    }));
}

void GoogleManager::LoadUserInfo(UserReceived callback, Done onError) {
    if (!IsLoggedIn())
        return InvokeIfNotNull(onError);
    const GameServices::Player player = GameServices::Get().GetPlayer();
    const auto user = MakePtr<SocialNetworkUser>();
    user->Id = player.id;
    user->FirstName = user->Name = user->Username = player.displayName;
    user->PictureUri = player.imageUrl;
    user->ValidationData = ThirdPartyIdPrefix + player.id;
    loggedInUser = user;
    InvokeIfNotNull(callback, loggedInUser);
}

void GoogleManager::Logout() {
    if (State() == SocialManagerState::Initialized)
        GameServices::Get().SignOut();
    Clear();
}

void GoogleManager::GetMultipleUsers(const std::vector<std::string>&, UsersReceived, Done onError, Fields, int) {
    InvokeIfNotNull(onError);
}

// The service doesn't tell them.
void GoogleManager::GetPlayingFriendsForUser(UsersReceived callback, Done) {
    Call(callback, {});
}

void GoogleManager::ShowAchievementsUI() {
    GameServices::Get().ShowAchievements();
}
