#include "ui/render/core/UIGeometry.h"

#include "core/logger/NLog.h"
#include "platform/render/Mesh.h"
#include "platform/scene/Transform.h"

using namespace Kavrin::Util::BaseLib;

constinit VaryingVector3List UIGeometry::vertBuffer;
constinit VaryingNormalList UIGeometry::normBuffer;
constinit VaryingVector4List UIGeometry::tanBuffer;
constinit VaryingVector2List UIGeometry::uvBuffer;
constinit VaryingColor32List UIGeometry::colorBuffer;
constinit VaryingUV2List UIGeometry::uv2Buffer;
constinit VaryingUV3List UIGeometry::uv3Buffer;
constinit VaryingIntList UIGeometry::mIndices;

namespace {

constexpr int VertexLimit = 65000;

std::vector<std::unique_ptr<UIGeometry>>& Pool() {
    static auto& pool = *new std::vector<std::unique_ptr<UIGeometry>>();
    return pool;
}

} // namespace

std::unique_ptr<UIGeometry> UIGeometry::Fetch() {
    auto& pool = Pool();
    if (pool.empty())
        return std::make_unique<UIGeometry>();
    auto geometry = std::move(pool.back());
    pool.pop_back();
    return geometry;
}

// Those of long texts aren't kept: each in the pool would serve one in turn, and stay as large.
void UIGeometry::Release(std::unique_ptr<UIGeometry> geometry) {
    constexpr int MostCorners = 64;
    if (geometry->verts.Capacity() <= MostCorners)
        Pool().push_back(std::move(geometry));
}

namespace {

// For widgets that aren't turned, which nearly all are. As the two don't overlap, several numbers go through at once.
void ScaleAndMove(const Vector3* __restrict from, Vector3* __restrict to, int count, Vector3 scale, Vector3 offset) {
    for (int i = 0; i < count; ++i)
        to[i] = {from[i].x * scale.x + offset.x, from[i].y * scale.y + offset.y, from[i].z * scale.z + offset.z};
}

bool IsTurned(const Matrix4x4& m) {
    return m(0, 1) != 0 || m(0, 2) != 0 || m(1, 0) != 0 || m(1, 2) != 0 || m(2, 0) != 0 || m(2, 1) != 0;
}

} // namespace

void UIGeometry::Clear() {
    verts.size = 0;
    mRtpVerts.size = 0;
    uvs.size = 0;
    uvs2.size = 0;
    uvs3.size = 0;
    cols.size = 0;
    normalsGenerated = false;
}

void UIGeometry::ApplyTransform(const Matrix4x4& worldToLocal, bool generateNormals, const Transform& widget) {
    const int count = verts.size;
    mRtpVerts.size = count;
    if (count == 0)
        return;
    if (mRtpVerts.Capacity() < count)
        mRtpVerts.MakeLargerThan(count);

    const Matrix4x4 toPanel = worldToLocal * widget.LocalToWorld();
    const Vector3* const from = verts.buffer.data();
    Vector3* const to = mRtpVerts.buffer.data();
    if (!IsTurned(toPanel))
        ScaleAndMove(from, to, count, {toPanel(0, 0), toPanel(1, 1), toPanel(2, 2)}, toPanel.Position());
    else
        for (int i = 0; i < count; ++i)
            to[i] = toPanel.TransformPoint(from[i]);

    normalsGenerated = generateNormals;
    if (!generateNormals)
        return;
    const Vector3 tangent = Normalized(toPanel.TransformDirection(Vector3::Right));
    mRtpNormal = Normalized(toPanel.TransformDirection(Vector3::Back));
    mRtpTan = {tangent.x, tangent.y, tangent.z, -1};
}

void UIGeometry::WriteIndexToUV2(int index) {
    uvs2.size = 0;
    uvs2.AddRange({float(index) + 0.5f, 0}, verts.size);
}

void UIGeometry::GeometryToBuffers(bool onlyPlaces) const {
    mRtpVerts.CopyTo(vertBuffer);
    if (onlyPlaces)
        return;
    uvs.CopyTo(uvBuffer);
    cols.CopyTo(colorBuffer);
    uvs2.CopyTo(uv2Buffer);
    uvs3.CopyTo(uv3Buffer);
    if (normalsGenerated) {
        normBuffer.AddRange(mRtpNormal, mRtpVerts.size);
        tanBuffer.AddRange(mRtpTan, mRtpVerts.size);
    }
}

void UIGeometry::BuffersToMesh(Mesh& mesh) {
    const int count = vertBuffer.size;
    if (count < 1 || count % 4 != 0) {
        ClearBuffers();
        return NLog::FatalError("UIWidgets must fill the buffer with 4 vertices per quad. Found " +
                                std::to_string(count));
    }
    if (count >= VertexLimit) {
        ClearBuffers();
        return NLog::FatalError("Too many vertices on one panel: " + std::to_string(count));
    }

    const int indexCount = count / 2 * 3;
    for (int corner = mIndices.size / 3 * 2; corner < count; corner += 4)
        for (const int step : {0, 2, 1, 2, 0, 3})
            mIndices.Add(corner + step);

    const int previousCount = mesh.VertexCount();
    // What only some of the widgets have is not looked at.
    const auto apply = [count, &mesh](auto& buffer) {
        if (buffer.size == count)
            buffer.ApplyArrayToMesh(count, &mesh);
    };
    apply(vertBuffer);
    apply(uvBuffer);
    apply(colorBuffer);
    if (count != previousCount)
        mIndices.ApplyArrayToMesh(indexCount, &mesh);
    apply(normBuffer);
    apply(tanBuffer);
    apply(uv2Buffer);
    apply(uv3Buffer);
    ClearBuffers();
}

void UIGeometry::ClearBuffers() {
    vertBuffer.size = 0;
    normBuffer.size = 0;
    tanBuffer.size = 0;
    uvBuffer.size = 0;
    colorBuffer.size = 0;
    uv2Buffer.size = 0;
    uv3Buffer.size = 0;
}
