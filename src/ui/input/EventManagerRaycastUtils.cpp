#include "ui/input/EventManagerRaycastUtils.h"

#include "engine/extensions/CameraExtensions.h"
#include "ui/components/NComponent.h"

namespace CameraExtensions = Kavrin::Util::EngineLib::CameraExtensions;

Ref<NComponent> EventManagerRaycastUtils::FindHitNComponent(const Vector2& screenPosition, const Camera& camera,
                                                            int eventLayer, Ray& ray) {
    const Vector3 place = CameraExtensions::NScreenToViewportPoint(camera, screenPosition.x, screenPosition.y);
    if (place.x < 0 || place.x > 1 || place.y < 0 || place.y > 1)
        return nullptr;
    ray = CameraExtensions::NScreenPointToRay(camera, screenPosition.x, screenPosition.y);
    return NComponent::Raycast(ray, int(camera.CullingMask() & 1u << eventLayer));
}
