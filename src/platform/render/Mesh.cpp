#include "platform/render/Mesh.h"

#include "platform/assets/AssetKind.h"
#include "platform/assets/ValueReader.h"
#include "platform/base/Exception.h"
#include "platform/render/inside/MeshBuffers.h"

namespace {

struct Corners {
    int a;
    int b;
    int c;
};

// Leaves out triangles with corners that aren't there.
template <class Visit>
void ForEachTriangle(const Mesh& mesh, Visit visit) {
    const std::vector<int>& indices = mesh.Indices();
    const auto exists = [count = unsigned(mesh.VertexCount())](int index) { return unsigned(index) < count; };
    for (std::size_t i = 0; i + 2 < indices.size(); i += 3)
        if (exists(indices[i]) && exists(indices[i + 1]) && exists(indices[i + 2]))
            visit(Corners{indices[i], indices[i + 1], indices[i + 2]});
}

// Appends one part's channel, brought to the part's number of vertices.
template <class T, class U, class Convert>
void Append(std::vector<T>& target, const std::vector<U>& source, int vertexCount, const T& missing, Convert convert) {
    const std::size_t start = target.size();
    target.resize(start + std::size_t(vertexCount), missing);
    std::transform(source.begin(), source.begin() + std::min<std::ptrdiff_t>(std::ssize(source), vertexCount),
                   target.begin() + std::ptrdiff_t(start), convert);
}

} // namespace

// Small ones are written by hand: positions=[(0 0 0) ...] uv1=[...] indices=[...].
DESCRIBE(Mesh) {
    type.Mark<AssetKind>("mesh", [](const AssetFile& file) -> std::unique_ptr<Object> {
        auto mesh = std::make_unique<Mesh>();
        for (const SyntaxField& field : ParseSyntax(file.ReadText()).fields) {
            const auto read = [&field](auto values) {
                ValueReader().Read(TypeOf<decltype(values)>(), &values, field.value);
                return values;
            };
            if (field.name == "positions")
                mesh->SetPositions(read(std::vector<Vector3>()));
            else if (field.name == "normals")
                mesh->SetNormals(read(std::vector<Vector3>()));
            else if (field.name == "uv1")
                mesh->SetUV1(read(std::vector<Vector2>()));
            else if (field.name == "indices")
                mesh->SetIndices(read(std::vector<int>()));
            else
                throw FormatException("a mesh has no " + field.name);
        }
        return mesh;
    });
}

static unsigned lastVersion = 0;
void Mesh::MarkChanged(MeshChannel channel) { versions[std::size_t(channel)] = ++lastVersion; }
void Mesh::MarkAllChanged() { versions.fill(++lastVersion); }

template <class T>
void Mesh::Set(MeshChannel channel, std::vector<T>& target, std::span<const T> values) {
    target.assign(values.begin(), values.end());
    MarkChanged(channel);
}

void Mesh::SetPositions(std::span<const Vector3> values) { Set(MeshChannel::Positions, positions, values); }
void Mesh::SetNormals(std::span<const Vector3> values) { Set(MeshChannel::Normals, normals, values); }
void Mesh::SetTangents(std::span<const Vector4> values) { Set(MeshChannel::Tangents, tangents, values); }
void Mesh::SetUV1(std::span<const Vector2> values) { Set(MeshChannel::UV1, uv1, values); }
void Mesh::SetUV2(std::span<const Vector2> values) { Set(MeshChannel::UV2, uv2, values); }
void Mesh::SetUV3(std::span<const Vector2> values) { Set(MeshChannel::UV3, uv3, values); }
void Mesh::SetBoneWeights(std::span<const ::BoneWeights> values) {
    Set(MeshChannel::BoneWeights, boneWeights, values);
}

void Mesh::SetIndices(std::span<const int> values) {
    slots.clear();
    Set(MeshChannel::Indices, indices, values);
}

void Mesh::SetSlots(std::span<const MeshSlot> values) {
    for (const MeshSlot& slot : values)
        if (slot.firstIndex < 0 || slot.indexCount < 0 || slot.firstIndex + slot.indexCount > int(indices.size()))
            throw ArgumentOutOfRangeException("values");
    slots.assign(values.begin(), values.end());
    MarkChanged(MeshChannel::Indices);
}

MeshBuffers& Mesh::Buffers() const {
    if (!buffers)
        buffers = std::make_shared<MeshBuffers>();
    return *buffers;
}

void Mesh::SetColors(std::span<const Color32> values) {
    floatColors.clear();
    Set(MeshChannel::Colors, byteColors, values);
}

