#pragma once

#include "platform/base/Ref.h"
#include "platform/math/Ray.h"
#include "platform/math/Vector2.h"

class Camera;
class NComponent;

namespace EventManagerRaycastUtils {

// What a camera shows of a layer at a place on the screen, in pixels from the upper left corner. None when nothing there
// takes touches. The ray stays as it was when the camera doesn't show the place.
Ref<NComponent> FindHitNComponent(const Vector2& screenPosition, const Camera& camera, int eventLayer, Ray& ray);

} // namespace EventManagerRaycastUtils
