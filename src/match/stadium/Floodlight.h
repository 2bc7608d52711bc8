#pragma once

#include "platform/base/Reflect.h"
#include "platform/scene/Component.h"
#include "platform/scene/Transform.h"

// The light that throws the shadows. It shines on the part of the pitch between the ball's spot and the goal, always
// from the same side.
class Floodlight final : public Component {
    REFLECTED(Floodlight);

protected:
    void HandleLateUpdate() override;

private:
    Ref<Transform> spot;
    float distance = 20;
};
