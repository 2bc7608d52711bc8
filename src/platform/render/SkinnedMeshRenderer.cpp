#include "platform/render/SkinnedMeshRenderer.h"

#include "platform/render/inside/DrawList.h"
#include "platform/scene/SceneObject.h"
#include "platform/scene/Transform.h"

DESCRIBE(SkinnedMeshRenderer) {
    type.Base<Renderer>()
        PRIVATE_FIELDS(SkinnedMeshRenderer, mesh, plainMesh);
}

namespace {

std::vector<std::optional<Bounds>> BoundsOfJoints(const Mesh& mesh) {
    std::vector<std::optional<Bounds>> result;
    const std::vector<BoneWeights>& weights = mesh.BoneWeights();
    for (std::size_t i = 0; i < std::min(weights.size(), mesh.Positions().size()); ++i)
        for (std::size_t k = 0; k < 4; ++k) {
            if (weights[i].weights[k] == 0)
                continue;
            const std::size_t joint = weights[i].joints[k];
            result.resize(std::max(result.size(), joint + 1));
            if (result[joint])
                result[joint]->Encapsulate(mesh.Positions()[i]);
            else
                result[joint] = Bounds{mesh.Positions()[i], {}};
        }
    return result;
}

} // namespace

SkinnedMeshRenderer::Posed SkinnedMeshRenderer::FindPose() const {
    if (!poser) {
        const Ref<ISkeletonPose> found = GetSceneObject().GetComponentInParent<ISkeletonPose>();
        poser = found.As<Component>();
    }
    const auto* pose = dynamic_cast<const ISkeletonPose*>(poser.Get());
    const std::span<const Matrix4x4> bones = pose ? pose->BoneMatrices() : std::span<const Matrix4x4>();
    return {bones, &(bones.empty() ? GetTransform() : poser->GetTransform()).LocalToWorld()};
}

Bounds SkinnedMeshRenderer::PosedBounds(const Posed& posed) const {
    if (posed.bones.empty())
        return mesh->GetBounds();
    if (jointBoundsMesh != mesh.Get()) {
        jointBounds = BoundsOfJoints(*mesh);
        jointBoundsMesh = mesh.Get();
    }
    std::optional<Bounds> all;
    for (std::size_t i = 0; i < std::min(jointBounds.size(), posed.bones.size()); ++i) {
        if (!jointBounds[i])
            continue;
        const Bounds part = Transformed(*jointBounds[i], posed.bones[i]);
        if (all)
            all->Encapsulate(part);
        else
            all = part;
    }
    return all.value_or(mesh->GetBounds());
}

Bounds SkinnedMeshRenderer::GetBounds() const {
    if (!mesh)
        return {GetTransform().Position(), {}};
    const Posed posed = FindPose();
    return Transformed(PosedBounds(posed), *posed.world);
}

void SkinnedMeshRenderer::AddTo(DrawList& list) {
    if (!mesh)
        return;
    const Posed posed = FindPose();
    if (!list.Sees(PosedBounds(posed), *posed.world))
        return;
    const Mesh& drawn = plainMesh && list.TakesPlainMeshes() ? *plainMesh : *mesh;
    for (int slot = 0; slot < drawn.SlotCount(); ++slot)
        list.Add(*this, drawn, slot, DrawnMaterial(slot), *posed.world, posed.bones);
}
