#include "squad/cards/CardUpgradePopup.h"

#include "core/easing/EasingFunctions.h"
#include "engine/audio/AudioSystem.h"
#include "engine/audio/SoundManager.h"
#include "engine/debug/Commands.h"
#include "engine/resources/NResources.h"
#include "platform/math/Scalar.h"
#include "platform/scene/Time.h"
#include "squad/cards/CardLook.h"
#include "squad/cards/PlayerRenderer.h"
#include "squad/cards/ProgressBar.h"
#include "squad/cards/SquadModel.h"
#include "squad/cards/StatRenderer.h"
#include "squad/cards/UpgradeProgressControl.h"
#include "ui/components/GuiUtil.h"
#include "ui/controls/NLabel.h"
#include "ui/input/MouseEvents.h"
#include "ui/layout/NLayoutSettings.h"
#include "ui/lists/NBaseList.h"
#include "ui/render/images/UISprite.h"
#include "ui/render/images/UITexture.h"

using Kavrin::Audio::SoundManager;
using Kavrin::Util::Easing::EasingFunctions;
using Kavrin::Util::EngineLib::NResources;

DESCRIBE(CardUpgradePopup) {
    type.Base<Popup>()
        PRIVATE_FIELDS(CardUpgradePopup, playerRenderer, ground, cardHolder, statsList, tapLabel, playerGroup,
                       playerRarityLabel, playerUpgradeProgress, levelLabel, levelBackgroundSprite, playerNameLabel,
                       bonusPointsGroup, bonusPointsAmount, starsGroup, stars, bigStar);
    type MEMBER_COMMANDS(CardUpgradePopup, ShowTest);
}

static constexpr float QuietMusicVolume = 0.1f;

Ref<CardUpgradePopup> CardUpgradePopup::Show(const Ptr<Player>& oldState, const Ptr<Player>& newState) {
    const Ref<CardUpgradePopup> popup =
        GuiUtil::InstantiatePopup<CardUpgradePopup>("UITemplates/Torvane/Popups/PlayerPopup/CardUpgradePopup");
    popup->Initialize(oldState, newState);
    popup->DisplayPopup();
    return popup;
}

void CardUpgradePopup::ShowTest() {
    const Ptr<Player> player = SquadModel::Instance().SelectedPlayers().front();
    Show(player, player);
}

void CardUpgradePopup::Initialize(const Ptr<Player>& oldState, const Ptr<Player>& newState) {
    playerOldState = oldState;
    playerNewState = newState;
    SafeSubscribe(MyComponent(), MouseEvents::OnPress, Bind(this, [this](EventManager::EventArgs& args) {
                      const auto* const press = dynamic_cast<Kavrin::Events::PressArgs*>(&args);
                      wasTapped = wasTapped || (press && press->IsDown);
                  }));
    UpdatePlayerCard(oldState);
    FillStats();
    if (oldState->Zone() != ZoneType::Goalkeeper)
        bonusPointsAmount->SetText("+" + std::to_string(oldState->BonusPoints()));
    else
        playerGroup->SetHeight(playerGroup->Height() - bonusPointsGroup->Height());
    bonusPointsGroup->SetAlpha(0);
    playerGroup->SetAlpha(0);
    playerRarityLabel->SetAlpha(0);
    starsGroup->SetAlpha(0);
    bigStar->GetComponent<NComponent>()->SetVisible(false);
    tapLabel->SetVisible(false);
    SetAlphaOfStats(0);
    MyComponent()->ForceResize();

    SoundManager& sound = SoundManager::Instance();
    musicVolume = sound.BackgroundMusicVolume();
    sound.UpdateBackgroundMusicVolume(QuietMusicVolume);
    StartRoutine(WholeSequence());
}

void CardUpgradePopup::ShowCard(const Ptr<Player>& player) {
    playerRenderer->SetData(MakePtr<PlayerRendererData>(PlayerRendererData{PlayerRenderer::State::Match, player}));
}

void CardUpgradePopup::UpdatePlayerCard(const Ptr<Player>& player) {
    playerUpgradeProgress->Initialize(*player);
    playerNameLabel->SetText(player->Name());
    playerRarityLabel->SetKeyTemplate("player_rarity_" + std::to_string(int(player->Rarity())));
    playerRarityLabel->Label()->SetColor(CardLook::RarityColor(player->Rarity()));
    levelLabel->SetText(std::to_string(player->Level()));
    ShowCard(player);
    ground->GetTexture()->SetMainTexture(NResources::Load<Texture>(CardLook::Celebration(player->Rarity())));
}

