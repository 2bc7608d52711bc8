#pragma once

#include "match/targets/TargetRenderer.h"
#include "online/models/TutorialModel.h"
#include "platform/scene/Routine.h"

class MeshRenderer;
class Texture;

// The tutorial's own targets: a circle, two bands that share the goal mouth, and a mark beside the wall that the ball flies
// through. Each lesson shows its own; none are left over from the last one.
class TutorialTargetController final : public Component {
public:
    using Stage = TutorialModel::ShotTutorialStageType;

    static constexpr float CircleTargetFadedAlpha = 0.3f;
    static constexpr float BigHorizontalTargetForTutorialFadedAlpha = 0.3f;

    // Also the hidden ones, in the order in which a goal counts for them.
    std::vector<Ref<TargetRenderer>> Targets() const { return {bottomBigTutorialTarget, topBigTutorialTarget, circleTargetWithPoints}; }
    const Ref<TargetRenderer>& CircleTarget() const { return circleTargetWithPoints; }
    const Ref<MeshRenderer>& CurveTutorialTarget() const { return curveTutorialTarget; }
    // Where the two bands meet, in metres.
    float BigTutorialTargetBorderHeight() const { return bigTutorialTargetBorderHeight; }

    void OnScenarioStarted(bool shouldHaveCircleTarget, bool shouldHaveBigTarget, bool shouldHaveCurveTarget, Stage stage);
    void OnGoalScored();
    void OnTutorialCurveTargetHit();

private:
    Routine TakeBandsAway();
    void SetupCircleTarget(Stage stage);
    void SetupBigTargets(Stage stage);
    void SetupCurveTarget(Stage stage);
    static void SetupBand(TargetRenderer& band, TextMesh& words, float bottom, float top);
    void MarkBand(TargetRenderer& band, TextMesh& words, bool isToHit) const;

    Ref<TargetRenderer> circleTargetWithPoints;
    Ref<TargetRenderer> bottomBigTutorialTarget;
    Ref<TargetRenderer> topBigTutorialTarget;
    Ref<TextMesh> bottomBigTargetText;
    Ref<TextMesh> topBigTargetText;
    Ref<Texture> bigTutorialTagetSuccessTexture;
    Ref<Texture> bigTutorialTagetFailTexture;
    Ref<MeshRenderer> curveTutorialTarget;
    Ref<TextMesh> curveTutorialTargetText;
    float bigTutorialTargetBorderHeight = 0;

    REFLECTED(TutorialTargetController);
};
