#pragma once

#include "platform/animation/Animator.h"
#include "platform/render/Renderer.h"
#include "platform/scene/Routine.h"
#include "platform/text/TextMesh.h"
#include "records/match/LevelInfo.h"

#include <optional>

// A part of the goal that brings points.
//
// Its object is sized by the game, so what the Animator moves are objects below it. The glow lies beside it when it marks
// the goal's frame: there the game sizes the glow's parent along y and z.
class TargetRenderer : public Component {
    REFLECTED(TargetRenderer);

public:
    static constexpr float CircleTargetFadedAlpha = 0.3f;

    enum class CollisionShape { Circle = 0, Rectangle = 1 };

    // Where a ball hits it. That needn't be where it is seen.
    struct TransformInformation {
        Vector3 position; // of the middle
        float width = 0;
        float height = 0;
        CollisionShape collisionShape = CollisionShape::Circle;
        float sizeMultiplier = 0; // of targets at the goal's frame
    };
    // How a circle target moves.
    struct MovementInformation {
        float leftLimit = 0;
        float rightLimit = 0;
        float topLimit = 0;
        float bottomLimit = 0;
        Vector2 speedDirection; // metres per second
    };

    int TargetId = 0;
    CircleTargetMeshType MeshType{};
    // The current shot went through it.
    bool IsHit = false;

    TargetPosition TargetType() const { return targetType; }
    void SetTargetType(TargetPosition value) { targetType = value; }
    bool IsPostTarget() const { return targetType <= TargetPosition::PostRight; }
    const TransformInformation& TransformInfo() const { return transformInfo; }

    const Ref<Animator>& GetAnimator() const { return animator; }
    const Ref<Renderer>& MeshRenderer() const { return meshRenderer; }
    const Ref<Renderer>& GoldGlow() const { return goldGlow; }
    const Ref<TextMesh>& AmountTextGold() const { return amountTextGold; }
    const Ref<TextMesh>& AmountText() const { return amountText; }

    void TickStart(const std::optional<MovementInformation>& movement, const TransformInformation& transform);
    void TickUpdate();
    void OnScenarioStart();
    // Also for those that weren't hit.
    void OnGoalScored();

    // Does nothing while it is hidden.
    void SetTrigger(std::string_view animationName);
    void ActivateGlow(const std::string& amount);
    float TintAlpha() const;
    void SetTintAlpha(float value);
    void SetAmountAlpha(float value);

protected:
    void HandleFieldsAnimated() override;

private:
    Routine FadeOutGlow();
    void SetGlowAlpha(float value);

    TargetPosition targetType = TargetPosition::PostLeft;
    Ref<Animator> animator;
    Ref<Renderer> meshRenderer;  // its material has a "_TintColor"
    Ref<Renderer> goldGlow;      // its material has an "_Alpha"; may be missing, like its text
    Ref<TextMesh> amountTextGold;
    Ref<TextMesh> amountText;
    // Animated: how much of its tint is seen.
    float shine = 1;

    std::optional<float> tintAlpha; // once it was set
    TransformInformation transformInfo;
    std::optional<MovementInformation> movementInformation;
};

class CircleTargetRenderer final : public TargetRenderer {
    REFLECTED(CircleTargetRenderer);

public:
    float Size = 0;
};
