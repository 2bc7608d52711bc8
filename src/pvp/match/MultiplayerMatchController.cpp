#include "pvp/match/MultiplayerMatchController.h"

#include "login/user/UserModelTX.h"
#include "match/controllers/MatchControllerManager.h"
#include "match/hud/MatchUI.h"
#include "menu/ApplicationTX.h"
#include "menu/HomeSubScreen.h"
#include "menu/scenes/SceneManagerTX.h"
#include "platform/scene/Time.h"
#include "pvp/leagues/LeagueLevelUpPopup.h"
#include "pvp/match/EndGamePopup.h"
#include "pvp/match/PvPCameraController.h"
#include "pvp/match/PvPMatchModel.h"
#include "pvp/match/PvPMatchUI.h"
#include "store/videos/SponsorRewardsPopup.h"
#include "ui/navigation/BaseScreen.h"

using Kavrin::Torvane::SceneManagerTX;

DESCRIBE(MultiplayerMatchController) { type.Base<RivalMatchController>(); }
DESCRIBE(PvPMatchController) { type.Base<MultiplayerMatchController>(); }
DESCRIBE(ChallengeMatchController) { type.Base<MultiplayerMatchController>(); }

template <class Controller, class Model>
Ref<BaseMatchController> MultiplayerMatchController::Run(MatchControllerManager& scene) {
    const auto controller = scene.GetComponent<Controller>();
    if (!controller || !scene.UI())
        return nullptr;
    if (!Model::Instance().MatchInfo()) { // over already: the window was minimised
        SceneManagerTX::OpenMainScene();
        return nullptr;
    }
    controller->Initialize(scene, Model::Instance());
    return controller;
}

void PvPMatchController::Register() {
    MatchControllerManager::SetInitializer(MatchMode::PvP, &Run<PvPMatchController, PvPMatchModel>);
    MatchModelEvents::FinishMatch += Bind<&PvPMatchController::KeepResult>();
}

void ChallengeMatchController::Register() {
    MatchControllerManager::SetInitializer(MatchMode::Challenge, &Run<ChallengeMatchController, ChallengeMatchModel>);
    MatchModelEvents::FinishMatch += Bind<&ChallengeMatchController::KeepResult>();
}

void MultiplayerMatchController::Initialize(MatchControllerManager& scene, MultiplayerMatchModel& model) {
    using Self = MultiplayerMatchController;
    matchModel = &model;
    camera = scene.Camera()->GetComponent<PvPCameraController>();
    MatchActors matchActors(scene);
    matchActors.camera = camera;
    Begin(matchActors, model, scene.UI()->PvpMatchUI());
    SafeSubscribe(MatchModelEvents::OnMatchTickReceived, Bind<&Self::UpdateMatchUI>(this));
    SafeSubscribe(MatchModelEvents::OnMatchStatustReceived, Bind<&Self::UpdateMatchUI>(this));
    SafeSubscribe(MatchModelEvents::FinishMatch, Bind<&Self::OnMatchFinishedReceived>(this));
    SafeSubscribe(MatchModelEvents::OnMatchTimeIsUpReceived, Bind<&Self::OnMatchTimeIsUpReceived>(this));
    SafeSubscribe(MatchModelEvents::OnMatchExtraTimeReceived, Bind<&Self::OnMatchExtraTimeReceived>(this));
    SafeSubscribe(MatchModelEvents::OnUserChangedBall, Bind<&Self::OnUserChangedBall>(this));

    StartMatch();
    ui->Initialize(model, model.MatchInfo()->OpponentScore);
    if (!model.RejoinedToMatch)
        StartStopwatch();
}

void MultiplayerMatchController::StartIntro() {
    camera->StartIntro(*matchModel);
    actors.targets->ShowPostIndicators();
}

void MultiplayerMatchController::IntroFinished() {
    RivalMatchController::IntroFinished();
    // Both players draw this wall twice.
    const Vector3 spot = actors.ball->GetTransform().Position();
    actors.level->OnScenarioStarted(GenerateWall(spot), spot, *matchModel->MyBall(), matchModel->ShouldWallBeActive());
    OnUserChangedBall(nullptr);
}

// --- What the server says ---

