#include "match/targets/TargetRenderer.h"

#include "platform/scene/SceneObject.h"
#include "platform/scene/Time.h"

DESCRIBE(TargetRenderer) { type.Base<Component>().PrivateField("targetType", &TargetRenderer::targetType); }

void TargetRenderer::TickStart(const std::optional<MovementInformation>& movement,
                               const TransformInformation& transform) {
    movementInformation = movement;
    transformInfo = transform;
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
