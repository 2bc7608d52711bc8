#include "events/tutorial/TutorialController.h"

#include "events/tutorial/TutorialMatchModel.h"
#include "events/tutorial/TutorialMatchUI.h"
#include "match/ball/BallController.h"
#include "match/rules/GoalTypeExtensions.h"
#include "menu/scenes/SceneManagerTX.h"
#include "platform/scene/Time.h"

DESCRIBE(TutorialController) { type.Base<Component>(); }

static constexpr float FrozenTimeScale = 0.00001f;
static constexpr float SecondsToReachTheGoal = 2;
static constexpr float SpinForTheCurve = 3;

void TutorialController::TickStart(const Ref<TutorialMatchUI>& value) { ui = value; }

void TutorialController::OnScenarioStarted(bool hitsCircle, bool hasCurveTarget, Stage newStage) {
    StopAllRoutines();
    shouldHitCircleTarget = hitsCircle;
    shouldHaveCurveTarget = hasCurveTarget;
    stage = newStage;
    if (stage == Stage::Finish) {
        TutorialModel::Instance().MarkShotTutorialAsFinished();
        Kavrin::Torvane::SceneManagerTX::OpenMainScene();
    }
    curveTarget1Hit = curveDone = false;
}

void TutorialController::OnBallShot(TutorialMatchModel& model) { StartRoutine(CheckForFail(&model)); }

Routine TutorialController::CheckForFail(TutorialMatchModel* model) {
    co_yield WaitForSeconds(SecondsToReachTheGoal);
    if (model->ScenarioOutcome() != ScenarioOutcomes::NotDecided)
        co_return;
    model->SetScenarioOutcome(ScenarioOutcomes::Missed);
    ui->AnimateSuccessFailText(false);
}

void TutorialController::OnTutorialCurveTargetHit(const Ref<BallController>& ball) {
    Time::SetScale(FrozenTimeScale);
    StartRoutine(WaitForSpin(ball));
    curveTarget1Hit = true;
}

Routine TutorialController::WaitForSpin(Ref<BallController> ball) {
    const float side = stage == Stage::StopTimeForCurveWithWallRight  ? -1
                       : stage == Stage::StopTimeForCurveWithWallLeft ? 1
                                                                      : 0;
    while (side != 0 && ball->ConstantCurveForce().x * side < SpinForTheCurve) {
        // To the wrong side it doesn't count.
        if (ball->ConstantCurveForce().x * side < 0)
            ball->ResetCurveForce();
        co_yield nullptr;
    }
    ui->HideHandAndHintText();
    Time::SetScale(1);
    curveDone = true;
}

void TutorialController::OnGoalScored(GoalType goalType) {
    OnTutorialStageSuccessDecided.Dispatch(IsTutorialStageSuccessful(goalType));
}

bool TutorialController::IsTutorialStageSuccessful(GoalType goalType) const {
    if (stage == Stage::NoTarget || stage == Stage::FreeShot)
        return true;
    if (shouldHitCircleTarget && GoalTypeExtensions::IsGoalTypeACircleTarget(goalType))
        return true;
    if ((goalType == GoalType::BigTargetBottom && stage == Stage::BigTargetOnBottom) ||
        (goalType == GoalType::BigTargetTop && stage == Stage::BigTargetOnTop))
        return true;
    return shouldHaveCurveTarget && curveTarget1Hit && curveDone;
}
