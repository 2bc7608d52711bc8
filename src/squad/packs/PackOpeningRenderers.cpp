#include "squad/packs/PackOpeningRenderers.h"

#include "content/pictures/TextureProviderTX.h"
#include "engine/resources/NResources.h"
#include "settings/game/VisualSettings.h"
#include "settings/localization/NLocalization.h"
#include "squad/balls/BallInfoExtensions.h"
#include "squad/cards/CardLook.h"
#include "ui/render/images/UISprite.h"
#include "ui/render/images/UITexture.h"

using Kavrin::Util::EngineLib::NResources;

DESCRIBE(PackOpeningPlayerRenderer) {
    type.Base<NRenderer>()
        PRIVATE_FIELDS(PackOpeningPlayerRenderer, lblName, playerImage, backgroundImg, ovrLabel, ovrBadge, lblPosition);
}
DESCRIBE(PackOpeningBallRenderer) {
    type.Base<NRendererOf>()
        PRIVATE_FIELDS(PackOpeningBallRenderer, nameLbl, ballTexture, ballBackgroundTexture);
}
DESCRIBE(PackContentCardRenderer) {
    type.Base<NRenderer>()
        PRIVATE_FIELDS(PackContentCardRenderer, cardRarityLabel, bonusCountLabel, bonusGroup, cardRaritySprite,
                       ballTexture, cardNumberLabel);
}

void PackOpeningPlayerRenderer::DataChanged() {
    NRenderer::DataChanged();
    if (const Ptr<::Player> player = Player()) {
        lblName->SetText(player->Name());
        playerImage->GetTexture()->SetMainTexture(TextureProviderTX::GetPlayerImage(player->Id()));
        playerImage->SetVisible(true);
        backgroundImg->SetMainTexture(NResources::Load<Texture>(CardLook::Ground(player->Rarity())));
        lblPosition->MyComponent()->Parent()->SetVisible(true);
        lblPosition->SetText(NLocalization::Get("player_zone_title_short_" + std::to_string(int(player->Zone()))));
        const int rating = player->GetPlayerOvr();
        ovrLabel->SetText(std::to_string(rating));
        ovrBadge->SetSpriteName(CardLook::Badge(rating));
    }
    if (const Ptr<BallInfo> ball = Ball())
        ShowFace(BallInfoExtensions::GetName(*ball), "card_ball");
    if (const Ptr<CurrencyRewardItem> money = RewardItemData()) {
        if (money->coinsAmount > 0)
            ShowFace(NLocalization::Get("packs_opening_coins"), "card_coins");
        else if (money->gemsAmount > 0)
            ShowFace(NLocalization::Get("packs_opening_gems"), "card_gems");
    }
}

void PackOpeningPlayerRenderer::ShowFace(const std::string& name, const std::string& picture) {
    lblName->SetText(name);
    playerImage->SetVisible(false);
    backgroundImg->SetMainTexture(NResources::Load<Texture>("Torvane/Textures/Packs/" + picture));
    lblPosition->MyComponent()->Parent()->SetVisible(false);
}

void PackOpeningBallRenderer::DataChanged(const Ptr<BallInfo>* item) {
    if (!item || !*item)
        return;
    const BallType type = (*item)->typeId;
    nameLbl->SetLocalizationMethod([type] { return BallInfoExtensions::GetName(type); });
    ballTexture->SetMainTexture(VisualSettings::GetBallTexture(type));
    ballBackgroundTexture->GetTexture()->SetMainTexture(VisualSettings::GetBallBackgroundTexture(type));
}

void PackContentCardRenderer::DataChanged() {
    NRenderer::DataChanged();
    if (Data().IsNone() || &Data().GetType() != &TypeOf<RendererData>())
        return;
    const RendererData data = Data().As<RendererData>();
    cardRaritySprite->SetVisibleAndEnabled(!data.IsBall);
    ballTexture->SetVisibleAndEnabled(data.IsBall);
    if (data.IsBall) {
        ballTexture->GetTexture()->SetMainTexture(VisualSettings::GetBallTexture(data.BallType));
        cardRarityLabel->SetLocalizationMethod([type = data.BallType] { return BallInfoExtensions::GetName(type); });
    } else {
        cardRaritySprite->Sprite()->SetSpriteName(data.Rarity == PlayerInfo::Rarity::Elite       ? "card_elite"
                                                  : data.Rarity == PlayerInfo::Rarity::Superstar ? "card_superstar"
                                                                                                 : "card_legendary");
        cardRarityLabel->SetKeyTemplate("player_rarity_" + std::to_string(int(data.Rarity)) + "_caps");
    }
    cardNumberLabel->SetText(BallInfoExtensions::GetAmountLabel(false, data.Count));
    bonusGroup->SetIncludeInLayout(data.ShouldShowBonusIfDoesNotExist);
    bonusGroup->SetVisible(data.BonusCount > 0);
    bonusCountLabel->SetText(data.BonusCount >= 1 ? "+" + std::to_string(data.BonusCount) : "");
    bonusGroup->Parent()->ForceResize();
}
