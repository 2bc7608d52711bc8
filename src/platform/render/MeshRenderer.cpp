#include "platform/render/MeshRenderer.h"

#include "platform/render/inside/DrawList.h"
#include "platform/scene/Destruction.h"
#include "platform/scene/SceneObject.h"
#include "platform/scene/Transform.h"

DESCRIBE(MeshFilter) { type.Base<Component>().PrivateField("mesh", &MeshFilter::mesh); }
DESCRIBE(MeshRenderer) { type.Base<Renderer>(); }

void MeshFilter::SetSharedMesh(const Ref<Mesh>& value) {
    Destroy(std::exchange(ownMesh, nullptr));
    mesh = value;
}

Ref<Mesh> MeshFilter::OwnMesh() {
    if (!ownMesh) {
        ownMesh = MakeObject<Mesh>();
        if (mesh)
            ownMesh->CopyFrom(*mesh);
    }
    return ownMesh;
}

void MeshFilter::HandleDestroy() {
    Destroy(ownMesh);
    Component::HandleDestroy();
}

const Mesh* MeshRenderer::DrawnMesh() const {
    if (!filter)
        filter = GetComponent<MeshFilter>();
    return filter ? filter->DrawnMesh() : nullptr;
}

Bounds MeshRenderer::GetBounds() const {
    const Mesh* mesh = DrawnMesh();
    return mesh ? Transformed(mesh->GetBounds(), GetTransform().LocalToWorld()) : Bounds{GetTransform().Position(), {}};
}

void MeshRenderer::AddTo(DrawList& list) {
    const Mesh* mesh = DrawnMesh();
    if (!mesh)
        return;
    const Matrix4x4& world = GetTransform().LocalToWorld();
    const bool isSeen = list.Sees(mesh->GetBounds(), world);
    for (int slot = 0; slot < mesh->SlotCount(); ++slot) {
        const Material* material = DrawnMaterial(slot);
        if (isSeen || (material && material->GetShader() && material->GetShader()->PlacesItself()))
            list.Add(*this, *mesh, slot, material, world);
    }
}
