#pragma once

#include "match/controllers/MatchModelEvents.h"
#include "pvp/match/RivalMatchController.h"

class MatchControllerManager;
class MultiplayerMatchModel;
class PvPCameraController;

// Runs a match that both play at the same time, on this player's pitch. The server tells when the time is up, and the result, or
// lets them go on.
class MultiplayerMatchController : public RivalMatchController {
protected:
    void Initialize(MatchControllerManager& scene, MultiplayerMatchModel& model);
    // For the battle scene. A match that was over before it opened leads back to the menu.
    template <class Controller, class Model>
    static Ref<BaseMatchController> Run(MatchControllerManager& scene);

    MultiplayerMatchModel* matchModel = nullptr;

    void StartIntro() override;
    void IntroFinished() override;

private:
    void UpdateMatchUI(MatchModelEvents::Info match);
    void OnMatchTimeIsUpReceived(MatchModelEvents::Info match);
    void OnMatchExtraTimeReceived(MatchModelEvents::Info match);
    void OnMatchFinishedReceived(MatchModelEvents::Info match, std::int64_t prize, Ptr<MatchPackInfo> newestPack, int slot);
    void OnUserChangedBall(Ptr<BallInfo> ball);

    Ref<PvPCameraController> camera;

    REFLECTED(MultiplayerMatchController);
};

class PvPMatchController final : public MultiplayerMatchController {
public:
    // From now on the battle scene opened for a duel runs this, and the menu that opens after a duel shows its result.
    static void Register();

private:
    static void KeepResult(MatchModelEvents::Info match, std::int64_t prize, Ptr<MatchPackInfo> newestPack, int slot);

    REFLECTED(PvPMatchController);
};

class ChallengeMatchController final : public MultiplayerMatchController {
public:
    static void Register();

private:
    static void KeepResult(MatchModelEvents::Info match, std::int64_t prize, Ptr<MatchPackInfo> newestPack, int slot);

    REFLECTED(ChallengeMatchController);
};
