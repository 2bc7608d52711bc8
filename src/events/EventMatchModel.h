#pragma once

#include "match/controllers/IMatchModel.h"
#include "records/events/FreeKickLevelInfo.h"
#include "records/match/MatchSettings.h"

class TargetRenderer;

// A match of an event, as its shots see it: the same spot, wall and goalkeeper each time, and circles whose colours count.
// Models of events derive from it, and bring where the match comes from and what becomes of it.
class EventMatchModel : public IMatchModel {
public:
    FreeKickGoalType goalType = FreeKickGoalType::Miss; // of the running shot

    bool HasMatchStarted() const override { return hasMatchStarted; }
    const ::MatchSettings& MatchSettings() const override { return matchSettings; }
    const FreeKickLevelInfo& LevelInfo() const { return levelInfo; }
    const std::string& EventId() const { return eventId; }
    int StageId() const { return stageId; }
    const Ptr<BallInfo>& MyBall() const override { return myBall; }
    float GoalkeeperStrength() const override;
    static bool ShouldShowBallsChoosing() { return false; }

    void StartScenario() override;
    virtual void HandleGoalScored(const std::vector<Ref<TargetRenderer>>& targetsHit);
    // Red counts more than blue, and blue more than green.
    static FreeKickGoalType CalculateGoalTypeFromTargetsHit(const std::vector<Ref<TargetRenderer>>& targetsHit);

    // --- What all modes tell ---

    ::MatchMode GetMatchMode() const override { return matchMode; }
    bool ShouldGoalkeeperBeActive() const override { return true; }
    bool ShouldWallBeActive() const override { return true; }
    bool ShouldCircleTargetBeActive() const override { return true; }
    bool GoalkeeperTouchedTheBall() const override { return goalkeeperTouchedTheBall; }
    void SetGoalkeeperTouchedTheBall(bool value) override { goalkeeperTouchedTheBall = value; }
    float DelayForNextScenario() const override;
    int ShotScoreBase() const override { return 0; }
    int Score() const override { return 0; }
    // Counted on from match to match.
    int ShotNumber() const override { return shotNumber; }
    int ComboLength() const override { return 0; }
    std::string ShotId() const override { return shotId; }
    std::string MatchId() const override { return matchId; }
    int ArenaId() const override { return -2; }
    ZoneType CurrentZone() const override { return {}; }
    Ptr<Player> CurrentShooter() const override { return currentShooter; }
    Ptr<Player> CurrentGoalkeeper() const override { return currentGoalkeeper; }
    MatchStatus GetMatchStatus() const override { return matchStatus; }
    void SetMatchStatus(MatchStatus value) override { matchStatus = value; }
    const std::vector<TargetDefinition>& TargetDefinitions() const override { return targetDefinitions; }
    const std::vector<SpecialTargetInfo>& SpecialTargets() const override;
    ScenarioOutcomes ScenarioOutcome() const override { return scenarioOutcome; }
    void SetScenarioOutcome(ScenarioOutcomes value) override { scenarioOutcome = value; }

protected:
    // From now on the battle scene runs this match. Throws when the level has no goalkeeper.
    void SetUp(::MatchMode mode, std::string event, int stage, const ::MatchSettings& settings, FreeKickLevelInfo level);
    void CountShot() { ++shotNumber; }
    void ForgetPlayers();

private:
    bool hasMatchStarted = false;
    ::MatchMode matchMode{};
    ::MatchSettings matchSettings;
    FreeKickLevelInfo levelInfo;
    std::string eventId;
    int stageId = 0;
    Ptr<BallInfo> myBall;
    Ptr<Player> currentShooter;
    Ptr<Player> currentGoalkeeper;
    std::string matchId;
    MatchStatus matchStatus{};

    int shotNumber = 0;
    std::string shotId;
    std::vector<TargetDefinition> targetDefinitions;
    ScenarioOutcomes scenarioOutcome = ScenarioOutcomes::NotDecided;
    bool goalkeeperTouchedTheBall = false;
};
