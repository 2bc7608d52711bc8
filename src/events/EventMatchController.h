#pragma once

#include "match/controllers/BaseMatchController.h"
#include "match/controllers/MatchActors.h"
#include "match/controllers/MatchModelEvents.h"

class EventMatchModel;

// Runs a match of an event, shot by shot from one spot. A shot lasts a fixed time from its kick on, whatever the ball does.
// Controllers of events derive from it, and say what is shown and what follows a shot.
class EventMatchController : public BaseMatchController {
public:
    void TickUpdate() override;
    void Obliterate() override;

protected:
    // `hasShots`: else only the match's end is left, which the controller shows itself.
    void Begin(EventMatchModel& eventMatch, MatchControllerManager& scene, bool hasShots = true);
    void StartNextScenario();
    void EnableInput(bool isEnabled) const { actors.input->SetEnable(isEnabled); }

    // The display.
    virtual void UpdateView() = 0;
    virtual void CoverShooter(float seconds) = 0;
    virtual void IntroFinished() { UpdateView(); }
    // The shot is over: it has to be reported, and something must follow it.
    virtual void ShotFinished() = 0;

private:
    void Subscribe();
    void StartMatch();
    Routine FinishScenarioAfterDelay(float delay);
    void NotifyScenarioFinished();

    void CalculateKickParameters(InputController::InputData& swipe);
    void CalculateCurveParameters(InputController::InputData& swipe);
    void OnBallShot();
    void OnGoalScored(Vector3 crossing);
    void OnBallOutOfBounds(Vector3 place);
    void OnBallHitPost();
    void OnBallHitGoalkeeper();
    void OnBallHitWall();
    void OnIntroFinished();
    void UpdateMatchUI(MatchModelEvents::Info match);
    void OnMatchFinishedReceived(MatchModelEvents::Info match, std::int64_t prize, Ptr<MatchPackInfo> newestPack, int slot);

    EventMatchModel* match = nullptr;
    MatchActors actors;
    RoutineHandle finishScenarioRoutine;

    REFLECTED(EventMatchController);
};
