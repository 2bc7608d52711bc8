#include "squad/packs/PackOpeningPopup.h"

#include "analytics/tracking/TXAnalytics.h"
#include "content/pictures/TextureProviderTX.h"
#include "core/easing/EasingFunctions.h"
#include "core/text/NumbersUtil.h"
#include "engine/audio/AudioSystem.h"
#include "engine/audio/SoundManager.h"
#include "engine/debug/Commands.h"
#include "engine/resources/NResources.h"
#include "engine/routines/AnimationRoutine.h"
#include "menu/header/FlyingCurrencyTargets.h"
#include "menu/header/Header.h"
#include "menu/header/MenuBackdrop.h"
#include "online/models/ResourcesModel.h"
#include "platform/animation/Animator.h"
#include "platform/math/Scalar.h"
#include "platform/render/Camera.h"
#include "platform/render/Renderer.h"
#include "platform/render/Screen.h"
#include "platform/scene/Time.h"
#include "settings/game/VisualSettings.h"
#include "squad/balls/BallInfoExtensions.h"
#include "squad/cards/CardLook.h"
#include "squad/cards/SquadModel.h"
#include "squad/cards/StatRenderer.h"
#include "squad/packs/PackOpeningEffects.h"
#include "squad/packs/PackOpeningRenderers.h"
#include "ui/addons/PanelAddon.h"
#include "ui/components/GuiUtil.h"
#include "ui/components/NComponent6D.h"
#include "ui/controls/NLabel.h"
#include "ui/controls/bars/NProgressBar.h"
#include "ui/input/CameraEventManager.h"
#include "ui/input/InputEventManager.h"
#include "ui/input/MouseEvents.h"
#include "ui/layout/NLayout.h"
#include "ui/layout/NLayoutSettings.h"
#include "ui/lists/NBaseList.h"
#include "ui/popups/BackgroundDisabler.h"
#include "ui/popups/PopupManager.h"
#include "ui/popups/Screenshot.h"
#include "ui/popups/Toaster.h"
#include "ui/render/images/UISprite.h"
#include "ui/render/images/UITexture.h"
#include "ui/screen/CameraBookkeeper.h"
#include "ui/screen/PanelDepths.h"
#include "ui/screen/TopLayersManager.h"

using Kavrin::Audio::AudioSystem;
using Kavrin::Audio::SoundManager;
using Kavrin::Util::Easing::EasingFunctions;
using Kavrin::Util::EngineLib::NResources;
using Kavrin::Util::Routines::AnimationRoutine;

DESCRIBE(PackOpeningPopup) {
    type.Base<Popup>()
        PRIVATE_FIELDS(PackOpeningPopup, packHolder, packAnimator, packMeshRenderer, stripMeshRenderer,
                       cardMeshRenderer, twistParticles, collisionParticles, packParticles, tapToContinueText,
                       background, infoHolder, infoHolderBackground, coinsAndGemsGroup, coinsAndGemsTitle,
                       coinsAndGemsAmount, coinsAndGemsCollectedAmount, playerGroup, playerNameLabel, playerRarityLabel,
                       cardsCollectedAmount, playerUpgradeProgress, playerUpgradeAmount, playerLevel, playerLevelGroup,
                       playerLevelBackground, upgradeButton, upgradeAvailableLabel, strengths, newPlayerEffectsHolder,
                       cardAmountGroup, divisionBonusGroup);
    type MEMBER_COMMANDS(PackOpeningPopup, ShowTest);
}

namespace {

constexpr int CardLayer = 29;
constexpr const char* Folder = "UITemplates/Torvane/Popups/PackPopup/";

std::string Grouped(std::int64_t number) {
    return Kavrin::Util::BaseLib::NumbersUtil::NumberToStringWithSeparators(number, ',');
}

template <class T>
Ref<T> MakeCard(const Ref<NGroup>& holder, const std::string& name) {
    const Ref<T> card = GuiUtil::InstantiateNComponent(holder, Folder + name).template As<T>();
    const float height = float(Screen::Height());
    const float width = PackOpeningPopup::CardAspectRatio * height;
    card->SetClickable(false);
    card->SetWidth(width);
    card->SetHeight(height);
    card->MoveTo((float(Screen::Width()) - width) / 2, 0);
    // The templates are made for cards 400 high.
    card->Layout()->SetLayoutScale(height / Dimension::ScaledPixelsToReal(400));
    card->OnLayoutScaleChanged();
    return card;
}

} // namespace