void Mesh::SetColors(std::span<const Color> values) {
    byteColors.clear();
    Set(MeshChannel::Colors, floatColors, values);
}

void Mesh::Clear() {
    positions.clear();
    normals.clear();
    tangents.clear();
    byteColors.clear();
    floatColors.clear();
    uv1.clear();
    uv2.clear();
    uv3.clear();
    boneWeights.clear();
    indices.clear();
    slots.clear();
    MarkAllChanged();
}

void Mesh::CopyFrom(const Mesh& other) {
    positions = other.positions;
    normals = other.normals;
    tangents = other.tangents;
    byteColors = other.byteColors;
    floatColors = other.floatColors;
    uv1 = other.uv1;
    uv2 = other.uv2;
    uv3 = other.uv3;
    boneWeights = other.boneWeights;
    indices = other.indices;
    slots = other.slots;
    MarkAllChanged();
}

void Mesh::RecalculateNormals() {
    normals.assign(positions.size(), Vector3::Zero);
    ForEachTriangle(*this, [this](const Corners& corner) {
        // As long as the triangle is large, so that large ones count more.
        const Vector3& a = positions[std::size_t(corner.a)];
        const Vector3 normal = Cross(positions[std::size_t(corner.b)] - a, positions[std::size_t(corner.c)] - a);
        for (const int index : {corner.a, corner.b, corner.c})
            normals[std::size_t(index)] += normal;
    });
    for (Vector3& normal : normals) {
        // Small triangles have a direction, too.
        const float length = Length(normal);
        if (length > 0)
            normal /= length;
    }
    MarkChanged(MeshChannel::Normals);
}

const Bounds& Mesh::GetBounds() const {
    if (boundsVersion == Version(MeshChannel::Positions))
        return bounds;
    boundsVersion = Version(MeshChannel::Positions);
    bounds = {};
    if (!positions.empty()) {
        Vector3 min = positions.front();
        Vector3 max = min;
        for (const Vector3& position : positions) {
            min = Min(min, position);
            max = Max(max, position);
        }
        bounds = Bounds::FromMinMax(min, max);
    }
    return bounds;
}

void Mesh::Combine(std::span<const Part> parts) {
    const auto any = [parts](auto channel) {
        return std::any_of(parts.begin(), parts.end(), [&](const Part& part) { return !(part.mesh.*channel).empty(); });
    };
    const bool hasNormals = any(&Mesh::normals);
    const bool hasTangents = any(&Mesh::tangents);
    const bool hasFloatColors = any(&Mesh::floatColors);
    const bool hasByteColors = any(&Mesh::byteColors);
    const auto same = [](const auto& value) { return value; };

    // Filled apart, since one of the parts may be this mesh.
    Mesh result;
    for (const auto& [mesh, placement] : parts) {
        const int count = mesh.VertexCount();
        const int firstVertex = result.VertexCount();
        Append(result.positions, mesh.positions, count, Vector3::Zero,
               [&](const Vector3& position) { return placement.TransformPoint(position); });
        if (hasNormals) {
            const Matrix4x4 turn = Transposed(Inverse(placement));
            Append(result.normals, mesh.normals, count, Vector3::Zero,
                   [&](const Vector3& normal) { return Normalized(turn.TransformDirection(normal)); });
        }
        if (hasTangents)
            Append(result.tangents, mesh.tangents, count, Vector4::Zero, [&](const Vector4& tangent) {
                const Vector3 turned = Normalized(placement.TransformDirection({tangent.x, tangent.y, tangent.z}));
                return Vector4{turned.x, turned.y, turned.z, tangent.w};
            });
        if (hasFloatColors && !mesh.byteColors.empty())
            Append(result.floatColors, mesh.byteColors, count, Color::White, ToColor);
        else if (hasFloatColors)
            Append(result.floatColors, mesh.floatColors, count, Color::White, same);
        else if (hasByteColors)
            Append(result.byteColors, mesh.byteColors, count, Color32{255, 255, 255, 255}, same);
        for (const auto channel : {&Mesh::uv1, &Mesh::uv2, &Mesh::uv3})
            if (any(channel))
                Append(result.*channel, mesh.*channel, count, Vector2::Zero, same);

        const bool isMirrored = Determinant(placement) < 0;
        ForEachTriangle(mesh, [&](Corners corner) {
            if (isMirrored)
                std::swap(corner.b, corner.c);
            result.indices.insert(result.indices.end(),
                                  {firstVertex + corner.a, firstVertex + corner.b, firstVertex + corner.c});
        });
    }

    CopyFrom(result);
}
