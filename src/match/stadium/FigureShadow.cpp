#include "match/stadium/FigureShadow.h"

#include "match/stadium/LightingManager.h"
#include "platform/base/Exception.h"
#include "platform/scene/SceneObject.h"

#include <algorithm>

namespace {

constexpr float HeightOverGrass = 0.012f;
constexpr float Strength = 0.6f;
constexpr float StrengthBesideCastShadows = 0.3f;

struct Part {
    const char* joint;
    float radius;
};
constexpr Part Parts[] = {{"hips", 0.65f}, {"toe_L", 0.22f}, {"toe_R", 0.22f}};

constexpr Vector2 Corners[] = {{-1, -1}, {-1, 1}, {1, 1}, {1, -1}};
constexpr int CornersOfTriangles[] = {0, 1, 2, 0, 2, 3};

} // namespace

DESCRIBE(FigureShadow) { type.Base<Component>(); }

void FigureShadow::HandleStart() {
    animator = GetSceneObject().GetComponentInParent<Animator>();
    mesh = GetComponent<MeshFilter>()->OwnMesh();

    const std::vector<Joint>& joints = animator->Controller()->GetSkeleton()->joints;
    std::vector<Vector2> sides;
    std::vector<int> indices;
    for (const Part& part : Parts) {
        const auto found = std::find_if(joints.begin(), joints.end(), [&](const Joint& joint) { return joint.name == part.joint; });
        if (found == joints.end())
            throw KeyNotFoundException(std::string("A shadow falls from the missing joint \"") + part.joint + "\"");
        spots.push_back({int(found - joints.begin()), Inverse(found->inverseBind).TransformPoint({}), part.radius});
        for (const int corner : CornersOfTriangles)
            indices.push_back(int(sides.size()) + corner);
        sides.insert(sides.end(), std::begin(Corners), std::end(Corners));
    }
    FillMesh();
    mesh->SetUV1(sides);
    mesh->SetIndices(indices);
}

void FigureShadow::HandleWillBeDrawn() {
    if (mesh)
        FillMesh();
}

// The higher something is over its place, the wider and fainter its shadow.
void FigureShadow::FillMesh() {
    const std::span<const Matrix4x4> bones = animator->BoneMatrices();
    std::vector<Vector3> positions;
    std::vector<Vector2> strengths;
    const float strength = LightingManager::CastsShadows() ? StrengthBesideCastShadows : Strength;
    for (const Spot& spot : spots) {
        const Vector3 place = bones.empty() ? spot.standing : bones[std::size_t(spot.joint)].TransformPoint(spot.standing);
        const float height = std::max(place.y - spot.standing.y, 0.0f);
        const float radius = spot.radius * (1 + 0.35f * height);
        for (const Vector2& side : Corners) {
            positions.push_back({place.x + side.x * radius, HeightOverGrass, place.z + side.y * radius});
            strengths.push_back({strength / (1 + 0.6f * height * height), 0});
        }
    }
    mesh->SetPositions(positions);
    mesh->SetUV2(strengths);
}
