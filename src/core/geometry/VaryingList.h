#pragma once

#include "core/containers/BetterList.h"
#include "platform/math/Color.h"

#include <functional>
#include <span>

class Mesh;

namespace Kavrin::Util::BaseLib {

// A list of what belongs to the vertices of geometry that is built anew every frame. Knows its channel of a mesh, which
// takes the part in use straight from the buffer.
template <class T>
class VaryingList : public BetterList<T> {
public:
    using ArrayAction = std::function<void(std::span<const T>)>;

    virtual ~VaryingList() = default;

    // Hands the first elements, as many as there are, to the action or else to the mesh.
    void ApplyArrayToMesh(int length, Mesh* mesh = nullptr, const ArrayAction& action = nullptr) {
        const int count = std::min(length, this->size);
        if (count < 1)
            return;
        const std::span<const T> used(this->buffer.data(), std::size_t(count));
        if (action)
            action(used);
        else if (mesh)
            DefaultMeshAction(*mesh, used);
        else
            throw NullReferenceException("There is no mesh to take the list.");
    }
    void TrimBuffer(const ArrayAction& action) { ApplyArrayToMesh(this->size, nullptr, action); }

protected:
    virtual void DefaultMeshAction(Mesh& mesh, std::span<const T> values) = 0;
};

// Triangle indices.
class VaryingIntList : public VaryingList<int> {
    void DefaultMeshAction(Mesh& mesh, std::span<const int> values) override;
};

class VaryingVector2List : public VaryingList<Vector2> {
    void DefaultMeshAction(Mesh& mesh, std::span<const Vector2> values) override;
};

class VaryingUV2List : public VaryingVector2List {
    void DefaultMeshAction(Mesh& mesh, std::span<const Vector2> values) override;
};

class VaryingUV3List : public VaryingVector2List {
    void DefaultMeshAction(Mesh& mesh, std::span<const Vector2> values) override;
};

// Positions. Lists of normals are handed over with an action, or are VaryingNormalLists.
class VaryingVector3List : public VaryingList<Vector3> {
    void DefaultMeshAction(Mesh& mesh, std::span<const Vector3> values) override;
};

class VaryingNormalList : public VaryingVector3List {
    void DefaultMeshAction(Mesh& mesh, std::span<const Vector3> values) override;
};

// Tangents.
class VaryingVector4List : public VaryingList<Vector4> {
    void DefaultMeshAction(Mesh& mesh, std::span<const Vector4> values) override;
};

class VaryingColorList : public VaryingList<Color> {
    void DefaultMeshAction(Mesh& mesh, std::span<const Color> values) override;
};

class VaryingColor32List : public VaryingList<Color32> {
    void DefaultMeshAction(Mesh& mesh, std::span<const Color32> values) override;
};

} // namespace Kavrin::Util::BaseLib
