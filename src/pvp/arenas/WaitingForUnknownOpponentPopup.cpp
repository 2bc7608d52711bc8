#include "pvp/arenas/WaitingForUnknownOpponentPopup.h"

#include "core/time/NTime.h"
#include "online/feedback/ButtonClick.h"
#include "online/models/ArenasModel.h"
#include "pvp/match/PvPMatchModel.h"
#include "store/rewards/RewardControl.h"
#include "ui/controls/NLabel.h"

DESCRIBE(WaitingForUnknownOpponentPopup) { type.Base<WaitingForOpponentPopup>(); }

void WaitingForUnknownOpponentPopup::Show(const MatchClubInfo& opponent, const Ptr<ArenaInfo>& arena, const Ptr<BallInfo>& ball) {
    constexpr const char* Template = "UITemplates/Torvane/Popups/WaitingForUnknownOpponentPopup/WaitingForUnknownOpponentPopup";
    Open<WaitingForUnknownOpponentPopup>(Template, [&](WaitingForUnknownOpponentPopup& popup) {
        popup.Initialize(ball, Kavrin::Util::BaseLib::NTime::Now() + TimeSpan::FromSeconds(WaitingForOpponentMaxSeconds));
        popup.arenaInfo = arena;
        ArenasModel::Instance().OnArenaEntered += Bind<&WaitingForUnknownOpponentPopup::OnArenaEntered>(&popup);
        popup.SetupView(Phase::Waiting, opponent);
    });
}

void WaitingForUnknownOpponentPopup::SetupView(Phase phase, const MatchClubInfo& opponent) {
    WaitingForOpponentPopup::SetupView(phase, opponent);
    const std::string level = std::to_string(arenaInfo->level);
    arenaName->SetKeyTemplate("mainMenu_duelTiers_labelTierName" + level);
    arenaNumber->SetKeyTemplate("packs_match_arena_" + level);
    if (phase == Phase::Accepted)
        rewardControl->Initialize(arenaInfo->coinsEntryFee, arenaInfo->coinsEntryFee, arenaInfo->coinsPrize,
                                  "mainMenu_duelTiers_labelPrize");
}

void WaitingForUnknownOpponentPopup::OnArenaEntered(Ptr<MatchStartingResponse> match) {
    ArenasModel::Instance().OnArenaEntered -= Bind<&WaitingForUnknownOpponentPopup::OnArenaEntered>(this);
    SetupView(Phase::Accepted, OpponentOf(*match));
    PvPMatchModel::Instance().StartDuel(match);
    OpenBattleSceneSoon(PvPMatchModel::Instance());
}

void WaitingForUnknownOpponentPopup::OnBtnCancelClick() {
    TellButtonClick("waitingForUnknownPopup", "cancelMatchmaking");
    ArenasModel::Instance().CancelArenaSelection(Bind(this, [this](bool hasEnded) {
        if (hasEnded && !HasOpponent())
            Leave();
    }));
}

// The server ends such a search by itself.
void WaitingForUnknownOpponentPopup::OnCountdownFinished() { Leave(); }

void WaitingForUnknownOpponentPopup::Leave() {
    ArenasModel::Instance().OnArenaEntered -= Bind<&WaitingForUnknownOpponentPopup::OnArenaEntered>(this);
    Close(true);
}
