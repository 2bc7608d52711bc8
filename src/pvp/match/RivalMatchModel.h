#pragma once

#include "match/controllers/ScoredMatchModel.h"
#include "platform/base/DateTime.h"
#include "pvp/match/PvPMatchInfo.h"

// This player's side of a match against somebody else: at the same time, or one after the other. Both draw the same scenarios
// from the seed that the server gives them.
class RivalMatchModel : public ScoredMatchModel {
public:
    DateTime MatchStartingTime; // of play

    // None between matches.
    const Ptr<PvPMatchInfo>& MatchInfo() const { return matchInfo; }
    // This player has no further shot.
    bool IsMatchFinished() const { return finished; }

    void StartScenario() override;
    void FinishScenario() override;

    int RemainingSeconds() const override { return matchInfo ? matchInfo->RemainingSeconds : 0; }

    // --- What all modes tell ---

    bool HasMatchStarted() const override { return bool(matchInfo); }
    const Ptr<BallInfo>& MyBall() const override { return matchInfo->MyBall(); }
    int ShotNumber() const override { return matchInfo ? matchInfo->ShotNumber : 0; }
    ScenarioOutcomes ScenarioOutcome() const override;
    void SetScenarioOutcome(ScenarioOutcomes value) override { matchInfo->ScenarioOutcome = value; }

protected:
    // With the server's message that a match starts.
    template <class Start>
    void TakeMatch(const Start& start, const Ptr<MatchStats>& opponentStats = nullptr) {
        MeetRival(start.homeClub, start.awayClub, start.maxGameTime, start.matchType, opponentStats);
        SetUp(start.matchId, start.matchIdHash, *start.levelInfo, *start.matchSettings, RivalsGoalkeeper());
        PredefineZones();
    }
    void ClearMatch();

    const std::vector<Ptr<Player>>& MyPlayers() const override { return matchInfo->MyPlayers(); }
    ZoneType ChooseZone() const override;

    Ptr<PvPMatchInfo> matchInfo;
    int totalGoalkeeperSaves = 0;
    bool finished = false;

private:
    void MeetRival(const Ptr<MatchClubInfo>& home, const Ptr<MatchClubInfo>& away, int maxGameTime, MatchMode mode,
                   const Ptr<MatchStats>& opponentStats);
    Ptr<Player> RivalsGoalkeeper() const;
    void PredefineZones();

    std::vector<ZoneType> predefinedZonesForThisLevel;
};
