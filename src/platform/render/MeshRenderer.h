#pragma once

#include "platform/render/Mesh.h"
#include "platform/render/Renderer.h"

// Holds the mesh that a MeshRenderer on the same object draws.
class MeshFilter final : public Component {
public:
    const Ref<Mesh>& SharedMesh() const { return mesh; }
    void SetSharedMesh(const Ref<Mesh>& value);
    // This object's own copy, made when it is first asked for; an empty one without a shared one.
    Ref<Mesh> OwnMesh();
    // The own copy, or the shared one, or nullptr.
    const Mesh* DrawnMesh() const { return ownMesh ? ownMesh.Get() : mesh.Get(); }

protected:
    void HandleDestroy() override;

private:
    Ref<Mesh> mesh;
    Ref<Mesh> ownMesh;

    REFLECTED(MeshFilter);
};

class MeshRenderer final : public Renderer {
public:
    Bounds GetBounds() const override;

protected:
    void AddTo(DrawList& list) override;

private:
    const Mesh* DrawnMesh() const;

    mutable Ref<MeshFilter> filter;

    REFLECTED(MeshRenderer);
};
