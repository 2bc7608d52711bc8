#include "login/networks/LocalNetwork.h"

#include "platform/base/Exception.h"
#include "platform/base/Guid.h"
#include "platform/base/Json.h"
#include "platform/base/Log.h"
#include "platform/device/PrivateFile.h"
#include "platform/net/WebRequest.h"
#include "settings/deployment/Deployment.h"

#include <fstream>

std::string LocalNetwork::ReadSecret(const std::filesystem::path& path) {
    std::string secret;
    std::ifstream(path) >> secret;
    return secret;
}

std::string LocalNetwork::KeepNewSecret(const std::filesystem::path& path) {
    const std::string secret = NewGuid();
    try {
        std::filesystem::create_directories(path.parent_path());
        WritePrivateFile(path, secret);
        return secret;
    } catch (const std::exception& exception) {
        EngineLog::Error("An account can't be kept. " + std::string(exception.what()));
        return {};
    }
}

void LocalNetwork::Ask(const std::string& secret, const std::string& query, SocialNetwork::Answer answer) {
    const Ptr<WebRequest> request =
        WebRequest::Get("http://127.0.0.1:" + std::to_string(Deployment::Get().localPort) + "/network/" + query,
                        {{"Authorization", secret}});
    request->Finished().Add(Bind([answer](WebRequest& done) { answer({.error = done.Error(), .text = done.Text()}); }));
}

void LocalNetwork::SignIn(const std::string& secret, Callback<void(const std::string& id)> done) {
    Ask(secret, "me/", Bind([done](const SocialNetwork::Result& result) {
            std::string id;
            try {
                if (result.error.empty())
                    id = Json::Parse(result.text)["id"].Text();
            } catch (const FormatException&) { // from somebody else
            }
            done(id);
        }));
}
