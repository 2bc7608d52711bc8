#pragma once

#include "core/geometry/VaryingList.h"
#include "platform/math/Matrix4x4.h"

#include <memory>

class Transform;

// The corners of one widget: as it filled them, and carried into the space of its panel. Four corners make a quad and go
// round it in turn. What the widgets of one draw call have to show is gathered in buffers that all panels share, and
// becomes a mesh from there.
class UIGeometry {
public:
    template <class T>
    using BetterList = Kavrin::Util::BaseLib::BetterList<T>;

    BetterList<Vector3> verts;
    BetterList<Vector2> uvs;
    // These two are empty or have an entry for each corner.
    BetterList<Vector2> uvs2; // colour over and share of grey
    BetterList<Vector2> uvs3; // place in the mask
    BetterList<Color32> cols;

    // In the panel's space.
    BetterList<Vector3> mRtpVerts;
    Vector3 mRtpNormal;
    Vector4 mRtpTan;
    bool normalsGenerated = false;

    // They come from a pool, with what their last owner left in them.
    static std::unique_ptr<UIGeometry> Fetch();
    static void Release(std::unique_ptr<UIGeometry> geometry);

    bool HasVertices() const { return verts.size > 0; }
    bool HasTransformed() const { return mRtpVerts.size > 0 && mRtpVerts.size == verts.size; }
    void Clear();
    void ApplyTransform(const Matrix4x4& worldToLocal, bool generateNormals, const Transform& widget);
    void WriteIndexToUV2(int index);

    // Only the places of its corners, where the mesh has the rest already.
    void GeometryToBuffers(bool onlyPlaces = false) const;
    static bool BuffersNotEmpty() { return vertBuffer.size > 0; }
    // Empties the buffers, also when they hold nothing that can be drawn, which is reported.
    static void BuffersToMesh(Mesh& mesh);

    static Kavrin::Util::BaseLib::VaryingVector3List vertBuffer;
    static Kavrin::Util::BaseLib::VaryingNormalList normBuffer;
    static Kavrin::Util::BaseLib::VaryingVector4List tanBuffer;
    static Kavrin::Util::BaseLib::VaryingVector2List uvBuffer;
    static Kavrin::Util::BaseLib::VaryingColor32List colorBuffer;
    static Kavrin::Util::BaseLib::VaryingUV2List uv2Buffer;
    static Kavrin::Util::BaseLib::VaryingUV3List uv3Buffer;

private:
    static void ClearBuffers();

    static Kavrin::Util::BaseLib::VaryingIntList mIndices; // the same for all meshes, so it only grows
};
