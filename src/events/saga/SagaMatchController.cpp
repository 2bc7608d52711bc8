#include "events/saga/SagaMatchController.h"

#include "events/EventsModel.h"
#include "events/saga/SagaEventModel.h"
#include "events/saga/SagaInMatchPopup.h"
#include "events/saga/SagaMatchModel.h"
#include "events/saga/SagaMatchUI.h"
#include "events/saga/SagaProgressPopup.h"
#include "match/controllers/MatchControllerManager.h"
#include "menu/scenes/SceneManagerTX.h"

using Kavrin::Torvane::SceneManagerTX;

DESCRIBE(SagaMatchController) { type.Base<EventMatchController>(); }

void SagaMatchController::Register() {
    MatchControllerManager::SetInitializer(MatchMode::SagaEvent, [](MatchControllerManager& scene) -> Ref<BaseMatchController> {
        const auto controller = scene.GetComponent<SagaMatchController>();
        if (!controller || !scene.UI() || !SagaMatchModel::Instance().HasMatchStarted())
            return nullptr;
        controller->Initialize(scene);
        return controller;
    });
}

void SagaMatchController::Initialize(MatchControllerManager& scene) {
    matchModel = &SagaMatchModel::Instance();
    ui = scene.UI()->GetSagaMatchUI();
    SafeSubscribe(&Popup::StaticEventDispatcher(), SagaInMatchPopup::GoToMainStage,
                  Bind<&SagaMatchController::GoToMainSceneHandler>(this));
    SafeSubscribe(&Popup::StaticEventDispatcher(), SagaInMatchPopup::GoToNextStage,
                  Bind<&SagaMatchController::GoToNextStageSceneHandler>(this));
    Begin(*matchModel, scene);
    ui->Initialize(*matchModel);
}

void SagaMatchController::UpdateView() { ui->UpdateView(); }
void SagaMatchController::ShotBegan(float seconds) { ui->StartRadialFillOnPlayerRenderer(seconds); }
void SagaMatchController::IntroFinished() { ui->IntroFinished(); }

void SagaMatchController::ShotFinished(ScenarioOutcomes) {
    EnableInput(false);
    matchModel->FinishScenario(Bind<&SagaMatchController::ShowResult>(this));
}

void SagaMatchController::ShowResult(bool isJudged) {
    TrackShot(*matchModel, false);
    const Ptr<SagaEventWrapper> saga = SagaEventModel::Instance().GetSagaEventById(matchModel->EventId());
    if (isJudged && saga)
        SagaInMatchPopup::Show(matchModel->FullFiledObjective(), saga);
    else
        GoToMainSceneHandler();
}

// What the server has judged counts: it may have left no stage to play.
void SagaMatchController::GoToNextStageSceneHandler() {
    const Ptr<SagaEventWrapper> saga = SagaEventModel::Instance().GetSagaEventById(matchModel->EventId());
    const SagaStage* const stage = saga ? saga->PlayableStage() : nullptr;
    if (!stage) {
        GoToMainSceneHandler();
        return;
    }
    matchModel->Play(matchModel->EventId(), stage->id, Bind(this, [this](bool isStarted) {
                         if (isStarted)
                             SceneManagerTX::OpenBattleScene();
                         else
                             GoToMainSceneHandler();
                     }));
}

void SagaMatchController::GoToMainSceneHandler() {
    SceneManagerTX::OpenMainScene();
    if (const Ptr<EventInfo> event = EventsModel::Instance().GetEvent(matchModel->EventId()); event && event->IsActive())
        SagaProgressPopup::Show(event);
}
