#include "pvp/friends/LocalSocialNetwork.h"

#include "login/networks/LocalNetwork.h"
#include "platform/device/Folders.h"
#include "settings/deployment/Deployment.h"

void LocalSocialNetwork::Install() {
    if (Deployment::Get().localPort > 0)
        SocialNetwork::Set(MakePtr<LocalSocialNetwork>());
}

const std::string& LocalSocialNetwork::Secret() {
    static auto& secret = *new std::string;
    const std::filesystem::path path = Folders::Get().gameData / "social-network";
    if (secret.empty())
        secret = LocalNetwork::ReadSecret(path);
    if (secret.empty())
        secret = LocalNetwork::KeepNewSecret(path);
    return secret;
}

void LocalSocialNetwork::LogIn(const std::vector<std::string>&, Answer answer) {
    LocalNetwork::SignIn(Secret(), Bind(this, [this, answer](const std::string& id) {
                             userId = id;
                             answer({.error = id.empty() ? "The network can't be reached" : "", .text = {}});
                         }));
}

SocialNetwork::AccessToken LocalSocialNetwork::CurrentAccessToken() const {
    return IsLoggedIn() ? AccessToken{.text = Secret(), .userId = userId} : AccessToken{};
}

void LocalSocialNetwork::Request(const std::string& query, Method, const std::map<std::string, std::string>&, Answer answer) {
    LocalNetwork::Ask(Secret(), query, std::move(answer));
}
