#pragma once

#include "engine/components/BehaviourProxy.h"
#include "platform/render/Material.h"
#include "platform/render/MeshRenderer.h"
#include "platform/render/RenderTexture.h"

#include <optional>
#include <vector>

class Camera;
class NComponent;

// The frozen picture behind a popup: what was on the screen when it opened, blurred and darkened, on a quad of its own. While
// it stands in for the interface that one is hidden, and needn't be drawn. Pictures form a stack, of which only the top one
// shows. A popup pushes one before it is displayed, and pops it as it closes.
class Screenshot final : public Kavrin::Util::EngineLib::BehaviourProxy {
public:
    static constexpr int ScreenshotLayer = 24; // of what is being photographed

    // Without a target the top popup, else the lowest screen.
    static Ref<Screenshot> Push(const Ref<NComponent>& target = nullptr);
    static Ref<Screenshot> PushNoVignette(const Ref<NComponent>& target = nullptr);
    static Ref<Screenshot> PushCustomVignette(const Ref<Texture>& customVignette, const Ref<NComponent>& target = nullptr);
    // Of a camera of the scene, which is switched off meanwhile. None without a camera.
    static Ref<Screenshot> Push(const Ref<Camera>& camera3D, int renderQueue, bool hasVignette,
                                const Ref<Texture>& customVignette, bool blur, bool pushToStack);
    static Ref<Screenshot> NoBlur(const Ref<NComponent>& group);
    // Hides the target and draws nothing in its place, from the next frame on.
    static void PushNoOverdraw(const Ref<NComponent>& target = nullptr);
    // Takes the top one away and shows what it hid.
    static void Pop(bool animated = false);
    // Takes this one away, wherever it is in the stack. Only the top one can fade.
    static void Remove(const Ref<Screenshot>& picture, bool animated = false);
    // Leaves a picture of the group that fades and slides away, by so many pixels, and the group hidden.
    static Ref<Screenshot> FadeOutScreen(const Ref<NComponent>& group, bool popLastScreenshot, float duration, float delay = 0,
                                         Action callback = nullptr, float offsetX = 0, float offsetY = 0);

    void FadeOut(float duration, float delay = 0, Action callback = nullptr, float offsetX = 0, float offsetY = 0);
    void MoveInFront();
    // Draws once, into a new picture as large as the screen unless there is one.
    static Ref<RenderTexture> TakeScreenshot(Camera& camera, Ref<RenderTexture> picture = nullptr);

    static const std::vector<Ref<Screenshot>>& AllScreenshots(); // the top one last

protected:
    void HandleDestroy() override;

private:
    struct Look {
        bool hasVignette = true;
        Ref<Texture> customVignette;
        bool blur = true;
        bool pushToStack = true;
    };
    static Ref<Screenshot> Capture(Ref<NComponent> target, const Look& look);
    static Ref<Screenshot> Make(Camera& camera, int renderQueue, const Look& look);
    static void PushToStack(const Ref<Screenshot>& picture);
    void Fit();
    void Deactivate();
    void Dispose();

    float downscaleFactor = 0.25f;
    float darkeningDuration = 0.4f;
    Ref<Renderer> meshRenderer;
    Ref<Material> instanceMaterial;
    Ref<RenderTexture> renderTexture;
    Ref<Camera> disabledCamera;
    Ref<NComponent> target;
    bool targetOldEnabled = false;
    bool targetOldVisible = false;
    bool isDisposed = false;

    REFLECTED(Screenshot);
};

namespace ScreenshotUtil {

Ref<NComponent> DefaultScreenshotTarget();
// Right above what the group draws, but never above the popups' layers when it lies below them.
int GetRenderQueue(const Ref<NComponent>& groupToBeBlurred);
// Of all that the target draws, and of the pictures.
void SwitchLayer(const Ref<NComponent>& target, int layer);
Ref<RenderTexture> NewRenderTexture(int width, int height, int depth);
Ref<RenderTexture> NewRenderTexture();

} // namespace ScreenshotUtil

namespace KawaseBlur {

// In place. What goes wrong is reported, and the picture stays as it is.
void BlurTexture(const Ref<RenderTexture>& screen, float downscaleFactor);

} // namespace KawaseBlur
