#pragma once

#include "platform/animation/Skeleton.h"
#include "platform/render/Mesh.h"
#include "platform/render/Renderer.h"

// Draws a mesh that hangs on a skeleton. What moves that is the first ISkeletonPose on its object or above it; without
// one, or while nothing moves, the mesh stands as it was made.
class SkinnedMeshRenderer final : public Renderer {
public:
    const Ref<Mesh>& SharedMesh() const { return mesh; }
    void SetSharedMesh(const Ref<Mesh>& value) { mesh = value; }

    Bounds GetBounds() const override;

protected:
    void AddTo(DrawList& list) override;

private:
    struct Posed {
        std::span<const Matrix4x4> bones;
        const Matrix4x4* world;
    };
    Posed FindPose() const;
    // Of the mesh as it is posed, in the space that the pose is in.
    Bounds PosedBounds(const Posed& posed) const;

    Ref<Mesh> mesh;
    Ref<Mesh> plainMesh; // with few points, for his shadow
    mutable Ref<Component> poser;
    // Around what hangs on each joint.
    mutable std::vector<std::optional<Bounds>> jointBounds;
    mutable const Mesh* jointBoundsMesh = nullptr;

    REFLECTED(SkinnedMeshRenderer);
};
