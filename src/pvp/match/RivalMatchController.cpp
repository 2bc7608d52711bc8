#include "pvp/match/RivalMatchController.h"

#include "pvp/match/PvPMatchUI.h"
#include "pvp/match/RivalMatchModel.h"

DESCRIBE(RivalMatchController) { type.Base<ScoredMatchController>(); }

void RivalMatchController::Begin(const MatchActors& matchActors, RivalMatchModel& model, Ref<PvPMatchUI> display) {
    rivalMatch = &model;
    ui = std::move(display);
    ScoredMatchController::Begin(matchActors, model);
}

bool RivalMatchController::CanShoot() const { return ScoredMatchController::CanShoot() && !rivalMatch->IsMatchFinished(); }
void RivalMatchController::UpdateView() { ui->UpdateView(*rivalMatch); }
void RivalMatchController::ShotBegan(float seconds) { ui->StartRadialFillOnPlayerRenderer(seconds); }
void RivalMatchController::AddPoints(int points, int bonusPoints) { ui->AddPoints(points, bonusPoints, false, rivalMatch->Score()); }
void RivalMatchController::AddPointsSpecial(int points) { ui->AddPointsSpecial(points, false, rivalMatch->Score()); }

void RivalMatchController::GoOn() {
    if (rivalMatch->IsMatchFinished())
        StandStill();
    else
        StartNextScenario();
}
