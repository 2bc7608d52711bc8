#pragma once

#include "platform/render/MeshRenderer.h"
#include "records/squad/BallRecords.h"

// The ribbon that a flying ball leaves behind. Its corners are places in the world: its own object stands at the origin.
class BallTrailRenderer final : public Component {
    REFLECTED(BallTrailRenderer);

public:
    void OnBallShot(BallType ballType);
    // It grows no longer, only thinner.
    void OnGoalScored() { shouldMakeTrailLonger = false; }
    void OnScenarioFinished();
    void Reset();

protected:
    void HandleUpdate() override;

private:
    void Lengthen();
    void Narrow();
    void FillMesh();

    Ref<Transform> followTarget;
    float trailWidth = 0;
    float trailShrinkingSpeed = 0; // metres per second on each side
    float tilingCoeff = 0;         // pictures per metre
    std::vector<Ref<Texture>> trailTextures; // by type of ball

    std::vector<Vector3> ballPositions; // left, right, left, right, ...
    std::vector<Vector2> ballUVs;
    std::vector<int> ballTriangles;
    bool shouldDrawTrail = false;
    bool shouldMakeTrailLonger = false;
    float uvPosition = 0;
};
