#include "ui/screen/CameraBookkeeper.h"

#include "engine/extensions/CameraExtensions.h"
#include "engine/frame/MainThreadInvoker.h"
#include "engine/frame/NEngineEvents.h"
#include "platform/audio/AudioSource.h"
#include "platform/base/HashSet.h"
#include "platform/render/Camera.h"
#include "platform/render/Screen.h"
#include "platform/scene/SceneManager.h"
#include "settings/gui/GuiSettings.h"
#include "ui/components/NComponent.h"
#include "ui/input/CameraEventManager.h"

#include <map>

using Kavrin::Util::EngineLib::MainThreadInvoker;
using Kavrin::Util::EngineLib::NEngineEvents;
using Kavrin::Util::EngineLib::CameraExtensions::IsCameraWorking;

namespace {

struct State {
    std::map<int, Ref<CameraEventManager>> managers; // by layer
    HashSet<Ref<Camera>> independentCameras;
    float maxCameraDepth = 0;
    Kavrin::Util::BaseLib::NDelegate<> cameraDepthReassigned;
    bool isConnected = false;
};

State& GetState() {
    static State& state = *new State;
    return state;
}

} // namespace

CameraEventManager& CameraBookkeeper::RequestCamera(int layer) {
    Ref<CameraEventManager>& manager = GetState().managers[layer];
    if (!manager)
        manager = &CreateNewGuiCamera(layer);
    return *manager;
}

Ref<CameraEventManager> CameraBookkeeper::GetManagerForLayer(int layer) {
    const auto found = GetState().managers.find(layer);
    return found != GetState().managers.end() ? found->second : nullptr;
}

Ref<CameraEventManager> CameraBookkeeper::GetManagerForObject(const Ref<NComponent>& component) {
    return GetManagerForLayer(component->Layer());
}

Ref<CameraEventManager> CameraBookkeeper::GetManagerForSceneObject(const Ref<SceneObject>& sceneObject) {
    return GetManagerForLayer(sceneObject->Layer());
}

void CameraBookkeeper::MarkCameraAsIndependent(const Ref<Camera>& camera) {
    if (camera)
        GetState().independentCameras.Add(camera);
}

void CameraBookkeeper::RemoveCameraFromIndependent(const Ref<Camera>& camera) {
    GetState().independentCameras.Remove(camera);
}

std::vector<Ref<Camera>> CameraBookkeeper::AllCameras() {
    std::vector<Ref<Camera>> cameras = FindAll<Camera>(true);
    std::erase_if(cameras, [](const Ref<Camera>& camera) { return GetState().independentCameras.Contains(camera); });
    for (const auto& [layer, manager] : GetState().managers)
        if (manager && manager->Camera())
            cameras.push_back(manager->Camera());
    return cameras;
}

// The game's own sounds need no listener, so it goes where the settings say so.
static void AddListenerWhereNoneIs(SceneObject& object) {
    if (FindAny<AudioListener>(true))
        return;
    const Ref<AudioListener> listener = object.AddComponent<AudioListener>();
    if (GuiSettings::Instance().DisableAudioListeners)
        MainThreadInvoker::InvokeOnNextUpdate([listener] { Destroy(listener.Get()); });
}

