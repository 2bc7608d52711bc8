#pragma once

#include "platform/base/Reflect.h"
#include "platform/math/Quaternion.h"
#include "platform/scene/Component.h"

class BallController;

// Turns what is seen of the ball as it rolls over the grass, and in the air as it last rolled. Of the body, whose child
// it lies on, it takes only the spin about the upright axis.
class BallRoll final : public Component {
    REFLECTED(BallRoll);

protected:
    void HandleWake() override;
    void HandleLateUpdate() override;

private:
    Ref<BallController> ball;
    Vector3 place;
    Quaternion bodyRotation = Quaternion::Identity;
    Vector3 turn; // its axis; as long as the degrees in a second
};
