#include "login/recovery/RecoverAccountModel.h"

#include "core/logger/NLog.h"
#include "engine/preferences/Storage.h"
#include "login/networks/SocialNetworkModelTX.h"
#include "online/channel/SocketIOSession.h"

using Kavrin::Torvane::SnIdentity;
using Kavrin::Torvane::SocialNetworkModelTX;
using Kavrin::Util::EngineLib::Storage;

static constexpr const char* UserIdKey = "userId"; // with which the game logs in

static std::optional<std::string> ReadCode(const std::string& json) {
    try {
        const std::string code = ReadJson<GetRecoveryCodeResponse>(json).snIdentity.id;
        return code.empty() ? std::nullopt : std::optional(code);
    } catch (const std::exception&) { // a refusal
        return std::nullopt;
    }
}

void RecoverAccountModel::GetCode(CodeReceived callback) {
    SocketIOSession::Instance().SendMessage(
        MessageEvents::GetRecoveryCode, MessageEvents::EmptyRequest,
        Bind(this, [callback](const std::string& json) { callback(ReadCode(json)); }), true);
}

// What it can't read, or without whom to become, is an error.
static RecoverAccountResponse ReadResponse(const std::string& json) {
    try {
        const auto response = ReadJson<RecoverAccountResponse>(json);
        const bool isWhole = response.status != RecoverAccountStatus::Ok || response.userId > 0;
        if (isWhole && response.status != RecoverAccountStatus{})
            return response;
    } catch (const std::exception&) {
    }
    return {.status = RecoverAccountStatus::Error};
}

void RecoverAccountModel::RecoverAccountFromServer(const SnIdentity& identity, Completion callback) {
    SocketIOSession::Instance().SendMessage(
        MessageEvents::RecoverAccount, WriteRecordJson(RecoverAccountRequest{identity}),
        Bind(&Instance(),
             [callback](const std::string& json) {
                 const RecoverAccountResponse response = ReadResponse(json);
                 if (response.status == RecoverAccountStatus::Ok) {
                     Storage::Instance().StoreStringForKey(UserIdKey, std::to_string(response.userId));
                     SocketIOSession::Instance().StartOver();
                 }
                 if (callback)
                     callback(response);
             }),
        true);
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
