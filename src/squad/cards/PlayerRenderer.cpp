#include "squad/cards/PlayerRenderer.h"

#include "content/pictures/TextureProviderTX.h"
#include "core/math/MathUtil.h"
#include "engine/resources/NResources.h"
#include "online/feedback/ButtonClick.h"
#include "platform/scene/Time.h"
#include "settings/localization/NLocalization.h"
#include "squad/cards/CardLook.h"
#include "squad/cards/UpgradeProgressControl.h"
#include "ui/controls/NExternalImage.h"
#include "ui/controls/NLabel.h"
#include "ui/input/MouseEvents.h"
#include "ui/layout/NLayout.h"
#include "ui/render/images/UISprite.h"
#include "ui/render/images/UITexture.h"

using Kavrin::Util::EngineLib::NResources;

DESCRIBE(PlayerRenderer) {
    type.Base<NRendererOf>()
        PRIVATE_FIELDS(PlayerRenderer, upgradeProgressGroup, lblName, lblUnlockArenaLevel, lblOvr, ovrBackground,
                       lblLevel, lblPosition, playerImage, backgroundImg, border, upgradeIcon, radialFillOverlay,
                       btnInfoSprite, positionBackground, lockedComponent, btnInfo, positionComponent, lblButton,
                       selectedLabelGroup, upgradeControl);
}

static constexpr float ContentWidthInSp = 268;

static void Show(const Ref<UISprite>& sprite, bool isShown) {
    if (sprite)
        sprite->GetComponent<NComponent>()->SetVisible(isShown);
}

static void Show(const Ref<NComponent>& component, bool isShown) {
    if (component)
        component->SetVisible(isShown);
}

std::vector<Ref<UISprite>>& PlayerRenderer::UpgradeIconsForAnimation() {
    static auto& icons = *new std::vector<Ref<UISprite>>;
    return icons;
}

Ptr<Player> PlayerRenderer::Player() const { return Item() && *Item() ? (*Item())->Player : nullptr; }

bool PlayerRenderer::IsIn(State state) const { return Item() && *Item() && (*Item())->State == state; }

void PlayerRenderer::OnStart() {
    NRendererOf::OnStart();
    SafeSubscribe(this, MouseEvents::OnClick, Bind<&PlayerRenderer::OnClicked>(this));
    if (btnInfo)
        SafeSubscribe(btnInfo, MouseEvents::OnClick, Bind<&PlayerRenderer::OnInfoClicked>(this));
}

void PlayerRenderer::HandleDestroy() {
    RegisterArrow(false);
    NRendererOf::HandleDestroy();
}

void PlayerRenderer::SizeChanged() {
    const float scale = Width() / Dimension::ScaledPixelsToReal(ContentWidthInSp);
    if (scale <= 0 || Kavrin::Util::BaseLib::MathUtil::Approximately(scale, Layout()->LayoutScale()))
        NRendererOf::SizeChanged();
    else
        Layout()->SetLayoutScale(scale); // places everything
}

void PlayerRenderer::DataChanged(const Ptr<PlayerRendererData>*) {
    const Ptr<::Player> player = Player();
    if (!player)
        return;
    lblName->SetText(player->Name());
    playerImage->GetTexture()->SetMainTexture(TextureProviderTX::GetPlayerImage(player->Id()));
    backgroundImg->SetMaterial(NResources::Load<Material>(CardLook::Ground(player->Rarity())));
    lblOvr->SetText(std::to_string(player->GetPlayerOvr()));
    ovrBackground->SetSpriteName(CardLook::Badge(player->GetPlayerOvr()));
    switch ((*Item())->State) {
    case State::SquadSelected:
        ShowOnPitch(*player);
        break;
    case State::SquadRegular:
        ShowInList(*player);
        break;
    case State::Popup:
        ShowInPopup(*player);
        break;
    case State::Match:
        Show(positionComponent, true);
        ShowPosition(*player);
        break;
    }
}

