#pragma once

#include "match/ball/BallController.h"

// How the crowd looks on: it sways while nothing happens, rises with a shot and jumps after a goal. Only its material
// changes.
class CrowdMood final : public Component {
    REFLECTED(CrowdMood);

protected:
    void HandleStart() override;
    void HandleUpdate() override;

private:
    void Cheer(float howMuch) { joy = std::max(joy, howMuch); }
    void OnBallShot() { Cheer(0.15f); }
    void OnNearMiss() { Cheer(0.4f); }
    void OnGoalScored(Vector3) { Cheer(1.6f); }

    Ref<BallController> ball;
    std::vector<Ref<MeshRenderer>> crowd;

    float joy = 0; // 0 to 1; above it the crowd goes on jumping for a while
};