void MultiplayerMatchController::UpdateMatchUI(MatchModelEvents::Info) {
    const Ptr<PvPMatchInfo>& match = matchModel->MatchInfo();
    if (!match)
        return;
    const Ptr<ShotInfo>& shot = match->OpponentShotInfo;
    const bool hasGoal = shot && shot->shotScoreBase > 0;
    const bool hasBonus = shot && shot->shotScoreBallBonus > 0;
    if (hasGoal)
        ui->AddPoints(shot->shotScoreBase, shot->shotScorePlayerBonus, true, match->OpponentScore);
    if (hasBonus)
        ui->AddPointsSpecial(shot->shotScoreBallBonus, true, match->OpponentScore);
    if (shot && !hasGoal && !hasBonus)
        ui->SetOpponentScore(match->OpponentScore); // what a miss has cost him
    UpdateView();
}

void MultiplayerMatchController::OnMatchTimeIsUpReceived(MatchModelEvents::Info match) {
    if (actors.ball->IsBallInAir())
        return; // it still counts
    matchModel->FinishMatch();
    StandStill();
    UpdateMatchUI(match);
}

void MultiplayerMatchController::OnMatchExtraTimeReceived(MatchModelEvents::Info) {
    ui->EnableExtraTimeLabel();
    endOfShot.Stop();
    FinishScenario(ScenarioOutcomes::Reset);
}

void MultiplayerMatchController::OnUserChangedBall(Ptr<BallInfo>) {
    actors.ball->TickStart(matchModel->MyBall()->typeId, matchModel->GoalkeeperStrength());
}

void MultiplayerMatchController::OnMatchFinishedReceived(MatchModelEvents::Info, std::int64_t, Ptr<MatchPackInfo>, int) {
    Time::SetScale(1);
    StopStopwatch(matchModel->GetMatchMode());
    SceneManagerTX::OpenMainScene();
}

static constexpr int Home = int(BaseScreen::Type::Home);

// None for another mode's, and for one that couldn't be read.
static Ptr<PvPMatchInfo> ResultOf(const MatchModelEvents::Info& info, MatchMode mode) {
    const Ptr<PvPMatchInfo> match(info.As<PvPMatchInfo>());
    const bool isWhole = match && match->MyMatchStats && match->OpponentMatchStats;
    return isWhole && MatchControllerManager::MatchMode == mode ? match : nullptr;
}

void PvPMatchController::KeepResult(MatchModelEvents::Info info, std::int64_t prize, Ptr<MatchPackInfo> newestPack, int slot) {
    if (const Ptr<PvPMatchInfo> match = ResultOf(info, MatchMode::PvP)) {
        const bool climbs = match->NewLeaderboardFragment && match->HasLeveledUpInLeaderboard(UserModelTX::Instance().UserId());
        const bool hasLost = match->MyMatchStats->score < match->OpponentMatchStats->score;
        // When the result has been closed. Who has lost wants the next one.
        const Action then = Bind([match, climbs, hasLost] {
            const auto navigation = ApplicationTX::Navigation();
            if (hasLost && navigation)
                navigation->Open(BaseScreen::Type::Home,
                                 {{HomeSubScreen::NavigateToSubScreen, Value::Of(HomeSubScreen::Kind::ChooseArena)}});
            if (climbs)
                LeagueLevelUpPopup::Show(*match->NewLeaderboardFragment, match->OldLeaderboardPosition, UserModelTX::Instance().Me()->currentDivision);
        });
        BaseScreen::AddActionForScreenStart([=] { EndGamePopup::Show(match, prize, newestPack, slot, then); }, Home);
    }
    if (MatchControllerManager::MatchMode == MatchMode::PvP)
        BaseScreen::AddActionForScreenStart([fee = PvPMatchModel::Instance().ArenaEntryFee] { SponsorRewardsPopup::Offer(fee); }, Home);
}

void ChallengeMatchController::KeepResult(MatchModelEvents::Info info, std::int64_t, Ptr<MatchPackInfo>, int) {
    if (const Ptr<PvPMatchInfo> match = ResultOf(info, MatchMode::Challenge))
        BaseScreen::AddActionForScreenStart([match] { ChallengeEndGamePopup::Show(match); }, Home);
}
