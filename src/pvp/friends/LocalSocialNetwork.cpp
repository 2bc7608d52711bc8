#include "pvp/friends/LocalSocialNetwork.h"

#include "login/networks/KeptId.h"
#include "platform/base/Exception.h"
#include "platform/base/Json.h"
#include "platform/device/Folders.h"
#include "platform/net/WebRequest.h"
#include "settings/deployment/Deployment.h"

void LocalSocialNetwork::Install() {
    if (Deployment::Get().localPort > 0)
        SocialNetwork::Set(MakePtr<LocalSocialNetwork>());
}

// Made when it is first asked for. Only the network gets to know it: others know him by his id.
const std::string& LocalSocialNetwork::Secret() {
    static auto& secret = *new std::string;
    const std::filesystem::path path = Folders::Get().gameData / "social-network";
    if (secret.empty())
        secret = ReadKeptId(path);
    if (secret.empty())
        secret = KeepNewId(path);
    return secret;
}

void LocalSocialNetwork::LogIn(const std::vector<std::string>&, Answer answer) {
    Ask("me/", Bind(this, [this, answer](const Result& result) {
            try {
                userId = result.error.empty() ? Json::Parse(result.text)["id"].Text() : "";
            } catch (const FormatException&) {
                userId.clear();
            }
            answer({.error = userId.empty() ? "The network can't be reached" : ""});
        }));
}

SocialNetwork::AccessToken LocalSocialNetwork::CurrentAccessToken() const {
    return IsLoggedIn() ? AccessToken{.text = Secret(), .userId = userId} : AccessToken{};
}

void LocalSocialNetwork::Request(const std::string& query, Method, const std::map<std::string, std::string>&, Answer answer) {
    Ask(query, std::move(answer));
}

void LocalSocialNetwork::Ask(const std::string& query, Answer answer) {
    const Ptr<WebRequest> request =
        WebRequest::Get("http://127.0.0.1:" + std::to_string(Deployment::Get().localPort) + "/network/" + query,
                        {{"Authorization", Secret()}});
    request->Finished().Add(Bind([answer](WebRequest& done) { answer({.error = done.Error(), .text = done.Text()}); }));
}
