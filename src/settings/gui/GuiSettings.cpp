#include "settings/gui/GuiSettings.h"

#include "settings/fonts/AtlasSettings.h"
#include "ui/components/NComponent.h"
#include "ui/components/NRoot.h"
#include "ui/render/atlas/UIAtlas.h"

DESCRIBE(GuiSettings) {
    type.Field("MadeForHeight", &GuiSettings::MadeForHeight)
        FIELDS(GuiSettings, AspectRatioInEditor, ProcessNTemplatesOnBuild, CommonAtlasName, DefaultSpriteName,
               UseOrthographicCamera, NotEnabledLayer, GuiLayer, DefaultGuiCameraDepth, CameraPosition, NearClipPlane,
               FarClipPlane, NearClipPlaneOrthographic, FarClipPlaneOrthographic, UseHorizontalSwipingFromScreenEdge,
               InputBlockMaxFrameCount, HoldTimeThreshold, HoldPeriod, UnloadTextureOnUITextureDestroy,
               DisableFatalErrorPopupOpener, DisableAudioListeners);
}

float GuiSettings::FieldOfView() const {
    return 2 * std::atan(1 / std::abs(CameraPosition.z)) * RadiansToDegrees;
}

Ref<NComponent> GuiSettings::GetComponentForTooltip(const Ref<NComponent>& component1,
                                                    const Ref<NComponent>& component2) {
    const auto isUsable = [](const Ref<NComponent>& component) { return component && component->GlobalIsEnabled(); };
    return !isUsable(component1) && isUsable(component2) ? component2 : component1;
}

Ptr<Url> GuiSettings::DownloadAndGetTexture(const Ptr<Url>&, TextureHandler) {
    throw NotImplementedException("The game brings the way to its pictures");
}

void GuiSettings::StopDownload(const Ptr<Url>&) {
    throw NotImplementedException("The game brings the way to its pictures");
}

std::vector<Ref<NGroup>> GuiSettings::RaycastingOrder() const {
    std::vector<Ref<NGroup>> roots;
    for (const Ref<NGroup>& root : NRoot::AllInstances())
        roots.push_back(root);
    return roots;
}

Ref<UIAtlas> GuiSettings::CommonAtlas() const { return AtlasSettings::Instance().GetAtlas(CommonAtlasName); }