Ref<PackOpeningPopup> PackOpeningPopup::Show(PackType type, const OpenedPack& opened, Action onEnd) {
    const Ref<PackOpeningPopup> popup = GuiUtil::InstantiatePopup<PackOpeningPopup>(std::string(Folder) + "PackOpeningPopup");
    popup->Initialize(type, opened);
    popup->DisplayPopup();
    popup->onEnd = std::move(onEnd);
    return popup;
}

int PackOpeningPopup::NumberOfRewardsRemaining() const {
    return (rewards.coins > 0) + (rewards.gems > 0) + int(rewards.players.size()) + int(rewards.balls.size());
}

void PackOpeningPopup::Initialize(PackType type, const OpenedPack& opened) {
    divisionBonus = opened.divisionBonus;
    rewards = opened.Rewards();
    heldGems.Hold(CurrencyType::Gems, rewards.gems);
    const Ref<Texture> foil = VisualSettings::Load3DPackTexture(int(type));
    for (const Ref<Renderer>& part : {packMeshRenderer, stripMeshRenderer})
        if (const Ref<Material> material = part->OwnMaterial())
            material->SetMainTexture(foil);
    MakeCardCamera();
    ReadPicturesAhead();

    ResetInfo();
    musicVolumeBefore = SoundManager::Instance().BackgroundMusicVolume();
    SoundManager::Instance().UpdateBackgroundMusicVolume(0.1f);
    cardAmountGroup->SetVisible(false);
    cardAmountGroup->MainLabel()->Label()->SetText(std::to_string(NumberOfRewardsRemaining()));
    divisionBonusGroup->SetVisible(false);
    packParticles->Initialize(type);

    SafeSubscribe(MyComponent(), MouseEvents::OnClick, Bind<&PackOpeningPopup::OnTapped>(this));
    SafeSubscribe(upgradeButton, MouseEvents::OnClick, Bind<&PackOpeningPopup::OnUpgradeClicked>(this));
    StartRoutine(Play());
}

// The cards lie on a layer that only a camera of their own sees. It draws into the picture that the pack's card wears.
void PackOpeningPopup::MakeCardCamera() {
    const Ref<NGroup> holder = TopLayersManagerZU::GetLayerHolder(PanelDepths::Instance().PopupMaximum);
    cardLayerBefore = holder->Layer();
    playerRenderer = MakeCard<PackOpeningPlayerRenderer>(holder, "PackOpeningPlayerRenderer");
    ballRenderer = MakeCard<PackOpeningBallRenderer>(holder, "PackOpeningBallRenderer");
    holder->SetLayer(CardLayer);

    const int height = int(0.46f * float(Screen::Height()));
    targetRenderTexture = ScreenshotUtil::NewRenderTexture(int(CardAspectRatio * float(height)), height, 24);
    if (const Ref<Material> material = cardMeshRenderer->OwnMaterial())
        material->SetMainTexture(Ref<Texture>(targetRenderTexture));

    const Ref<Camera> original = CameraBookkeeper::RequestCamera(packHolder->Layer()).Camera();
    const Ref<SceneObject> object = SceneObject::Create("Pack Card Camera");
    object->GetTransform().SetLocalPosition(original->GetTransform().Position());
    fakeCamera = object->AddComponent<Camera>();
    CameraBookkeeper::MarkCameraAsIndependent(fakeCamera);
    fakeCamera->SetOrthographic(original->IsOrthographic());
    fakeCamera->SetOrthographicSize(original->OrthographicSize());
    fakeCamera->SetFieldOfView(original->FieldOfView());
    fakeCamera->SetNearClipPlane(original->NearClipPlane());
    fakeCamera->SetFarClipPlane(original->FarClipPlane());
    fakeCamera->SetTargetTexture(targetRenderTexture);
    fakeCamera->SetCullingMask(1u << CardLayer);
    fakeCamera->SetClear(CameraClear::Color);
    fakeCamera->SetBackgroundColor({0, 0, 0, 0});
    fakeCamera->SetDepth(1);
}

// While the pack falls in, so that no tap waits for a file.
void PackOpeningPopup::ReadPicturesAhead() {
    for (const PlayerRewardItem& reward : rewards.players) {
        TextureProviderTX::GetPlayerImage(reward.Player->Id());
        NResources::Load<Texture>(CardLook::Ground(reward.Player->Rarity()));
    }
    for (const char* card : {"card_coins", "card_gems"})
        NResources::Load<Texture>(std::string("Torvane/Textures/Packs/") + card);
}

