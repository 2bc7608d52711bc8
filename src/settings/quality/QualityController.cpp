#include "settings/quality/QualityController.h"

#include "engine/debug/Commands.h"
#include "engine/frame/MainThreadInvoker.h"
#include "platform/base/Log.h"
#include "platform/math/Scalar.h"
#include "platform/render/Camera.h"
#include "platform/render/QualitySettings.h"
#include "platform/render/Screen.h"
#include "platform/scene/SceneManager.h"

DESCRIBE(QualityController) {
    type MEMBER_COMMANDS(QualityController, DisableProperty, RestoreProperty, EnableNormalmap, EnableReflections,
                                            EnableBoxCorrection, EnableOpticalFlow, EnableSpecular, SetTextureSize,
                                            GetTextureSize, ShadowsOff, ShadowsFake, ShadowsPcf, GetShadows,
                                            GetShadowTextureSize, SetObjectDetailReduction, GetObjectDetailReduction,
                                            SetMSAA, SetRenderSize, GetRenderSize, ApplyRenderSettings, GetScreenInfo,
                                            SetFps, SetVsync, SetBattlRenderSize, SetMainMenuRenderSize,
                                            SetBattlTargetFps, SetMainMenuTargetFps);
}

namespace {

// A camera that draws nothing while the resolution changes.
struct CamerWrapper {
    Ref<::Camera> Camera;
    ::CameraClear CameraClearFlags;
    unsigned CullingMask;
};

std::vector<CamerWrapper>& BlankCameras() {
    static auto& cameras = *new std::vector<CamerWrapper>;
    return cameras;
}

void RestoreCameras() {
    for (const CamerWrapper& one : std::exchange(BlankCameras(), {}))
        if (one.Camera) {
            one.Camera->SetClear(one.CameraClearFlags);
            one.Camera->SetCullingMask(one.CullingMask);
        }
}

} // namespace

QualityController::QualityController() : appliedSettings(MakePtr<QualitySetup>()) {
    QualitySetup::SetInstance(appliedSettings);
}

void QualityController::InitQuality() {
    static bool initialized = false;
    if (std::exchange(initialized, true))
        return;
    Instance();
    SceneManager::SceneLoaded().Add([](const Scene&) { ApplyRenderSettings(); });
}

int QualityController::OriginalScreenWidth() {
    return Screen::FullWidth();
}

int QualityController::OriginalScreenHeight() {
    return Screen::FullHeight();
}

// Those of the menu count in matches, too.
std::string QualityController::ApplyRenderSettings() {
    const int fps = Applied().MainMenuTargetFps;
    const int size = Applied().MainMenuRenderSize;
    SetFps(fps);
    SetRenderSize(size);
    const std::string text =
        "Target fps set to " + std::to_string(fps) + " render size set to " + std::to_string(size) + "p";
    EngineLog::Info(text);
    return text;
}

void QualityController::SetShadowType(ShadowsTypeEnum type) {
    appliedSettings->SetRealShadowsVariable(type);
    QualitySettings::Current().shadows =
        type == ShadowsTypeEnum::RealTimeShadows ? ShadowQuality::HardOnly : ShadowQuality::Disabled;
    Dispatch(SettingsUpdated);
}

void QualityController::SetTextureSize(int droppedMipLevels) {
    QualitySettings::Current().droppedMipLevels = Applied().TextureQuality = droppedMipLevels;
}

std::string QualityController::GetTextureSize() {
    return std::to_string(QualitySettings::Current().droppedMipLevels);
}

std::string QualityController::GetShadowTextureSize() {
    return "Shadow texture size: " + std::to_string(Applied().ShadowTextureSize);
}

std::string QualityController::GetObjectDetailReduction() {
    return "Object detail level set to " + std::to_string(Applied().ObjectDetailReduction);
}

void QualityController::SetMSAA(int samples) {
    QualitySettings::Current().antiAliasing = Applied().MSAA = samples;
}

std::string QualityController::SetRenderSize(int size) {
    if (size < 1)
        return "ERROR: Invalid resolution. Must be larger than 0 and smaller than the device's screen";
    const int height = std::min(size, OriginalScreenHeight());
    const int width = RoundToInt(float(Screen::Width()) / float(Screen::Height()) * float(height));
    if (height != Screen::Height())
        ChangeResolution(width, height);
    return "Set resolution to " + std::to_string(width) + "x" + std::to_string(height);
}

void QualityController::ChangeResolution(int width, int height) {
    Screen::SetResolution(width, height, Screen::IsFullScreen());
    const Ref<Camera> camera = Camera::Main();
    std::vector<CamerWrapper>& blank = BlankCameras();
    // It may be blank from the change before.
    const bool isBlank = std::any_of(blank.begin(), blank.end(), [&](const auto& one) { return one.Camera == camera; });
    if (!camera || isBlank)
        return;
    if (blank.empty())
        Kavrin::Util::EngineLib::MainThreadInvoker::InvokeAfterFrames(2, &RestoreCameras);
    blank.push_back({camera, camera->Clear(), camera->CullingMask()});
    camera->SetClear(CameraClear::Nothing);
    camera->SetCullingMask(0);
}

std::string QualityController::GetRenderSize() {
    return "Render size: " + std::to_string(Screen::Height());
}

std::string QualityController::GetScreenInfo() {
    return "Target fps: " + std::to_string(QualitySettings::Current().targetFrameRate) +
           " render size: " + std::to_string(Screen::Height());
}

void QualityController::SetFps(int value) {
    QualitySettings::Current().targetFrameRate = value;
}

void QualityController::SetVsync(int value) {
    QualitySettings::Current().vSyncCount = value;
}

void QualityController::SetBattlRenderSize(int value) {
    Applied().BattleRenderSize = value;
    ApplyRenderSettings();
}

void QualityController::SetMainMenuRenderSize(int value) {
    Applied().MainMenuRenderSize = value;
    ApplyRenderSettings();
}

void QualityController::SetBattlTargetFps(int value) {
    Applied().BattleTargetFps = value;
    ApplyRenderSettings();
}

void QualityController::SetMainMenuTargetFps(int value) {
    Applied().MainMenuTargetFps = value;
    ApplyRenderSettings();
}
