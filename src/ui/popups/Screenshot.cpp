#include "ui/popups/Screenshot.h"

#include "analytics/tracking/AnalyticsZuTracker.h"
#include "core/easing/EasingFunctions.h"
#include "core/logger/NLog.h"
#include "engine/frame/MainThreadInvoker.h"
#include "engine/resources/NResources.h"
#include "platform/render/Camera.h"
#include "platform/render/Graphics.h"
#include "platform/render/Screen.h"
#include "platform/render/Shader.h"
#include "platform/scene/SceneManager.h"
#include "settings/gui/GuiSettings.h"
#include "ui/addons/PanelAddon.h"
#include "ui/components/NComponent6D.h"
#include "ui/components/NRoot.h"
#include "ui/input/CameraEventManager.h"
#include "ui/popups/PopupManager.h"
#include "ui/render/core/UIPanelRefresher.h"
#include "ui/render/core/UIWidget.h"
#include "ui/screen/CameraBookkeeper.h"
#include "ui/screen/DisplayChangeMonitor.h"
#include "ui/screen/PanelDepths.h"

using Kavrin::Util::Easing::EasingFunctions;
using Kavrin::Util::EngineLib::MainThreadInvoker;
using Kavrin::Util::EngineLib::NResources;

DESCRIBE(Screenshot) {
    type.Base<BehaviourProxy>()
        PRIVATE_FIELDS(Screenshot, downscaleFactor, darkeningDuration, meshRenderer);
}

namespace {

// Those that went with their scene leave the stack.
void ForgetDestroyed();

std::vector<Ref<Screenshot>>& Stack() {
    static auto& stack = *new std::vector<Ref<Screenshot>>;
    static const bool isSubscribed = [] {
        SceneManager::SceneUnloaded().Add(Callback<void(const Scene&)>([](const Scene&) { ForgetDestroyed(); }));
        return true;
    }();
    (void)isSubscribed;
    return stack;
}

void ForgetDestroyed() {
    std::erase_if(Stack(), [](const Ref<Screenshot>& picture) { return !picture; });
}

void SetActive(const Ref<Screenshot>& picture, bool value) {
    if (picture)
        picture->GetSceneObject().SetActive(value);
}

// Puts layers and camera back whatever happens: otherwise the interface would be gone.
class PhotographedAlone {
public:
    PhotographedAlone(const Ref<NComponent>& target, Camera& camera)
        : target(target), camera(camera), mask(camera.CullingMask()), clear(camera.Clear()), color(camera.BackgroundColor()) {
        ScreenshotUtil::SwitchLayer(target, Screenshot::ScreenshotLayer);
        camera.SetCullingMask(1u << Screenshot::ScreenshotLayer);
        camera.SetClear(CameraClear::Color);
        camera.SetBackgroundColor({0, 0, 0, 0}); // a match behind its display stays to be seen
    }
    ~PhotographedAlone() {
        camera.SetCullingMask(mask);
        camera.SetClear(clear);
        camera.SetBackgroundColor(color);
        ScreenshotUtil::SwitchLayer(target, GuiSettings::Instance().GuiLayer);
    }
    PhotographedAlone(const PhotographedAlone&) = delete;

private:
    const Ref<NComponent> target;
    Camera& camera;
    const unsigned mask;
    const CameraClear clear;
    const Color color;
};

} // namespace

const std::vector<Ref<Screenshot>>& Screenshot::AllScreenshots() { return Stack(); }

Ref<Screenshot> Screenshot::Push(const Ref<NComponent>& target) { return Capture(target, {}); }
Ref<Screenshot> Screenshot::PushNoVignette(const Ref<NComponent>& target) { return Capture(target, {.hasVignette = false}); }
Ref<Screenshot> Screenshot::PushCustomVignette(const Ref<Texture>& customVignette, const Ref<NComponent>& target) {
    return Capture(target, {.customVignette = customVignette});
}
Ref<Screenshot> Screenshot::NoBlur(const Ref<NComponent>& group) {
    return Capture(group, {.hasVignette = false, .blur = false, .pushToStack = false});
}

