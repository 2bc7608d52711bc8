#pragma once

#include "core/delegates/NDelegate.h"
#include "platform/base/Ref.h"

#include <vector>

class Camera;
class CameraEventManager;
class NComponent;
class SceneObject;

// The cameras of the user interface: one for each of its layers, made when a root asks for it, with the manager that
// tells the layer's components what the finger does. They survive scene changes.
namespace CameraBookkeeper {

// Makes a missing one.
CameraEventManager& RequestCamera(int layer);
// May be none.
Ref<CameraEventManager> GetManagerForLayer(int layer);
Ref<CameraEventManager> GetManagerForObject(const Ref<NComponent>& component);
Ref<CameraEventManager> GetManagerForSceneObject(const Ref<SceneObject>& sceneObject);

// Left out of AllCameras, so that others may be drawn below it.
void MarkCameraAsIndependent(const Ref<Camera>& camera);
void RemoveCameraFromIndependent(const Ref<Camera>& camera);
// Those of the scenes, whether they are switched on or not, then those of the user interface once more.
std::vector<Ref<Camera>> AllCameras();

// Above all other cameras.
CameraEventManager& CreateNewGuiCamera(int layer);
// The lowest camera of the user interface clears the screen unless one below it does.
void UpdateClearFlags();
// What lies at z 0 just fills the screen's height, and everything up to 2 in front of and behind it is seen.
void UpdateFOV(const Ref<Camera>& camera);

// Keeps the clear flags right from then on. The first camera made calls it.
void SubscribeToSceneLoad();

void DeleteCEM(const Ref<CameraEventManager>& manager);
void OnAppQuit();

// Of the camera made last.
float MaxCameraDepth();
void SetMaxCameraDepth(float value);
// A new camera got its depth.
Kavrin::Util::BaseLib::NDelegate<>& CameraDepthReassigned();

} // namespace CameraBookkeeper
