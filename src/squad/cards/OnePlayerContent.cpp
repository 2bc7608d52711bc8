#include "squad/cards/OnePlayerContent.h"

#include "core/text/NumbersUtil.h"
#include "online/feedback/ButtonClick.h"
#include "squad/cards/CardLook.h"
#include "squad/cards/PlayerRenderer.h"
#include "squad/cards/ProgressBar.h"
#include "squad/cards/StatRenderer.h"
#include "squad/cards/StatsExplanationPopup.h"
#include "ui/controls/NLabel.h"
#include "ui/input/MouseEvents.h"
#include "ui/layout/NHorizontalLayout.h"
#include "ui/layout/NLayoutSettings.h"
#include "ui/lists/NBaseList.h"
#include "ui/render/images/UISprite.h"

namespace NumbersUtil = Kavrin::Util::BaseLib::NumbersUtil;

DESCRIBE(OnePlayerContent) {
    type.Base<NGroup>()
        PRIVATE_FIELDS(OnePlayerContent, playerRendererTemplate, bottomContainer, bonusPointsAndStarsGroup,
                       playerRendererContainer, btnSelect, selectComponent, selectedLabelGroup, btnUpgrade,
                       btnUpgradeSprite, upgradeAvailableLabel, lblUpgradePrice, listStats, stars, rarityLabel,
                       bonusPointsGroup, bonusPointsAmount, bonusPointsAmountUpgrade, infoButton, rarityTag, zoneLabel,
                       rating, nextRating);
}

Ptr<Player> OnePlayerContent::Player() const { return playerRenderer ? playerRenderer->Player() : nullptr; }

void OnePlayerContent::UpgradeStarted() { btnUpgrade->SetEnabled(false); }

void OnePlayerContent::AllowChoice() {
    btnUpgrade->SetEnabled(Player()->CanUpgrade());
    if (btnSelect)
        btnSelect->SetEnabled(!Player()->IsLocked());
}

void OnePlayerContent::Initialize(const Ptr<::Player>& player, bool isComparison, bool alignLeft) {
    if (infoButton)
        infoButton->SetVisibleAndEnabled(!isComparison);
    ShowBonusPoints(*player, isComparison, alignLeft);
    ShowCard(player);
    ShowUpgrade(*player);
    ShowSelection(*player, isComparison);
    ShowStats(*player, isComparison, alignLeft);
    ShowRarity(*player);
    ShowStars(*player);
    ShowRating(*player);
    if (std::exchange(isSubscribed, true))
        return;
    // Keepers have no points to add: the rest moves up.
    if (player->Zone() == ZoneType::Goalkeeper) {
        const float row = bonusPointsGroup->Height();
        NLayoutSize& top = bottomContainer->LayoutSettings()->TopOffset;
        top.SetAbsolute(top.Value() - row);
        bonusPointsAndStarsGroup->SetHeight(bonusPointsAndStarsGroup->Height() - row);
        SetHeight(Height() - row);
    }
    if (!isComparison && !player->HasUpgrade())
        SetHeight(Height() - bottomContainer->Height());
    ForceResize();
    SafeSubscribe(btnUpgrade, MouseEvents::OnClick, Bind<&OnePlayerContent::OnUpgradeClicked>(this));
    if (btnSelect)
        SafeSubscribe(btnSelect, MouseEvents::OnClick, Bind<&OnePlayerContent::OnSelectClicked>(this));
    if (infoButton)
        SafeSubscribe(infoButton, MouseEvents::OnClick, Bind<&OnePlayerContent::OnInfoClicked>(this));
}

void OnePlayerContent::ShowBonusPoints(const ::Player& player, bool isComparison, bool alignLeft) {
    const bool isKeeper = player.Zone() == ZoneType::Goalkeeper;
    bonusPointsGroup->SetVisibleEnabledAndIncludeInLayout(!isKeeper);
    if (isKeeper)
        return;
    bonusPointsAmount->Label()->SetText("+" + std::to_string(player.BonusPoints()));
    const int gain = player.CanUpgrade() ? player.UpgradeBonusPoints() - player.BonusPoints() : 0;
    bonusPointsAmountUpgrade->Label()->SetText(gain > 0 ? "+" + std::to_string(gain) : "");
    bonusPointsAmountUpgrade->Parent()->SetVisibleEnabledAndIncludeInLayout(player.CanUpgrade());
    if (const Ref<NHorizontalLayout> row = bonusPointsGroup->Layout().As<NHorizontalLayout>(); row && isComparison)
        row->SetHorizontalAlignOfChildren(alignLeft ? NLayout::HorizontalAlignType::Left : NLayout::HorizontalAlignType::Right);
    bonusPointsGroup->ForceResize();
}

