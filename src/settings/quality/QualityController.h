#pragma once

#include "platform/base/Reflect.h"
#include "engine/singletons/GenericSingletonEventDispatcher.h"
#include "settings/quality/QualitySetup.h"

// How well the game is drawn, and how large. The settings count for all scenes, from the next one on; developers can try
// others while the game runs. Where a text is returned, it says what was done.
class QualityController final : public Kavrin::Util::Singleton::GenericSingletonEventDispatcher<QualityController> {
public:
    inline static const EventType SettingsUpdated =
        Kavrin::Util::EventManagement::EventManager::CreateEventType("QualitySettingsUpdated");

    // Keywords of lit materials.
    static constexpr const char* SHADOWS = "PBR_USE_REALTIME_SHADOWS";
    static constexpr const char* NORMALMAP = "PBR_USE_NORMALMAP";
    static constexpr const char* REFLECTIONS = "PBR_USE_REFLECTIONS";
    static constexpr const char* BOXCORRECTION = "PBR_USE_BOX_CORRECTION";
    static constexpr const char* SPECULAR = "PBR_USE_LIGHT_SPECULAR";
    static constexpr const char* OPTICALFLOW = "PBR_ANIMATED_USE_FLOWMAP";

    QualityController();

    // Once, at the game's start.
    static void InitQuality();

    // The screen's own size. In a window it is the window's.
    static int OriginalScreenWidth();
    static int OriginalScreenHeight();
    QualitySetup& AppliedSettings() const { return *appliedSettings; }

    static std::string ApplyRenderSettings();
    void SetShadowType(ShadowsTypeEnum type);

    static void DisableProperty(const std::string&) {}
    static void RestoreProperty(const std::string&) {}
    static void EnableNormalmap(bool value) { Applied().Normalmap = value; }
    static void EnableReflections(bool value) { Applied().Reflections = value; }
    static void EnableBoxCorrection(bool value) { Applied().BoxCorrection = value; }
    static void EnableOpticalFlow(bool value) { Applied().OpticalFlow = value; }
    static void EnableSpecular(bool value) { Applied().Specular = value; }
    static void SetTextureSize(int droppedMipLevels);
    static std::string GetTextureSize();
    static void ShadowsOff() { Instance().SetShadowType(ShadowsTypeEnum::NoShadows); }
    static void ShadowsFake() { Instance().SetShadowType(ShadowsTypeEnum::FakeShadows); }
    static void ShadowsPcf() { Instance().SetShadowType(ShadowsTypeEnum::RealTimeShadows); }
    static int GetShadows() { return int(Applied().shadowType); }
    static std::string GetShadowTextureSize();
    static void SetObjectDetailReduction(int value) { Applied().ObjectDetailReduction = value; }
    static std::string GetObjectDetailReduction();
    static void SetMSAA(int samples);
    // Lines that are drawn; never more than the screen has.
    static std::string SetRenderSize(int size);
    static std::string GetRenderSize();
    static std::string GetScreenInfo();
    static void SetFps(int value);
    static void SetVsync(int value);
    static void SetBattlRenderSize(int value);
    static void SetMainMenuRenderSize(int value);
    static void SetBattlTargetFps(int value);
    static void SetMainMenuTargetFps(int value);

private:
    static QualitySetup& Applied() { return Instance().AppliedSettings(); }
    static void ChangeResolution(int width, int height);

    Ptr<QualitySetup> appliedSettings;

    REFLECTED(QualityController);
};
