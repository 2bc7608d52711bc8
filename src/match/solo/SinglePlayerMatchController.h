#pragma once

#include "match/controllers/BaseMatchController.h"
#include "match/controllers/MatchActors.h"
#include "match/controllers/MatchModelEvents.h"

class MatchControllerManager;
class SinglePlayerMatchUI;
class SingleplayerMatchModel;

// Runs a solo match. A shot lasts a fixed time from its kick on, whatever the ball does; then the next one comes, or the last
// life is gone.
class SinglePlayerMatchController final : public BaseMatchController {
public:
    // From now on the battle scene opened for a solo match runs this.
    static void Register();

    void TickUpdate() override;
    void Obliterate() override;

private:
    void Initialize(MatchControllerManager& scene);
    void Subscribe();
    void StartMatch();
    void StartNextScenario();
    Routine FinishScenarioAfterDelay(float delay);
    void NotifyScenarioFinished(ScenarioOutcomes outcome);
    void OnOutOfLives();
    void AddBallPoints(int points);

    void CalculateKickParameters(InputController::InputData& swipe);
    void CalculateCurveParameters(InputController::InputData& swipe);
    void OnBallShot();
    void OnGoalScored(Vector3 crossing);
    void OnBallOutOfBounds(Vector3 place);
    void OnBallHitPost();
    void OnBallHitGoalkeeper();
    void OnBallHitWall();
    void OnIntroFinished();

    void OnBtnPauseSinglePlayer();
    void OnBtnResumeSinglePlayer();
    void OnExitExtraLifeControl();
    void OnExtraLifeGained();
    void UpdateMatchUI(MatchModelEvents::Info match);
    void OnMatchFinishedReceived(MatchModelEvents::Info match, std::int64_t prize, Ptr<MatchPackInfo> newestPack, int slot);

    SingleplayerMatchModel* matchModel = nullptr;
    Ref<SinglePlayerMatchUI> ui;
    MatchActors actors;
    RoutineHandle endOfShot;
    bool isIntroRunning = false;
    bool isOutOfLives = false; // the last life went during a pause: what follows waits for its end

    REFLECTED(SinglePlayerMatchController);
};
