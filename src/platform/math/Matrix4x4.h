#pragma once

#include "platform/math/Quaternion.h"
#include "platform/math/Vector4.h"

// Addressed by row and column, kept column by column as the graphics library takes it. Turns column vectors.
struct Matrix4x4 {
    float values[16] = {1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1};

    static const Matrix4x4 Identity;

    // Scales first, then rotates, then moves.
    static Matrix4x4 TRS(const Vector3& position, const Quaternion& rotation, const Vector3& scale);
    static Matrix4x4 Translate(const Vector3& offset) { return TRS(offset, Quaternion::Identity, Vector3::One); }
    static Matrix4x4 Rotate(const Quaternion& rotation) { return TRS(Vector3::Zero, rotation, Vector3::One); }
    static Matrix4x4 Scale(const Vector3& scale) { return TRS(Vector3::Zero, Quaternion::Identity, scale); }

    // Both look along +z, as a camera's own transform does, so the view matrix is that transform's inverse without
    // any mirroring. Depth goes from -1 at the near plane to 1 at the far one.
    static Matrix4x4 Perspective(float verticalDegrees, float aspect, float near, float far);
    static Matrix4x4 Ortho(float left, float right, float bottom, float top, float near, float far);

    constexpr float& operator()(int row, int column) { return values[column * 4 + row]; }
    constexpr float operator()(int row, int column) const { return values[column * 4 + row]; }
    const float* Data() const { return values; }

    constexpr Vector4 Row(int row) const {
        return {(*this)(row, 0), (*this)(row, 1), (*this)(row, 2), (*this)(row, 3)};
    }
    constexpr Vector4 Column(int column) const {
        return {(*this)(0, column), (*this)(1, column), (*this)(2, column), (*this)(3, column)};
    }

    // For matrices that only move, rotate and scale: the last row is ignored.
    constexpr Vector3 TransformPoint(const Vector3& point) const {
        return TransformDirection(point) + Vector3{values[12], values[13], values[14]};
    }
    constexpr Vector3 TransformDirection(const Vector3& direction) const {
        return Vector3{values[0], values[1], values[2]} * direction.x +
               Vector3{values[4], values[5], values[6]} * direction.y +
               Vector3{values[8], values[9], values[10]} * direction.z;
    }
    // With the division that a projection needs.
    Vector3 ProjectPoint(const Vector3& point) const;

    // How a matrix without shear was made.
    Vector3 Position() const { return {values[12], values[13], values[14]}; }
    Quaternion Rotation() const;
    Vector3 LossyScale() const;

    bool operator==(const Matrix4x4&) const = default;
};

inline constexpr Matrix4x4 Matrix4x4::Identity{};

// First b, then a.
constexpr Matrix4x4 operator*(const Matrix4x4& a, const Matrix4x4& b) {
    Matrix4x4 result;
    for (int column = 0; column < 4; ++column)
        for (int row = 0; row < 4; ++row)
            result(row, column) = a(row, 0) * b(0, column) + a(row, 1) * b(1, column) + a(row, 2) * b(2, column) +
                                  a(row, 3) * b(3, column);
    return result;
}

constexpr Vector4 operator*(const Matrix4x4& matrix, const Vector4& v) {
    return {Dot(matrix.Row(0), v), Dot(matrix.Row(1), v), Dot(matrix.Row(2), v), Dot(matrix.Row(3), v)};
}

float Determinant(const Matrix4x4& matrix);
// All zeros when there is none, as for an object scaled to nothing.
Matrix4x4 Inverse(const Matrix4x4& matrix);
Matrix4x4 Transposed(const Matrix4x4& matrix);