void PlayerRenderer::ShowOnPitch(const ::Player& player) {
    const bool canUpgrade = player.CanUpgrade();
    Show(border, IsSelected());
    ShowPosition(player);
    Show(upgradeIcon, canUpgrade);
    RegisterArrow(canUpgrade);
    if (IsSelected()) {
        lblButton->SetKeyTemplate(canUpgrade ? "btn_upgrade" : "btn_info");
        Parent()->SetAsLastSibling(); // the key reaches into the shadow of the card below
        btnInfoSprite->SetSpriteName(canUpgrade ? "yellow_button_small" : "btn_green_small");
    }
    btnInfo->SetVisibleAndEnabled(IsSelected());
}

void PlayerRenderer::ShowInList(const ::Player& player) {
    lblLevel->SetText(std::to_string(player.Level()));
    lblLevel->GetComponent<NComponent>()->Parent()->SetVisible(!player.IsLocked());
    ShowProgress(player);
    ShowPosition(player);
    Show(selectedLabelGroup, player.IsSelected());
    RegisterArrow(player.CanUpgrade());
    Show(upgradeIcon, player.CanUpgrade());
    ShowLock(player);
}

void PlayerRenderer::ShowInPopup(const ::Player& player) {
    Show(positionComponent, true);
    Show(positionBackground, true);
    ShowPosition(player);
    ShowProgress(player);
    ShowLock(player);
}

void PlayerRenderer::ShowProgress(const ::Player& player) {
    Show(upgradeProgressGroup, !player.IsLocked());
    if (upgradeControl)
        upgradeControl->Initialize(player);
}

void PlayerRenderer::ShowPosition(const ::Player& player) {
    lblPosition->SetText(NLocalization::Get("player_zone_title_short_" + std::to_string(int(player.Zone()))));
}

// A locked card is grey, too.
void PlayerRenderer::ShowLock(const ::Player& player) {
    Show(lockedComponent, player.IsLocked());
    backgroundImg->SetGrayOut(player.IsLocked() ? 1 : 0);
    playerImage->GetTexture()->SetGrayOut(player.IsLocked() ? 1 : 0);
    if (lblUnlockArenaLevel)
        lblUnlockArenaLevel->SetText( // players count from 1
            NLocalization::Get("player_arena_unlock_lvl", {std::to_string(player.UnlockArenaLevel() + 1)}));
}

void PlayerRenderer::RegisterArrow(bool canUpgrade) {
    std::vector<Ref<UISprite>>& icons = UpgradeIconsForAnimation();
    std::erase_if(icons, [](const Ref<UISprite>& icon) { return !icon; });
    const auto mine = std::find(icons.begin(), icons.end(), upgradeIcon);
    if (canUpgrade && upgradeIcon && mine == icons.end())
        icons.push_back(upgradeIcon);
    else if (!canUpgrade && mine != icons.end())
        icons.erase(mine);
}

void PlayerRenderer::OnClicked() {
    PlayButtonClick();
    if (IsIn(State::SquadRegular))
        Dispatch(OpenPlayerPopup);
}

void PlayerRenderer::OnInfoClicked() {
    if (IsIn(State::SquadSelected))
        Dispatch(OpenPlayerPopup);
}

void PlayerRenderer::ShowShooter(const Ptr<::Player>& shooter) {
    if (!Item() || Player() != shooter)
        SetData(MakePtr<RendererData>(State::Match, shooter));
}

void PlayerRenderer::AnimateRadialFill(float duration) {
    StopRoutine(countdown);
    countdown = StartRoutine(RadialFill(duration));
}

Routine PlayerRenderer::RadialFill(float duration) {
    for (float progress = 0; progress < 1; progress += Time::Delta() / duration) {
        radialFillOverlay->SetFillAmount(1 - progress);
        co_yield nullptr;
    }
    radialFillOverlay->SetFillAmount(0);
}
