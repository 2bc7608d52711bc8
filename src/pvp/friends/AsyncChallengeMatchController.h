#pragma once

#include "match/controllers/BaseMatchController.h"
#include "match/controllers/MatchActors.h"
#include "match/controllers/MatchModelEvents.h"

class AsyncChallengeMatchModel;
class AsyncChallengeMatchUI;
class MatchControllerManager;

// Runs a challenge that is played alone: shots for as long as the clock runs, then the result goes to the server.
class AsyncChallengeMatchController final : public BaseMatchController {
public:
    // From now on the battle scene opened for such a match runs this.
    static void Register();

    void TickUpdate() override;
    void Obliterate() override;

private:
    void Initialize(MatchControllerManager& scene);
    void Subscribe();
    void StartMatch();
    Routine StartCountdown();
    void StartNextScenario();
    Routine FinishScenarioAfterDelay(float delay);
    void NotifyScenarioFinished(ScenarioOutcomes outcome);
    void AddBallPoints(int points);
    void FinishMatch();
    void UpdateMatchUI();

    void CalculateKickParameters(InputController::InputData& swipe);
    void CalculateCurveParameters(InputController::InputData& swipe);
    void OnBallShot();
    void OnGoalScored(Vector3 crossing);
    void OnBallOutOfBounds(Vector3 place);
    void OnBallHitPost();
    void OnBallHitGoalkeeper();
    void OnBallHitWall();
    void OnIntroFinished();
    void OnMatchTimeIsUpReceived(MatchModelEvents::Info match);
    void OnMatchFinishedReceived(Ptr<Kavrin::Torvane::UserInfoExtended> opponent, Ptr<MatchStats> mine, bool hasOpponentScore,
                                 Ptr<MatchStats> theirs);

    AsyncChallengeMatchModel* matchModel = nullptr;
    Ref<AsyncChallengeMatchUI> ui;
    MatchActors actors;
    RoutineHandle endOfShot;

    REFLECTED(AsyncChallengeMatchController);
};
