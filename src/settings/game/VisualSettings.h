#pragma once

#include "engine/singletons/SingletonDataAsset.h"
#include "platform/math/Color.h"
#include "platform/render/Material.h"
#include "platform/render/Texture.h"
#include "records/squad/BallRecords.h"

class SceneObject;

// Pictures and colours that code chooses: assets/DataAssetSingletons/VisualSettings.data.
class VisualSettings final : public Kavrin::Util::Singleton::SingletonDataAssetResources<VisualSettings> {
    REFLECTED(VisualSettings);

public:
    std::vector<Color> PlayerRarityColors;
    // By type of ball.
    std::vector<Ref<Texture>> BallTextures;
    std::vector<Ref<Material>> BallMaterials;
    std::vector<Ref<Texture>> BallBackgroundTextures;
    Ref<SceneObject> HighlightTemplate;

    Color NavigationRendererBackgroundNormal;
    Color NavigationRendererBackgroundSelected;
    Color NavigationRendererTopNormal;
    Color NavigationRendererTopSelected;
    Color NavigationRendererIconNormal;
    Color NavigationRendererIconSelected;
    Color LabelBlue;
    Color ArenaLockedColor;
    Color InactiveLeaderboardTab;
    Color SeparatorGlobalLeaderboard;
    Color PromotionSeparatorLeaderboard;
    Color RelegationSeparatorLeaderboard;
    Color YellowStartsColor;
    Color NoStartColor;
    Color NotificationColor;
    Color SwitchBgOff;
    Color SwitchBgOn;
    Color DarkBlueText;
    Color DailyRewardDayBackground;
    Color BonusLblMinusScore;
    Color BonusLabelPositiveScore;
    Color Green;
    Color Purple;

    static Ref<Texture> LoadBigPackTexture(int packType);
    static Ref<Texture> Load3DPackTexture(int packTypeId);
    static Ref<Texture> GetBallTexture(BallType type) { return I()->BallTextures.at(std::size_t(type)); }
    static Ref<Texture> GetBallBackgroundTexture(BallType type) {
        return I()->BallBackgroundTextures.at(std::size_t(type));
    }
};
