#include "events/tutorial/TutorialTargetController.h"

#include "core/math/ColorUtil.h"
#include "events/tutorial/TutorialMatchModel.h"
#include "match/level/TXRandom.h"
#include "platform/render/MeshRenderer.h"
#include "platform/scene/SceneObject.h"
#include "platform/scene/Time.h"
#include "settings/game/SimulationSettings.h"
#include "settings/localization/NLocalization.h"

using Kavrin::Util::BaseLib::ColorUtil::GetWithAlpha;

DESCRIBE(TutorialTargetController) {
    type.Base<Component>()
        PRIVATE_FIELDS(TutorialTargetController, circleTargetWithPoints, bottomBigTutorialTarget, topBigTutorialTarget,
                       bottomBigTargetText, topBigTargetText, bigTutorialTagetSuccessTexture,
                       bigTutorialTagetFailTexture, curveTutorialTarget, curveTutorialTargetText);
}

// Metres.
static constexpr float GoalWidth = 7.4f;
static constexpr float GoalHeight = 2.44f;
static constexpr float CircleSize = 2;
static constexpr float CircleHeight = 1.17f;
static constexpr float CircleDistance = 2.4f; // from the goal's middle
static constexpr float RoomInBand = 2.9f;       // between its signs
static constexpr float RoomInMark = 0.8f;

// Long words get smaller.
static void Write(TextMesh& words, const char* key, float room) {
    words.SetText(NLocalization::Get(key));
    words.GetTransform().SetLocalScale({1, 1, 1});
    const Vector3 size = words.GetBounds().Size();
    const float width = std::hypot(size.x, size.z);
    if (width > room)
        words.GetTransform().SetLocalScale(Vector3{1, 1, 1} * (room / width));
}

void TutorialTargetController::OnScenarioStarted(bool shouldHaveCircleTarget, bool shouldHaveBigTarget,
                                                 bool shouldHaveCurveTarget, Stage stage) {
    for (Component* const part : std::initializer_list<Component*>{
             &*bottomBigTutorialTarget, &*topBigTutorialTarget, &*bottomBigTargetText, &*topBigTargetText,
             &*curveTutorialTarget, &*curveTutorialTargetText, &*circleTargetWithPoints})
        part->GetSceneObject().SetActive(false);
    if (shouldHaveCircleTarget)
        SetupCircleTarget(stage);
    if (shouldHaveBigTarget)
        SetupBigTargets(stage);
    if (shouldHaveCurveTarget)
        SetupCurveTarget(stage);
    for (const Ref<TargetRenderer>& target : {circleTargetWithPoints, bottomBigTutorialTarget, topBigTutorialTarget})
        target->OnScenarioStart();
}

void TutorialTargetController::SetupCircleTarget(Stage stage) {
    circleTargetWithPoints->SetTintAlpha(CircleTargetFadedAlpha);
    circleTargetWithPoints->GetSceneObject().SetActive(true);
    const float x = stage == Stage::CircleTargetOnLeft     ? -CircleDistance
                    : stage == Stage::CircleTargetInMiddle ? 0
                    : stage == Stage::CircleTargetOnRight  ? CircleDistance
                                                           : 2 * CircleDistance * TXRandom::GetSeededRandom(0.0f, 1.0f) - CircleDistance;
    Transform& place = circleTargetWithPoints->GetTransform();
    place.SetPosition({x, CircleHeight, place.Position().z});
    // The ball flies less far aside than the finger points. Who has missed it may do so by 0.7 metres.
    const float width = TutorialMatchModel::Instance().FailedTries() > 0 ? CircleSize + 1.4f : CircleSize;
    circleTargetWithPoints->TickStart(std::nullopt,
                                      {{x, CircleHeight, 0}, width, CircleSize, TargetRenderer::CollisionShape::Rectangle});
}

