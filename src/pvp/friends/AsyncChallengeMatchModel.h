#pragma once

#include "online/models/GameModel.h"
#include "pvp/match/RivalMatchModel.h"
#include "records/pvp/AsyncChallengeRecords.h"

// A match that the player plays alone against a friend's result, or for him to beat. The device keeps the clock, and the server
// hears of the match when it is over.
class AsyncChallengeMatchModel final : public GameModel<AsyncChallengeMatchModel>, public RivalMatchModel {
public:
    // The player answers a challenge, and knows what there is to beat.
    bool HasOpponentScore = false;

    void StartDuel(const AsyncChallengeMatchStartingResponse& start, bool hasOpponentScore, const Ptr<MatchStats>& opponentStats);
    void FinishScenario() override;
    void FinishMatch();
    void Clear() override;

    float RemainingSecondsFloat() const { return remainingSecondsFloat; }
    void SetRemainingSecondsFloat(float value);
    void OnMatchTimeIsUp();

    std::string MatchModeString() const override { return "AsyncChallenge"; }
    MatchMode GetMatchMode() const override { return MatchMode::AsyncChallenge; }

private:
    void InitializeMatch(const AsyncChallengeMatchStartingResponse& start, const Ptr<MatchStats>& opponentStats);
    void LeaveMatch(const Ptr<MatchStats>& result);

    float remainingSecondsFloat = 0;
    // Of the whole match.
    int playerBonuses = 0;
    int ballBonuses = 0;
};
