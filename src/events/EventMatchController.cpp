#include "events/EventMatchController.h"

#include "events/EventMatchModel.h"
#include "match/controllers/MatchControllerManager.h"
#include "menu/scenes/SceneManagerTX.h"
#include "platform/scene/Time.h"

DESCRIBE(EventMatchController) { type.Base<ShotController>(); }

void EventMatchController::Begin(EventMatchModel& model, MatchControllerManager& scene, bool hasShots) {
    eventMatch = &model;
    const FreeKickLevelInfo& level = model.LevelInfo();
    ShotController::Begin(MatchActors(scene), model, level.postTargets.value_or(std::vector<PostTarget>()),
                          level.movingTargets && !level.movingTargets->empty());
    SafeSubscribe(MatchModelEvents::OnMatchStatustReceived, Bind<&EventMatchController::UpdateMatchUI>(this));
    SafeSubscribe(MatchModelEvents::FinishMatch, Bind<&EventMatchController::OnMatchFinishedReceived>(this));
    if (!hasShots) {
        model.SetScenarioOutcome(ScenarioOutcomes::Missed); // or the ball, which has no spot, lies in the goal
        return;
    }
    StartMatch();
    StartStopwatch();
}

void EventMatchController::SetUpShot() {
    const FreeKickLevelInfo& level = eventMatch->LevelInfo();
    actors.StartScenario(level.wallPlayers, level.ball.position, *eventMatch->MyBall(), true, true, eventMatch->ShotNumber(),
                         eventMatch->TargetDefinitions(), level.goalkeeper->position);
}

bool EventMatchController::GoalScored(GoalType, const std::vector<Ref<TargetRenderer>>& targetsHit) {
    eventMatch->HandleGoalScored(targetsHit);
    UpdateView();
    return true;
}

void EventMatchController::OnMatchFinishedReceived(MatchModelEvents::Info, std::int64_t, Ptr<MatchPackInfo>, int) {
    Time::SetScale(1);
    StopStopwatch(MatchMode::Single);
    Kavrin::Torvane::SceneManagerTX::OpenMainScene();
}
