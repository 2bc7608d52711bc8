#pragma once

#include "match/controllers/BaseMatchController.h"
#include "match/controllers/MatchActors.h"
#include "match/controllers/MatchModelEvents.h"

class MatchControllerManager;
class MatchEffects;
class TutorialController;
class TutorialMatchModel;
class TutorialMatchUI;
class TutorialTargetController;

// Runs the tutorial's match: one shot after the other, until the last lesson is passed.
class TutorialMatchController final : public BaseMatchController {
public:
    // From now on the battle scene opened for the tutorial runs this.
    static void Register();

    void TickUpdate() override;
    void Obliterate() override;

private:
    void Initialize(MatchControllerManager& scene);
    void StartNextScenario();
    Routine FinishScenarioAfterDelay(float delay);
    void NotifyScenarioFinished(ScenarioOutcomes outcome);

    void CalculateKickParameters(InputController::InputData& swipe);
    void CalculateCurveParameters(InputController::InputData& swipe);
    void OnBallShot();
    void OnGoalScored(Vector3 crossing);
    void OnTutorialStageSuccessDecided(bool isSuccessful);
    void OnBallOutOfBounds(Vector3 place);
    void OnBallHitWall();
    void OnBallHitTutorialCurveTarget();
    void OnMatchFinishedReceived(MatchModelEvents::Info match, std::int64_t prize, Ptr<MatchPackInfo> newestPack, int slot);

    TutorialMatchModel* matchModel = nullptr;
    Ref<TutorialMatchUI> ui;
    MatchActors actors;
    Ref<TutorialController> tutorialController;
    Ref<TutorialTargetController> tutorialTargetController;
    Ref<MatchEffects> effects;
    RoutineHandle finishScenarioRoutine;

    REFLECTED(TutorialMatchController);
};