Ref<Screenshot> Screenshot::Push(const Ref<Camera>& camera3D, int renderQueue, bool hasVignette,
                                 const Ref<Texture>& customVignette, bool blur, bool pushToStack) {
    if (!camera3D)
        return nullptr;
    const Ref<Screenshot> picture =
        Make(*camera3D, renderQueue, {.hasVignette = hasVignette, .customVignette = customVignette, .blur = blur});
    picture->disabledCamera = camera3D;
    camera3D->SetEnabled(false);
    if (pushToStack)
        PushToStack(picture);
    return picture;
}

void Screenshot::PushNoOverdraw(const Ref<NComponent>& target) {
    MainThreadInvoker::InvokeOnNextUpdate([target = target ? target : ScreenshotUtil::DefaultScreenshotTarget()] {
        if (const Ref<Screenshot> picture = Push(target))
            picture->meshRenderer->SetEnabled(false);
    });
}

// None when there is nothing to take a picture of.
Ref<Screenshot> Screenshot::Capture(Ref<NComponent> target, const Look& look) {
    const auto start = std::chrono::steady_clock::now();
    if (!target)
        target = ScreenshotUtil::DefaultScreenshotTarget();
    const Ref<CameraEventManager> manager = target ? CameraBookkeeper::GetManagerForLayer(target->Layer()) : nullptr;
    if (!manager)
        return nullptr;
    UIPanelRefresher::Instance().LateFrame(); // words and meshes of this very moment
    const int renderQueue = ScreenshotUtil::GetRenderQueue(target);
    Ref<Screenshot> picture;
    {
        const PhotographedAlone alone(target, *manager->Camera());
        picture = Make(*manager->Camera(), renderQueue, look);
    }
    if (look.pushToStack)
        PushToStack(picture);
    picture->target = target;
    picture->targetOldEnabled = target->Enabled();
    picture->targetOldVisible = target->Visible();
    target->SetVisible(false);
    target->SetEnabled(false);
    const std::chrono::duration<float, std::milli> taken = std::chrono::steady_clock::now() - start;
    AnalyticsZuTracker::Timer(look.blur ? "Screenshot-Blur" : "Screenshot-NoBlur", taken.count());
    return picture;
}

Ref<Screenshot> Screenshot::Make(Camera& camera, int renderQueue, const Look& look) {
    const Ref<RenderTexture> texture = TakeScreenshot(camera);
    static const std::string Template = "UITemplates/Screenshot/Screenshot";
    const Ref<Screenshot> picture = Instantiate(*NResources::Load<Screenshot>(Template));
    picture->renderTexture = texture;
    picture->instanceMaterial = MakeObject<Material>(*picture->meshRenderer->SharedMaterial());
    Material& material = *picture->instanceMaterial;
    material.SetMainTexture(texture);
    material.SetQueue(renderQueue + 3000);
    picture->meshRenderer->SetSharedMaterial(picture->instanceMaterial);
    picture->Fit();
    if (look.hasVignette) {
        material.EnableKeyword("VIGNETTE");
        if (look.customVignette)
            material.SetTexture("_VignetteTex", look.customVignette);
        material.SetFloat("_VignetteAlpha", 0);
        MainThreadInvoker::InvokeOnNextUpdate(Bind(&*picture, [picture] {
            if (picture->instanceMaterial)
                picture->AddAnimation01(
                    Bind(&*picture->instanceMaterial,
                         [material = picture->instanceMaterial](float alpha) { material->SetFloat("_VignetteAlpha", alpha); }),
                    EasingFunctions::EaseOutSine, picture->darkeningDuration);
        }));
    }
    if (look.blur)
        KawaseBlur::BlurTexture(texture, picture->downscaleFactor);
    return picture;
}

Ref<RenderTexture> Screenshot::TakeScreenshot(Camera& camera, Ref<RenderTexture> picture) {
    if (!picture)
        picture = ScreenshotUtil::NewRenderTexture();
    const Ref<RenderTexture> before = camera.TargetTexture();
    camera.SetTargetTexture(picture);
    camera.Render();
    camera.SetTargetTexture(before);
    return picture;
}

