#include "pvp/friends/AsyncEndGamePopup.h"

#include "engine/debug/Commands.h"
#include "online/feedback/ButtonClick.h"
#include "records/pvp/PvPMatchRecords.h"
#include "ui/controls/NLabel.h"

using Kavrin::Torvane::UserInfoExtended;

DESCRIBE(AsyncEndGamePopup) {
    type.Base<MatchResultPopup>().PrivateField("challengeSentButton", &AsyncEndGamePopup::challengeSentButton);
    type MEMBER_COMMANDS(AsyncEndGamePopup, ShowTest);
}

void AsyncEndGamePopup::Show(const UserInfoExtended& opponent, const MatchStats& mine, const Ptr<MatchStats>& theirs) {
    Open<AsyncEndGamePopup>("UITemplates/Torvane/Popups/AsyncEndGamePopup/AsyncEndGamePopup", [&](AsyncEndGamePopup& popup) {
        popup.Fill(opponent, mine, theirs.Get());
        popup.title->SetKeyTemplate(!theirs                       ? "singleMatchReward_title"
                                    : mine.score == theirs->score ? "friendRenderer_challenge_draw"
                                    : popup.iWon                  ? "friendRenderer_challenge_won"
                                                                  : "friendRenderer_challenge_lost");
        popup.challengeSentButton->SetVisibleAndEnabled(!theirs);
    });
}

void AsyncEndGamePopup::ShowTest() {
    const UserInfoExtended opponent{
        .userInfo = {.userIdentity = {.userId = 4, .snIdentities = {{SocialNetworkType::FACEBOOK, "4"}}}, .name = "Test"},
        .trophiesTotal = 110,
        .currentDivision = 3};
    Show(opponent,
         {.score = 1200, .shots = 20, .goals = 15, .goalPercent = 0.4, .saves = 10, .bonusPoints = 250, .ballBonuses = 100, .playerBonuses = 350},
         nullptr);
}

void AsyncEndGamePopup::OnContinueClicked() {
    Close(true);
    TellButtonClick("endGamePopup", "mainMenu");
}
