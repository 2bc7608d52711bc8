#pragma once

#include "match/ball/BallController.h"
#include "platform/math/Random.h"

// Photographers in the stands: a few all the time, many while the ball is in the air.
class StandFlashes final : public Component {
    REFLECTED(StandFlashes);

protected:
    void HandleUpdate() override;

private:
    void Flash();

    Ref<BallController> ball;
    Ref<MeshFilter> crowd;
    Ref<SceneObject> flash;
    float perSecond = 10;
    float perSecondOfShot = 90;

    // Its own, so that shots with the same seeds stay the same.
    Random random{1};
    float due = 0;
};