// Covers the screen, also when that has another shape by now.
void Screenshot::Fit() {
    const float own = float(renderTexture->Width()) / float(renderTexture->Height());
    const float width = 2 * std::max(own, float(Screen::Width()) / float(Screen::Height()));
    GetTransform().SetLocalScale({width, width / own, 1});
}

void Screenshot::PushToStack(const Ref<Screenshot>& picture) {
    picture->SafeSubscribe(DisplayChangeMonitor::Instance().OnScreenSizeChange, Bind<&Screenshot::Fit>(&*picture));
    if (!Stack().empty())
        SetActive(Stack().back(), false);
    Stack().push_back(picture);
}

void Screenshot::Pop(bool animated) {
    if (Stack().empty())
        return;
    const Ref<Screenshot> top = Stack().back();
    Stack().pop_back();
    if (top && animated) {
        top->Deactivate();
        top->FadeOut(0.3f);
    } else if (top) {
        top->Dispose();
    }
    if (!Stack().empty())
        SetActive(Stack().back(), true);
}

void Screenshot::Remove(const Ref<Screenshot>& picture, bool animated) {
    if (!picture)
        return;
    if (!Stack().empty() && Stack().back() == picture)
        return Pop(animated);
    // A later one that hides the same shows it again in its place.
    const auto own = std::find(Stack().begin(), Stack().end(), picture);
    const auto later = std::find_if(own, Stack().end(), [&](const Ref<Screenshot>& other) {
        return other && other != picture && picture->target && other->target == picture->target;
    });
    if (later != Stack().end()) {
        (*later)->targetOldVisible = picture->targetOldVisible;
        (*later)->targetOldEnabled = picture->targetOldEnabled;
        picture->target = nullptr;
    }
    std::erase(Stack(), picture);
    picture->Dispose();
}

void Screenshot::Deactivate() {
    if (const Ref<NComponent> hidden = std::exchange(target, nullptr)) {
        hidden->SetVisible(targetOldVisible);
        hidden->SetEnabled(targetOldEnabled);
    }
    if (const Ref<Camera> camera = std::exchange(disabledCamera, nullptr))
        camera->SetEnabled(true);
}

void Screenshot::Dispose() {
    if (std::exchange(isDisposed, true))
        return;
    Deactivate();
    if (renderTexture)
        Destroy(renderTexture);
    if (instanceMaterial)
        Destroy(instanceMaterial);
    if (!IsDestroyed()) {
        GetSceneObject().SetActive(false); // it ends with the frame, which would still draw it
        Destroy(&GetSceneObject());
    }
}

void Screenshot::HandleDestroy() {
    BehaviourProxy::HandleDestroy();
    Dispose();
}

void Screenshot::FadeOut(float duration, float delay, Action callback, float offsetX, float offsetY) {
    MainThreadInvoker::InvokeOnNextUpdate(Bind(this, [=, this] {
        const float half = float(Screen::Height()) / 2;
        const Vector3 way{offsetX / half, -offsetY / half, 0};
        const Vector3 start = GetTransform().LocalPosition();
        AddAnimation01(Bind(this,
                            [=, this](float progress) {
                                instanceMaterial->SetFloat("_Alpha", 1 - progress);
                                GetTransform().SetLocalPosition(start + way * progress);
                            }),
                       EasingFunctions::EaseOutQuadratic, duration, delay, 0, AnimationType::Once, Bind(this, [=, this] {
                           Dispose();
                           if (callback)
                               callback();
                       }));
    }));
}

Ref<Screenshot> Screenshot::FadeOutScreen(const Ref<NComponent>& group, bool popLastScreenshot, float duration, float delay,
                                          Action callback, float offsetX, float offsetY) {
    const Ref<Screenshot> picture = NoBlur(group);
    if (!picture)
        return nullptr;
    picture->target = nullptr; // the group stays hidden
    picture->FadeOut(duration, delay, std::move(callback), offsetX, offsetY);
    picture->MoveInFront();
    if (popLastScreenshot)
        Pop(false);
    return picture;
}

