#include "match/targets/TargetController.h"

#include "engine/resources/NResources.h"
#include "match/level/TXRandom.h"
#include "match/rules/Progression.h"
#include "platform/scene/SceneObject.h"
#include "platform/scene/Time.h"
#include "settings/game/SimulationSettings.h"
#include "settings/localization/LanguageInfo.h"
#include "settings/localization/NLocalization.h"

using Kavrin::Util::EngineLib::NResources;

namespace {

// The goal's inside.
constexpr float PostX = 3.7f;
constexpr float BarHeight = 2.44f;

// How large a target at the frame is, and how much its object is scaled for that.
struct FrameTarget {
    Vector2 size;
    float scaleX = 0;
    float scaleY = 0;
};
FrameTarget FrameTargetAt(TargetPosition position) {
    switch (position) {
    case TargetPosition::PostLeft:
    case TargetPosition::PostRight: return {{0.7f, 1.59f}, 2.6f, 2.6f};
    case TargetPosition::CornerLeft:
    case TargetPosition::CornerRight: return {{0.85f, 0.85f}, 2.5f, 2.5f};
    case TargetPosition::Top: return {{5.7f, 0.85f}, 3, 2.5f};
    default: return {};
    }
}

Vector3 MiddleOf(TargetPosition position, const Vector2& size) {
    switch (position) {
    case TargetPosition::PostLeft: return {size.x / 2 - PostX, size.y / 2, 0};
    case TargetPosition::CornerLeft: return {size.x / 2 - PostX, BarHeight - size.y / 2, 0};
    case TargetPosition::Top: return {0, BarHeight - size.y / 2, 0};
    case TargetPosition::CornerRight: return {PostX - size.x / 2, BarHeight - size.y / 2, 0};
    case TargetPosition::PostRight: return {PostX - size.x / 2, size.y / 2, 0};
    default: return {};
    }
}

bool IsPost(TargetPosition position) { return position <= TargetPosition::PostRight; }

bool IsCircle(TargetPosition position) {
    return position == TargetPosition::CircleTargetWithPoints || position == TargetPosition::ExtraLife ||
           position == TargetPosition::CircleTargetWithoutPoints;
}

const TargetDefinition* FindDefinition(const std::vector<TargetDefinition>& definitions, TargetPosition position) {
    for (const TargetDefinition& definition : definitions)
        if (definition.Position() == position)
            return &definition;
    return nullptr;
}

float Draw() { return TXRandom::GetSeededRandom(0.0f, 1.0f); }

} // namespace

DESCRIBE(TargetController) {
    type.Base<Component>()
        PRIVATE_FIELDS(TargetController, targets, circleTargetTemplate, circleTargetParent, targetGreenMesh,
                       targetBlueMesh, targetRedMesh, targetLifeMesh, overGoalIndicator, overGoalRegular, overGoalNice,
                       overGoalWow, overGoalAmazing);
}

std::vector<Ref<TargetRenderer>> TargetController::GetPostTargets() const {
    std::vector<Ref<TargetRenderer>> result;
    for (const Ref<TargetRenderer>& target : targets)
        if (target->IsPostTarget() && target->GetSceneObject().IsActiveInHierarchy())
            result.push_back(target);
    return result;
}

Ref<TargetRenderer> TargetController::GetTarget(TargetPosition position) const {
    for (const Ref<TargetRenderer>& target : targets)
        if (target->TargetType() == position)
            return target;
    return nullptr;
}

// Pictures with a word in it are drawn for each language.
static Ref<Texture> InPlayersLanguage(const Ref<Texture>& picture) {
    const auto* const language = NLocalization::Instance().CurrentLanguage().GetLanguageInfo();
    if (!picture || !language)
        return picture;
    const std::string path = "textures/match/" + picture->Name() + "_" + std::string(language->Code);
    return AssetStore::Get().Contains(path) ? NResources::Load<Texture>(path) : picture;
}