void TutorialTargetController::SetupBigTargets(Stage stage) {
    const float height = SimulationSettings::I()->BigTargetToHitHeight;
    const bool isBottom = stage == Stage::BigTargetOnBottom;
    bigTutorialTargetBorderHeight = isBottom ? height : GoalHeight - height;
    SetupBand(*bottomBigTutorialTarget, *bottomBigTargetText, 0, bigTutorialTargetBorderHeight);
    SetupBand(*topBigTutorialTarget, *topBigTargetText, bigTutorialTargetBorderHeight, GoalHeight);
    if (isBottom || stage == Stage::BigTargetOnTop) {
        MarkBand(*bottomBigTutorialTarget, *bottomBigTargetText, isBottom);
        MarkBand(*topBigTutorialTarget, *topBigTargetText, !isBottom);
    }
}

void TutorialTargetController::SetupBand(TargetRenderer& band, TextMesh& words, float bottom, float top) {
    band.GetSceneObject().SetActive(true);
    words.GetSceneObject().SetActive(true);
    const float height = top - bottom;
    const float middle = (bottom + top) / 2;
    Transform& place = band.GetTransform();
    const Vector3 scale = place.LocalScale();
    place.SetLocalScale({scale.x, height, scale.z});
    place.SetPosition({place.Position().x, middle, place.Position().z});
    band.TickStart(std::nullopt, {{0, middle, 0}, GoalWidth, height, TargetRenderer::CollisionShape::Rectangle});
    band.SetTintAlpha(BigHorizontalTargetForTutorialFadedAlpha);
    words.GetTransform().SetPosition(place.Position() + Vector3{0, 0, -0.01f});
}

void TutorialTargetController::MarkBand(TargetRenderer& band, TextMesh& words, bool isToHit) const {
    band.MeshRenderer()->OwnMaterial()->SetMainTexture(isToHit ? bigTutorialTagetSuccessTexture : bigTutorialTagetFailTexture);
    Write(words, isToHit ? "Tutorial_Target_Hit" : "Tutorial_Target_Avoid", RoomInBand);
}

void TutorialTargetController::SetupCurveTarget(Stage stage) {
    curveTutorialTarget->GetSceneObject().SetActive(true);
    curveTutorialTargetText->GetSceneObject().SetActive(true);
    static const ShaderProperty TintColor("_TintColor");
    const Ref<Material> material = curveTutorialTarget->OwnMaterial();
    material->SetColor(TintColor, GetWithAlpha(material->GetColor(TintColor), CircleTargetFadedAlpha));

    const float side = stage == Stage::StopTimeForCurveWithWallRight ? -1 : 1;
    const auto put = [side](Transform& part, float x) {
        part.SetLocalPosition({x, side * 3.8f, 1.1f});
        part.SetLocalEulerAngles({side * 20.17f, 90, 90});
    };
    put(curveTutorialTarget->GetTransform(), -12.57f);
    put(curveTutorialTargetText->GetTransform(), -12.58f);
    Write(*curveTutorialTargetText, "Tutorial_Target_Hit", RoomInMark);
}

void TutorialTargetController::OnGoalScored() {
    for (const Ref<TargetRenderer>& target : {circleTargetWithPoints, bottomBigTutorialTarget, topBigTutorialTarget})
        target->OnGoalScored();
    StartRoutine(TakeBandsAway());
}

// The one that was hit flashes; then both leave the goal to the ball.
Routine TutorialTargetController::TakeBandsAway() {
    constexpr float FlashSeconds = 0.15f;
    constexpr float FadeSeconds = 0.25f;
    const std::array bands{bottomBigTutorialTarget, topBigTutorialTarget};
    for (const Ref<TextMesh>& words : {bottomBigTargetText, topBigTargetText})
        words->GetSceneObject().SetActive(false);
    co_yield WaitForRealSeconds(FlashSeconds);
    for (float t = 0; t < 1; t += Time::UnscaledDelta() / FadeSeconds) {
        for (const Ref<TargetRenderer>& band : bands)
            band->SetTintAlpha((1 - t) * (band->IsHit ? 1 : BigHorizontalTargetForTutorialFadedAlpha));
        co_yield nullptr;
    }
    for (const Ref<TargetRenderer>& band : bands)
        band->GetSceneObject().SetActive(false);
}

void TutorialTargetController::OnTutorialCurveTargetHit() {
    curveTutorialTarget->GetSceneObject().SetActive(false);
    curveTutorialTargetText->GetSceneObject().SetActive(false);
}
