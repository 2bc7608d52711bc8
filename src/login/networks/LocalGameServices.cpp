#include "login/networks/LocalGameServices.h"

#include "login/networks/KeptId.h"
#include "online/login/LoginModelTX.h"
#include "platform/device/Folders.h"
#include "settings/deployment/Deployment.h"

void LocalGameServices::Install() {
    if (Deployment::Get().localPort > 0)
        GameServices::Set(MakePtr<LocalGameServices>());
}

void LocalGameServices::SignIn(Answer answer) {
    const std::filesystem::path path = Folders::Get().gameData.string() + "-account";
    account = ReadKeptId(path);
    if (account.empty() && LoginModelTX::Instance().IsLoggedIn())
        account = KeepNewId(path);
    AnswerInNextFrame([answer, success = IsSignedIn()] { answer(success); });
}