void TargetController::TickStart(const std::vector<PostTarget>& postTargets) {
    for (Ref<Texture>* const word : {&overGoalRegular, &overGoalNice, &overGoalWow, &overGoalAmazing})
        *word = InPlayersLanguage(*word);
    for (const Ref<TargetRenderer>& target : GetPostTargets())
        target->GetSceneObject().SetActive(false);

    for (const PostTarget& postTarget : postTargets) {
        const Ref<TargetRenderer> target = GetTarget(postTarget.position);
        const float multiplier = postTarget.sizeMultiplier;
        const FrameTarget frame = FrameTargetAt(postTarget.position);
        const Vector2 size = frame.size * multiplier;
        if (frame.scaleX > 0)
            target->GetTransform().SetLocalScale({frame.scaleX * multiplier, frame.scaleY * multiplier, 1});
        target->GetSceneObject().SetActive(true);
        target->TickStart({}, {.position = MiddleOf(postTarget.position, size),
                               .width = size.x,
                               .height = size.y,
                               .collisionShape = TargetRenderer::CollisionShape::Rectangle,
                               .sizeMultiplier = multiplier});
    }
}

void TargetController::OnMatchStart(bool withPostTargets, bool withCircleTargets) {
    postTargetsEnabled = withPostTargets;
    circleTargetsEnabled = withCircleTargets;
}

void TargetController::OnScenarioStarted(int shotNumber, const std::vector<TargetDefinition>& targetPoints,
                                         bool isWallSpawned, bool isGoalkeeperSpawned, bool isBallOnLeftSide) {
    for (const Ref<TargetRenderer>& target : GetPostTargets())
        target->GetSceneObject().SetActive(postTargetsEnabled && FindDefinition(targetPoints, target->TargetType()));
    if (postTargetsEnabled)
        SetupPostTargets(targetPoints);

    if (circleTargetsEnabled) {
        RemoveCircleTargets();
        for (const TargetDefinition& definition : targetPoints) {
            if (!IsCircle(definition.Position()) ||
                shotNumber < definition.MovingTargetInfo()->shootNumberWhenMinIsShown)
                continue;
            const Ref<TargetRenderer> target =
                ActivateTarget(definition.Id(), definition.Position(), definition.Value(), ChooseMesh(definition));
            SetupTargetPosition(*target, *definition.MovingTargetInfo(), shotNumber, isWallSpawned,
                                isGoalkeeperSpawned, isBallOnLeftSide);
        }
    }
    if (postTargetsEnabled || circleTargetsEnabled)
        SetupStreakGlowAndPointsAmount(targetPoints);

    for (const Ref<TargetRenderer>& target : targets)
        if (target->GetSceneObject().IsActiveInHierarchy())
            target->OnScenarioStart();
    overGoalIndicator->GetSceneObject().SetActive(false);
}

void TargetController::SetupPostTargets(const std::vector<TargetDefinition>& targetPoints) {
    ResetPostTargetAnimations();
    for (const TargetDefinition& definition : targetPoints) {
        if (!IsPost(definition.Position()))
            continue;
        const Ref<TargetRenderer> target = GetTarget(definition.Position());
        target->TargetId = definition.Id();
        target->AmountText()->SetText(std::to_string(FindDefinition(targetPoints, definition.Position())->Value()));
    }
}

void TargetController::RemoveCircleTargets() {
    std::erase_if(targets, [](const Ref<TargetRenderer>& target) {
        if (!IsCircle(target->TargetType()))
            return false;
        Destroy(&target->GetSceneObject());
        return true;
    });
}

CircleTargetMeshType TargetController::ChooseMesh(const TargetDefinition& definition) const {
    const CircleTargetMeshType wanted = definition.MovingTargetInfo()->meshType;
    if (wanted != CircleTargetMeshType::ProgressiveColor)
        return wanted;
    if (definition.Position() == TargetPosition::ExtraLife)
        return CircleTargetMeshType::TargetLife;
    if (definition.Value() >= SimulationSettings::I()->PointsForRedTarget)
        return CircleTargetMeshType::TargetRed;
    return definition.Value() >= SimulationSettings::I()->PointsForBlueTarget ? CircleTargetMeshType::TargetBlue
                                                                              : CircleTargetMeshType::TargetGreen;
}

