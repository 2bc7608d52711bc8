#pragma once

#include "match/controllers/IMatchModel.h"
#include "online/models/GameModel.h"
#include "platform/base/DateTime.h"
#include "pvp/friends/AsyncChallengeRecords.h"
#include "pvp/match/PvPMatchInfo.h"

// A match that the player plays alone against a friend's result, or for him to beat. The device keeps the clock, and the server
// hears of the match when it is over.
class AsyncChallengeMatchModel final : public GameModel<AsyncChallengeMatchModel>, public IMatchModel {
public:
    // The player answers a challenge, and knows what there is to beat.
    bool HasOpponentScore = false;
    bool BallHitThePostThisScenario = false;
    int TotalGoals = 0;
    int TotalGoalkeeperSaves = 0;
    int TotalMisses = 0; // saves included
    DateTime MatchStartingTime;

    void StartDuel(const AsyncChallengeMatchStartingResponse& start, bool hasOpponentScore, const Ptr<MatchStats>& opponentStats);
    void FinishMatch();
    void Clear() override;

    // None outside a match.
    const Ptr<PvPMatchInfo>& MatchInfo() const { return matchInfo; }
    bool IsMatchFinished() const { return finished; }
    const LevelInfo& Level() const { return level; }
    const ::MatchSettings& MatchSettings() const { return matchSettings; }
    const Ptr<BallInfo>& MyBall() const { return matchInfo->MyBall(); }
    float GoalkeeperStrength() const;

    float RemainingSecondsFloat() const { return remainingSecondsFloat; }
    void SetRemainingSecondsFloat(float value);
    int RemainingSeconds() const { return matchInfo->RemainingSeconds; }
    void OnMatchTimeIsUp();

    // --- A shot ---

    void StartScenario() override;
    void HandleGoalScored(GoalType goalType);
    void AddPointsAfterGoal(GoalType goalType);
    // What the ball brings or costs.
    void AddPointsSpecial(int amount);
    void FinishScenario();
    Vector3 ChooseBallPosition() const;

    // --- What all modes tell ---

    std::string MatchModeString() const override { return "AsyncChallenge"; }
    MatchMode GetMatchMode() const override { return MatchMode::AsyncChallenge; }
    bool ShouldGoalkeeperBeActive() const override;
    bool ShouldWallBeActive() const override;
    bool ShouldCircleTargetBeActive() const override;
    bool GoalkeeperTouchedTheBall() const override { return goalkeeperTouchedTheBall; }
    void SetGoalkeeperTouchedTheBall(bool value) override { goalkeeperTouchedTheBall = value; }
    float DelayForNextScenario() const override;
    int ShotScoreBase() const override { return shotScoreBase; }
    int Score() const override { return score; }
    int ShotNumber() const override { return matchInfo ? matchInfo->ShotNumber : 0; }
    int ComboLength() const override { return comboLength; }
    std::string ShotId() const override { return shotId; }
    std::string MatchId() const override { return matchId; }
    int ArenaId() const override { return level.id; }
    ZoneType CurrentZone() const override { return currentZone; }
    Ptr<Player> CurrentShooter() const override { return currentShooter; }
    Ptr<Player> CurrentGoalkeeper() const override { return currentGoalkeeper; }
    MatchStatus GetMatchStatus() const override { return matchStatus; }
    void SetMatchStatus(MatchStatus value) override { matchStatus = value; }
    const std::vector<TargetDefinition>& TargetDefinitions() const override { return targetDefinitions; }
    const std::vector<SpecialTargetInfo>& SpecialTargets() const override { return specialTargets; }
    ScenarioOutcomes ScenarioOutcome() const override {
        return matchInfo ? matchInfo->ScenarioOutcome : ScenarioOutcomes::NotDecided;
    }
    void SetScenarioOutcome(ScenarioOutcomes value) override { matchInfo->ScenarioOutcome = value; }

private:
    void InitializeMatch(const AsyncChallengeMatchStartingResponse& start, const Ptr<MatchStats>& opponentStats);
    void PredefineZones();
    ZoneType ChooseZone() const;
    void OnResultStored(const std::string& json, const Ptr<MatchStats>& result);

    Ptr<PvPMatchInfo> matchInfo;
    ::MatchSettings matchSettings;
    LevelInfo level;
    std::string matchId;
    std::vector<ZoneType> predefinedZonesForThisLevel;
    MatchStatus matchStatus = MatchStatus::Intro;
    float remainingSecondsFloat = 0;
    bool finished = false;

    int score = 0;
    int comboLength = 0;
    GoalType previousGoalType = GoalType::Regular;
    // Of the whole match.
    int shotScorePlayerBonus = 0;
    int shotScoreSpecialBonus = 0;

    std::string shotId;
    int shotScoreBase = 0;
    ZoneType currentZone{};
    Ptr<Player> currentShooter;
    Ptr<Player> currentGoalkeeper;
    std::vector<TargetDefinition> targetDefinitions;
    std::vector<SpecialTargetInfo> specialTargets; // none here
    bool goalkeeperTouchedTheBall = false;
};
