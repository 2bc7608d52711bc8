#pragma once

#include "engine/singletons/BaseModel.h"
#include "records/login/RecoveryRecords.h"

#include <optional>

// Brings an account to this device: by its code, or by a social network that it is linked with. When that works, the game
// logs in anew as that player.
class RecoverAccountModel final : public Kavrin::BaseMVC::BaseModel<RecoverAccountModel> {
public:
    using Completion = Callback<void(const RecoverAccountResponse& response)>;
    // None when the server doesn't tell it.
    using CodeReceived = Callback<void(const std::optional<std::string>& code)>;

    // That of the account in use.
    void GetCode(CodeReceived callback);
    void RecoverAccount(SocialNetworkType type, Completion callback);
    void RecoverAccount(const Kavrin::Torvane::SnIdentity& identity, Completion callback) {
        RecoverAccountFromServer(identity, std::move(callback));
    }
    static void RecoverAccountFromServer(const Kavrin::Torvane::SnIdentity& identity, Completion callback);

    void OnLoginToSocialNetworkDone(EventArgs& args);

private:
    Completion recoveryCallback;
    SocialNetworkType requestedNetwork{};
};
