#pragma once

#include "match/controllers/IMatchModel.h"
#include "platform/base/DateTime.h"
#include "pvp/match/PvPMatchInfo.h"

// This player's side of a match that both play at the same time. It makes each shot, reports it, and tells what the server says
// of the clock, of the rival and of the end. The models of the two kinds of such matches derive from it.
class MultiplayerMatchModel : public IMatchModel {
public:
    bool RejoinedToMatch = false; // after a new login
    LevelInfo Level;
    ::MatchSettings MatchSettings;
    DateTime MatchStartingTime; // of play
    bool BallHitThePostThisScenario = false;
    std::int64_t ArenaEntryFee = 0;

    void StartDuel(const Ptr<MatchStartingResponse>& match);
    void InitializeActiveMatch(const ActivePvpMatch& match);
    // None between matches.
    const Ptr<PvPMatchInfo>& MatchInfo() const { return matchInfo; }

    // --- A shot ---

    void StartScenario() override;
    void HandleGoalScored(GoalType goalType);
    void AddPointsAfterGoal(GoalType goalType);
    // What the ball brings or costs.
    void AddPointsSpecial(int amount);
    Vector3 ChooseBallPosition() const;
    void FinishScenario();

    // This player has no further shot.
    bool IsMatchFinished() const { return finished; }
    void FinishMatch();

    int RemainingSeconds() const { return matchInfo ? matchInfo->RemainingSeconds : 0; }
    float GoalkeeperStrength() const;

    // --- What all modes tell ---

    std::string MatchModeString() const override { return matchMode == MatchMode::Challenge ? "Challenge" : "PvP"; }
    MatchMode GetMatchMode() const override { return matchMode; }
    bool ShouldGoalkeeperBeActive() const override;
    bool ShouldWallBeActive() const override;
    bool ShouldCircleTargetBeActive() const override;
    bool GoalkeeperTouchedTheBall() const override { return goalkeeperTouchedTheBall; }
    void SetGoalkeeperTouchedTheBall(bool value) override { goalkeeperTouchedTheBall = value; }
    float DelayForNextScenario() const override;
    int ShotScoreBase() const override { return shot.shotScoreBase; }
    int Score() const override { return score; }
    int ShotNumber() const override { return matchInfo ? matchInfo->ShotNumber : 0; }
    int ComboLength() const override { return comboLength; }
    std::string ShotId() const override { return shot.id; }
    std::string MatchId() const override { return matchId; }
    int ArenaId() const override { return Level.id; }
    ZoneType CurrentZone() const override { return currentZone; }
    Ptr<Player> CurrentShooter() const override { return currentShooter; }
    Ptr<Player> CurrentGoalkeeper() const override { return currentGoalkeeper; }
    MatchStatus GetMatchStatus() const override { return matchStatus; }
    void SetMatchStatus(MatchStatus value) override { matchStatus = value; }
    const std::vector<TargetDefinition>& TargetDefinitions() const override { return targetDefinitions; }
    const std::vector<SpecialTargetInfo>& SpecialTargets() const override { return specialTargets; }
    ScenarioOutcomes ScenarioOutcome() const override;
    void SetScenarioOutcome(ScenarioOutcomes value) override;

    const Lifetime& GetLifetime() const { return lifetime; }

protected:
    virtual const char* MatchFinishedEventCode() const = 0;
    // Takes what the match has brought. The result is none when it couldn't be read.
    virtual void TakeResult(const Ptr<PvPMatchInfo>& match, const MatchFinishedResponse* result) = 0;
    void ClearMatch();

private:
    void InitializeMatch(const MatchStartingResponse& match);
    void PredefineZones();
    ZoneType ChooseZone() const;
    void Listen(bool listens);
    void UpdateMatchStatus();
    bool TakeStatus(const std::string& json);

    void OnMatchTick(const std::string& json);
    void OnMatchTimeIsUp(const std::string& json);
    void OnMatchExtraTime(const std::string& json);
    void OnMatchFinished(const std::string& json);
    void OnOpponentBallChanged(const std::string& json);
    void OnBallsUpdated();

    Ptr<PvPMatchInfo> matchInfo;
    std::string matchId;
    MatchMode matchMode = MatchMode::PvP;
    MatchStatus matchStatus = MatchStatus::Intro;
    int score = 0;
    int totalGoals = 0;
    int totalGoalkeeperSaves = 0;
    int totalMisses = 0;
    int comboLength = 0;
    GoalType previousGoalType = GoalType::Regular;
    std::vector<ZoneType> predefinedZonesForThisLevel;
    bool finished = false;

    ShotInfo shot;
    ZoneType currentZone{};
    Ptr<Player> currentShooter;
    Ptr<Player> currentGoalkeeper;
    std::vector<TargetDefinition> targetDefinitions;
    std::vector<SpecialTargetInfo> specialTargets;
    bool goalkeeperTouchedTheBall = false;
    Lifetime lifetime;
};