void CardUpgradePopup::FillStats() {
    const std::vector<Ptr<StatData>> rows = StatData::RowsOf(*playerOldState, false, true);
    statsList->SetDataProvider(rows);
    statsList->Parent()->ForceResize();
    for (int i = 0; i < statsList->Count(); ++i)
        statsList->GetRenderer<StatRenderer>(i)->SetProgressBonusFillAmount(rows[std::size_t(i)]->Stat.value);
}

void CardUpgradePopup::SetAlphaOfStats(float alpha) {
    for (const Ref<NRenderer>& row : statsList->Renderers())
        row->SetAlpha(alpha);
}

// --- The sequence ---

Routine CardUpgradePopup::WholeSequence() {
    // The card falls in.
    for (float v = 0; v < 1; v += Time::Delta() / 0.6f) {
        cardHolder->SetAlpha(Clamp01(3 * v));
        ScaleCard(std::lerp(1.6f, 1.0f, EasingFunctions::BounceOutFunction(v)));
        co_yield nullptr;
    }
    cardHolder->SetAlpha(1);
    ScaleCard(1);
    co_yield ShowInfo();
    co_yield WaitForSeconds(0.3f);
    co_yield CountAndFlash();
    co_yield nullptr;
    co_yield RaiseStats();
    if (playerOldState->Zone() != ZoneType::Goalkeeper)
        co_yield RaiseBonusPoints();
    co_yield ShowStars();
    co_yield nullptr;
    co_yield WaitForTap();
}

// From its place in the layout, which the popup may have changed since the last frame.
void CardUpgradePopup::ScaleCard(float scale) {
    cardHolder->GetTransform().SetLocalScale(Vector3::One);
    cardHolder->Parent()->ForceResize();
    cardHolder->ScaleFromCenter(scale);
}

Routine CardUpgradePopup::ShowInfo() {
    co_yield WaitForSeconds(0.25f);
    for (float v = 0; v < 1;) {
        v += 4 * Time::Delta();
        playerGroup->SetAlpha(SmoothStep(0, 1, v));
        playerRarityLabel->SetAlpha(SmoothStep(0, 1, v));
        co_yield nullptr;
    }
}

void CardUpgradePopup::ShowNewLevel() {
    playerUpgradeProgress->Initialize(*playerNewState);
    ShowCard(playerNewState);
    levelLabel->SetText(std::to_string(playerNewState->Level()));
}

// Copies are counted off, then the new level flashes up.
Routine CardUpgradePopup::CountAndFlash() {
    const Ref<NGroup> badge = levelLabel->GetComponent<NComponent>()->Parent();
    const auto flash = [this](float alpha) { levelBackgroundSprite->SetColorOver(ToColor32(Color(1, 1, 1, Clamp01(alpha)))); };
    wasTapped = false;
    for (float v = 0; v < 1 && !wasTapped;) {
        v += Time::Delta() / 0.75f;
        const auto between = [v](int from, int to) { return int(std::lerp(float(from), float(to), Clamp01(v))); };
        playerUpgradeProgress->SetProgress(
            playerNewState->HasUpgrade(), between(playerOldState->CollectedCards(), playerNewState->CollectedCards()),
            between(playerOldState->RequiredCards(), playerNewState->RequiredCards()), false);
        co_yield nullptr;
    }
    playerUpgradeProgress->Initialize(*playerNewState);
    ShowCard(playerNewState);
    for (float v = 0; v < 1 && !wasTapped;) {
        v += Time::Delta() / 0.4f;
        if (v < 0.1f) {
            flash(SmoothStep(0, 1, 10 * v));
        } else {
            levelLabel->SetText(std::to_string(playerNewState->Level()));
            flash(SmoothStep(1, 0, (v - 0.1f) * 1.111f));
        }
        badge->ScaleFromCenter(std::lerp(1.0f, 2.0f, EasingFunctions::EaseOutQuartic(Clamp01(v))));
        co_yield nullptr;
    }
    for (float v = 0; v < 1 && !wasTapped;) {
        v += Time::Delta() / 0.4f;
        badge->ScaleFromCenter(std::lerp(2.0f, 1.0f, EasingFunctions::EaseInQuartic(Clamp01(v))));
        co_yield nullptr;
    }
    ShowNewLevel();
    badge->ScaleFromCenter(1);
    flash(0);
}

