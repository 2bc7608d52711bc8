#include "platform/render/Mesh.h"

#include <gtest/gtest.h>

namespace {

constexpr Vector3 Square[] = {{0, 0, 0}, {0, 1, 0}, {1, 1, 0}, {1, 0, 0}};
constexpr int TwoTriangles[] = {0, 1, 2, 0, 2, 3};

TEST(Mesh, NormalsFaceTheSideWhereCornersGoClockwise) {
    Mesh mesh;
    mesh.SetPositions(Square);
    mesh.SetIndices(TwoTriangles);
    mesh.RecalculateNormals();
    ASSERT_EQ(mesh.Normals().size(), 4u);
    for (const Vector3& normal : mesh.Normals())
        EXPECT_EQ(normal, Vector3::Back);

    // Corners that don't exist are no reason to read past the end.
    const int broken[] = {0, 1, 99, -1, 2, 3};
    mesh.SetIndices(broken);
    mesh.RecalculateNormals();
    EXPECT_EQ(mesh.Normals()[0], Vector3::Zero);
}

TEST(Mesh, BoundsFollowThePositions) {
    Mesh mesh;
    EXPECT_EQ(mesh.GetBounds().extents, Vector3::Zero);
    mesh.SetPositions(Square);
    EXPECT_EQ(mesh.GetBounds().Max(), (Vector3{1, 1, 0}));
    mesh.SetPositions(std::span(Square).first(2));
    EXPECT_EQ(mesh.GetBounds().Max(), (Vector3{0, 1, 0}));
}

TEST(Mesh, CountsTheChangesOfEachChannel) {
    Mesh mesh;
    const Color colors[] = {Color::Red};
    const Color32 bytes[] = {{1, 2, 3, 4}};
    mesh.SetColors(colors);
    const unsigned colorVersion = mesh.Version(MeshChannel::Colors);
    const unsigned positionVersion = mesh.Version(MeshChannel::Positions);
    mesh.SetColors(bytes);
    EXPECT_NE(mesh.Version(MeshChannel::Colors), colorVersion);
    EXPECT_EQ(mesh.Version(MeshChannel::Positions), positionVersion);
    EXPECT_TRUE(mesh.FloatColors().empty());
    EXPECT_EQ(mesh.ByteColors().size(), 1u);
}

TEST(Mesh, CombinesPlacedMeshesAndKeepsTheirFronts) {
    Mesh plain;
    plain.SetPositions(Square);
    plain.SetIndices(TwoTriangles);
    Mesh colored;
    colored.SetPositions(std::span(Square).first(3));
    colored.SetIndices(std::span(TwoTriangles).first(3));
    const Color32 colors[] = {{1, 1, 1, 1}, {2, 2, 2, 2}, {3, 3, 3, 3}};
    colored.SetColors(colors);

    const Mesh::Part parts[] = {{plain, Matrix4x4::Translate({5, 0, 0})},
                                {colored, Matrix4x4::Scale({-1, 1, 1})}}; // Mirrored.
    plain.Combine(parts);
    EXPECT_EQ(plain.VertexCount(), 7);
    EXPECT_EQ(plain.Positions()[2], (Vector3{6, 1, 0}));
    EXPECT_EQ(plain.Positions()[6], (Vector3{-1, 1, 0}));
    EXPECT_EQ(plain.ByteColors()[0], (Color32{255, 255, 255, 255}));
    EXPECT_EQ(plain.ByteColors()[6], (Color32{3, 3, 3, 3}));
    EXPECT_EQ(plain.Indices().size(), 9u);
    plain.RecalculateNormals();
    for (const Vector3& normal : plain.Normals())
        EXPECT_EQ(normal, Vector3::Back);
}

} // namespace
