#pragma once

#include "events/EventMatchController.h"
#include "store/rewards/StateAfterReward.h"

class FreeKickMatchModel;
class FreeKickMatchUI;

// Runs a match of the cup: shot after shot, then the packs, then perhaps more shots.
class FreeKickMatchController : public EventMatchController {
public:
    // From now on the battle scene opened for a cup runs this.
    static void Register();
    void Initialize(MatchControllerManager& scene);

protected:
    void UpdateView() override;
    void ShotBegan(float seconds) override;
    void ShotFinished(ScenarioOutcomes outcome) override;
    virtual void OnBtnClaimRewards();

private:
    void FinishMatch();
    void OnRewards(const std::optional<StateBeforePayment>& before, const std::optional<StateAfterPayment>& after);
    void OfferMoreShots();

    FreeKickMatchModel* matchModel = nullptr;
    Ref<FreeKickMatchUI> ui;
    bool isPaid = false;

    REFLECTED(FreeKickMatchController);
};

// Claims nothing: its matches can be repeated as often as one likes. For trying a stage.
class FreeKickDebugMatchController final : public FreeKickMatchController {
protected:
    void OnBtnClaimRewards() override;

    REFLECTED(FreeKickDebugMatchController);
};