Ref<TargetRenderer> TargetController::ActivateTarget(int id, TargetPosition targetType, int amountOfPoints,
                                                     CircleTargetMeshType meshType) {
    const Ref<TargetRenderer> target = CloneComponent(*circleTargetTemplate);
    target->GetTransform().SetPosition({0, 1, 0});
    target->GetTransform().SetParent(circleTargetParent.Get());
    targets.push_back(target);
    target->TargetId = id;
    target->SetTargetType(targetType);
    target->MeshType = meshType;

    const bool hasPoints = targetType == TargetPosition::CircleTargetWithPoints;
    target->AmountText()->GetSceneObject().SetActive(hasPoints);
    if (hasPoints) {
        target->SetAmountAlpha(CircleTargetTextFadedAlpha);
        target->AmountText()->SetText(std::to_string(amountOfPoints));
    }

    SkinnedMeshRenderer& renderer = dynamic_cast<SkinnedMeshRenderer&>(*target->MeshRenderer());
    switch (meshType) {
    case CircleTargetMeshType::TargetGreen: renderer.SetSharedMesh(targetGreenMesh); break;
    case CircleTargetMeshType::TargetBlue: renderer.SetSharedMesh(targetBlueMesh); break;
    case CircleTargetMeshType::TargetRed: renderer.SetSharedMesh(targetRedMesh); break;
    case CircleTargetMeshType::TargetLife: renderer.SetSharedMesh(targetLifeMesh); break;
    default: break;
    }

    target->GetSceneObject().SetActive(true);
    target->SetTrigger(targetType == TargetPosition::ExtraLife ? "ResetLife" : "Reset25");
    return target;
}

// Every draw comes from the match's seeded numbers, so their order matters.
void TargetController::SetupTargetPosition(TargetRenderer& target, const MovingTarget& info, int shotNumber,
                                           bool isWallSpawned, bool isGoalkeeperSpawned, bool isBallOnLeftSide) const {
    const float progress = Progression(shotNumber, info.shootNumberWhenMinIsShown, info.shootNumberWhenMaxIsReached);
    const float size = Lerp(info.maxSize, info.minSize, progress);
    target.GetTransform().SetLocalScale({size, size, 1});

    const float border = size / 2 + (postTargetsEnabled ? SimulationSettings::I()->PostTargetsAreaWidth : 0);
    float right = PostX - border;
    float left = -right;
    const float top = BarHeight - border;
    const float bottom = size / 2;

    float x = info.startPosition.x;
    float y = info.startPosition.y;
    if (info.startPosition == Vector3::Zero) {
        y = bottom + (top - bottom) * Draw();
        if (isWallSpawned) {
            // It stays on the side away from the wall.
            x = isBallOnLeftSide ? right : left;
            (isBallOnLeftSide ? left : right) = 0;
        } else if (isGoalkeeperSpawned) {
            x = Draw() > 0.5f ? left : right;
        } else {
            x = left + (right - left) * Draw();
        }
    }
    const float directionX = Draw() > 0.5f ? -1.0f : 1.0f;
    const float directionY = Draw() > 0.5f ? -1.0f : 1.0f;

    const Vector3 place{x, y, target.GetTransform().Position().z};
    target.GetTransform().SetPosition(place);
    target.TickStart(TargetRenderer::MovementInformation{.leftLimit = left,
                                                         .rightLimit = right,
                                                         .topLimit = top,
                                                         .bottomLimit = bottom,
                                                         .speedDirection = {directionX * info.speedX,
                                                                            directionY * info.speedY}},
                     {.position = place,
                      .width = size,
                      .height = size,
                      .collisionShape = TargetRenderer::CollisionShape::Circle});
}

void TargetController::SetupStreakGlowAndPointsAmount(const std::vector<TargetDefinition>& targetPoints) {
    for (const Ref<TargetRenderer>& target : targets)
        target->GoldGlow()->GetSceneObject().SetActive(false);
    for (const TargetDefinition& definition : targetPoints)
        if (definition.IsComboActivated())
            // A circle may not have come yet.
            if (const Ref<TargetRenderer> target = GetTarget(definition.Position()))
                target->ActivateGlow(std::to_string(definition.Value()));
}

void TargetController::TickUpdate() {
    for (const Ref<TargetRenderer>& target : targets)
        target->TickUpdate();
}

