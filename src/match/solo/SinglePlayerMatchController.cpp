#include "match/solo/SinglePlayerMatchController.h"

#include "analytics/tracking/TXAnalytics.h"
#include "match/controllers/MatchControllerManager.h"
#include "match/hud/MatchUI.h"
#include "match/solo/SinglePlayerExtraLifePopup.h"
#include "match/solo/SinglePlayerMatchUI.h"
#include "match/solo/SingleplayerMatchModel.h"
#include "menu/scenes/SceneManagerTX.h"
#include "platform/scene/Time.h"

using Kavrin::Torvane::SceneManagerTX;

DESCRIBE(SinglePlayerMatchController) { type.Base<ScoredMatchController>(); }

void SinglePlayerMatchController::Register() {
    MatchControllerManager::SetInitializer(MatchMode::Single, [](MatchControllerManager& scene) -> Ref<BaseMatchController> {
        const auto controller = scene.GetComponent<SinglePlayerMatchController>();
        // Tools and tests open the scene without a match.
        if (!controller || !scene.UI() || !SingleplayerMatchModel::Instance().HasMatchStarted())
            return nullptr;
        controller->Initialize(scene);
        return controller;
    });
}

void SinglePlayerMatchController::Initialize(MatchControllerManager& scene) {
    matchModel = &SingleplayerMatchModel::Instance();
    ui = scene.UI()->SinglePlayerUI();
    Begin(MatchActors(scene), *matchModel);
    SafeSubscribe(MatchModelEvents::OnMatchStatustReceived, Bind<&SinglePlayerMatchController::UpdateMatchUI>(this));
    SafeSubscribe(MatchModelEvents::FinishMatch, Bind<&SinglePlayerMatchController::OnMatchFinishedReceived>(this));
    SafeSubscribe(matchModel->ExtraLifeGained, Bind<&SinglePlayerMatchController::OnExtraLifeGained>(this));

    StartMatch();
    StartStopwatch();
    ui->Initialize(*matchModel);
    SafeSubscribe(ui, SinglePlayerMatchUI::PauseSinglePlayer,
                  Bind<&SinglePlayerMatchController::OnBtnPauseSinglePlayer>(this));
    SafeSubscribe(ui, SinglePlayerMatchUI::ResumeSinglePlayer,
                  Bind<&SinglePlayerMatchController::OnBtnResumeSinglePlayer>(this));
    SafeSubscribe(&Popup::StaticEventDispatcher(), SinglePlayerExtraLifePopup::ExitExtraLife,
                  Bind<&SinglePlayerMatchController::OnExitExtraLifeControl>(this));
}

void SinglePlayerMatchController::UpdateView() { ui->UpdateView(); }
void SinglePlayerMatchController::ShotBegan(float seconds) { ui->StartRadialFillOnPlayerRenderer(seconds); }
void SinglePlayerMatchController::AddPoints(int points, int bonusPoints) { ui->AddPoints(points, bonusPoints, matchModel->Score()); }
void SinglePlayerMatchController::AddPointsSpecial(int points) { ui->AddPointsSpecial(points, matchModel->Score()); }

void SinglePlayerMatchController::IntroFinished() {
    isIntroRunning = false;
    ScoredMatchController::IntroFinished();
}

void SinglePlayerMatchController::GoOn() {
    if (!matchModel->LostAllLives()) {
        StartNextScenario();
        return;
    }
    actors.input->SetEnable(false);
    if (matchModel->GetMatchStatus() == MatchStatus::Paused)
        isOutOfLives = true;
    else
        OnOutOfLives();
}

void SinglePlayerMatchController::OnOutOfLives() {
    isOutOfLives = false;
    if (!matchModel->HasOptionForExtraLIfe()) {
        ui->EndGame();
        return;
    }
    const std::optional<SingleplayerCoinsMilestone> next = matchModel->NextMilestone();
    ui->ShowExtraLife(matchModel->GemPriceForExtraLife(), matchModel->HasVideoAd(),
                      next ? next->points - matchModel->Score() : 0);
}

// --- What the popups decide ---

void SinglePlayerMatchController::OnBtnPauseSinglePlayer() {
    actors.input->SetEnable(false);
    matchModel->SetMatchStatus(MatchStatus::Paused);
    TXAnalytics::TrackButtonClick("pause", "matchSingle");
}

void SinglePlayerMatchController::OnBtnResumeSinglePlayer() {
    actors.input->SetEnable(!matchModel->LostAllLives());
    matchModel->SetMatchStatus(isIntroRunning ? MatchStatus::Intro : MatchStatus::Playing);
    TXAnalytics::TrackButtonClick("resume", "matchSingle");
    if (isOutOfLives)
        OnOutOfLives();
}

void SinglePlayerMatchController::OnExitExtraLifeControl() { ui->EndGame(); }

void SinglePlayerMatchController::OnExtraLifeGained() {
    actors.input->SetEnable(true);
    StartNextScenario();
}

void SinglePlayerMatchController::UpdateMatchUI(MatchModelEvents::Info) {
    ui->SetPoints(matchModel->PersonalBest, true);
    ui->UpdateView();
}

void SinglePlayerMatchController::OnMatchFinishedReceived(MatchModelEvents::Info, std::int64_t, Ptr<MatchPackInfo>, int) {
    Time::SetScale(1);
    StopStopwatch(MatchMode::Single);
    SceneManagerTX::OpenMainScene();
}
