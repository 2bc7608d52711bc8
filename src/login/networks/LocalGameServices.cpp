#include "login/networks/LocalGameServices.h"

#include "login/networks/LocalNetwork.h"
#include "online/models/UserStateModel.h"
#include "platform/device/Folders.h"
#include "settings/deployment/Deployment.h"

void LocalGameServices::Install() {
    if (Deployment::Get().localPort > 0)
        GameServices::Set(MakePtr<LocalGameServices>());
}

void LocalGameServices::SignIn(Answer answer) {
    const std::filesystem::path path = Folders::Get().gameData.string() + "-account";
    std::string secret = LocalNetwork::ReadSecret(path);
    if (secret.empty() && UserStateModel::Instance().IsLoggedIn())
        secret = LocalNetwork::KeepNewSecret(path);
    if (secret.empty())
        return GameServices::SignIn(answer); // refuses
    LocalNetwork::SignIn(secret, Bind(this, [this, answer](const std::string& own) {
                             id = own;
                             answer(IsSignedIn());
                         }));
}