// On every way out, once.
void PackOpeningPopup::GiveBack() {
    if (!musicVolumeBefore)
        return;
    if (const Ref<SoundManager> sounds = SoundManager::PeekInstance())
        sounds->UpdateBackgroundMusicVolume(*musicVolumeBefore);
    musicVolumeBefore.reset();
    money.Release();
    heldGems.Release();
    for (const Ref<NComponent>& card : {Ref<NComponent>(playerRenderer), Ref<NComponent>(ballRenderer)}) {
        if (!card)
            continue;
        const Ref<NGroup> holder = card->Parent();
        card->GetSceneObject().SetActive(false); // it ends with the frame, which would draw it large on the holder's own layer
        Destroy(&card->GetSceneObject());
        if (holder && cardLayerBefore >= 0)
            holder->SetLayer(cardLayerBefore);
    }
    if (fakeCamera) {
        CameraBookkeeper::RemoveCameraFromIndependent(fakeCamera);
        fakeCamera->SetEnabled(false);
        Destroy(&fakeCamera->GetSceneObject());
    }
    if (targetRenderTexture) {
        if (fakeCamera)
            fakeCamera->SetTargetTexture(nullptr);
        Destroy(targetRenderTexture.Get());
    }
}

void PackOpeningPopup::HandleDestroy() {
    GiveBack();
    Popup::HandleDestroy();
}

void PackOpeningPopup::AnimatePopupClosing(Action callback) {
    GiveBack();
    AudioSystem::PostEvent("UI_PROFILE_SCREEN_OUT");
    StopAllRoutines();
    const Action end = std::exchange(onEnd, nullptr);
    if (callback)
        callback();
    if (end)
        end();
}

Routine PackOpeningPopup::Play() {
    while (true) {
        if (!isBackgroundClicked) {
            co_yield nullptr;
            continue;
        }
        switch (state) {
        case PackOpeningState::Intro:
            state = PackOpeningState::Twist;
            packAnimator->SetTrigger("StartTwist");
            tapToContinueText->SetVisible(false);
            StartRoutine(ResizeBadge(true));
            StartRoutine(BurstAfterTwist());
            twistParticles->SetActive(true);
            break;
        case PackOpeningState::Twist:
        case PackOpeningState::CardDraw:
            state = PackOpeningState::CardDraw;
            // A tap also ends what an upgrade shows.
            DrawCard();
            isBackgroundClicked = false;
            co_yield WaitForSeconds(0.8f);
            break;
        case PackOpeningState::DrewAllCards:
            co_yield End();
            co_return;
        }
        isBackgroundClicked = false;
    }
}

Routine PackOpeningPopup::BurstAfterTwist() {
    co_yield WaitForSeconds(1.1f);
    if (state == PackOpeningState::Twist)
        collisionParticles->SetActive(true);
}

Routine PackOpeningPopup::ResizeBadge(bool grows) {
    cardAmountGroup->SetVisible(true);
    for (float progress = 0; progress < 1;) {
        progress = std::min(progress + Time::UnscaledDelta() / 0.3f, 1.0f);
        cardAmountGroup->ScaleFromCenter(std::max(SmoothStep(grows ? 0.0f : 1.0f, grows ? 1.0f : 0.0f, progress), 0.001f));
        co_yield nullptr;
    }
    cardAmountGroup->SetVisible(grows);
}

Routine PackOpeningPopup::End() {
    packAnimator->SetTrigger("End");
    co_yield WaitForSeconds(0.1f);
    StaticEventDispatcher().Dispatch(PackOpeningPopupClosing);
    constexpr float FadeSeconds = 1 / 3.0f;
    if (const auto ground = PopupManager::Instance().PopupHolder()->Background()->GetComponent<BackgroundDisabler>())
        ground->LightUp(FadeSeconds);
    const auto fade = Bind(this, [this](float progress) {
        for (const Ref<NComponent>& part : {background, Ref<NComponent>(infoHolder), infoHolderBackground, newPlayerEffectsHolder})
            part->SetAlpha(SmoothStep(1, 0, progress));
    });
    co_yield MakePtr<AnimationRoutine>(fade, FadeSeconds);
    Close(true);
}

void PackOpeningPopup::DrawCard() {
    StopRoutine(rewardInfoAnimation);
    ShowNextReward();
    ResetInfo();
    packAnimator->SetTrigger("DrawCard");
    rewardInfoAnimation = StartRoutine(ShowInfo());
}

