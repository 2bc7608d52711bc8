/*
 * Builds meshes from computed corners: a flat quad, a box, and an open cone or tube. Quad and box
 * let the mesh derive its normals from the winding of the triangles, so the order of their indices
 * decides which way they face. The cone computes smooth normals itself and then has
 * CalculateMeshTangents read everything back from the mesh to add tangents, which the other two
 * don't get.
 */
#include "engine/geometry/ProceduralGeometry.h"

#include "platform/scene/Destruction.h"

namespace Kavrin::Util::EngineLib {

Ref<Mesh> ProceduralGeometry::GenerateQuad() {
    const Ref<Mesh> mesh = MakeObject<Mesh>();
    mesh->SetPositions(
        std::array<Vector3, 4>{{{-0.5f, 0.5f, 0}, {0.5f, 0.5f, 0}, {-0.5f, -0.5f, 0}, {0.5f, -0.5f, 0}}});
    // The texture's v grows downwards here, from 0 at the upper edge; on the cone it is 1 at the
    // top.
    mesh->SetUV1(std::array<Vector2, 4>{{{0, 0}, {1, 0}, {0, 1}, {1, 1}}});
    // Both triangles are wound alike, which makes the normals point towards negative z.
    mesh->SetIndices(std::array{0, 1, 2, 1, 3, 2});
    mesh->RecalculateNormals();
    return mesh;
}

Ref<Mesh> ProceduralGeometry::GenerateBox(const Vector3& size) {
    const Vector3 h = size / 2;
    const Vector3 corners[] = {{-h.x, -h.y, h.z}, {h.x, -h.y, h.z}, {h.x, -h.y, -h.z}, {-h.x, -h.y, -h.z},
                               {-h.x, h.y, h.z},  {h.x, h.y, h.z},  {h.x, h.y, -h.z},  {-h.x, h.y, -h.z}};
    // Each face lists its corners all the way round, in an order that makes FaceIndices wind it
    // outwards for a positive size. Starting at another corner turns the texture; reversing the
    // order turns the face inwards.
    constexpr int Faces[6][4] = {
        {0, 1, 2, 3}, // bottom
        {7, 4, 0, 3}, // left
        {4, 5, 1, 0}, // front
        {6, 7, 3, 2}, // back
        {5, 6, 2, 1}, // right
        {7, 6, 5, 4}, // top
    };
    constexpr Vector2 FaceUVs[4] = {{1, 1}, {0, 1}, {0, 0}, {1, 0}};
    constexpr int FaceIndices[6] = {3, 1, 0, 3, 2, 1};

    std::vector<Vector3> positions;
    std::vector<Vector2> uvs;
    std::vector<int> indices;
    for (const auto& face : Faces) {
        // Comes before the face's corners are added, while the number of positions is still the
        // index of its first one: 0 for the first face, 4 for the second. Faces share no corners,
        // 24 in all, so that each keeps its own flat normal and texture.
        for (const int index : FaceIndices)
            indices.push_back(int(positions.size()) + index);
        for (const int corner : face)
            positions.push_back(corners[corner]);
        uvs.insert(uvs.end(), std::begin(FaceUVs), std::end(FaceUVs));
    }
    const Ref<Mesh> mesh = MakeObject<Mesh>();
    mesh->SetPositions(positions);
    mesh->SetUV1(uvs);
    mesh->SetIndices(indices);
    mesh->RecalculateNormals();
    return mesh;
}

Ref<Mesh> ProceduralGeometry::GenerateCone(bool reverseNormals, int subdivisionsAround, int subdivisionsHeight,
                                           float topRadius, float bottomRadius, float length) {
    // Both numbers are divisors below.
    if (subdivisionsAround < 1 || subdivisionsHeight < 1)
        throw ArgumentOutOfRangeException("subdivisions");
    constexpr float FullTurn = 6.2831855f;
    const int rows = subdivisionsHeight + 1;

    std::vector<Vector3> positions;
    std::vector<Vector3> normals;
    std::vector<Vector2> uvs;
    // The last column lies on the first one: the texture has a seam there.
    for (int column = 0; column <= subdivisionsAround; ++column) {
        const float angle = FullTurn / float(subdivisionsAround) * float(column);
        const Vector3 outwards{std::cos(angle), 0, std::sin(angle)};
        // Points down the side. The side is straight, so one direction does for all rows of the
        // column.
        const Vector3 slope = Normalized(outwards * (bottomRadius - topRadius) + Vector3::Down * length);
        for (int row = 0; row < rows; ++row) {
            // Runs from 0 at the top, which lies at the origin, to 1 at the bottom. With radii 1
            // and 3, length 4 and two subdivisions, the middle row has radius 2 and lies at y -2.
            const float way = float(row) / float(subdivisionsHeight);
            const float radius = topRadius + (bottomRadius - topRadius) * way;
            positions.push_back(outwards * radius + Vector3::Down * (length * way));
            // A pointed end has no normal.
            const Vector3 radial = Normalized(outwards * radius);
            // Leads around the side. For a straight tube at angle 0, slope is 0, -1, 0 and radial
            // 1, 0, 0, which gives 0, 0, 1 here and the normal 1, 0, 0, pointing outwards.
            const Vector3 tangent = Normalized(Cross(slope, radial));
            normals.push_back(Normalized(reverseNormals ? Cross(slope, tangent) : Cross(tangent, slope)));
            uvs.push_back({float(column) / float(subdivisionsAround), 1 - way});
        }
    }

    std::vector<int> indices;
    for (int column = 0; column < subdivisionsAround; ++column) {
        for (int row = 0; row < subdivisionsHeight; ++row) {
            // Corners are stored column by column: v is the upper one in this column, v + 1 the
            // one below it, and w the neighbour of v in the next column.
            const int v = column * rows + row;
            const int w = v + rows;
            // The winding has to turn together with the normals, or the visible side would be lit
            // from the wrong direction.
            if (reverseNormals)
                indices.insert(indices.end(), {v, v + 1, w, v + 1, w + 1, w});
            else
                indices.insert(indices.end(), {v + 1, v, w, v + 1, w, w + 1});
        }
    }

    const Ref<Mesh> mesh = MakeObject<Mesh>();
    mesh->SetPositions(positions);
    mesh->SetUV1(uvs);
    mesh->SetIndices(indices);
    mesh->SetNormals(normals);
    // Has to come last, as it reads the positions, texture coordinates, indices and normals from
    // the mesh.
    CalculateMeshTangents(*mesh);
    return mesh;
}

void ProceduralGeometry::CalculateMeshTangents(Mesh& mesh) {
    const std::vector<int>& indices = mesh.Indices();
    const std::vector<Vector3>& positions = mesh.Positions();
    const std::vector<Vector2>& uvs = mesh.UV1();
    const std::vector<Vector3>& normals = mesh.Normals();

    // Where the texture's two axes lead in space, added up over the triangles of each corner.
    std::vector<Vector3> alongU(positions.size());
    std::vector<Vector3> alongV(positions.size());
    for (std::size_t i = 0; i + 2 < indices.size(); i += 3) {
        const std::size_t corners[] = {std::size_t(indices[i]), std::size_t(indices[i + 1]),
                                       std::size_t(indices[i + 2])};
        const Vector3 edge1 = positions.at(corners[1]) - positions.at(corners[0]);
        const Vector3 edge2 = positions.at(corners[2]) - positions.at(corners[0]);
        const Vector2 uv1 = uvs.at(corners[1]) - uvs.at(corners[0]);
        const Vector2 uv2 = uvs.at(corners[2]) - uvs.at(corners[0]);
        // Solves the two edges for the texture's axes, so the texture coordinates of a triangle
        // mustn't lie on one line. With edges 2, 0, 0 and 0, 3, 0 at uv 1, 0 and 0, 1 the scale is
        // 1, and the axes are the edges themselves.
        const float scale = 1 / (uv1.x * uv2.y - uv2.x * uv1.y);
        for (const std::size_t corner : corners) {
            alongU[corner] += (edge1 * uv2.y - edge2 * uv1.y) * scale;
            alongV[corner] += (edge2 * uv1.x - edge1 * uv2.x) * scale;
        }
    }

    std::vector<Vector4> tangents;
    for (std::size_t i = 0; i < positions.size(); ++i) {
        const Vector3 normal = Normalized(normals.at(i));
        // Takes away the part along the normal, so that the two are at right angles: normal 0, 1,
        // 0 and sum 3, 4, 0 leave 3, 0, 0, which becomes 1, 0, 0.
        const Vector3 tangent = Normalized(alongU[i] - normal * Dot(normal, alongU[i]));
        // A shader rebuilds the third axis from normal and tangent; the sign in w tells it to flip
        // that axis where the texture is mirrored.
        const bool isMirrored = Dot(Cross(normal, tangent), alongV[i]) < 0;
        tangents.push_back({tangent.x, tangent.y, tangent.z, isMirrored ? -1.0f : 1.0f});
    }
    mesh.SetTangents(tangents);
}

} // namespace Kavrin::Util::EngineLib
