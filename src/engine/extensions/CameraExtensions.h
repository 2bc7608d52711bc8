#pragma once

#include "platform/render/Camera.h"

// Cameras and the user interface, which counts the screen's rows from the top.
namespace Kavrin::Util::EngineLib::CameraExtensions {

Vector3 NScreenToScreenPoint(float x, float y);
Vector3 NScreenToWorldPoint(const Camera& camera, float x, float y);
Vector3 NScreenToViewportPoint(const Camera& camera, float x, float y);
Ray NScreenPointToRay(const Camera& camera, float x, float y);

// One row further down than the way back leads.
Vector3 WorldToNScreen(const Camera& camera, const Vector3& worldPoint);
// From the screen's centre, upwards; its height goes from -1 to 1.
Vector3 WorldToNScreenWorld(const Camera& camera, const Vector3& worldPoint);

// Switched on and shown.
bool IsCameraWorking(const Ref<Camera>& camera);
bool IsWorldPointInsideViewport(const Ref<Camera>& camera, const Vector3& worldPoint);

} // namespace Kavrin::Util::EngineLib::CameraExtensions
