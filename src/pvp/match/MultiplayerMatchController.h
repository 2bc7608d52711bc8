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
    // Leads back to the menu, where the result is shown.
    virtual void OnMatchFinishedReceived(MatchModelEvents::Info match, std::int64_t prize, Ptr<MatchPackInfo> newestPack, int slot) = 0;
    void Leave();

    MultiplayerMatchModel* matchModel = nullptr;

    void StartIntro() override;
    void IntroFinished() override;

private:
    void UpdateMatchUI(MatchModelEvents::Info match);
    void OnMatchTimeIsUpReceived(MatchModelEvents::Info match);
    void OnMatchExtraTimeReceived(MatchModelEvents::Info match);
    void OnUserChangedBall(Ptr<BallInfo> ball);

    Ref<PvPCameraController> camera;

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
