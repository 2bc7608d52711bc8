#include "platform/physics/SoftNet.h"

#include "platform/base/Exception.h"
#include "platform/physics/PhysicsWorld.h"
#include "platform/render/MeshRenderer.h"
#include "platform/scene/SceneObject.h"
#include "platform/scene/Transform.h"

void SoftNet::HandleEnable() {
    const Ref<MeshFilter> filter = GetComponent<MeshFilter>();
    if (!filter || !filter->SharedMesh())
        throw InvalidOperationException("\"" + Name() + "\" has no mesh to make a net of");
    const Mesh& mesh = *filter->SharedMesh();
    corners = mesh.Positions();
    for (Vector3& corner : corners)
        corner = GetTransform().TransformPoint(corner);
    std::vector<float> freedom;
    for (const Vector2& uv : mesh.UV2())
        freedom.push_back(uv.x);
    net = std::make_unique<PhysicsNet>(corners, mesh.Indices(), freedom);
    PhysicsWorld::Add(*net);
}

void SoftNet::HandleDisable() {
    if (net)
        PhysicsWorld::Remove(*net);
    net.reset();
}

void SoftNet::HandleUpdate() {
    if (!net || (isShownAtRest && !net->IsMoving()))
        return;
    isShownAtRest = !net->IsMoving();
    net->CopyTo(corners);
    const Matrix4x4 toLocal = GetTransform().WorldToLocal();
    for (Vector3& corner : corners)
        corner = toLocal.TransformPoint(corner);
    GetComponent<MeshFilter>()->OwnMesh()->SetPositions(corners);
}

DESCRIBE(SoftNet) { type.Base<Component>(); }
