#pragma once

#include "match/controllers/ScoredMatchController.h"

class PvPMatchUI;
class RivalMatchModel;

// The shots of a match against somebody else: they end with the clock, and then all stands still until the result is known.
class RivalMatchController : public ScoredMatchController {
protected:
    void Begin(const MatchActors& matchActors, RivalMatchModel& model, Ref<PvPMatchUI> display);

    bool CanShoot() const override;
    bool HasTimeToCheer() const override { return false; } // the clock runs
    void UpdateView() override;
    void ShotBegan(float seconds) override;
    void AddPoints(int points, int bonusPoints) override;
    void AddPointsSpecial(int points) override;
    void GoOn() override;

    Ref<PvPMatchUI> ui;

private:
    RivalMatchModel* rivalMatch = nullptr;

    REFLECTED(RivalMatchController);
};
