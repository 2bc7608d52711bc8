#pragma once

#include "match/ball/BallController.h"

// How the crowd takes part: it sways while nothing happens, rises with a shot, jumps after a goal, and sighs when a ball
// goes past that nobody saved, or into the wall. Only its material changes.
class CrowdMood final : public Component {
    REFLECTED(CrowdMood);

protected:
    void HandleStart() override;
    void HandleUpdate() override;

private:
    void Cheer(float howMuch) { joy = std::max(joy, howMuch); }
    void OnBallShot();
    void OnHitGoalkeeper();
    void OnPostHit() { Cheer(0.4f); }
    void OnGoalScored(Vector3);
    void OnOutOfBounds(Vector3) { Sigh(); }
    void Sigh();

    Ref<BallController> ball;
    std::vector<Ref<MeshRenderer>> crowd;

    bool isHoping = false; // for the ball that flies
    float joy = 0; // 0 to 1; above it the crowd goes on jumping for a while
};
