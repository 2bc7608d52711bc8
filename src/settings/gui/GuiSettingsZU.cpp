#include "settings/gui/GuiSettingsZU.h"

GuiSettingsZU::GuiSettingsZU() {
    MadeForHeight = 1422;
    AspectRatioInEditor = 800.0f / 1422;
    ProcessNTemplatesOnBuild = false;
    CommonAtlasName = "NewUIAtlas";
    DefaultSpriteName = "empty.jpg";
    UseOrthographicCamera = false;
    GuiLayer = 23;
    DefaultGuiCameraDepth = 90;
    CameraPosition = {0, 0, -2.157f};
    NearClipPlane = 0.5f;
    FarClipPlane = 5;
    InputBlockMaxFrameCount = 20000;
    DisableAudioListeners = true;
    HoldTimeThreshold = 0.1f;
    HoldPeriod = 0.1f;
}
