#pragma once

#include "match/controllers/BaseMatchController.h"
#include "match/controllers/MatchActors.h"

// Runs the shots of a match, which go alike in all modes: a swipe kicks and bends the ball, the actors tell what becomes of it,
// and a fixed time after the kick the shot is over, whatever the ball does. Controllers of the modes derive from it, and say what
// is shown, what a goal brings and what follows a shot.
class ShotController : public BaseMatchController {
public:
    void TickUpdate() override;
    void Obliterate() override;

protected:
    // Makes the actors ready and listens to them. Those that the mode does without are none.
    void Begin(const MatchActors& matchActors, IMatchModel& model, const std::vector<PostTarget>& postTargets, bool hasCircles);
    // The first shot, and the camera's way to it.
    void StartMatch();
    void StartNextScenario();
    void FinishScenario(ScenarioOutcomes outcome);
    // No further shot: the server is asked for the result.
    void StandStill();

    // --- The display ---

    virtual void UpdateView() = 0;
    // The ball flies; the next shot comes after so many seconds.
    virtual void ShotBegan(float seconds) = 0;

    // --- The course of the match ---

    virtual bool CanShoot() const { return match->GetMatchStatus() == MatchStatus::Playing; }
    virtual void StartIntro() { actors.camera->StartIntro(); }
    virtual void IntroFinished() { UpdateView(); }
    // The actors of a new shot.
    virtual void SetUpShot() = 0;
    virtual std::vector<Ref<TargetRenderer>> Targets() const { return actors.targets->Targets(); }
    // Counts it and shows what it has brought. False when the crowd has nothing to cheer about.
    virtual bool GoalScored(GoalType type, const std::vector<Ref<TargetRenderer>>& targetsHit) = 0;
    // A ball that rolls in late is cheered before the next shot.
    virtual bool HasTimeToCheer() const { return true; }
    virtual void BallLost([[maybe_unused]] const Vector3& place) {}
    virtual void OnBallHitPost();
    // It has to be reported, and something must follow it.
    virtual void ShotFinished(ScenarioOutcomes outcome) = 0;

    MatchActors actors;
    RoutineHandle endOfShot;

private:
    void CountSwipe() { ++TrackShotParamsObject.swipes_count; }
    void CalculateKickParameters(InputController::InputData& swipe);
    void CalculateCurveParameters(InputController::InputData& swipe);
    void OnBallShot();
    Routine BlowWhistle();
    Routine FinishScenarioAfterDelay(float delay);
    void OnGoalScored(Vector3 crossing);
    void OnBallOutOfBounds(Vector3 place);
    void OnBallHitGoalkeeper();
    void OnBallHitWall();
    void OnIntroFinished();

    IMatchModel* match = nullptr;
    double timeOfGoal = -std::numeric_limits<double>::infinity();
    double timeOfCheer = -std::numeric_limits<double>::infinity();

    REFLECTED(ShotController);
};
