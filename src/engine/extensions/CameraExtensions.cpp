/*
 * Converts points between the interface's screen, whose rows count down from the top, and the
 * camera's, whose rows count up from the bottom. The projection itself is left to the camera. The
 * two checks at the end take an empty camera and answer false.
 */
#include "engine/extensions/CameraExtensions.h"

#include "platform/render/Screen.h"
#include "platform/scene/SceneObject.h"

namespace Kavrin::Util::EngineLib {

Vector3 CameraExtensions::NScreenToScreenPoint(float x, float y) {
    // Rows go from 0 to the height less one: on a screen of 1080 rows, 0 becomes 1079 and 1079
    // becomes 0.
    return {x, float(Screen::Height() - 1) - y, 0};
}

Vector3 CameraExtensions::NScreenToWorldPoint(const Camera& camera, float x, float y) {
    return camera.ScreenToWorldPoint(NScreenToScreenPoint(x, y));
}

Vector3 CameraExtensions::NScreenToViewportPoint(const Camera& camera, float x, float y) {
    return camera.ScreenToViewportPoint(NScreenToScreenPoint(x, y));
}

Ray CameraExtensions::NScreenPointToRay(const Camera& camera, float x, float y) {
    const Vector3 point = NScreenToScreenPoint(x, y);
    return camera.ScreenPointToRay({point.x, point.y});
}

Vector3 CameraExtensions::WorldToNScreen(const Camera& camera, const Vector3& worldPoint) {
    const Vector3 point = camera.WorldToScreenPoint(worldPoint);
    // Subtracts from the full height: of 1080 rows, camera row 1079 becomes 1, not 0. The depth is
    // kept in z.
    return {point.x, float(Screen::Height()) - point.y, point.z};
}

Vector3 CameraExtensions::WorldToNScreenWorld(const Camera& camera, const Vector3& worldPoint) {
    const Vector3 point = camera.WorldToScreenPoint(worldPoint);
    const float width = float(Screen::Width());
    const float height = float(Screen::Height());
    // Both axes are divided by the height, so x keeps the screen's proportions: at 1920 by 1080,
    // the right edge gives about 1.78 and the upper edge 1.
    return {(2 * point.x - width) / height, 2 * point.y / height - 1, 0};
}

bool CameraExtensions::IsCameraWorking(const Ref<Camera>& camera) {
    return camera && camera->IsEnabledAndActive();
}

bool CameraExtensions::IsWorldPointInsideViewport(const Ref<Camera>& camera, const Vector3& worldPoint) {
    if (!camera)
        return false;
    const Vector3 point = camera->WorldToViewportPoint(worldPoint);
    // The edges count as inside. The test of z leaves out points behind the camera, whose x and y
    // can also fall between 0 and 1.
    return point.x >= 0 && point.x <= 1 && point.y >= 0 && point.y <= 1 && point.z > 0;
}

} // namespace Kavrin::Util::EngineLib
