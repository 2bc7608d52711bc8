#pragma once

#include "match/ball/BallController.h"
#include "match/targets/TargetController.h"

// What flies up around a shot, in every mode: grass at the kick, a ring where somebody stops the ball, sparks from the
// targets it hits, confetti after a goal. The marker under the ball is hidden while it flies.
class MatchEffects final : public Component {
    REFLECTED(MatchEffects);

public:
    // In place of those of the target controller.
    void SetTargets(std::vector<Ref<TargetRenderer>> value) { ownTargets = std::move(value); }
    // The goal that has just fallen wasn't the one that was wanted.
    void DontCelebrate() {
        isGoal = mustShowTargets = true; // whoever hears of the goal first
        mustCelebrate = false;
    }

protected:
    void HandleStart() override;
    void HandleLateUpdate() override;

private:
    void OnBallShot();
    void OnTouch();
    void OnHitGoalkeeper() { secondsToSave = BallController::SecondsToHand; }
    void OnGoalScored(Vector3 place);
    void StartAgain();
    void ShowHitTargets();

    static void Play(SceneObject& effect, const Vector3& place);

    Ref<BallController> ball;
    Ref<TargetController> targets;
    Ref<SceneObject> marker;
    Ref<SceneObject> grass;
    Ref<SceneObject> touch;
    Ref<SceneObject> hit;
    std::vector<Ref<SceneObject>> confetti;

    float secondsToSave = -1; // below 0: none is to be shown
    bool isShotRunning = false;
    bool isGoal = false;
    bool mustShowTargets = false;
    bool mustCelebrate = false;
    std::optional<std::vector<Ref<TargetRenderer>>> ownTargets;
};
