#pragma once

#include "platform/math/Plane.h"

namespace Kavrin::Util::BaseLib::PlaneExtensions {

// The line in which two planes meet; false when they are parallel.
bool PlanePlaneIntersection(Vector3& linePoint, Vector3& lineVec, const Vector3& plane1Normal,
                            const Vector3& plane1Position, const Vector3& plane2Normal, const Vector3& plane2Position);
bool PlaneIntersection(const Plane& thisPlane, const Plane& plane, Vector3& linePoint, Vector3& lineDirection);

} // namespace Kavrin::Util::BaseLib::PlaneExtensions
