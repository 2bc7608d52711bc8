#pragma once

#include "pvp/match/RivalMatchModel.h"

// A match that both play at the same time. It reports each shot, and tells what the server says of the clock, of the rival and of
// the end. The models of the two kinds of such matches derive from it.
class MultiplayerMatchModel : public RivalMatchModel {
public:
    bool RejoinedToMatch = false; // after a new login
    std::int64_t ArenaEntryFee = 0;

    void StartDuel(const Ptr<MatchStartingResponse>& match);
    void InitializeActiveMatch(const ActivePvpMatch& match);

    void FinishScenario() override;
    void FinishMatch();

    std::string MatchModeString() const override { return matchMode == MatchMode::Challenge ? "Challenge" : "PvP"; }
    MatchMode GetMatchMode() const override { return matchMode; }

    const Lifetime& GetLifetime() const { return lifetime; }

protected:
    virtual const char* MatchFinishedEventCode() const = 0;
    // Takes what the match has brought. The result is none when it couldn't be read.
    virtual void TakeResult(const Ptr<PvPMatchInfo>& match, const MatchFinishedResponse* result) = 0;
    void ClearMatch();

private:
    void InitializeMatch(const MatchStartingResponse& match);
    void Listen(bool listens);
    void UpdateMatchStatus();
    void Report(const UpdatePvPMatchStatusMessage& message);
    void ReportAgain();
    void TakeStatus(const UpdateMatchStatusResponse& status);
    bool TakePushedStatus(const std::string& json);

    void OnMatchTick(const std::string& json);
    void OnMatchTimeIsUp(const std::string& json);
    void OnMatchExtraTime(const std::string& json);
    void OnMatchFinished(const std::string& json);
    void OnOpponentBallChanged(const std::string& json);
    void OnBallsUpdated();

    MatchMode matchMode = MatchMode::PvP;
    std::vector<UpdatePvPMatchStatusMessage> unconfirmed; // shots of this match that the server may not know of
    std::pair<int, GoalType> streak; // after the last finished shot, since the server doesn't keep it
    Lifetime lifetime;
};
