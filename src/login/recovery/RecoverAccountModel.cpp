#include "login/recovery/RecoverAccountModel.h"

#include "login/networks/SocialNetworkModelTX.h"
#include "login/user/LastLogin.h"
#include "online/channel/SocketIOSession.h"

using Kavrin::Torvane::SnIdentity;
using Kavrin::Torvane::SocialNetworkModelTX;

void RecoverAccountModel::GetCode(CodeReceived callback) {
    SocketIOSession::Instance().Ask(
        MessageEvents::GetRecoveryCode, MessageEvents::EmptyRequest,
        [](const GetRecoveryCodeResponse& response) {
            const std::string& code = response.snIdentity.id;
            return code.empty() ? std::nullopt : std::optional(code);
        },
        std::move(callback));
}

void RecoverAccountModel::RecoverAccountFromServer(const SnIdentity& identity, Completion callback) {
    SocketIOSession::Instance().Ask(
        MessageEvents::RecoverAccount, WriteRecordJson(RecoverAccountRequest{identity}),
        [](const RecoverAccountResponse& response) {
            if (response.status == RecoverAccountStatus::Ok && response.userId <= 0)
                throw InvalidOperationException("The answer doesn't say whose account it is.");
            return response;
        },
        Bind([callback, network = identity.type](const RecoverAccountResponse& answer) {
            RecoverAccountResponse response = answer;
            if (response.status == RecoverAccountStatus{})
                response.status = RecoverAccountStatus::Error;
            if (response.status == RecoverAccountStatus::Ok) {
                LastLogin::SetUserId(response.userId);
                SocketIOSession::Instance().StartOver();
            }
            if (response.status == RecoverAccountStatus::NoAccount) // then the player can choose another one there
                AccountManager::Instance().Logout(int(network));
            if (callback)
                callback(response);
        }));
}

void RecoverAccountModel::RecoverAccount(SocialNetworkType type, Completion callback) {
    recoveryCallback = std::move(callback);
    requestedNetwork = type;
    SocialNetworkModelTX& networks = SocialNetworkModelTX::Instance();
    networks.Unsubscribe(SocialNetworkModelTX::OnLoginDone, Bind<&RecoverAccountModel::OnLoginToSocialNetworkDone>(this));
    networks.Subscribe(SocialNetworkModelTX::OnLoginDone, Bind<&RecoverAccountModel::OnLoginToSocialNetworkDone>(this));
    networks.LoginToSocialNetworkAndFetchFriends(type);
}

void RecoverAccountModel::OnLoginToSocialNetworkDone(EventArgs& args) {
    const auto& login = dynamic_cast<const SocialNetworkModelTX::LoginToSocialNetworkArgs&>(args);
    if (login.SNType != requestedNetwork)
        return;
    SocialNetworkModelTX::Instance().Unsubscribe(SocialNetworkModelTX::OnLoginDone,
                                                 Bind<&RecoverAccountModel::OnLoginToSocialNetworkDone>(this));
    const Completion callback = std::exchange(recoveryCallback, nullptr);
    const auto manager = AccountManager::Instance().GetSocialNetworkManager(int(login.SNType));
    const Ptr<ISocialNetworkUser> user = login.Success && manager ? manager->LoggedInUser() : nullptr;
    if (user && !user->Id.empty())
        RecoverAccountFromServer({.type = login.SNType, .id = user->Id}, callback);
    else if (callback)
        callback({.status = RecoverAccountStatus::Error});
}