void PackOpeningPopup::ShowNextReward() {
    ++shownRewards;
    coinsAndGemsGroup->SetVisible(false);
    playerGroup->SetVisible(false);
    currentlyShownPlayer = nullptr;
    isNewPlayerShown = false;
    upgradeButton->SetVisibleAndEnabled(false);
    upgradeAvailableLabel->SetVisibleAndEnabled(false);
    strengths->SetVisible(false);
    divisionBonusGroup->SetVisible(false);
    money.Release();

    const auto takeFirst = [](auto& items) {
        const auto item = items.front();
        items.erase(items.begin());
        return item;
    };
    if (const std::int64_t coins = std::exchange(rewards.coins, 0); coins > 0)
        ShowMoney(coins, false);
    else if (!rewards.players.empty())
        ShowPlayer(takeFirst(rewards.players));
    else if (!rewards.balls.empty())
        ShowBall(takeFirst(rewards.balls));
    else if (const std::int64_t gems = std::exchange(rewards.gems, 0); gems > 0)
        ShowMoney(gems, true);

    if (HasAnythingElseToClaim()) {
        cardAmountGroup->MainLabel()->Label()->SetText(std::to_string(NumberOfRewardsRemaining()));
    } else {
        StartRoutine(ResizeBadge(false));
        state = PackOpeningState::DrewAllCards;
    }
}

void PackOpeningPopup::ShowMoney(std::int64_t gained, bool isGems) {
    coinsAndGemsGroup->SetVisible(true);
    if (isGems)
        heldGems.Release();
    std::int64_t total = isGems ? ResourcesModel::Instance().GemsAmount() : ResourcesModel::Instance().CoinsAmount();
    if (const Ref<Header> header = Header::Instance()) // which says the same
        total = std::max<std::int64_t>(total - (isGems ? header->FlyingGemsTarget : header->FlyingCoinsTarget)->IncomingAmount(), 0);
    coinsAndGemsAmount->SetText(Grouped(total) + (isGems ? " {g}" : " {gc}"));
    coinsAndGemsCollectedAmount->SetText("+" + Grouped(gained) + (isGems ? " {g}" : " {gc}"));
    coinsAndGemsTitle->SetKeyTemplate(isGems ? "packs_opening_gems" : "packs_opening_coins");
    const auto item = MakePtr<PackOpeningPlayerRenderer::CurrencyRewardItem>();
    (isGems ? item->gemsAmount : item->coinsAmount) = gained;
    playerRenderer->SetData(item);
    playerRenderer->SetVisible(true);
    ballRenderer->SetVisible(false);
    SetGround("Torvane/Textures/Backgrounds/pack_rays");
}

void PackOpeningPopup::ShowPlayer(const PlayerRewardItem& reward) {
    money = MenuBackdrop::MoneyAbove(*this);
    // Of several packs in one answer each was told before he upgraded what an earlier one showed.
    const auto& squad = SquadModel::Instance().PlayerById();
    const auto now = squad.find(reward.Player->Id());
    currentlyShownPlayer = now != squad.end() && now->second->Level() > reward.Player->Level() ? now->second : reward.Player;
    const Player& player = *currentlyShownPlayer;
    playerGroup->SetVisible(true);
    ShowProgress(player.CollectedCards(), player.RequiredCards(), player.HasUpgrade());
    playerLevel->SetText(std::to_string(player.Level()));
    playerLevelGroup->ScaleFromCenter(1);
    playerLevelBackground->Widget()->SetColorOver(Color32{255, 255, 255, 0});
    RefreshUpgradeOffer();
    ShowStrengths(player);
    playerNameLabel->SetText(player.Name());
    playerRarityLabel->SetKeyTemplate("player_rarity_" + std::to_string(int(player.Rarity())) + "_caps");
    playerRarityLabel->Label()->SetColor(CardLook::RarityColor(player.Rarity()));
    cardsCollectedAmount->SetText(BallInfoExtensions::GetAmountLabel(false, reward.NewCardsAmount));
    isNewPlayerShown = reward.IsNewPlayer;
    playerRenderer->SetData(currentlyShownPlayer);
    playerRenderer->SetVisible(true);
    ballRenderer->SetVisible(false);
    divisionBonusGroup->SetVisible(divisionBonus > 0);
    divisionBonusGroup->MainLabel()->Label()->SetText("+" + std::to_string(std::lround(divisionBonus * 100)) + "%");
    SetGround(CardLook::Celebration(player.Rarity()));
}

