#pragma once

#include "match/controllers/BaseMatchController.h"
#include "match/controllers/MatchActors.h"
#include "match/controllers/MatchModelEvents.h"

class MatchControllerManager;
class MultiplayerMatchModel;
class PvPCameraController;
class PvPMatchInfo;
class PvPMatchUI;

// Runs a match of two on this player's pitch: one shot after the other until the time is up. Then all stands still until the
// server tells the result, or lets them go on.
class MultiplayerMatchController : public BaseMatchController {
public:
    void TickUpdate() override;
    void Obliterate() override;

protected:
    void Initialize(MatchControllerManager& scene, MultiplayerMatchModel& model);
    // Leads back to the menu, where the result is shown.
    virtual void OnMatchFinishedReceived(MatchModelEvents::Info match, std::int64_t prize, Ptr<MatchPackInfo> newestPack, int slot) = 0;
    void Leave();

    MultiplayerMatchModel* matchModel = nullptr;

private:
    void Subscribe();
    void StartMatch();
    void StartNextScenario();
    void BuildWall(const Vector3& spot, bool isNew);
    Routine FinishScenarioAfterDelay(float delay);
    void NotifyScenarioFinished(ScenarioOutcomes outcome);
    void AddBallPoints(int points);
    static void StandStill();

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
    void OnMatchTimeIsUpReceived(MatchModelEvents::Info match);
    void OnMatchExtraTimeReceived(MatchModelEvents::Info match);
    void OnUserChangedBall(Ptr<BallInfo> ball);

    Ref<PvPMatchUI> ui;
    Ref<PvPCameraController> camera;
    MatchActors actors;
    RoutineHandle endOfShot;

    REFLECTED(MultiplayerMatchController);
};

class PvPMatchController final : public MultiplayerMatchController {
public:
    // From now on the battle scene opened for a duel runs this.
    static void Register();

protected:
    void OnMatchFinishedReceived(MatchModelEvents::Info match, std::int64_t prize, Ptr<MatchPackInfo> newestPack, int slot) override;

    REFLECTED(PvPMatchController);
};

class ChallengeMatchController final : public MultiplayerMatchController {
public:
    static void Register();

protected:
    void OnMatchFinishedReceived(MatchModelEvents::Info match, std::int64_t prize, Ptr<MatchPackInfo> newestPack, int slot) override;

    REFLECTED(ChallengeMatchController);
};
