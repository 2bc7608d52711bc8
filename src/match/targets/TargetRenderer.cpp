#include "match/targets/TargetRenderer.h"

#include "core/math/ColorUtil.h"
#include "platform/scene/SceneObject.h"
#include "platform/scene/Time.h"

using Kavrin::Util::BaseLib::ColorUtil::GetWithAlpha;

namespace {

constexpr float GlowFadeDuration = 0.2f;

const ShaderProperty& TintColor() {
    static const ShaderProperty property("_TintColor");
    return property;
}

} // namespace

DESCRIBE(TargetRenderer) {
    type.Base<Component>()
        PRIVATE_FIELDS(TargetRenderer, targetType, animator, meshRenderer, goldGlow, amountTextGold, amountText, shine);
}

DESCRIBE(CircleTargetRenderer) { type.Base<TargetRenderer>().Field("Size", &CircleTargetRenderer::Size); }

void TargetRenderer::TickStart(const std::optional<MovementInformation>& movement,
                               const TransformInformation& transform) {
    movementInformation = movement;
    transformInfo = transform;
    if (goldGlow) {
        goldGlow->GetSceneObject().SetActive(false);
        if (IsPostTarget())
            goldGlow->GetTransform().Parent()->SetLocalScale({1, transform.sizeMultiplier, transform.sizeMultiplier});
    }
    if (amountTextGold)
        amountTextGold->GetSceneObject().SetActive(false);
}

void TargetRenderer::TickUpdate() {
    if (!movementInformation)
        return;
    Vector2& speed = movementInformation->speedDirection;
    const Vector3 step = Vector3{speed.x, speed.y, 0} * Time::Delta();
    const Vector3 position = GetTransform().Position() + step;
    GetTransform().SetPosition(position);
    transformInfo.position += step;

    if (position.x > movementInformation->rightLimit)
        speed.x = -std::fabs(speed.x);
    if (position.x < movementInformation->leftLimit)
        speed.x = std::fabs(speed.x);
    if (position.y > movementInformation->topLimit)
        speed.y = -std::fabs(speed.y);
    if (position.y < movementInformation->bottomLimit)
        speed.y = std::fabs(speed.y);
}

void TargetRenderer::OnScenarioStart() {
    IsHit = false;
    switch (targetType) {
    case TargetPosition::CircleTargetWithPoints:
    case TargetPosition::ExtraLife:
    case TargetPosition::TutorialCircleTarget:
    case TargetPosition::CircleTargetWithoutPoints: SetTintAlpha(CircleTargetFadedAlpha); break;
    default: break;
    }
}

void TargetRenderer::OnGoalScored() {
    const bool isShown = GetSceneObject().IsActiveInHierarchy();
    if (isShown && goldGlow && goldGlow->GetSceneObject().IsActiveInHierarchy())
        StartRoutine(FadeOutGlow());
    if (!IsHit)
        return;
    if (animator)
        SetTrigger("Start");
    if (!IsPostTarget())
        SetTintAlpha(1);
    if (targetType == TargetPosition::CircleTargetWithPoints)
        SetAmountAlpha(1);
}

Routine TargetRenderer::FadeOutGlow() {
    for (float t = Time::UnscaledDelta() / GlowFadeDuration; t < 1; t += Time::UnscaledDelta() / GlowFadeDuration) {
        SetGlowAlpha(SmoothStep(1, 0, t));
        co_yield nullptr;
    }
    SetGlowAlpha(1);
    goldGlow->GetSceneObject().SetActive(false);
}

void TargetRenderer::SetGlowAlpha(float value) {
    static const ShaderProperty Alpha("_Alpha");
    goldGlow->OwnMaterial()->SetFloat(Alpha, value);
    if (amountTextGold)
        amountTextGold->SetColor(GetWithAlpha(amountTextGold->GetColor(), value));
}

void TargetRenderer::SetTrigger(std::string_view animationName) {
    if (GetSceneObject().IsActiveInHierarchy())
        animator->SetTrigger(animationName);
}

void TargetRenderer::ActivateGlow(const std::string& amount) {
    goldGlow->GetSceneObject().SetActive(true);
    if (!amountTextGold)
        return;
    amountTextGold->GetSceneObject().SetActive(true);
    amountTextGold->SetText(amount);
}

float TargetRenderer::TintAlpha() const { return tintAlpha.value_or(meshRenderer->SharedMaterial()->GetColor(TintColor()).a); }

void TargetRenderer::SetTintAlpha(float value) {
    tintAlpha = value;
    const Ref<Material> material = meshRenderer->OwnMaterial();
    material->SetColor(TintColor(), GetWithAlpha(material->GetColor(TintColor()), value * shine));
}

void TargetRenderer::HandleFieldsAnimated() { SetTintAlpha(TintAlpha()); }

void TargetRenderer::SetAmountAlpha(float value) { amountText->SetColor(GetWithAlpha(amountText->GetColor(), value)); }
