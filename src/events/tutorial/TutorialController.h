#pragma once

#include "core/delegates/NDelegate.h"
#include "online/models/TutorialModel.h"
#include "platform/scene/Component.h"
#include "platform/scene/Routine.h"
#include "records/match/MatchEnumerations.h"

class BallController;
class TutorialMatchModel;
class TutorialMatchUI;

// Judges whether a goal was what the lesson asked for. In the lesson of the curve it stops the time while the ball is in the
// air, until the player has bent its way.
class TutorialController final : public Component {
public:
    using Stage = TutorialModel::ShotTutorialStageType;

    // With each goal.
    Kavrin::Util::BaseLib::NDelegate<bool> OnTutorialStageSuccessDecided;

    void TickStart(const Ref<TutorialMatchUI>& ui);
    // Leaves for the menu when no lesson is left.
    void OnScenarioStarted(bool shouldHitCircleTarget, bool shouldHaveCurveTarget, Stage stage);
    // A ball that hasn't come anywhere after a while has missed.
    void OnBallShot(TutorialMatchModel& model);
    void OnTutorialCurveTargetHit(const Ref<BallController>& ball);
    void OnGoalScored(GoalType goalType);

private:
    bool IsTutorialStageSuccessful(GoalType goalType) const;
    Routine CheckForFail(TutorialMatchModel* model);
    Routine WaitForSpin(Ref<BallController> ball);

    bool curveTarget1Hit = false;
    bool curveDone = false;
    bool shouldHitCircleTarget = false;
    bool shouldHaveCurveTarget = false;
    Stage stage = Stage::FreeShot;
    Ref<TutorialMatchUI> ui;

    REFLECTED(TutorialController);
};
