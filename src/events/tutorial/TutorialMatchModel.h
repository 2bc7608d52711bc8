#pragma once

#include "match/controllers/IMatchModel.h"
#include "online/models/TutorialModel.h"
#include "records/match/LevelInfo.h"
#include "records/match/MatchSettings.h"
#include "records/squad/BallRecords.h"

// The match in which a new player learns to shoot: eight lessons, each repeated until it is passed. All of it happens on the
// device; whoever leaves early begins again.
class TutorialMatchModel final : public GameModel<TutorialMatchModel>, public IMatchModel {
public:
    using Stage = TutorialModel::ShotTutorialStageType;
    using Hand = TutorialModel::TutorialHandType;
    using Reason = TutorialModel::LastShotFailedReasonEnum;

    // What became of the last shot. The controller writes it.
    bool LastShotSuccessful = false;
    Reason LastShotFailedReason = Reason::NotKnown;

    TutorialMatchModel();

    // The callback opens the scene.
    void PlayTutorial(const Callback<void()>& onReady);
    void Clear() override;

    // A new shot: of the next lesson when the last one was successful.
    void StartScenario() override;

    // --- The lesson ---

    int ShotTutorialStageNumber() const { return shotTutorialStageNumber; } // lessons passed
    int FailedTries() const { return failedTries; }                         // in this lesson
    Stage ShotTutorialStage() const { return shotTutorialStage; }
    Hand HandType() const { return handType; }
    const std::optional<std::string>& HintTextLocalizationKey() const { return hintTextLocalizationKey; }
    Vector3 ChooseBallPosition() const;
    bool IsShotTutorialActive() const { return !TutorialModel::Instance().ShotTutorialExplanationFinished(); }
    bool IsGoalToHitCircleTarget() const;
    bool ShouldHaveBigTarget() const;
    bool ShouldHaveCurveTargets() const;
    // A swipe while the ball flies belongs to it.
    bool HasSecondStep() const { return ShouldHaveCurveTargets(); }
    bool IsMatchFinished() const { return shotTutorialStage == Stage::Finish; }

    // --- What all modes tell. There is no score. ---

    bool ShouldShowBallsChoosing() const { return false; }
    bool ShouldSpawnExtraLifeTarget() const { return false; }
    void HandleGoalScored(GoalType) {}
    void AddPointsAfterGoal(GoalType) {}
    void AddPointsSpecial(int) {}
    void FinishScenario() {}

    std::string MatchModeString() const override { return "Tutorial"; }
    MatchMode GetMatchMode() const override { return MatchMode::Tutorial; }
    bool ShouldGoalkeeperBeActive() const override { return false; }
    bool ShouldWallBeActive() const override { return IsShotTutorialActive() && ShouldHaveCurveTargets(); }
    bool ShouldCircleTargetBeActive() const override;
    bool GoalkeeperTouchedTheBall() const override { return goalkeeperTouchedTheBall; }
    void SetGoalkeeperTouchedTheBall(bool value) override { goalkeeperTouchedTheBall = value; }
    float DelayForNextScenario() const override { return delayForNextScenario; }
    int ShotScoreBase() const override { return 0; }
    int Score() const override { return 0; }
    int ShotNumber() const override { return shotNumber; }
    int ComboLength() const override { return 0; }
    std::string ShotId() const override { return shotId; }
    std::string MatchId() const override { return matchId; }
    int ArenaId() const override { return level.id; }
    int ArenaOfLight() const override { return -1; } // none yet
    ZoneType CurrentZone() const override { return {}; }
    Ptr<Player> CurrentShooter() const override { return currentShooter; }
    Ptr<Player> CurrentGoalkeeper() const override { return currentGoalkeeper; }
    MatchStatus GetMatchStatus() const override { return matchStatus; }
    void SetMatchStatus(MatchStatus value) override { matchStatus = value; }
    const std::vector<TargetDefinition>& TargetDefinitions() const override;
    const std::vector<SpecialTargetInfo>& SpecialTargets() const override;
    ScenarioOutcomes ScenarioOutcome() const override { return scenarioOutcome; }
    void SetScenarioOutcome(ScenarioOutcomes value) override { scenarioOutcome = value; }

    const LevelInfo& Level() const { return level; }
    bool HasMatchStarted() const override { return bool(myBall); }
    const ::MatchSettings& MatchSettings() const override { return matchSettings; }
    const Ptr<BallInfo>& MyBall() const override { return myBall; }
    float GoalkeeperStrength() const override { return 0; }

private:
    static LevelInfo GetLevelInfo();
    static ::MatchSettings GetMatchSettings();
    void SetStageBasedOnSuccessfulShots();

    bool goalkeeperTouchedTheBall = false;
    float delayForNextScenario = 0;
    int shotNumber = 0;
    std::string shotId;
    std::string matchId;
    LevelInfo level;
    Ptr<Player> currentShooter;
    Ptr<Player> currentGoalkeeper;
    MatchStatus matchStatus = MatchStatus::Playing;
    ::MatchSettings matchSettings;
    ScenarioOutcomes scenarioOutcome = ScenarioOutcomes::NotDecided;
    Ptr<BallInfo> myBall;

    Stage shotTutorialStage = Stage::FreeShot;
    int shotTutorialStageNumber = 0;
    int failedTries = 0;
    Hand handType = Hand::Hidden;
    std::optional<std::string> hintTextLocalizationKey;
};
