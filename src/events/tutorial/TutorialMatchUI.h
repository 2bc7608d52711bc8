#pragma once

#include "online/models/TutorialModel.h"
#include "platform/math/Vector3.h"
#include "platform/scene/Routine.h"
#include "ui/components/NGroup.h"

class NLabel;

// The display of the tutorial's match: a hand shows the swipe, the coach says what to do, and a word opens over its bar when
// a shot is decided. All of it moves in real time, also while the match stands still.
class TutorialMatchUI final : public NGroup {
public:
    using Stage = TutorialModel::ShotTutorialStageType;
    using Hand = TutorialModel::TutorialHandType;
    using Reason = TutorialModel::LastShotFailedReasonEnum;

    // Scaled pixels.
    static constexpr float HandSizeNormal = 100;
    static constexpr float HandSizeBig = 140;
    static constexpr float HandSlowSpeedMultiplier = 2.5f;
    static constexpr float HandAverageSpeedMultiplier = 1;
    static constexpr float HandFastSpeedMultiplier = 0.6f;

    void Initialize() { SetVisibleAndEnabled(true); }
    // Positions in the world.
    void OnScenarioStarted(const Vector3& ballPosition, bool shouldHitCircleTarget, bool shouldHaveBigTarget,
                           bool shouldHaveCurveTarget, Stage stage, Hand handType, const std::optional<std::string>& hintKey,
                           bool lastShotSuccessful, Reason failedReason, const Vector3& circleTargetPosition,
                           const Vector3& curveTutorialTargetPosition);
    void HideHandAndHintText();
    void ShowHandAndHintForCurveStep(Hand handType, Stage stage);
    void AnimateSuccessFailText(bool isSuccessful);

    // The flick that the hand shows, in fractions of the screen from its lower left corner.
    const Vector3& HandStartPosition() const { return handStartPosition; }
    const Vector3& HandEndPosition() const { return handEndPosition; }
    // Seconds.
    float FlickDuration() const { return 0.25f * handFlickSpeedMultiplier; }

private:
    void ShowInitialShotTutorialHand(Hand handType, const Vector3& ballPosition, const Vector3& circleTargetPosition,
                                     const Vector3& curveTutorialTargetPosition, Stage stage, bool shouldHaveCurveTarget,
                                     bool shouldHaveBigTarget, bool shouldHitCircleTarget);
    void ShowCurveTutorialHand(Hand handType, Stage stage);
    void StartHand();
    void HideHand();
    void ShowHint(const std::string& key);
    void SetHandPosition(const Vector3& position);
    void SetHandSize(float size);

    Routine MoveHand();
    Routine MoveHand(Vector3 start, Vector3 end, float duration);
    Routine ResizeHand(float startSize, float endSize, float duration);
    Routine AnimateSuccessFailTextAnim(Ref<NComponent> text);

    Ref<NComponent> handRendererPivot; // the fingertip is its lower left corner
    Ref<NComponent> successText;
    Ref<NComponent> failText;
    Ref<NComponent> outcomeBackground;
    Ref<NLabel> hintText;
    Ref<NGroup> hintTextGroup;
    Vector3 handStartPosition;
    Vector3 handEndPosition;
    float handFlickSpeedMultiplier = 1;

    REFLECTED(TutorialMatchUI);
};
