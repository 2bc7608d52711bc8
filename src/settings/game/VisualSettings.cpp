#include "settings/game/VisualSettings.h"

#include "platform/scene/SceneObject.h"

using Kavrin::Util::EngineLib::NResources;

DESCRIBE(VisualSettings) {
    type.Base<DataAsset>()
        .Field("PlayerRarityColors", &VisualSettings::PlayerRarityColors)
        .Field("BallTextures", &VisualSettings::BallTextures)
        .Field("BallMaterials", &VisualSettings::BallMaterials)
        .Field("BallBackgroundTextures", &VisualSettings::BallBackgroundTextures)
        .Field("HighlightTemplate", &VisualSettings::HighlightTemplate)
        .Field("NavigationRendererBackgroundNormal", &VisualSettings::NavigationRendererBackgroundNormal)
        .Field("NavigationRendererBackgroundSelected", &VisualSettings::NavigationRendererBackgroundSelected)
        .Field("NavigationRendererTopNormal", &VisualSettings::NavigationRendererTopNormal)
        .Field("NavigationRendererTopSelected", &VisualSettings::NavigationRendererTopSelected)
        .Field("NavigationRendererIconNormal", &VisualSettings::NavigationRendererIconNormal)
        .Field("NavigationRendererIconSelected", &VisualSettings::NavigationRendererIconSelected)
        .Field("LabelBlue", &VisualSettings::LabelBlue)
        .Field("ArenaLockedColor", &VisualSettings::ArenaLockedColor)
        .Field("InactiveLeaderboardTab", &VisualSettings::InactiveLeaderboardTab)
        .Field("SeparatorGlobalLeaderboard", &VisualSettings::SeparatorGlobalLeaderboard)
        .Field("PromotionSeparatorLeaderboard", &VisualSettings::PromotionSeparatorLeaderboard)
        .Field("RelegationSeparatorLeaderboard", &VisualSettings::RelegationSeparatorLeaderboard)
        .Field("YellowStartsColor", &VisualSettings::YellowStartsColor)
        .Field("NoStartColor", &VisualSettings::NoStartColor)
        .Field("NotificationColor", &VisualSettings::NotificationColor)
        .Field("SwitchBgOff", &VisualSettings::SwitchBgOff)
        .Field("SwitchBgOn", &VisualSettings::SwitchBgOn)
        .Field("DarkBlueText", &VisualSettings::DarkBlueText)
        .Field("DailyRewardDayBackground", &VisualSettings::DailyRewardDayBackground)
        .Field("BonusLblMinusScore", &VisualSettings::BonusLblMinusScore)
        .Field("BonusLabelPositiveScore", &VisualSettings::BonusLabelPositiveScore)
        .Field("Green", &VisualSettings::Green)
        .Field("Purple", &VisualSettings::Purple);
}

Ref<Texture> VisualSettings::LoadBigPackTexture(int packType) {
    return NResources::Load<Texture>("Torvane/Textures/Packs/pack_texture_big_" + std::to_string(packType));
}

Ref<Texture> VisualSettings::Load3DPackTexture(int packTypeId) {
    return NResources::Load<Texture>("Torvane/Textures/Packs/pack_texture_" + std::to_string(packTypeId));
}