void Screenshot::MoveInFront() {
    const Ref<CameraEventManager> manager = CameraBookkeeper::GetManagerForLayer(GuiSettings::Instance().GuiLayer);
    if (!manager)
        return;
    GetTransform().SetPosition(manager->GetTransform().Position() / 2);
    GetTransform().SetLocalScale(GetTransform().LocalScale() / 2);
}

// --- Helpers ---

Ref<NComponent> ScreenshotUtil::DefaultScreenshotTarget() {
    if (const Ref<NComponent> popup = PopupManager::Instance().PopupInUse())
        return popup;
    Ref<NComponent> last;
    for (const Ref<NGroup>& root : NRoot::AllInstances())
        last = root;
    return last;
}

int ScreenshotUtil::GetRenderQueue(const Ref<NComponent>& group) {
    if (!group)
        return 0;
    const Ref<PanelAddon> panel = group->PanelThatDrawsMe();
    const int own = panel ? panel->Depth() : 0;
    int highest = own;
    for (NComponent* const below : NTransform::StaticLevelOrderTraversal(&group->GetNTransform(), nullptr, false, true))
        if (const auto* const inner = dynamic_cast<NGroup*>(below); inner && inner->HasPanelAddon())
            highest = std::max(highest, inner->GetPanelAddon()->Depth());
    const int limit = std::max(PanelDepths::Instance().PopupMinimum - 1, own);
    return std::min(limit, highest) * UIPanel::MaxDrawCallsInPanel + UIPanel::MaxDrawCallsInPanel - 1;
}

static void SetLayerBelow(SceneObject& object, int layer) {
    object.SetLayer(layer);
    for (Transform* const child : object.GetTransform().Children())
        SetLayerBelow(child->GetSceneObject(), layer);
}

void ScreenshotUtil::SwitchLayer(const Ref<NComponent>& target, int layer) {
    for (const Ref<Screenshot>& picture : Stack())
        if (picture)
            picture->GetSceneObject().SetLayer(layer);
    for (NComponent* const component : NTransform::StaticLevelOrderTraversal(&target->GetNTransform(), nullptr, false, true)) {
        if (const auto* const content = dynamic_cast<NComponent6D*>(component)) {
            if (content->Object3dRoot())
                SetLayerBelow(*content->Object3dRoot(), layer);
        } else if (const Ref<UIWidget> widget = component->Widget(); widget && widget->DrawCall()) {
            widget->DrawCall()->GetSceneObject().SetLayer(layer);
        }
    }
}

Ref<RenderTexture> ScreenshotUtil::NewRenderTexture(int width, int height, int depth) {
    return MakeObject<RenderTexture>(std::max(width, 1), std::max(height, 1), depth);
}
Ref<RenderTexture> ScreenshotUtil::NewRenderTexture() { return NewRenderTexture(Screen::Width(), Screen::Height(), 16); }

void KawaseBlur::BlurTexture(const Ref<RenderTexture>& screen, float downscaleFactor) {
    constexpr float BlurKernel[] = {0, 1, 1, 2, 2, 3}; // how far away each pass looks, in its pixels
    try {
        const int width = int(downscaleFactor * float(Screen::Width()));
        const int height = int(downscaleFactor * float(Screen::Height()));
        Ref<RenderTexture> source = ScreenshotUtil::NewRenderTexture(width, height, 0);
        Ref<RenderTexture> target = ScreenshotUtil::NewRenderTexture(width, height, 0);
        Graphics::Copy(*screen, source.Get());
        Material blur(Shader::Find("Screenshot/KawaseBlur"));
        for (const float distance : BlurKernel) {
            blur.SetVector("_TexelOffset", {1 / float(source->Width()), 1 / float(source->Height()), distance, 0});
            Graphics::Copy(*source, target.Get(), blur);
            std::swap(source, target);
        }
        Graphics::Copy(*source, screen.Get());
        Destroy(source);
        Destroy(target);
    } catch (...) {
        NLog::CurrentFatalError("Exception during bluring of texture");
    }
}
