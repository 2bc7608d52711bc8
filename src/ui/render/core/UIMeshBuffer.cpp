/*
 * Hands out two meshes in turn, creating each on first use and noting the content version its
 * caller gives.
 */
#include "ui/render/core/UIMeshBuffer.h"

#include "platform/render/Mesh.h"
#include "platform/scene/Destruction.h"
#include "ui/render/core/UIGeometry.h"

const Ref<Mesh>& UIMeshBuffer::GetMesh(unsigned contentVersion) {
    Ref<Mesh>& mesh = even ? mesh1 : mesh0;
    versions[even ? 1 : 0] = contentVersion;
    // PeekMesh and NextHas read this flag, so it is flipped only once the version is stored.
    even = !even;
    if (!mesh)
        mesh = MakeObject<Mesh>();
    else if (mesh->VertexCount() != UIGeometry::vertBuffer.size)
        mesh->Clear();
    return mesh;
}

void UIMeshBuffer::Clear() {
    Destroy(mesh0);
    Destroy(mesh1);
}

void UIMeshBuffer::Reset() {
    for (const Ref<Mesh>& mesh : {mesh0, mesh1})
        if (mesh)
            mesh->Clear();
    versions[0] = versions[1] = 0;
    even = false;
}
