#pragma once

#include "platform/base/Reflect.h"
#include "platform/math/Bounds.h"
#include "platform/math/Color.h"
#include "platform/math/Matrix4x4.h"

#include <array>
#include <memory>
#include <span>
#include <vector>

enum class MeshChannel { Positions, Normals, Tangents, Colors, UV1, UV2, UV3, BoneWeights, Indices };

// The joints of a skeleton that a vertex hangs on; the weights add up to 255.
struct BoneWeights {
    std::array<std::uint8_t, 4> joints{};
    std::array<std::uint8_t, 4> weights{};
};

// The triangles that one material draws.
struct MeshSlot {
    int firstIndex = 0;
    int indexCount = 0;
};

class MeshBuffers;

// Triangles with what belongs to their corners. A triangle's front is the side from which its corners go round
// clockwise. Every channel is taken from the first elements of any buffer, and keeps its memory when it is rewritten.
class Mesh : public Object {
    REFLECTED(Mesh);

public:
    void SetPositions(std::span<const Vector3> values);
    void SetNormals(std::span<const Vector3> values);
    void SetTangents(std::span<const Vector4> values);
    // Colours are bytes or floats, whichever came last.
    void SetColors(std::span<const Color32> values);
    void SetColors(std::span<const Color> values);
    void SetUV1(std::span<const Vector2> values);
    void SetUV2(std::span<const Vector2> values);
    void SetUV3(std::span<const Vector2> values);
    void SetBoneWeights(std::span<const BoneWeights> values);
    // Three for each triangle. One slot draws them all, until SetSlots divides them.
    void SetIndices(std::span<const int> values);
    void SetSlots(std::span<const MeshSlot> values);
    void Clear();
    void CopyFrom(const Mesh& other);

    int VertexCount() const { return int(positions.size()); }
    const std::vector<Vector3>& Positions() const { return positions; }
    const std::vector<Vector3>& Normals() const { return normals; }
    const std::vector<Vector4>& Tangents() const { return tangents; }
    const std::vector<Color32>& ByteColors() const { return byteColors; }
    const std::vector<Color>& FloatColors() const { return floatColors; }
    const std::vector<Vector2>& UV1() const { return uv1; }
    const std::vector<Vector2>& UV2() const { return uv2; }
    const std::vector<Vector2>& UV3() const { return uv3; }
    const std::vector<::BoneWeights>& BoneWeights() const { return boneWeights; }
    const std::vector<int>& Indices() const { return indices; }
    int SlotCount() const { return slots.empty() ? 1 : int(slots.size()); }
    MeshSlot Slot(int index) const {
        return slots.empty() ? MeshSlot{0, int(indices.size())} : slots[std::size_t(index)];
    }

    // Smooth where triangles share a vertex.
    void RecalculateNormals();
    // Always those of the current positions.
    const Bounds& GetBounds() const;

    // Another number after each change of a channel, for those who keep a copy of it elsewhere.
    unsigned Version(MeshChannel channel) const { return versions[std::size_t(channel)]; }
    // Of all channels: different for every state of every mesh.
    unsigned Version() const { return *std::max_element(versions.begin(), versions.end()); }

    struct Part {
        const Mesh& mesh;
        Matrix4x4 placement;
    };
    // Becomes all of these in one, each where its placement puts it. Where only some have a channel, the others get
    // zeros, or white. Skeletons and slots are left behind.
    void Combine(std::span<const Part> parts);

    // Its copy on the graphics chip. For the sources of this folder.
    MeshBuffers& Buffers() const;

private:
    template <class T>
    void Set(MeshChannel channel, std::vector<T>& target, std::span<const T> values);
    void MarkChanged(MeshChannel channel);
    void MarkAllChanged();

    std::vector<Vector3> positions;
    std::vector<Vector3> normals;
    std::vector<Vector4> tangents;
    std::vector<Color32> byteColors;
    std::vector<Color> floatColors;
    std::vector<Vector2> uv1;
    std::vector<Vector2> uv2;
    std::vector<Vector2> uv3;
    std::vector<::BoneWeights> boneWeights;
    std::vector<int> indices;
    std::vector<MeshSlot> slots;
    mutable std::shared_ptr<MeshBuffers> buffers;
    std::array<unsigned, 9> versions{};
    mutable Bounds bounds;
    mutable unsigned boundsVersion = 0; // Of the positions that they were made from.
};
