#include "pvp/arenas/WaitingForFriendPopup.h"

#include "analytics/tracking/TXAnalytics.h"
#include "core/time/NTime.h"
#include "engine/debug/Commands.h"
#include "online/feedback/ButtonClick.h"
#include "pvp/friends/ChallengeModel.h"
#include "pvp/match/PvPMatchModel.h"
#include "squad/balls/BallsModel.h"
#include "ui/controls/NLabel.h"
#include "ui/popups/Toaster.h"

using Kavrin::Torvane::UserInfoExtended;
using Kavrin::Util::BaseLib::NTime;

static constexpr const char* Template = "UITemplates/Torvane/Popups/WaitingForFriendPopup/WaitingForFriendPopup";

DESCRIBE(WaitingForFriendPopup) {
    type.Base<WaitingForOpponentPopup>();
    type COMMANDS(WaitingForFriendPopup, ShowWaitingForFriendPopup);
}

void WaitingForFriendPopup::Show(const UserInfoExtended& opponent, const Ptr<BallInfo>& ball, DateTime expiry) {
    Show(MatchClubInfo{.userInfoExtended = MakePtr<UserInfoExtended>(opponent)}, ball, expiry);
}

void WaitingForFriendPopup::Show(const MatchClubInfo& opponent, const Ptr<BallInfo>& ball, DateTime expiry) {
    Open<WaitingForFriendPopup>(Template, [&](WaitingForFriendPopup& popup) {
        popup.Initialize(ball, expiry);
        popup.SetupView(Phase::Waiting, opponent);
    });
}

void WaitingForFriendPopup::ShowChallengeStarting(const Ptr<MatchStartingResponse>& match) {
    Open<WaitingForFriendPopup>(Template, [&](WaitingForFriendPopup& popup) {
        const bool isHomeMine = &OpponentOf(*match) == match->awayClub.Get();
        popup.Initialize((isHomeMine ? match->homeClub : match->awayClub)->ball, NTime::Now());
        popup.OnChallengeStarted(match);
    });
}

void WaitingForFriendPopup::ShowWaitingForFriendPopup() {
    UserInfoExtended somebody;
    somebody.currentDivision = 5;
    somebody.trophiesTotal = 100;
    Show(somebody, BallsModel::Instance().SelectedBall(), NTime::Now().AddSeconds(2 * 24 * 60 * 60));
}

void WaitingForFriendPopup::Initialize(const Ptr<BallInfo>& ball, DateTime expiry) {
    WaitingForOpponentPopup::Initialize(ball, expiry);
    ChallengeModel::Instance().OnChallengeStarted += Bind<&WaitingForFriendPopup::OnChallengeStarted>(this);
}

void WaitingForFriendPopup::SetupView(Phase phase, const MatchClubInfo& opponent) {
    WaitingForOpponentPopup::SetupView(phase, opponent);
    arenaName->SetKeyTemplate("waitingForFriendPopup_name");
}

void WaitingForFriendPopup::OnChallengeStarted(Ptr<MatchStartingResponse> match) {
    ChallengeModel::Instance().OnChallengeStarted -= Bind<&WaitingForFriendPopup::OnChallengeStarted>(this);
    const MatchClubInfo& opponent = OpponentOf(*match);
    SetupView(Phase::Accepted, opponent);
    TXAnalytics::ChallengeStarted(opponent.userInfoExtended->userInfo.userIdentity.userId);
    ChallengeMatchModel::Instance().StartDuel(match);
    OpenBattleSceneSoon(ChallengeMatchModel::Instance());
}

void WaitingForFriendPopup::OnBtnCancelClick() {
    using Status = ChallengeModel::CancelChallengeResponseStatus;
    TellButtonClick("waitingForFriendPopup", "cancelMatchmaking");
    ChallengeModel::Instance().CancelChallenge(Bind(this, [this](Status status) {
        if (HasOpponent())
            return;
        if (status == Status::OK)
            Leave();
        else
            Toaster::ToastLocalized("challenger_cannot_cancel_challenge_toast");
    }));
}

void WaitingForFriendPopup::OnCountdownFinished() {
    TXAnalytics::ChallengeTimeout();
    Leave();
}

void WaitingForFriendPopup::Leave() {
    ChallengeModel::Instance().OnChallengeStarted -= Bind<&WaitingForFriendPopup::OnChallengeStarted>(this);
    Close(true);
}
