#include "pvp/friends/LocalSocialNetwork.h"

#include "platform/base/Guid.h"
#include "platform/device/Folders.h"
#include "platform/net/WebRequest.h"
#include "settings/deployment/Deployment.h"

#include <fstream>

void LocalSocialNetwork::Install() {
    if (Deployment::Get().localPort > 0)
        SocialNetwork::Set(MakePtr<LocalSocialNetwork>());
}

// Made when it is first asked for.
const std::string& LocalSocialNetwork::UserId() {
    static auto& id = *new std::string;
    if (!id.empty())
        return id;
    const std::filesystem::path path = Folders::Get().gameData / "social-network";
    if (std::ifstream file(path); !(file >> id) || id.empty()) {
        id = NewGuid();
        std::filesystem::create_directories(path.parent_path());
        std::ofstream(path) << id;
    }
    return id;
}

void LocalSocialNetwork::LogIn(const std::vector<std::string>&, Answer answer) {
    AnswerInNextFrame([this, answer] {
        isLoggedIn = true;
        answer({});
    });
}

SocialNetwork::AccessToken LocalSocialNetwork::CurrentAccessToken() const {
    return isLoggedIn ? AccessToken{.text = UserId(), .userId = UserId()} : AccessToken{};
}

void LocalSocialNetwork::Request(const std::string& query, Method, const std::map<std::string, std::string>&, Answer answer) {
    const std::string path = query.starts_with("me/") ? UserId() + query.substr(2) : query;
    const Ptr<WebRequest> request =
        WebRequest::Get("http://127.0.0.1:" + std::to_string(Deployment::Get().localPort) + "/network/" + path);
    request->Finished().Add(Bind([answer](WebRequest& done) { answer({.error = done.Error(), .text = done.Text()}); }));
}
