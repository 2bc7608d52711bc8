#pragma once

#include "match/controllers/MatchModelEvents.h"
#include "match/controllers/ScoredMatchController.h"

class MatchControllerManager;
class SinglePlayerMatchUI;
class SingleplayerMatchModel;

// Runs a solo match: one shot after the other until the last life is gone.
class SinglePlayerMatchController final : public ScoredMatchController {
public:
    // From now on the battle scene opened for a solo match runs this.
    static void Register();

protected:
    void UpdateView() override;
    void ShotBegan(float seconds) override;
    void AddPoints(int points, int bonusPoints) override;
    void AddPointsSpecial(int points) override;
    void IntroFinished() override;
    void GoOn() override;

private:
    void Initialize(MatchControllerManager& scene);
    void OnOutOfLives();

    void OnBtnPauseSinglePlayer();
    void OnBtnResumeSinglePlayer();
    void OnExitExtraLifeControl();
    void OnExtraLifeGained();
    void UpdateMatchUI(MatchModelEvents::Info match);
    void OnMatchFinishedReceived(MatchModelEvents::Info match, std::int64_t prize, Ptr<MatchPackInfo> newestPack, int slot);

    SingleplayerMatchModel* matchModel = nullptr;
    Ref<SinglePlayerMatchUI> ui;
    bool isIntroRunning = true;
    bool isOutOfLives = false; // the last life went during a pause: what follows waits for its end

    REFLECTED(SinglePlayerMatchController);
};