void PackOpeningPopup::ShowBall(const BallRewardItem& reward) {
    coinsAndGemsGroup->SetVisible(true);
    coinsAndGemsAmount->SetText(std::to_string(reward.Ball->amount));
    coinsAndGemsCollectedAmount->SetText(BallInfoExtensions::GetAmountLabel(reward.Ball->HasUnlimited(), reward.NewBallAmount));
    coinsAndGemsTitle->SetKeyTemplate(BallInfoExtensions::GetLocalizationKey(reward.Ball->typeId));
    ballRenderer->SetData(reward.Ball);
    ballRenderer->SetVisible(true);
    playerRenderer->SetVisible(false);
    SetGround("Torvane/Textures/Backgrounds/pack_rays");
}

// Its colour tells what the card is worth.
void PackOpeningPopup::SetGround(const std::string& picture) {
    background->GetTexture()->SetMainTexture(NResources::Load<Texture>(picture));
}

void PackOpeningPopup::PlaceInfo(float aside) {
    for (const Ref<NComponent>& part : {infoHolderBackground, newPlayerEffectsHolder}) {
        part->LayoutSettings()->LeftOffset.SetRelative(aside);
        part->Parent()->ForceResize();
    }
}

void PackOpeningPopup::SetInfoAlpha(float alpha) {
    coinsAndGemsGroup->SetAlpha(alpha);
    playerGroup->SetAlpha(alpha);
}

void PackOpeningPopup::ResetInfo() {
    PlaceInfo(1);
    infoHolderBackground->SetVisible(false);
    newPlayerEffectsHolder->SetVisible(false);
    SetInfoAlpha(0);
}

Routine PackOpeningPopup::ShowInfo() {
    co_yield WaitForSeconds(0.5f);
    infoHolderBackground->SetVisible(true);
    newPlayerEffectsHolder->SetVisible(isNewPlayerShown);
    const auto slide = Bind(this, [this](float progress) { PlaceInfo(SmoothStep(1, 0, progress)); });
    const auto brighten = Bind(this, [this](float progress) { SetInfoAlpha(SmoothStep(0, 1, progress)); });
    co_yield MakePtr<AnimationRoutine>(slide, 0.25f);
    co_yield MakePtr<AnimationRoutine>(brighten, 0.25f);
}

void PackOpeningPopup::RefreshUpgradeOffer() {
    const Player& player = *currentlyShownPlayer;
    const bool isAffordable =
        player.CanUpgrade() && ResourcesModel::Instance().HasEnough(CurrencyType::Coins, player.UpgradePrice());
    upgradeAvailableLabel->SetVisibleAndEnabled(player.CanUpgrade() && !isAffordable);
    upgradeButton->SetVisibleAndEnabled(isAffordable);
    if (isAffordable)
        upgradeButton->MainLabel()->Label()->SetText(NLabel::SimpleLocalization("btn_upgrade") + " " +
                                                     Grouped(player.UpgradePrice()) + " {gc}");
}

void PackOpeningPopup::ShowProgress(int collected, int required, bool hasUpgrade) {
    const float share = hasUpgrade && required > 0 ? std::min(float(collected) / float(required), 1.0f) : 1.0f;
    playerUpgradeProgress->SetPosition(share);
    playerUpgradeProgress->ProgressComponent()->Sprite()->SetSpriteName(share < 1 ? "progress bar blue_larger" : "progress bar gold_larger");
    playerUpgradeAmount->SetText(hasUpgrade ? std::to_string(collected) + "/" + std::to_string(required)
                                            : std::to_string(collected));
}

void PackOpeningPopup::OnUpgradeClicked(EventManager::EventArgs& args) {
    args.Consume(); // no tap on the popup
    TXAnalytics::TrackButtonClick("packOpeningPopup", "upgradePlayer");
    const Ptr<Player> before = currentlyShownPlayer;
    if (!before || !before->CanUpgrade() || !ResourcesModel::Instance().HasEnough(CurrencyType::Coins, before->UpgradePrice()))
        return;
    upgradeButton->SetEnabled(false);
    InputEventManager::Instance().IgnoreNewPresses(); // a second tap would go to the next card, and perhaps to its key
    SquadModel::Instance().UpgradePlayer(*before, Bind(this, [this, before, shown = shownRewards](const Ptr<Player>& after) {
        // By then another card may be there.
        if (shown != shownRewards || !playerRenderer)
            return;
        if (!after) {
            upgradeButton->SetEnabled(true);
            return Toaster::ToastLocalized("linking_error_server_error");
        }
        currentlyShownPlayer = after;
        StartRoutine(AnimateUpgrade(before, after));
    }), false);
}

