#include "login/networks/DummySocialNetworkManager.h"

#include "settings/application/AppSettings.h"

static Ptr<ISocialNetworkUser> GenerateUser(const std::string& id) {
    const auto user = MakePtr<SocialNetworkUser>();
    user->Id = user->Name = user->FirstName = user->LastName = id;
    return user;
}

SocialNetworkUsers DummySocialNetworkManager::Generate(const std::vector<std::string>& ids) {
    SocialNetworkUsers users;
    for (const std::string& id : ids)
        users.push_back(GenerateUser(id));
    return users;
}

Ptr<ISocialNetworkUser> DummySocialNetworkManager::LoggedInUser() {
    if (!loggedInUser) {
        const AppSettings& settings = AppSettings::Instance();
        loggedInUser = GenerateUser(settings.BotFacebookId);
        loggedInUser->LastName.clear();
        loggedInUser->ValidationData = settings.BotFacebookTPId;
        loggedInUser->Locale = "en_GB";
    }
    return loggedInUser;
}

void DummySocialNetworkManager::GetUser(const std::string& id, UserReceived callback, Done, Fields, int,
                                        const Parameters&) {
    Call(callback, GenerateUser(id));
}

void DummySocialNetworkManager::GetMultipleUsers(const std::vector<std::string>& ids, UsersReceived callback, Done,
                                                 Fields, int) {
    InvokeIfNotNull(callback, Generate(ids));
}

void DummySocialNetworkManager::GetPlayingFriendsForUser(UsersReceived callback, Done) {
    InvokeIfNotNull(Bind(this, [this, callback] {
        LoggedInUser()->Friends = Generate(AppSettings::Instance().DummyFriends);
        Call(callback, LoggedInUser()->Friends);
    }));
}
