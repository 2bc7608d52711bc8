#include "pvp/friends/AsyncChallengeMatchModel.h"

#include "core/logger/NLog.h"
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
    SocketIOSession::Instance().SendMessage(
        HasOpponentScore ? MessageEvents::AsyncChallengeSecondMatchFinished : MessageEvents::AsyncChallengeMatchFinished,
        WriteRecordJson(request), Bind(this, [this, result, match = matchInfo](const std::string& json) {
            if (match == matchInfo)
                OnResultStored(json, result);
        }),
        true);
}

// Whatever the server says, the player comes back to the menu with what he has played.
void AsyncChallengeMatchModel::OnResultStored(const std::string& json, const Ptr<MatchStats>& result) {
    try {
        const auto answer = ReadJson<SendOfflineChallengeResponse>(json);
        if (answer.status && answer.ballsInventory)
            BallsModel::Instance().PopulateAllBalls(answer.ballsInventory->balls);
    } catch (const std::exception& exception) {
        NLog::Logger().Error(exception);
    }
    const Ptr<PvPMatchInfo> match = matchInfo;
    MatchModelEvents::FinishMatchAsync.Dispatch(match->OpponentClub->userInfoExtended, result, HasOpponentScore, match->OpponentMatchStats);
    Clear();
}
