#include "core/geometry/VaryingList.h"

#include "platform/render/Mesh.h"

namespace Kavrin::Util::BaseLib {

void VaryingIntList::DefaultMeshAction(Mesh& mesh, std::span<const int> values) { mesh.SetIndices(values); }
void VaryingVector2List::DefaultMeshAction(Mesh& mesh, std::span<const Vector2> values) { mesh.SetUV1(values); }
void VaryingUV2List::DefaultMeshAction(Mesh& mesh, std::span<const Vector2> values) { mesh.SetUV2(values); }
void VaryingUV3List::DefaultMeshAction(Mesh& mesh, std::span<const Vector2> values) { mesh.SetUV3(values); }
void VaryingVector3List::DefaultMeshAction(Mesh& mesh, std::span<const Vector3> values) { mesh.SetPositions(values); }
void VaryingNormalList::DefaultMeshAction(Mesh& mesh, std::span<const Vector3> values) { mesh.SetNormals(values); }
void VaryingVector4List::DefaultMeshAction(Mesh& mesh, std::span<const Vector4> values) { mesh.SetTangents(values); }
void VaryingColorList::DefaultMeshAction(Mesh& mesh, std::span<const Color> values) { mesh.SetColors(values); }
void VaryingColor32List::DefaultMeshAction(Mesh& mesh, std::span<const Color32> values) { mesh.SetColors(values); }

} // namespace Kavrin::Util::BaseLib
