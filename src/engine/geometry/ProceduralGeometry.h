#pragma once

#include "platform/render/Mesh.h"

// Simple meshes made by code. They belong to the caller, who destroys them.
namespace Kavrin::Util::EngineLib::ProceduralGeometry {

// A unit square that faces -z, its centre at the origin.
Ref<Mesh> GenerateQuad();
// Flat sides, its centre at the origin.
Ref<Mesh> GenerateBox(const Vector3& size);
inline Ref<Mesh> GenerateBox(float x, float y, float z) {
    return GenerateBox({x, y, z});
}
inline Ref<Mesh> GenerateCube(float size) {
    return GenerateBox({size, size, size});
}
// The smooth side of a cone or cylinder without its ends, from the origin down.
Ref<Mesh> GenerateCone(bool reverseNormals, int subdivisionsAround, int subdivisionsHeight, float topRadius,
                       float bottomRadius, float length);

// From the mesh's positions, first texture coordinates and normals. A texture without an area gives no finite tangents.
void CalculateMeshTangents(Mesh& mesh);

} // namespace Kavrin::Util::EngineLib::ProceduralGeometry
