#include "settings/quality/QualitySetup.h"

#include "platform/base/Format.h"
#include "settings/quality/QualityController.h"

DESCRIBE(QualitySetup) {
    type.Field("Normalmap", &QualitySetup::Normalmap)
        FIELDS(QualitySetup, Reflections, BoxCorrection, OpticalFlow, Specular, shadowType, Shadows, TextureQuality,
               MSAA, ShadowTextureSize, ObjectDetailReduction, MaxLights, BattleRenderSize, MainMenuRenderSize,
               BattleTargetFps, MainMenuTargetFps)
        .Property<&QualitySetup::RealShadowsVariable, &QualitySetup::SetRealShadowsVariable>("RealShadowsVariable");
}

void QualitySetup::SetRealShadowsVariable(ShadowsTypeEnum value) {
    shadowType = value;
    Shadows = ToInvariantText(value);
}

void QualitySetup::ParseShadows() {
    const char first = Shadows.empty() ? '\0' : Shadows.front();
    if (first == 'r' || first == 'R')
        SetRealShadowsVariable(ShadowsTypeEnum::RealTimeShadows);
    else if (first == 'f' || first == 'F')
        SetRealShadowsVariable(ShadowsTypeEnum::FakeShadows);
    else
        SetRealShadowsVariable(ShadowsTypeEnum::NoShadows);
}

void QualitySetup::Apply() {
    ParseShadows();
    QualityController::EnableNormalmap(Normalmap);
    QualityController::EnableReflections(Reflections);
    QualityController::EnableBoxCorrection(BoxCorrection);
    QualityController::EnableSpecular(Specular);
    QualityController::Instance().SetShadowType(shadowType);
    QualityController::SetTextureSize(TextureQuality);
    QualityController::SetMSAA(MSAA);
    QualityController::SetObjectDetailReduction(ObjectDetailReduction);
    QualitySetup& applied = QualityController::Instance().AppliedSettings();
    applied.BattleRenderSize = BattleRenderSize;
    applied.MainMenuRenderSize = MainMenuRenderSize;
    applied.BattleTargetFps = BattleTargetFps;
    applied.MainMenuTargetFps = MainMenuTargetFps;
    QualityController::ApplyRenderSettings();
}
