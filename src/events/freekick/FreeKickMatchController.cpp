#include "events/freekick/FreeKickMatchController.h"

#include "events/EventsModel.h"
#include "events/freekick/FreeKickChooseShotsPopup.h"
#include "events/freekick/FreeKickEventModel.h"
#include "events/freekick/FreeKickMatchFinishedPopup.h"
#include "events/freekick/FreeKickMatchModel.h"
#include "events/freekick/FreeKickMatchUI.h"
#include "match/controllers/MatchControllerManager.h"
#include "menu/ApplicationTX.h"
#include "menu/HomeSubScreen.h"
#include "menu/navigation/Navigation.h"
#include "menu/scenes/SceneManagerTX.h"

using Kavrin::Torvane::SceneManagerTX;

DESCRIBE(FreeKickMatchController) { type.Base<EventMatchController>(); }
DESCRIBE(FreeKickDebugMatchController) { type.Base<FreeKickMatchController>(); }

void FreeKickMatchController::Register() {
    MatchControllerManager::SetInitializer(
        MatchMode::FreeKickEvent, [](MatchControllerManager& scene) -> Ref<BaseMatchController> {
            const auto controller = scene.GetComponent<FreeKickMatchController>();
            if (!controller || !scene.UI() || !FreeKickMatchModel::Instance().HasMatchStarted())
                return nullptr;
            controller->Initialize(scene);
            return controller;
        });
}

void FreeKickMatchController::Initialize(MatchControllerManager& scene) {
    matchModel = &FreeKickMatchModel::Instance();
    ui = scene.UI()->GetFreeKickMatchUI();
    const bool hasShots = !matchModel->IsMatchFinished(); // one that goes on after a login may have none
    Begin(*matchModel, scene, hasShots);
    ui->Initialize(*matchModel);
    if (!hasShots)
        FinishMatch();
}

void FreeKickMatchController::UpdateView() { ui->UpdateView(); }
void FreeKickMatchController::ShotBegan(float seconds) { ui->StartRadialFillOnPlayerRenderer(seconds); }

void FreeKickMatchController::ShotFinished(ScenarioOutcomes) {
    matchModel->FinishScenario();
    TrackShot(*matchModel, false);
    if (matchModel->IsMatchFinished())
        FinishMatch();
    else
        StartNextScenario();
}

// --- The end ---

void FreeKickMatchController::FinishMatch() {
    EnableInput(false);
    SafeSubscribe(&Popup::StaticEventDispatcher(), FreeKickMatchFinishedPopup::FinishMatch,
                  Bind(this, [this] { OnBtnClaimRewards(); }));
    FreeKickMatchFinishedPopup::Show(matchModel->WonRewards());
}

// Each tap asks, since an answer may never come. The first one with a prize counts.
void FreeKickMatchController::OnBtnClaimRewards() {
    matchModel->FinishMatch(Bind<&FreeKickMatchController::OnRewards>(this));
}

void FreeKickMatchController::OnRewards(const std::optional<StateBeforePayment>& before,
                                        const std::optional<StateAfterPayment>& after) {
    if (isPaid)
        return; // it answers another tap
    isPaid = bool(after);
    if (!after) {
        SceneManagerTX::OpenMainScene();
        return;
    }
    FreeKickMatchFinishedPopup::ClaimRewards(before.value_or(StateBeforePayment()), *after,
                                             Bind<&FreeKickMatchController::OfferMoreShots>(this));
}

void FreeKickMatchController::OfferMoreShots() {
    const Ptr<EventInfo> event = EventsModel::Instance().GetEvent(matchModel->EventId());
    const Ptr<FreeKickStage> stage = FreeKickEventModel::Instance().GetStage(matchModel->EventId(), matchModel->StageId());
    if (!event || !event->IsActive() || !stage) {
        SceneManagerTX::OpenMainScene();
        return;
    }
    const Action backToStages = Bind(this, [event] {
        BaseScreen::AddActionForScreenStart(
            [event] {
                ApplicationTX::Navigation()->Open(BaseScreen::Type::Home,
                                                  {{HomeSubScreen::NavigateToSubScreen, Value::Of(HomeSubScreen::Kind::FreeKickEvent)},
                                                   {HomeSubScreen::AdditionalDataForNavigation, Value::Of(event)}});
            },
            int(BaseScreen::Type::Home));
        SceneManagerTX::OpenMainScene();
    });
    if (FreeKickChooseShotsPopup::HasOffers(*event, *stage))
        FreeKickChooseShotsPopup::Show(event, stage, true, backToStages);
    else
        backToStages();
}

void FreeKickDebugMatchController::OnBtnClaimRewards() { SceneManagerTX::OpenMainScene(); }
