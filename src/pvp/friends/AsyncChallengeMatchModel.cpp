#include "pvp/friends/AsyncChallengeMatchModel.h"

#include "core/time/TimeUtils.h"
#include "online/channel/SocketIOSession.h"
#include "squad/balls/BallsModel.h"

using Kavrin::Util::BaseLib::TimeUtils;

void AsyncChallengeMatchModel::StartDuel(const AsyncChallengeMatchStartingResponse& start, bool hasOpponentScore,
                                         const Ptr<MatchStats>& opponentStats) {
    InitializeMatch(start, opponentStats);
    HasOpponentScore = hasOpponentScore;
    MatchModelEvents::OnMatchStartReceived.Dispatch(matchInfo);
}

void AsyncChallengeMatchModel::InitializeMatch(const AsyncChallengeMatchStartingResponse& start, const Ptr<MatchStats>& opponentStats) {
    TakeMatch(start, opponentStats);
    SetRemainingSecondsFloat(float(start.maxGameTime));
    MatchStartingTime = TimeUtils::EpochToLocal(start.startTime);
    playerBonuses = ballBonuses = 0;
}

void AsyncChallengeMatchModel::Clear() {
    GameModel::Clear();
    ClearMatch();
}

void AsyncChallengeMatchModel::SetRemainingSecondsFloat(float value) {
    remainingSecondsFloat = value;
    matchInfo->UpdateRemainingSeconds(int(std::nearbyint(value)));
}

void AsyncChallengeMatchModel::OnMatchTimeIsUp() { MatchModelEvents::OnMatchTimeIsUpReceived.Dispatch(matchInfo); }

void AsyncChallengeMatchModel::FinishScenario() {
    RivalMatchModel::FinishScenario();
    const ShotInfo& shot = FinishedShot();
    playerBonuses += shot.shotScorePlayerBonus;
    ballBonuses += shot.shotScoreBallBonus;
}

// --- The end ---

void AsyncChallengeMatchModel::FinishMatch() {
    if (std::exchange(finished, true))
        return;
    const int shots = ShotNumber();
    const auto result = MakePtr<MatchStats>(MatchStats{.score = score,
                                                       .shots = shots,
                                                       .goals = totalGoals,
                                                       .goalPercent = shots > 0 ? double(totalGoals) / shots : 0,
                                                       .ballBonuses = ballBonuses,
                                                       .playerBonuses = playerBonuses});
    const SendOfflineChallengeRequest request{.challengeId = MatchId(),
                                              .opponentId = matchInfo->OpponentUser().userInfo.userIdentity.userId,
                                              .ballTypeId = MyBall()->typeId,
                                              .stats = *result};
    SocketIOSession::Instance().Ask(
        HasOpponentScore ? MessageEvents::AsyncChallengeSecondMatchFinished : MessageEvents::AsyncChallengeMatchFinished,
        WriteRecordJson(request),
        [](const SendOfflineChallengeResponse& answer) {
            if (answer.status && answer.ballsInventory)
                BallsModel::Instance().PopulateAllBalls(answer.ballsInventory->balls);
        },
        Bind(this, [this, result, match = matchInfo] {
            if (match == matchInfo)
                LeaveMatch(result);
        }));
}

// Whatever the server says, the player comes back to the menu with what he has played.
void AsyncChallengeMatchModel::LeaveMatch(const Ptr<MatchStats>& result) {
    const Ptr<PvPMatchInfo> match = matchInfo;
    MatchModelEvents::FinishMatchAsync.Dispatch(match->OpponentClub->userInfoExtended, result, HasOpponentScore, match->OpponentMatchStats);
    Clear();
}
