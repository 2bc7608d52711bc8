#include "gameworld/accounts/MagicSocialNetworkManager.h"

#include "core/text/StringExtensions.h"
#include "login/networks/AccountManager.h"
#include "platform/base/Parse.h"
#include "settings/deployment/Deployment.h"

using Kavrin::Util::BaseLib::StringExtensions::IsNullOrWhiteSpace;

std::string MagicSocialNetworkManager::MagicValidationData() {
    return Deployment::Get().developerLoginSecret;
}

void MagicSocialNetworkManager::Login(const PermissionNames&, Done loginCallback, Done errorCallback, bool) {
    onSuccess = std::move(loginCallback);
    onError = std::move(errorCallback);
    AccountManager& accounts = AccountManager::Instance();
    accounts.Dispatch(AccountManager::UserNameAndPassNeeded, AccountManager::EventArgs(&accounts));
}

void MagicSocialNetworkManager::SetUserNameAndPass(const std::string& userName, const std::string& password) {
    if (IsNullOrWhiteSpace(userName) || IsNullOrWhiteSpace(password))
        return OnError();
    Accept(userName, userName, password, false);
}

void MagicSocialNetworkManager::SetUserId(const std::string& userId) {
    if (!TryParse<std::int64_t>(userId))
        return OnError();
    Accept(userId, "user-" + userId, MagicValidationData(), true);
}

void MagicSocialNetworkManager::Accept(const std::string& id, const std::string& userName,
                                       const std::string& validationData, bool byUserId) {
    isLoggedIn = true;
    isMagicLogin = byUserId;
    loggedInUser = MakePtr<SocialNetworkUser>();
    loggedInUser->Id = id;
    loggedInUser->Username = userName;
    loggedInUser->ValidationData = validationData;
    cachedUsers[id] = loggedInUser;
    OnSuccess();
}
