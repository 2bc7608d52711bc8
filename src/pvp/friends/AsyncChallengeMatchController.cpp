#include "pvp/friends/AsyncChallengeMatchController.h"

#include "match/controllers/MatchControllerManager.h"
#include "match/hud/MatchUI.h"
#include "menu/scenes/SceneManagerTX.h"
#include "platform/scene/Time.h"
#include "pvp/friends/AsyncChallengeMatchModel.h"
#include "pvp/friends/AsyncChallengeMatchUI.h"
#include "pvp/friends/AsyncEndGamePopup.h"
#include "ui/navigation/BaseScreen.h"

DESCRIBE(AsyncChallengeMatchController) { type.Base<RivalMatchController>(); }

void AsyncChallengeMatchController::Register() {
    MatchControllerManager::SetInitializer(MatchMode::AsyncChallenge, [](MatchControllerManager& scene) -> Ref<BaseMatchController> {
        const auto controller = scene.GetComponent<AsyncChallengeMatchController>();
        // Tools and tests open the scene without a match.
        if (!controller || !scene.UI() || !AsyncChallengeMatchModel::Instance().MatchInfo())
            return nullptr;
        controller->Initialize(scene);
        return controller;
    });
}

void AsyncChallengeMatchController::Initialize(MatchControllerManager& scene) {
    using Self = AsyncChallengeMatchController;
    matchModel = &AsyncChallengeMatchModel::Instance();
    Begin(MatchActors(scene), *matchModel, scene.UI()->GetAsyncChallengeMatchUI());
    SafeSubscribe(MatchModelEvents::FinishMatchAsync, Bind<&Self::OnMatchFinishedReceived>(this));
    SafeSubscribe(MatchModelEvents::OnMatchTimeIsUpReceived, Bind<&Self::OnMatchTimeIsUpReceived>(this));
    StartMatch();
    ui->Initialize(*matchModel, matchModel->HasOpponentScore ? std::optional(matchModel->MatchInfo()->OpponentScore) : std::nullopt);
    StartRoutine(StartCountdown());
}

// From the first frame on, during the flight to the ball, too.
Routine AsyncChallengeMatchController::StartCountdown() {
    for (;; co_yield nullptr) {
        if (!matchModel->MatchInfo() || matchModel->IsMatchFinished())
            co_return;
        matchModel->SetRemainingSecondsFloat(std::max(matchModel->RemainingSecondsFloat() - Time::Delta(), 0.0f));
        ui->UpdateTimer(matchModel->RemainingSeconds(), matchModel->MatchInfo()->MaxGameTime);
        if (matchModel->RemainingSecondsFloat() <= 0) {
            matchModel->OnMatchTimeIsUp();
            co_return;
        }
    }
}

void AsyncChallengeMatchController::GoOn() {
    if (!matchModel->IsMatchFinished() && matchModel->RemainingSeconds() < 1)
        FinishMatch();
    else
        RivalMatchController::GoOn();
}

void AsyncChallengeMatchController::FinishMatch() {
    matchModel->FinishMatch();
    StandStill();
    UpdateView();
}

// --- The end ---

// A ball in the air is played out; the next scenario finds no time left.
void AsyncChallengeMatchController::OnMatchTimeIsUpReceived(MatchModelEvents::Info) {
    if (!actors.ball->IsBallInAir())
        FinishMatch();
}

void AsyncChallengeMatchController::OnMatchFinishedReceived(Ptr<Kavrin::Torvane::UserInfoExtended> opponent, Ptr<MatchStats> mine,
                                                            bool hasOpponentScore, Ptr<MatchStats> theirs) {
    constexpr int HomeScreen = 2;
    const Ptr<MatchStats> result = hasOpponentScore ? theirs : nullptr;
    BaseScreen::AddActionForScreenStart([=] { AsyncEndGamePopup::Show(*opponent, *mine, result); }, HomeScreen);
    Time::SetScale(1);
    Kavrin::Torvane::SceneManagerTX::OpenMainScene();
}
