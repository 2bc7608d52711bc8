/*
 * Checks growing vertex buffers that hand their contents to a mesh. A buffer reserves more room
 * than it uses, so the tests make sure that the unused tail does not reach the mesh, and that each
 * list type fills the channel meant for it.
 */
#include "core/geometry/VaryingList.h"

#include "platform/render/Mesh.h"

#include <gtest/gtest.h>

#include <stdexcept>

namespace Kavrin::Util::BaseLib {
namespace {

TEST(VaryingList, HandsOverOnlyWhatIsInUse) {
    VaryingVector3List positions;
    positions.AddRange({1, 2, 3}, 2);
    positions.Add({4, 5, 6});
    Mesh mesh;
    positions.ApplyArrayToMesh(2, &mesh);
    EXPECT_EQ(mesh.VertexCount(), 2);
    // The count is cut to the three values in use, although the buffer has room for 32.
    positions.ApplyArrayToMesh(50, &mesh);
    EXPECT_EQ(mesh.VertexCount(), 3);
    positions.ApplyArrayToMesh(0, &mesh);
    EXPECT_EQ(mesh.VertexCount(), 3);
    EXPECT_EQ(positions.Capacity(), 32);

    const Vector3* given = nullptr;
    // The callback sees the buffer itself through a span, and what it throws reaches the caller.
    positions.TrimBuffer([&](std::span<const Vector3> values) {
        given = values.data();
        EXPECT_EQ(values.size(), 3u);
    });
    EXPECT_EQ(given, positions.buffer.data()) << "no copy";
    EXPECT_THROW(positions.TrimBuffer([](auto) { throw std::runtime_error("full"); }), std::runtime_error);
    EXPECT_THROW(positions.ApplyArrayToMesh(3), NullReferenceException);
    // An empty list returns before it needs a mesh, while the filled one above throws without one.
    VaryingVector3List().ApplyArrayToMesh(3);
}

TEST(VaryingList, EachKindFillsItsChannel) {
    Mesh mesh;
    // A different count for each kind makes a mixed-up channel show in the sizes below.
    const auto apply = [&mesh](auto list, int count) {
        list.FillWith({}, count);
        list.ApplyArrayToMesh(count, &mesh);
    };
    apply(VaryingVector3List(), 1);
    apply(VaryingNormalList(), 2);
    apply(VaryingVector4List(), 3);
    apply(VaryingVector2List(), 4);
    apply(VaryingUV2List(), 5);
    apply(VaryingUV3List(), 6);
    apply(VaryingIntList(), 7);
    apply(VaryingColorList(), 8);
    // Has to be checked here, since filling the byte colours next empties the float colours, hence
    // the 0 in the wanted sizes.
    EXPECT_EQ(mesh.FloatColors().size(), 8u);
    apply(VaryingColor32List(), 9);
    const std::size_t sizes[] = {mesh.Positions().size(), mesh.Normals().size(),     mesh.Tangents().size(),
                                 mesh.UV1().size(),       mesh.UV2().size(),         mesh.UV3().size(),
                                 mesh.Indices().size(),   mesh.FloatColors().size(), mesh.ByteColors().size()};
    const std::size_t wanted[] = {1, 2, 3, 4, 5, 6, 7, 0, 9};
    for (int i = 0; i < 9; ++i)
        EXPECT_EQ(sizes[i], wanted[i]) << i;
}

} // namespace
} // namespace Kavrin::Util::BaseLib
