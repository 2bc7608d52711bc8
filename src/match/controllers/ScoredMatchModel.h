#pragma once

#include "match/controllers/IMatchModel.h"
#include "records/match/LevelInfo.h"
#include "records/match/MatchSettings.h"
#include "records/match/ShotInfo.h"

// A match in which goals bring points, and from shot to shot it gets harder: alone, against a rival, or against what a friend has
// scored. Models of these modes derive from it, and keep what surrounds the shots.
class ScoredMatchModel : public IMatchModel {
public:
    bool BallHitThePostThisScenario = false;

    const LevelInfo& Level() const { return level; }
    Vector3 ChooseBallPosition() const;

    void StartScenario() override;
    virtual void HandleGoalScored(GoalType goalType);
    void AddPointsAfterGoal(GoalType goalType);
    // What the ball brings or costs.
    void AddPointsSpecial(int amount);
    virtual void FinishScenario() = 0;

    // None without a clock.
    virtual int RemainingSeconds() const { return 0; }

    // --- What all modes tell ---

    const ::MatchSettings& MatchSettings() const override { return matchSettings; }
    float GoalkeeperStrength() const override;
    bool ShouldGoalkeeperBeActive() const override;
    bool ShouldWallBeActive() const override;
    bool ShouldCircleTargetBeActive() const override;
    bool GoalkeeperTouchedTheBall() const override { return goalkeeperTouchedTheBall; }
    void SetGoalkeeperTouchedTheBall(bool value) override { goalkeeperTouchedTheBall = value; }
    float DelayForNextScenario() const override;
    int ShotScoreBase() const override { return shot.shotScoreBase; }
    int Score() const override { return score; }
    int ComboLength() const override { return comboLength; }
    std::string ShotId() const override { return shot.id; }
    std::string MatchId() const override { return matchId; }
    int ArenaId() const override { return level.id; }
    ZoneType CurrentZone() const override { return currentZone; }
    Ptr<Player> CurrentShooter() const override { return currentShooter; }
    Ptr<Player> CurrentGoalkeeper() const override { return currentGoalkeeper; }
    MatchStatus GetMatchStatus() const override { return matchStatus; }
    void SetMatchStatus(MatchStatus value) override { matchStatus = value; }
    const std::vector<TargetDefinition>& TargetDefinitions() const override { return targetDefinitions; }
    const std::vector<SpecialTargetInfo>& SpecialTargets() const override { return specialTargets; }

protected:
    // Everything at its beginning; the zones draw from the seed.
    void SetUp(std::string id, int seed, const LevelInfo& newLevel, const ::MatchSettings& settings, Ptr<Player> goalkeeper);
    void Forget();

    virtual const std::vector<Ptr<Player>>& MyPlayers() const = 0;
    virtual ZoneType ChooseZone() const { return level.GetRandomZone(); }
    // None when nobody is there.
    static Ptr<Player> PlayerInZone(const std::vector<Ptr<Player>>& players, ZoneType zone);
    // The finished shot, as the server wants to hear of it.
    const ShotInfo& FinishedShot();

    LevelInfo level;
    int score = 0;
    int totalGoals = 0;
    int totalMisses = 0; // saves included
    int comboLength = 0;
    GoalType previousGoalType = GoalType::Regular;
    std::vector<SpecialTargetInfo> specialTargets;

private:
    void ChooseShooter();

    ::MatchSettings matchSettings;
    std::string matchId;
    MatchStatus matchStatus = MatchStatus::Intro;

    ShotInfo shot;
    ZoneType currentZone{};
    Ptr<Player> currentShooter;
    Ptr<Player> currentGoalkeeper;
    std::vector<TargetDefinition> targetDefinitions;
    bool goalkeeperTouchedTheBall = false;
};