void TargetController::OnGoalScored(const std::vector<Ref<TargetRenderer>>& targetsHit) {
    HandleOverGoalIndicator(targetsHit);
    for (const Ref<TargetRenderer>& target : targets)
        target->OnGoalScored();
    shouldStopInitialPostTargetsAnimation = true;
}

void TargetController::HandleOverGoalIndicator(const std::vector<Ref<TargetRenderer>>& targetsHit) {
    StopRoutine(hidingOfWord);
    const auto show = [this](const Ref<Texture>& sprite) {
        overGoalIndicator->SetSprite(sprite);
        overGoalIndicator->GetSceneObject().SetActive(true);
    };
    if (targetsHit.empty())
        return show(overGoalRegular);

    const TargetRenderer& first = *targetsHit.front();
    if (postTargetsEnabled) {
        switch (first.TargetType()) {
        case TargetPosition::PostLeft:
        case TargetPosition::PostRight: show(overGoalWow); break;
        case TargetPosition::CornerLeft:
        case TargetPosition::CornerRight: show(overGoalAmazing); break;
        case TargetPosition::Top: show(overGoalNice); break;
        default: break;
        }
    }
    if (circleTargetsEnabled) {
        switch (first.MeshType) {
        case CircleTargetMeshType::TargetGreen:
        case CircleTargetMeshType::TargetLife: show(overGoalNice); break;
        case CircleTargetMeshType::TargetBlue: show(overGoalWow); break;
        case CircleTargetMeshType::TargetRed: show(overGoalAmazing); break;
        default: break;
        }
    }
}

void TargetController::ShowWordAgain(float seconds) {
    overGoalIndicator->GetSceneObject().SetActive(true);
    hidingOfWord = StartRoutine(HideWord(seconds));
}

Routine TargetController::HideWord(float seconds) {
    co_yield WaitForSeconds(seconds);
    overGoalIndicator->GetSceneObject().SetActive(false);
}

void TargetController::ResetPostTargetAnimations() {
    constexpr std::pair<TargetPosition, const char*> Triggers[] = {{TargetPosition::PostLeft, "ResetLeftPost"},
                                                                   {TargetPosition::CornerLeft, "ResetLeftCorner"},
                                                                   {TargetPosition::Top, "ResetTopBar"},
                                                                   {TargetPosition::CornerRight, "ResetRightCorner"},
                                                                   {TargetPosition::PostRight, "ResetRightPost"}};
    for (const auto& [position, trigger] : Triggers)
        if (const Ref<TargetRenderer> target = GetTarget(position))
            target->SetTrigger(trigger);
}

void TargetController::ShowPostIndicators() {
    if (!postTargetsEnabled)
        return;
    shouldStopInitialPostTargetsAnimation = false;
    StartRoutine(PlayPostIndicators());
}

Routine TargetController::PlayPostIndicators() {
    const std::vector<Ref<TargetRenderer>> shown = GetPostTargets();
    for (const Ref<TargetRenderer>& target : shown)
        target->GetAnimator()->SetSpeed(1.5f);
    ResetPostTargetAnimations();
    co_yield nullptr;
    for (const Ref<TargetRenderer>& target : shown)
        target->SetTrigger("Start");
}

void TargetController::HidePostIndicators() {
    if (!postTargetsEnabled)
        return;
    shouldStopInitialPostTargetsAnimation = false;
    StartRoutine(FadePostIndicators());
}

Routine TargetController::FadePostIndicators() {
    const std::vector<Ref<TargetRenderer>> shown = GetPostTargets();
    const auto setAlpha = [&shown](float tint, float amount) {
        for (const Ref<TargetRenderer>& target : shown) {
            target->SetTintAlpha(tint);
            target->SetAmountAlpha(amount);
        }
    };
    co_yield WaitForSeconds(1);
    if (shown.empty())
        co_return;
    const float fullAlpha = shown.front()->TintAlpha();

    for (float t = 2 * Time::Delta(); t < 1 && !shouldStopInitialPostTargetsAnimation; t += 2 * Time::Delta()) {
        setAlpha(SmoothStep(fullAlpha, 0, t), SmoothStep(1, 0, t));
        co_yield nullptr;
    }
    setAlpha(fullAlpha, 1);
    if (!shouldStopInitialPostTargetsAnimation)
        ResetPostTargetAnimations(); // they light up again
}