void OnePlayerContent::ShowCard(const Ptr<::Player>& player) {
    if (playerRenderer)
        DestroyImmediate(&playerRenderer->GetSceneObject());
    playerRenderer = playerRendererContainer->InstantiateChild(playerRendererTemplate);
    playerRenderer->Resize(playerRendererContainer->Width(), playerRendererContainer->Height());
    playerRendererContainer->ForceResize();
    playerRenderer->SetData(MakePtr<PlayerRendererData>(PlayerRendererData{PlayerRenderer::State::Popup, player}));
}

void OnePlayerContent::ShowUpgrade(const ::Player& player) {
    btnUpgrade->SetEnabled(player.CanUpgrade());
    upgradeAvailableLabel->SetKeyTemplate(player.CanUpgrade()   ? "upgrade_available"
                                          : player.HasUpgrade() ? "upgrade_not_available"
                                                                : "player_lvl_max_reached");
    upgradeAvailableLabel->SetVisible(player.HasUpgrade()); // the bar says that there is none
    btnUpgrade->SetVisible(player.HasUpgrade());
    if (player.HasUpgrade())
        lblUpgradePrice->SetText(NumbersUtil::NumberToStringWithSeparators(player.UpgradePrice(), ',') + " {c}");
}

void OnePlayerContent::ShowSelection(const ::Player& player, bool isComparison) {
    if (selectComponent)
        selectComponent->SetVisibleEnabledAndIncludeInLayout(isComparison);
    if (!isComparison)
        return;
    btnSelect->SetVisibleAndIncludeInLayout(!player.IsSelected());
    btnSelect->SetEnabled(!player.IsLocked());
    selectedLabelGroup->SetVisible(player.IsSelected());
}

void OnePlayerContent::ShowStats(const ::Player& player, bool isComparison, bool alignLeft) {
    if (const Ref<NRelativeSettings> place = listStats->LayoutSettings().As<NRelativeSettings>())
        place->Width.SetAbsolute(Dimension::ScaledPixelsToReal(isComparison ? 290 : 630));
    listStats->SetDataProvider(StatData::RowsOf(player, isComparison, alignLeft));
    listStats->Parent()->ForceResize();
}

void OnePlayerContent::ShowRarity(const ::Player& player) {
    rarityLabel->SetKeyTemplate("playerPopup_rarity_" + std::to_string(int(player.Rarity())));
    rarityTag->SetColor(CardLook::RarityColor(player.Rarity()));
}

// What he is worth, and what he will be.
void OnePlayerContent::ShowRating(const ::Player& player) {
    if (!rating)
        return;
    zoneLabel->SetKeyTemplate("player_zone_title_" + std::to_string(int(player.Zone())));
    rating->Label()->SetText(std::to_string(player.GetPlayerOvr()));
    nextRating->Parent()->SetVisible(player.HasUpgrade());
    nextRating->Parent()->SetAlpha(player.CanUpgrade() ? 1 : 0.5f);
    if (player.HasUpgrade())
        nextRating->Label()->SetText(std::to_string(::Player::GetPlayerOvr(*player.StatsUpgrade())));
}

void OnePlayerContent::ShowStars(const ::Player& player) {
    for (std::size_t i = 0; i < stars.size(); ++i)
        ShowStar(*stars[i], int(i) < player.GetAmountOfStars());
}

void OnePlayerContent::OnUpgradeClicked() {
    if (Player()->CanUpgrade())
        Dispatch(UpgradePlayer);
}

void OnePlayerContent::OnSelectClicked() {
    btnSelect->SetEnabled(false);
    Dispatch(SelectPlayer);
}

void OnePlayerContent::OnInfoClicked() {
    TellButtonClick("playerPopup", "statsInfoButton");
    std::vector<StatType> types;
    for (const Stat& stat : Player()->Stats())
        types.push_back(stat.typeId);
    StatsExplanationPopup::Show(types, Player()->Zone() != ZoneType::Goalkeeper);
}
