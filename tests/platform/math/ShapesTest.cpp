#include "platform/math/Bounds.h"
#include "platform/math/Color.h"
#include "platform/math/Plane.h"
#include "platform/math/Rect.h"

#include <gtest/gtest.h>

namespace {

TEST(Plane, HasAFrontAndIsHitFromAhead) {
    const Plane goal = Plane::Through({0, 0, 2}, {1, 0, 2}, {0, 1, 2});
    EXPECT_EQ(goal.normal, Vector3::Forward);
    EXPECT_FLOAT_EQ(goal.DistanceTo({7, 7, 5}), 3);
    EXPECT_EQ(goal.ClosestPoint(Vector3::Zero), (Vector3{0, 0, 2}));

    const Ray shot({0, 0, -1}, {0, 0, 9});
    EXPECT_FLOAT_EQ(goal.Hit(shot).value(), 3);
    EXPECT_FALSE(goal.Hit(Ray({0, 0, -1}, Vector3::Back)));
    EXPECT_FALSE(goal.Hit(Ray({0, 0, -1}, Vector3::Right)));
}

TEST(Bounds, GrowAndAreHit) {
    Bounds box = Bounds::FromMinMax({-1, -1, -1}, {1, 1, 1});
    EXPECT_FLOAT_EQ(box.Hit(Ray({0, 0.5f, -5}, Vector3::Forward)).value(), 4);
    EXPECT_FLOAT_EQ(box.Hit(Ray({0, 0, 0}, {1, 1, 0})).value(), 0);
    EXPECT_FALSE(box.Hit(Ray({0, 1.5f, -5}, Vector3::Forward)));
    EXPECT_FALSE(box.Hit(Ray({0, 0, 5}, Vector3::Forward)));

    box.Encapsulate(Vector3{0, 5, 0});
    EXPECT_EQ(box.Max(), (Vector3{1, 5, 1}));
    EXPECT_EQ(box.Min(), (Vector3{-1, -1, -1}));
    EXPECT_TRUE(box.Contains({0, 4, 0}));
    EXPECT_TRUE(box.Intersects(Bounds::FromMinMax({0, 4, 0}, {9, 9, 9})));
    EXPECT_FALSE(box.Intersects(Bounds::FromMinMax({0, 6, 0}, {9, 9, 9})));
}

TEST(Rect, EdgesMoveAlone) {
    Rect rect{10, 20, 30, 40};
    rect.SetXMin(0);
    rect.SetYMax(100);
    EXPECT_EQ(rect, (Rect{0, 20, 40, 80}));
    EXPECT_TRUE(rect.Contains({0, 20}));
    EXPECT_FALSE(rect.Contains({40, 20}));
    EXPECT_FALSE(rect.Overlaps({40, 20, 10, 10})) << "they only touch";
}

TEST(Color, GoesToBytesAndBack) {
    EXPECT_EQ(ToColor32({0.5f, 2, -1, 1}), (Color32{128, 255, 0, 255}));
    for (int i = 0; i < 256; ++i) {
        const Color32 bytes{std::uint8_t(i), 0, 0, std::uint8_t(255 - i)};
        EXPECT_EQ(ToColor32(ToColor(bytes)), bytes);
    }
}

} // namespace