Routine CardUpgradePopup::RaiseStats() {
    wasTapped = false;
    for (int i = 0; i < statsList->Count(); ++i) {
        const Ref<StatRenderer> row = statsList->GetRenderer<StatRenderer>(i);
        const StatData data = **row->Item();
        for (float v = 0; v < 1 && !wasTapped;) {
            v += 2 * Time::Delta();
            row->SetAlpha(SmoothStep(0, 1, v));
            co_yield nullptr;
        }
        row->SetAlpha(1);
        if (!data.StatUpgrade)
            continue;
        for (float v = 0; v < 1 && !wasTapped;) {
            v += Time::Delta();
            row->SetProgressBonusFillAmount(SmoothStep(data.Stat.value, data.StatUpgrade->value, v));
            co_yield nullptr;
        }
        row->SetProgressBonusFillAmount(data.StatUpgrade->value);
    }
}

Routine CardUpgradePopup::RaiseBonusPoints() {
    const Ref<NComponent> amount = bonusPointsAmount->GetComponent<NComponent>();
    for (float t = 0; t < 1;) {
        t += Time::Delta() / 0.3f;
        bonusPointsGroup->SetAlpha(SmoothStep(0, 1, t));
        co_yield nullptr;
    }
    for (float t = 0; t < 1;) {
        t += Time::Delta() / 0.3f;
        amount->ScaleFromCenter(std::lerp(1.0f, 2.0f, EasingFunctions::EaseOutQuartic(Clamp01(t))));
        co_yield nullptr;
    }
    bonusPointsAmount->SetText("+" + std::to_string(playerNewState->BonusPoints()));
    for (float t = 0; t < 1;) {
        t += Time::Delta() / 0.3f;
        amount->ScaleFromCenter(std::lerp(2.0f, 1.0f, EasingFunctions::EaseInQuartic(Clamp01(t))));
        co_yield nullptr;
    }
}

Routine CardUpgradePopup::ShowStars() {
    const int oldStars = playerOldState->GetAmountOfStars();
    const int newStars = playerNewState->GetAmountOfStars();
    for (std::size_t i = 0; i < stars.size(); ++i)
        ShowStar(*stars[i], int(i) < oldStars);
    for (float t = 0; t < 1;) {
        t += Time::Delta() / 0.3f;
        starsGroup->SetAlpha(SmoothStep(0, 1, t));
        co_yield nullptr;
    }
    if (newStars <= oldStars || std::size_t(newStars) > stars.size())
        co_return;
    // The new one falls on its place.
    const Ref<NComponent> star = stars[std::size_t(newStars - 1)]->GetComponent<NComponent>();
    const Ref<NComponent> big = bigStar->GetComponent<NComponent>();
    big->SetVisible(true);
    for (float v = 0; v < 1;) {
        v += 2 * Time::Delta();
        const float side = star->Width() * std::lerp(2.0f, 1.0f, EasingFunctions::EaseInQuartic(Clamp01(v)));
        big->Resize(side, side);
        big->SetPivotPosition(star->PivotPosition(0.5f, 0.5f), 0.5f, 0.5f);
        big->SetAlpha(Clamp01(v));
        co_yield nullptr;
    }
    ShowStar(*stars[std::size_t(newStars - 1)], true);
    big->SetVisible(false);
}

Routine CardUpgradePopup::WaitForTap() {
    tapLabel->SetVisible(true);
    wasTapped = false;
    float alpha = 1;
    float direction = -1;
    for (float waited = 0; waited <= 0.5f || !wasTapped; waited += Time::Delta()) {
        if (waited <= 0.5f)
            wasTapped = false;
        alpha += direction * Time::Delta();
        if (alpha <= 0 || alpha >= 1)
            direction = alpha <= 0 ? 1 : -1;
        tapLabel->SetAlpha(Clamp01(alpha));
        co_yield nullptr;
    }
    Close(true);
}

// --- The end ---

void CardUpgradePopup::AnimatePopupClosing(Action callback) {
    RestoreMusic();
    Kavrin::Audio::AudioSystem::PostEvent("UI_PROFILE_SCREEN_OUT");
    if (callback)
        callback();
}

void CardUpgradePopup::HandleDestroy() {
    RestoreMusic();
    Popup::HandleDestroy();
}

void CardUpgradePopup::RestoreMusic() {
    if (const std::optional<float> volume = std::exchange(musicVolume, std::nullopt); volume && SoundManager::PeekInstance())
        SoundManager::Instance().UpdateBackgroundMusicVolume(*volume);
}
