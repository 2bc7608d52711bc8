#pragma once

#include "engine/singletons/NSettings.h"
#include "platform/base/Callback.h"
#include "platform/math/Vector3.h"

class NComponent;
class NGroup;
class Texture;
class UIAtlas;
class Url;

// The screen that the user interface was designed on, its cameras and layers, and how touches are read.
class GuiSettings : public Kavrin::Util::Settings::NSettings<GuiSettings> {
public:
    enum class UnloadTextureOnUITextureDestroyStrategy { Enable = 0, EnableButPreventMoving = 1, Disable = 2 };

    virtual ~GuiSettings() = default;

    int MadeForHeight = 800; // scaled pixels are those of a screen of this height
    float AspectRatioInEditor = 1.6f;
    float MadeForWidth() const { return float(MadeForHeight) * AspectRatioInEditor; }
    bool ProcessNTemplatesOnBuild = true;

    std::string CommonAtlasName = "BaseAtlas";
    Ref<UIAtlas> CommonAtlas() const;
    std::string DefaultSpriteName = "Smooth";

    bool UseOrthographicCamera = true;
    int NotEnabledLayer = 30;
    int GuiLayer = 31;
    float DefaultGuiCameraDepth = 0; // the least one
    Vector3 CameraPosition{0, 0, -1};
    // So that what lies at z 0 just fills the screen, in degrees.
    float FieldOfView() const;
    float NearClipPlane = 0.01f;
    float FarClipPlane = 10;
    float NearClipPlaneOrthographic = -10;
    float FarClipPlaneOrthographic = 10;

    bool UseHorizontalSwipingFromScreenEdge = false;
    int InputBlockMaxFrameCount = 20; // a block that nobody lifts ends by itself
    // Seconds until a press is a hold, and between the events of one.
    float HoldTimeThreshold = 0;
    float HoldPeriod = 0;

    UnloadTextureOnUITextureDestroyStrategy UnloadTextureOnUITextureDestroy =
        UnloadTextureOnUITextureDestroyStrategy::Disable;
    bool IsUnloadTextureOnUITextureDestroyDisabled() const {
        return UnloadTextureOnUITextureDestroy == UnloadTextureOnUITextureDestroyStrategy::Disable;
    }
    bool DisableFatalErrorPopupOpener = false;
    bool DisableAudioListeners = false;

    // The one that can be used, when it is only one of them, else the first.
    virtual Ref<NComponent> GetComponentForTooltip(const Ref<NComponent>& component1, const Ref<NComponent>& component2);

    // A picture of the network, none when it can't be had. What it returns is for StopDownload.
    using TextureHandler = Callback<void(const Ref<Texture>& texture)>;
    virtual Ptr<Url> DownloadAndGetTexture(const Ptr<Url>& url, TextureHandler callback);
    virtual void StopDownload(const Ptr<Url>& request);

    // The trees of components in the order in which a finger looks for something to touch. A tree may come twice.
    virtual std::vector<Ref<NGroup>> RaycastingOrder() const;

    // The game counts on fingers, wherever it runs.
    virtual bool SwipeEnabled() const { return true; }
    virtual bool IgnoreDraggingTimeThreshold() const { return !SwipeEnabled(); }
    virtual bool UseTooltips() const { return !SwipeEnabled(); }

    REFLECT_NESTED_ENUM(UnloadTextureOnUITextureDestroyStrategy, Enable, EnableButPreventMoving, Disable);
    REFLECTED(GuiSettings);
};
