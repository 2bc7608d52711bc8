#include "match/stadium/Floodlight.h"

#include "platform/scene/SceneObject.h"

DESCRIBE(Floodlight) {
    type.Base<Component>().PrivateField("spot", &Floodlight::spot).PrivateField("distance", &Floodlight::distance);
}

void Floodlight::HandleLateUpdate() {
    // Walls stand some nine metres before the ball.
    const Vector3 middle = spot->Position() * 0.33f;
    GetTransform().SetPosition(middle - GetTransform().Forward() * distance);
}
