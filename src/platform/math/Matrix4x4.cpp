/*
 * Builds transform and projection matrices, takes transforms apart again and inverts matrices. The
 * brace lists run column by column, so each group of four is one column and the last holds a
 * transform's position. Determinant and Inverse share Blocks, which computes in double because
 * differences of products lose much precision in float.
 */
#include "platform/math/Matrix4x4.h"

namespace {

// The determinants of the 2x2 blocks in the upper and in the lower two rows; everything else is made of them.
struct Blocks {
    double upper[6];
    double lower[6];
    double determinant;

    explicit Blocks(const Matrix4x4& m) {
        constexpr int Pairs[6][2] = {{0, 1}, {0, 2}, {0, 3}, {1, 2}, {1, 3}, {2, 3}};
        for (int i = 0; i < 6; ++i) {
            const auto [a, b] = Pairs[i];
            upper[i] = double(m(0, a)) * m(1, b) - double(m(1, a)) * m(0, b);
            lower[i] = double(m(2, a)) * m(3, b) - double(m(3, a)) * m(2, b);
        }
        // Laplace expansion along the upper two rows: each upper block is multiplied by the lower
        // block of the other two columns. In the order of Pairs those are entries i and 5 - i.
        determinant = upper[0] * lower[5] - upper[1] * lower[4] + upper[2] * lower[3] + upper[3] * lower[2] -
                      upper[4] * lower[1] + upper[5] * lower[0];
    }
};

} // namespace

Matrix4x4 Matrix4x4::TRS(const Vector3& position, const Quaternion& rotation, const Vector3& scale) {
    // Each column is where an axis ends up, so scaling the rotated axis equals scaling before the
    // rotation.
    const Vector3 x = rotation * Vector3::Right * scale.x;
    const Vector3 y = rotation * Vector3::Up * scale.y;
    const Vector3 z = rotation * Vector3::Forward * scale.z;
    return {{x.x, x.y, x.z, 0, y.x, y.y, y.z, 0, z.x, z.y, z.z, 0, position.x, position.y, position.z, 1}};
}

Matrix4x4 Matrix4x4::Perspective(float verticalDegrees, float aspect, float near, float far) {
    const float height = 1 / std::tan(verticalDegrees * DegreesToRadians / 2);
    const float depth = far - near;
    // The lone 1 puts z into w, which ProjectPoint divides by. With near 1 and far 3, z = 1 gives
    // (2 - 3) / 1 = -1 and z = 3 gives (6 - 3) / 3 = 1.
    return {
        {height / aspect, 0, 0, 0, 0, height, 0, 0, 0, 0, (far + near) / depth, 1, 0, 0, -2 * far * near / depth, 0}};
}

Matrix4x4 Matrix4x4::Ortho(float left, float right, float bottom, float top, float near, float far) {
    const float width = right - left;
    const float height = top - bottom;
    const float depth = far - near;
    // w stays 1, so depth is linear here. Opposite sides must differ, or the divisions have no
    // finite result.
    return {{2 / width, 0, 0, 0, 0, 2 / height, 0, 0, 0, 0, 2 / depth, 0, -(right + left) / width,
             -(top + bottom) / height, -(far + near) / depth, 1}};
}

Vector3 Matrix4x4::ProjectPoint(const Vector3& point) const {
    const Vector4 result = *this * Vector4{point.x, point.y, point.z, 1};
    return Vector3{result.x, result.y, result.z} / result.w;
}

Quaternion Matrix4x4::Rotation() const {
    const Vector3 scale = LossyScale();
    if (scale.x == 0 || scale.y == 0 || scale.z == 0)
        return Quaternion::Identity;
    // Dividing by the signed scale undoes a mirroring, which a quaternion can't express.
    return Normalized(Quaternion::FromAxes(Vector3{values[0], values[1], values[2]} / scale.x,
                                           Vector3{values[4], values[5], values[6]} / scale.y,
                                           Vector3{values[8], values[9], values[10]} / scale.z));
}

// The sign comes from the determinant of the three axes. A scale of (1, -2, 3) reads back as (-1,
// 2, 3) with a rotation to match, and (-1, -1, 1) as (1, 1, 1).
Vector3 Matrix4x4::LossyScale() const {
    const Vector3 x{values[0], values[1], values[2]};
    const Vector3 y{values[4], values[5], values[6]};
    const Vector3 z{values[8], values[9], values[10]};
    // A mirrored matrix can't be told from one mirrored along another axis: x is taken.
    return {Dot(Cross(x, y), z) < 0 ? -Length(x) : Length(x), Length(y), Length(z)};
}

float Determinant(const Matrix4x4& matrix) { return float(Blocks(matrix).determinant); }

Matrix4x4 Inverse(const Matrix4x4& m) {
    const Blocks blocks(m);
    const double* u = blocks.upper;
    const double* l = blocks.lower;
    // The transposed cofactors: the first two columns draw on the lower blocks, the last two on
    // the upper.
    const double adjugate[4][4] = {
        {m(1, 1) * l[5] - m(1, 2) * l[4] + m(1, 3) * l[3], -m(0, 1) * l[5] + m(0, 2) * l[4] - m(0, 3) * l[3],
         m(3, 1) * u[5] - m(3, 2) * u[4] + m(3, 3) * u[3], -m(2, 1) * u[5] + m(2, 2) * u[4] - m(2, 3) * u[3]},
        {-m(1, 0) * l[5] + m(1, 2) * l[2] - m(1, 3) * l[1], m(0, 0) * l[5] - m(0, 2) * l[2] + m(0, 3) * l[1],
         -m(3, 0) * u[5] + m(3, 2) * u[2] - m(3, 3) * u[1], m(2, 0) * u[5] - m(2, 2) * u[2] + m(2, 3) * u[1]},
        {m(1, 0) * l[4] - m(1, 1) * l[2] + m(1, 3) * l[0], -m(0, 0) * l[4] + m(0, 1) * l[2] - m(0, 3) * l[0],
         m(3, 0) * u[4] - m(3, 1) * u[2] + m(3, 3) * u[0], -m(2, 0) * u[4] + m(2, 1) * u[2] - m(2, 3) * u[0]},
        {-m(1, 0) * l[3] + m(1, 1) * l[1] - m(1, 2) * l[0], m(0, 0) * l[3] - m(0, 1) * l[1] + m(0, 2) * l[0],
         -m(3, 0) * u[3] + m(3, 1) * u[1] - m(3, 2) * u[0], m(2, 0) * u[3] - m(2, 1) * u[1] + m(2, 2) * u[0]}};

    Matrix4x4 result;
    for (int row = 0; row < 4; ++row)
        for (int column = 0; column < 4; ++column) {
            const double value = adjugate[row][column] / blocks.determinant;
            // The negation makes NaN fail as well as infinity. Testing the results, not the
            // determinant, lets tiny scales through: 1e-10 on each axis has determinant 1e-30 but
            // inverts to 1e10.
            if (!(std::fabs(value) <= double(std::numeric_limits<float>::max())))
                return {{0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0}};
            result(row, column) = float(value);
        }
    return result;
}

Matrix4x4 Transposed(const Matrix4x4& matrix) {
    Matrix4x4 result;
    for (int row = 0; row < 4; ++row)
        for (int column = 0; column < 4; ++column)
            result(row, column) = matrix(column, row);
    return result;
}
