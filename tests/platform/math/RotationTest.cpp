#include "platform/math/Matrix4x4.h"
#include "platform/math/Random.h"

#include <gtest/gtest.h>

namespace {

void ExpectNear(const Vector3& actual, const Vector3& wanted, float tolerance = 0.0001f) {
    EXPECT_LE(Distance(actual, wanted), tolerance)
        << "(" << actual.x << ", " << actual.y << ", " << actual.z << ") instead of (" << wanted.x << ", " << wanted.y
        << ", " << wanted.z << ")";
}

TEST(Vectors, DirectionlessOnesNormalizeToZero) {
    EXPECT_EQ(SquaredLength(Normalized(Vector3{0.00001f, 0, 0})), 0);
    EXPECT_EQ(SquaredLength(Normalized(Vector2{0, 0.000009f})), 0);
    ExpectNear(Normalized(Vector3{0, -0.00002f, 0}), Vector3::Down);
    EXPECT_TRUE((Vector2{1, 1} == Vector2{1.000009f, 1}));
    EXPECT_FALSE((Vector2{1, 1} == Vector2{1.00002f, 1}));
}

TEST(Vectors, AnglesAndSpheres) {
    EXPECT_NEAR(Angle(Vector3{0, 0, 3}, Vector3{2, 0, 0}), 90, 0.001);
    EXPECT_NEAR(SignedAngle(Vector3::Forward, Vector3::Right, Vector3::Up), 90, 0.001);
    EXPECT_NEAR(SignedAngle(Vector2::Up, Vector2::Right), -90, 0.001);
    ExpectNear(Slerp(Vector3::Right, Vector3::Up * 3, 0.5f), Vector3{1, 1, 0} * std::sqrt(2.0f));
    // Opposite directions: any half circle, but a true one.
    const Vector3 side = Slerp(Vector3::Right, Vector3::Left, 0.5f);
    EXPECT_NEAR(Length(side), 1, 0.0001);
    EXPECT_NEAR(side.x, 0, 0.0001);
}

// The convention that scene files, cameras and wall players were written for.
TEST(Rotations, AreLeftHandedWithZFirstThenXThenY) {
    ExpectNear(Quaternion::Euler(0, 90, 0) * Vector3::Forward, Vector3::Right);
    ExpectNear(Quaternion::Euler(90, 0, 0) * Vector3::Forward, Vector3::Down);
    ExpectNear(Quaternion::Euler(0, 0, 90) * Vector3::Right, Vector3::Up);
    ExpectNear(Quaternion::Euler(90, 90, 0) * Vector3::Up, Vector3::Right);
    ExpectNear(Quaternion::Euler(0, 90, 90) * Vector3::Right, Vector3::Up);
    ExpectNear(Quaternion::Euler(90, 0, 90) * Vector3::Right, Vector3::Forward);
}

TEST(Rotations, EulerAnglesComeBackWithinAFullTurn) {
    const Vector3 cases[] = {{0, 0, 0}, {30, 40, 50}, {330, 200, 359}, {90, 40, 0}, {270, 10, 0}, {1, 180, 90}};
    for (const Vector3& angles : cases)
        ExpectNear(Quaternion::Euler(angles).EulerAngles(), angles, 0.01f);

    Random random(7);
    for (int i = 0; i < 1000; ++i) {
        const Quaternion rotation = Quaternion::Euler(random.Range(-400.0f, 400.0f), random.Range(-400.0f, 400.0f),
                                                      random.Range(-400.0f, 400.0f));
        const Vector3 angles = rotation.EulerAngles();
        EXPECT_LT(Angle(Quaternion::Euler(angles), rotation), 0.2f);
        for (int axis = 0; axis < 3; ++axis) {
            EXPECT_GE(angles[axis], 0);
            EXPECT_LT(angles[axis], 360);
        }
    }
}

TEST(Rotations, LeadFromOneDirectionToAnother) {
    const Vector3 directions[] = {{0, 1, 0}, {0, -1, 0}, {0, 0, 1}, {0, 0, -1}, {1, 2, 3}, {-1, -2, -3}, {-4, 0.1f, 0}};
    for (const Vector3& from : directions)
        for (const Vector3& to : directions) {
            ExpectNear(Quaternion::FromToRotation(from, to) * Normalized(from), Normalized(to), 0.001f);
            ExpectNear(Quaternion::LookRotation(to, from) * Vector3::Forward, Normalized(to), 0.001f);
        }

    const Quaternion look = Quaternion::LookRotation({3, 0, 3});
    ExpectNear(look * Vector3::Up, Vector3::Up);
    ExpectNear(look.EulerAngles(), {0, 45, 0}, 0.001f);
}

TEST(Rotations, BlendTheShorterWay) {
    const Quaternion start = Quaternion::Euler(0, 350, 0);
    const Quaternion end = Quaternion::Euler(0, 30, 0);
    ExpectNear(Slerp(start, end, 0.25f).EulerAngles(), {0, 0, 0}, 0.01f);
    ExpectNear(Lerp(start, end, 0.5f).EulerAngles(), {0, 10, 0}, 0.01f);
    ExpectNear(RotateTowards(start, end, 15).EulerAngles(), {0, 5, 0}, 0.01f);
    EXPECT_EQ(Angle(start, Quaternion::Euler(0, 350.05f, 0)), 0);
    EXPECT_NEAR(Angle(start, end), 40, 0.01);
}

TEST(Matrices, PlaceTurnAndScaleAndBackAgain) {
    const Quaternion rotation = Quaternion::Euler(10, 120, -30);
    const Matrix4x4 matrix = Matrix4x4::TRS({1, 2, 3}, rotation, {2, 0.5f, 3});
    const Vector3 point{4, -5, 6};
    const Vector3 placed = rotation * Scale(point, {2, 0.5f, 3}) + Vector3{1, 2, 3};

    ExpectNear(matrix.TransformPoint(point), placed);
    ExpectNear(Inverse(matrix).TransformPoint(placed), point);
    ExpectNear(matrix.LossyScale(), {2, 0.5f, 3});
    EXPECT_LT(Angle(matrix.Rotation(), rotation), 0.1f);
    ExpectNear((matrix * Matrix4x4::Translate({0, 0, 1})).TransformPoint(point),
               matrix.TransformPoint(point + Vector3::Forward));
    EXPECT_EQ(matrix(1, 3), 2) << "row 1, column 3";
    EXPECT_EQ(matrix.Data()[13], 2) << "column by column in memory";
}

TEST(Matrices, InverseOfAnyMatrixAndOfNone) {
    const Matrix4x4 matrix{{1, 2, 0, 4, 5, 6, 7, 8, 9, 1, 2, 3, 4, 5, 6, 1}};
    const Matrix4x4 product = matrix * Inverse(matrix);
    for (int i = 0; i < 16; ++i)
        EXPECT_NEAR(product.values[i], Matrix4x4::Identity.values[i], 0.00001);

    // A popup that grows from nothing is asked for places while its scale is 0.
    const Matrix4x4 flat = Matrix4x4::TRS({1, 2, 3}, Quaternion::Identity, {1, 0, 1});
    ExpectNear(Inverse(flat).TransformPoint({5, 6, 7}), Vector3::Zero);
}

TEST(Matrices, ProjectWhatLiesAheadIntoTheUnitCube) {
    const Matrix4x4 perspective = Matrix4x4::Perspective(90, 2, 0.5f, 100);
    ExpectNear(perspective.ProjectPoint({0, 0, 0.5f}), {0, 0, -1});
    ExpectNear(perspective.ProjectPoint({200, 100, 100}), {1, 1, 1});
    const Matrix4x4 ortho = Matrix4x4::Ortho(0, 640, 960, 0, -1, 1);
    ExpectNear(ortho.ProjectPoint({0, 0, -1}), {-1, 1, -1});
    ExpectNear(ortho.ProjectPoint({640, 960, 1}), {1, -1, 1});
}

} // namespace