CameraEventManager& CameraBookkeeper::CreateNewGuiCamera(int layer) {
    const GuiSettings& settings = GuiSettings::Instance();
    float highest = settings.DefaultGuiCameraDepth - 1;
    bool isAnyWorking = false;
    for (const Ref<Camera>& other : AllCameras()) {
        highest = std::max(highest, other->Depth());
        isAnyWorking = isAnyWorking || (IsCameraWorking(other) && !other->TargetTexture());
    }

    SceneObject& object = *SceneObject::Create("Camera (2D)");
    object.KeepAcrossScenes();
    object.SetLayer(layer);
    const Ref<Camera> camera = object.AddComponent<Camera>();
    camera->SetBackgroundColor({0, 0, 0, 0});
    camera->SetCullingMask(1u << settings.NotEnabledLayer | 1u << layer);
    camera->SetClear(isAnyWorking ? CameraClear::Depth : CameraClear::Color);
    camera->SetOrthographicSize(1);
    camera->SetFieldOfView(settings.FieldOfView());
    camera->SetOrthographic(settings.UseOrthographicCamera);
    if (settings.UseOrthographicCamera) {
        camera->SetNearClipPlane(settings.NearClipPlaneOrthographic);
        camera->SetFarClipPlane(settings.FarClipPlaneOrthographic);
    } else {
        object.GetTransform().SetLocalPosition(settings.CameraPosition);
        camera->SetNearClipPlane(settings.NearClipPlane);
        camera->SetFarClipPlane(settings.FarClipPlane);
    }
    object.GetTransform().SetLocalScale(Vector3::One * (2 / float(std::max(Screen::Height(), 1))));
    AddListenerWhereNoneIs(object);

    const Ref<CameraEventManager> manager = object.AddComponent<CameraEventManager>();
    manager->SetEventReceiverLayer(layer);
    camera->SetDepth(highest + 1);
    GetState().maxCameraDepth = highest + 1;
    GetState().cameraDepthReassigned.Dispatch();

    if (!std::exchange(GetState().isConnected, true)) {
        SubscribeToSceneLoad();
        NEngineEvents::ApplicationQuit().Subscribe(Bind<&OnAppQuit>());
    }
    return *manager;
}

void CameraBookkeeper::UpdateClearFlags() {
    Ref<Camera> lowest;
    for (const auto& [layer, manager] : GetState().managers)
        if (manager && IsCameraWorking(manager->Camera()) &&
            (!lowest || manager->Camera()->Depth() < lowest->Depth()))
            lowest = manager->Camera();
    if (!lowest)
        return;
    // Only what is drawn on the screen clears it.
    const std::vector<Ref<Camera>> cameras = Camera::All();
    const bool isCleared = std::any_of(cameras.begin(), cameras.end(), [&](const Ref<Camera>& camera) {
        return camera->Depth() < lowest->Depth() && !camera->TargetTexture() &&
               (camera->Clear() == CameraClear::Color || camera->Clear() == CameraClear::Sky);
    });
    lowest->SetClear(isCleared ? CameraClear::Depth : CameraClear::Color);
}

void CameraBookkeeper::UpdateFOV(const Ref<Camera>& camera) {
    if (!camera)
        return;
    const float z = camera->GetTransform().Position().z;
    camera->SetFieldOfView(2 * std::atan(1 / std::abs(z)) * RadiansToDegrees);
    if (camera->NearClipPlane() > -2 - z)
        camera->SetNearClipPlane(std::max(-2 - z, 0.01f));
    if (camera->FarClipPlane() < 2 - z)
        camera->SetFarClipPlane(2 - z);
}

void CameraBookkeeper::SubscribeToSceneLoad() {
    SceneManager::SceneLoaded().Add([](const Scene&) { UpdateClearFlags(); });
}

void CameraBookkeeper::DeleteCEM(const Ref<CameraEventManager>& manager) {
    if (!manager)
        return;
    const Ref<Camera> camera = manager->Camera();
    DestroyImmediate(&manager->GetSceneObject());
    DestroyImmediate(camera.Get());
}

void CameraBookkeeper::OnAppQuit() {
    for (const auto& [layer, manager] : std::exchange(GetState().managers, {}))
        DeleteCEM(manager);
}

float CameraBookkeeper::MaxCameraDepth() { return GetState().maxCameraDepth; }
void CameraBookkeeper::SetMaxCameraDepth(float value) { GetState().maxCameraDepth = value; }
Kavrin::Util::BaseLib::NDelegate<>& CameraBookkeeper::CameraDepthReassigned() {
    return GetState().cameraDepthReassigned;
}
