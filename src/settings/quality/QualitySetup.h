#pragma once

#include "engine/singletons/NSettings.h"

enum class ShadowsTypeEnum { NoShadows = 0, FakeShadows = 1, RealTimeShadows = 2 };
REFLECT_ENUM(ShadowsTypeEnum, NoShadows, FakeShadows, RealTimeShadows);

// How well the game is drawn.
class QualitySetup : public Kavrin::Util::Settings::NSettings<QualitySetup> {
public:
    bool Normalmap = true;
    bool Reflections = true;
    bool BoxCorrection = true;
    bool OpticalFlow = true;
    bool Specular = true;
    ShadowsTypeEnum shadowType = ShadowsTypeEnum::RealTimeShadows;
    std::string Shadows = "RealTimeShadows"; // the same as a text
    int TextureQuality = 0;                  // mip levels that are left out
    int MSAA = 2;
    int ShadowTextureSize = 1024;
    int ObjectDetailReduction = 0;
    int MaxLights = 4;
    // The most lines that are drawn; the screen stretches them.
    int BattleRenderSize = 720;
    int MainMenuRenderSize = 10000;
    // -1: as the device likes.
    int BattleTargetFps = -1;
    int MainMenuTargetFps = -1;

    ShadowsTypeEnum RealShadowsVariable() const { return shadowType; }
    // Both forms.
    void SetRealShadowsVariable(ShadowsTypeEnum value);
    // Settings from the server bring the text only. Its first letter counts.
    void ParseShadows();
    // Makes them those that the game is drawn with.
    void Apply();

    std::string SaveToString([[maybe_unused]] bool save) const { return {}; }

    REFLECTED(QualitySetup);
};