// Where there is nothing to upgrade. A player from before an upgrade also tells what it has brought.
void PackOpeningPopup::ShowStrengths(const Player& player) {
    strengths->SetVisible(!currentlyShownPlayer->CanUpgrade());
    strengths->SetDataProvider(StatData::RowsOf(player));
}

Routine PackOpeningPopup::AnimateUpgrade(Ptr<Player> before, Ptr<Player> after) {
    const int shown = shownRewards;
    const auto isOver = [this, shown] { return shown != shownRewards || !playerRenderer; };
    for (float progress = 0; progress < 1 && !isBackgroundClicked && !isOver();) {
        progress = std::min(progress + Time::Delta() / 0.75f, 1.0f);
        ShowProgress(int(Lerp(float(before->CollectedCards()), float(after->CollectedCards()), progress)),
                     int(Lerp(float(before->RequiredCards()), float(after->RequiredCards()), progress)), after->HasUpgrade());
        co_yield nullptr;
    }
    if (isOver())
        co_return;
    ShowProgress(after->CollectedCards(), after->RequiredCards(), after->HasUpgrade());
    playerRenderer->SetData(after);
    RefreshUpgradeOffer();
    ShowStrengths(*before);
    const auto lighten = [this](float alpha) {
        playerLevelBackground->Widget()->SetColorOver(Color32{255, 255, 255, std::uint8_t(255 * Clamp01(alpha))});
    };
    for (float progress = 0; progress < 1 && !isBackgroundClicked && !isOver();) {
        progress = std::min(progress + Time::Delta() / 0.4f, 1.0f);
        playerLevel->SetText(std::to_string((progress < 0.1f ? before : after)->Level()));
        lighten(progress < 0.1f ? SmoothStep(0, 1, progress * 10) : SmoothStep(1, 0, (progress - 0.1f) * 1.111f));
        playerLevelGroup->ScaleFromCenter(Lerp(1, 3, EasingFunctions::EaseOutQuartic(progress)));
        co_yield nullptr;
    }
    for (float progress = 0; progress < 1 && !isBackgroundClicked && !isOver();) {
        progress = std::min(progress + Time::Delta() / 0.4f, 1.0f);
        playerLevelGroup->ScaleFromCenter(Lerp(3, 1, EasingFunctions::EaseInQuartic(progress)));
        co_yield nullptr;
    }
    if (isOver())
        co_return;
    playerLevelGroup->ScaleFromCenter(1);
    playerLevel->SetText(std::to_string(after->Level()));
    lighten(0);
}

void PackOpeningPopup::ShowTest() {
    OpenedPack opened{.divisionBonus = 0.2, .squad = MakePtr<SquadInfo>(), .currenciesBefore = {5090, 52}, .currencies = {5240, 64}};
    const auto card = [&](int id, const char* name, PlayerInfo::Rarity rarity, float stat, int had, int has) {
        const auto message = MakePtr<PlayerMessage>();
        message->playerInfo.id = id;
        message->playerInfo.name = name;
        message->playerInfo.rarityId = rarity;
        message->playerInfo.zoneId = ZoneType::CornerRight;
        message->playerInfo.levelInfo = {1, 0, {{StatType::ShootPower, stat}}};
        message->upgradeProgress = MakePtr<UpgradeProgress>(MakePtr<UpgradeInfo>(), has);
        message->upgradeProgress->updateLevelInfo->requiredCards = 4;
        message->upgradeProgress->updateLevelInfo->upgradePrice = 100;
        opened.squad->players.push_back(message);
        const auto before = MakePtr<PlayerMessage>(*message);
        before->upgradeProgress = MakePtr<UpgradeProgress>(message->upgradeProgress->updateLevelInfo, had);
        opened.playersBefore[id] = MakePtr<Player>(before);
    };
    card(7, "Nilson Pirajuba", PlayerInfo::Rarity::Legend, 70, 0, 1);
    card(3, "Tomas Verhoek", PlayerInfo::Rarity::Pro, 52, 3, 5);
    opened.balls = {MakePtr<BallInfo>(BallType::Sniper, 2)};
    Show(PackType::Gold, opened);
}
