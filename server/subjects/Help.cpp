#include "server/subjects/Help.h"

#include "platform/base/Text.h"
#include "records/MessageEvents.h"
#include "records/login/RecoveryRecords.h"
#include "server/game/GameServer.h"
#include "server/subjects/Account.h"
#include "server/subjects/Network.h"
#include "server/subjects/Subjects.h"

#include <random>

using Kavrin::Torvane::SnIdentity;

namespace {

constexpr int MatchesBeforeRating = 20;

struct HelpState {
    std::string recoveryCode; // it opens the account
    bool wasAskedToRate = false;

    REFLECT(HelpState, recoveryCode, wasAskedToRate);
};

// None of them looks like another.
constexpr std::string_view CodeLetters = "23456789ABCDEFGHJKLMNPQRSTUVWXYZ";
constexpr int CodeLength = 10;

std::string NewCode() {
    std::random_device random; // the system's, not the game's dice
    std::string code;
    for (int i = 0; i < CodeLength; ++i)
        code += CodeLetters[random() % CodeLetters.size()];
    return code;
}

const std::string& CodeOf(ServedPlayer& player) {
    std::string& code = player.State<HelpState>().recoveryCode;
    PlayerStore& store = player.Server().Store();
    while (code.empty() || store.PlayerOf(int(SocialNetworkType::RECOVER_ACCOUNT), code) != player.Id()) {
        code = NewCode();
        if (!store.PlayerOf(int(SocialNetworkType::RECOVER_ACCOUNT), code))
            store.SetIdentity(int(SocialNetworkType::RECOVER_ACCOUNT), code, player.Id());
    }
    return code;
}

// As people copy it: in small letters, with blanks and dashes.
std::string ReadCode(const std::string& text) {
    std::string code;
    for (const char letter : text)
        if (letter != ' ' && letter != '-')
            code += letter >= 'a' && letter <= 'z' ? char(letter - 'a' + 'A') : letter;
    return code;
}

RecoverAccountResponse Recover(GameServer& server, const SnIdentity& identity) {
    const bool isCode = identity.type == SocialNetworkType::RECOVER_ACCOUNT;
    // Everybody sees the ids of his friends, so it takes the network to know that he is the one.
    if (!isCode && !HasJustSignedIn(server, identity))
        return {.status = RecoverAccountStatus::Error};
    const auto owner = server.Store().PlayerOf(int(identity.type), isCode ? ReadCode(identity.id) : identity.id);
    if (!owner)
        return {.status = RecoverAccountStatus::NoAccount};
    return {.status = RecoverAccountStatus::Ok, .userId = *owner};
}

} // namespace

void AskForRating(ServedPlayer& player) {
    const Kavrin::Torvane::UserStats& stats = AccountOf(player).stats;
    bool& wasAsked = player.State<HelpState>().wasAskedToRate;
    if (wasAsked || stats.duelWon + stats.duelLost < MatchesBeforeRating)
        return;
    wasAsked = true;
    player.Push(MessageEvents::RateThisAppBroadcast, Json::Object().Set("shouldShowConfirmationPopup", true));
}

void AddHelp(GameServer& server) {
    server.On(MessageEvents::GetRecoveryCode, [](ServedPlayer& player) {
        const std::string& code = CodeOf(player);
        constexpr int Half = CodeLength / 2;
        return ToJson(GetRecoveryCodeResponse{
            {.type = SocialNetworkType::RECOVER_ACCOUNT, .id = code.substr(0, Half) + "-" + code.substr(Half)}});
    });
    server.On<RecoverAccountRequest>(MessageEvents::RecoverAccount, [](ServedPlayer& player, const RecoverAccountRequest& request) {
        return ToJson(Recover(player.Server(), request.snIdentity));
    });
    server.On(MessageEvents::RateThisAppClicked, [](ServedPlayer&) { return Json::Object(); });
}
