/*
 * Builds new meshes from existing ones, either by copying them stream by stream or by combining a
 * single part under a matrix.
 */
#include "engine/extensions/MeshExtensions.h"

#include "platform/scene/Destruction.h"

namespace Kavrin::Util::EngineLib {

Ref<Mesh> MeshExtensions::MakeCopy(const Mesh& mesh) {
    const Ref<Mesh> copy = MakeObject<Mesh>();
    copy->SetPositions(mesh.Positions());
    copy->SetUV1(mesh.UV1());
    copy->SetUV2(mesh.UV2());
    copy->SetNormals(mesh.Normals());
    copy->SetTangents(mesh.Tangents());
    // The byte colours are copied only when there are no float colours, so a mesh that has both
    // keeps the float ones.
    if (mesh.FloatColors().empty())
        copy->SetColors(mesh.ByteColors());
    else
        copy->SetColors(mesh.FloatColors());
    copy->SetIndices(mesh.Indices());
    return copy;
}

Ref<Mesh> MeshExtensions::TransformMeshVertices(const Mesh& mesh, const Matrix4x4& matrix) {
    const Ref<Mesh> result = MakeObject<Mesh>();
    // A list of one part: combining is used here just to apply the matrix.
    const Mesh::Part parts[] = {{mesh, matrix}};
    result->Combine(parts);
    result->SetTangents(mesh.Tangents());
    return result;
}

} // namespace Kavrin::Util::EngineLib
