#pragma once

#include "platform/render/Mesh.h"

// New meshes made of others. They belong to the caller, who destroys them.
namespace Kavrin::Util::EngineLib::MeshExtensions {

// What it looks like, without its skeleton.
Ref<Mesh> MakeCopy(const Mesh& mesh);
// With corners and normals moved; the tangents stay as they are.
Ref<Mesh> TransformMeshVertices(const Mesh& mesh, const Matrix4x4& matrix);

} // namespace Kavrin::Util::EngineLib::MeshExtensions
