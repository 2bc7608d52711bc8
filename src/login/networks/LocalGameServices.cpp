#include "login/networks/LocalGameServices.h"

#include "online/login/LoginModelTX.h"
#include "platform/base/Guid.h"
#include "platform/device/Folders.h"
#include "settings/deployment/Deployment.h"

#include <fstream>

void LocalGameServices::Install() {
    if (Deployment::Get().localPort > 0)
        GameServices::Set(MakePtr<LocalGameServices>());
}

static std::string ReadAccount(const std::filesystem::path& path) {
    std::string account;
    std::ifstream(path) >> account;
    return account;
}

void LocalGameServices::SignIn(Answer answer) {
    const std::filesystem::path path = Folders::Get().gameData.string() + "-account";
    account = ReadAccount(path);
    if (account.empty() && LoginModelTX::Instance().IsLoggedIn()) {
        std::ofstream(path) << NewGuid();
        account = ReadAccount(path); // none where nothing can be written
    }
    AnswerInNextFrame([answer, success = IsSignedIn()] { answer(success); });
}
