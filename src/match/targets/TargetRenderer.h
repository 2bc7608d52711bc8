#pragma once

#include "match/records/LevelInfo.h"
#include "platform/scene/Component.h"

#include <optional>

// A part of the goal that brings points.
class TargetRenderer : public Component {
    REFLECTED(TargetRenderer);

public:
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
    const TransformInformation& TransformInfo() const { return transformInfo; }

    void TickStart(const std::optional<MovementInformation>& movement, const TransformInformation& transform);
    void TickUpdate();

private:
    TargetPosition targetType = TargetPosition::PostLeft;
    TransformInformation transformInfo;
    std::optional<MovementInformation> movementInformation;
};
