#include "match/ball/BallTrailRenderer.h"

#include "platform/scene/SceneObject.h"
#include "platform/scene/Time.h"

DESCRIBE(BallTrailRenderer) {
    type.Base<Component>()
        PRIVATE_FIELDS(BallTrailRenderer, followTarget, trailWidth, trailShrinkingSpeed, tilingCoeff, trailTextures);
}

void BallTrailRenderer::OnBallShot(BallType ballType) {
    Reset();
    const Ref<Texture>& texture = trailTextures.at(std::size_t(ballType));
    const Ref<Material> material = GetComponent<MeshRenderer>()->OwnMaterial();
    material->SetTexture("_MainTex", texture);
    material->SetTexture("_TrailTex", texture);
    shouldDrawTrail = true;
    shouldMakeTrailLonger = true;
}

void BallTrailRenderer::OnScenarioFinished() {
    Reset();
    shouldDrawTrail = false;
}

void BallTrailRenderer::Reset() {
    ballPositions.clear();
    ballUVs.clear();
    ballTriangles.clear();
    uvPosition = 0;
    GetComponent<MeshFilter>()->OwnMesh()->Clear();
}

void BallTrailRenderer::HandleUpdate() {
    if (!shouldDrawTrail)
        return;
    if (shouldMakeTrailLonger)
        Lengthen();
    FillMesh();
    Narrow();
}

void BallTrailRenderer::Lengthen() {
    const Vector3 place = followTarget->Position();
    ballPositions.push_back(place - Vector3{trailWidth / 2, 0, 0});
    ballPositions.push_back(place + Vector3{trailWidth / 2, 0, 0});
    if (const int count = int(ballPositions.size()); count > 3) {
        uvPosition += Distance(ballPositions[count - 1], ballPositions[count - 3]) * tilingCoeff;
        ballTriangles.insert(ballTriangles.end(), {count - 4, count - 3, count - 2, count - 3, count - 2, count - 1});
    }
    static const ShaderProperty Head("_Head");
    GetComponent<MeshRenderer>()->OwnMaterial()->SetFloat(Head, uvPosition);
    ballUVs.push_back({0, uvPosition});
    ballUVs.push_back({1, uvPosition});
}

void BallTrailRenderer::FillMesh() {
    const Ref<Mesh> mesh = GetComponent<MeshFilter>()->OwnMesh();
    mesh->SetPositions(ballPositions);
    mesh->SetUV1(ballUVs);
    mesh->SetIndices(ballTriangles);
}

void BallTrailRenderer::Narrow() {
    const float step = trailShrinkingSpeed * Time::Delta();
    for (std::size_t i = 0; i + 1 < ballPositions.size(); i += 2) {
        float& left = ballPositions[i].x;
        float& right = ballPositions[i + 1].x;
        if (left >= right)
            continue;
        left += step;
        right -= step;
        if (left > right)
            left = right;
    }
}
