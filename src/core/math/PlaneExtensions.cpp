/*
 * Finds the line two planes share, each given by a normal and a point on it; lineVec is left
 * unnormalised.
 */
#include "core/math/PlaneExtensions.h"

namespace Kavrin::Util::BaseLib::PlaneExtensions {

bool PlanePlaneIntersection(Vector3& linePoint, Vector3& lineVec, const Vector3& plane1Normal,
                            const Vector3& plane1Position, const Vector3& plane2Normal, const Vector3& plane2Position) {
    linePoint = Vector3::Zero;
    lineVec = Cross(plane1Normal, plane2Normal);

    // Lies in plane 2 at right angles to the line, so a step along it from plane2Position reaches
    // plane 1. With normals +x at (3,0,0) and +y at (0,2,0), the step is 3 along +x, to (3,2,0).
    const Vector3 towardsLine = Cross(plane2Normal, lineVec);
    const float approach = Dot(plane1Normal, towardsLine);
    if (Approximately(approach, 0))
        return false;
    linePoint = plane2Position + Dot(plane1Normal, plane1Position - plane2Position) / approach * towardsLine;
    return true;
}

bool PlaneIntersection(const Plane& thisPlane, const Plane& plane, Vector3& linePoint, Vector3& lineDirection) {
    return PlanePlaneIntersection(linePoint, lineDirection, thisPlane.normal, thisPlane.ClosestPoint(Vector3::Zero),
                                  plane.normal, plane.ClosestPoint(Vector3::Zero));
}

} // namespace Kavrin::Util::BaseLib::PlaneExtensions
