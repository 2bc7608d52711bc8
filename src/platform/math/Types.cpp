/*
 * Lists the names under which the fields of the maths types are described, and registers these
 * types. Each function fills the builder it is handed with pairs of a name and a member pointer,
 * or of a name and a value for the enumeration. The array at the end holds one registration for
 * each type described here.
 */
#include "platform/base/Reflect.h"
#include "platform/math/AnimationCurve.h"
#include "platform/math/Bounds.h"
#include "platform/math/Color.h"
#include "platform/math/Quaternion.h"
#include "platform/math/Rect.h"
#include "platform/math/Vector4.h"

// How the maths types are stored. Apart from their headers, which stay light.

void DescribeType(TypeBuilder<Vector2>& type) { type.Field("x", &Vector2::x).Field("y", &Vector2::y); }

void DescribeType(TypeBuilder<Vector3>& type) {
    type.Field("x", &Vector3::x).Field("y", &Vector3::y).Field("z", &Vector3::z);
}

void DescribeType(TypeBuilder<Vector4>& type) {
    type.Field("x", &Vector4::x).Field("y", &Vector4::y).Field("z", &Vector4::z).Field("w", &Vector4::w);
}

// The raw components, not angles.
void DescribeType(TypeBuilder<Quaternion>& type) {
    type.Field("x", &Quaternion::x).Field("y", &Quaternion::y).Field("z", &Quaternion::z).Field("w", &Quaternion::w);
}

// The stored corner and size; the far edges are derived and don't appear.
void DescribeType(TypeBuilder<Rect>& type) {
    type.Field("x", &Rect::x).Field("y", &Rect::y).Field("width", &Rect::width).Field("height", &Rect::height);
}

void DescribeType(TypeBuilder<Bounds>& type) {
    type.Field("center", &Bounds::center).Field("extents", &Bounds::extents);
}

void DescribeType(TypeBuilder<Color>& type) {
    type.Field("r", &Color::r).Field("g", &Color::g).Field("b", &Color::b).Field("a", &Color::a);
}

void DescribeType(TypeBuilder<Color32>& type) {
    type.Field("r", &Color32::r).Field("g", &Color32::g).Field("b", &Color32::b).Field("a", &Color32::a);
}

void DescribeType(TypeBuilder<Keyframe>& type) {
    // No semicolon here: FIELDS continues the expression.
    type.Field("time", &Keyframe::time)
        FIELDS(Keyframe, value, inSlope, outSlope);
}

void DescribeType(TypeBuilder<WrapMode>& type) {
    type.EnumerationValue("Clamp", WrapMode::Clamp)
        .EnumerationValue("Loop", WrapMode::Loop)
        .EnumerationValue("PingPong", WrapMode::PingPong);
}

DESCRIBE(AnimationCurve) {
    // The property "points" has a function for setting it and nullptr in place of the other one,
    // so it goes in through SetPoints, while the curve itself is described by its keys and wrap
    // modes.
    type.Field("keys", &AnimationCurve::keys)
        FIELDS(AnimationCurve, preWrapMode, postWrapMode)
        .Property<nullptr, &AnimationCurve::SetPoints>("points");
}

namespace {

// Describing a type doesn't add it here; a new one needs its own entry.
const TypeRegistration registrations[] = {
    RegistrationOf<Vector2>(),    RegistrationOf<Vector3>(),       RegistrationOf<Vector4>(),
    RegistrationOf<Quaternion>(), RegistrationOf<Rect>(),          RegistrationOf<Bounds>(),
    RegistrationOf<Color>(),      RegistrationOf<Color32>(),       RegistrationOf<Keyframe>(),
    RegistrationOf<WrapMode>(),   RegistrationOf<AnimationCurve>()};

} // namespace
