#include "settings/game/VisualSettings.h"

#include "platform/scene/SceneObject.h"

using Kavrin::Util::EngineLib::NResources;

DESCRIBE(VisualSettings) {
    type.Base<DataAsset>()
        FIELDS(VisualSettings, PlayerRarityColors, BallTextures, BallMaterials, BallBackgroundTextures,
               HighlightTemplate, NavigationRendererBackgroundNormal, NavigationRendererBackgroundSelected,
               NavigationRendererTopNormal, NavigationRendererTopSelected, NavigationRendererIconNormal,
               NavigationRendererIconSelected, LabelBlue, ArenaLockedColor, InactiveLeaderboardTab,
               SeparatorGlobalLeaderboard, PromotionSeparatorLeaderboard, RelegationSeparatorLeaderboard,
               YellowStartsColor, NoStartColor, NotificationColor, SwitchBgOff, SwitchBgOn, DarkBlueText,
               DailyRewardDayBackground, BonusLblMinusScore, BonusLabelPositiveScore, Green, Purple);
}

Ref<Texture> VisualSettings::LoadBigPackTexture(int packType) {
    return NResources::Load<Texture>("Torvane/Textures/Packs/pack_texture_big_" + std::to_string(packType));
}

Ref<Texture> VisualSettings::Load3DPackTexture(int packTypeId) {
    return NResources::Load<Texture>("Torvane/Textures/Packs/pack_texture_" + std::to_string(packTypeId));
}
