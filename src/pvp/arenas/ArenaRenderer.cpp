#include "pvp/arenas/ArenaRenderer.h"

#include "core/easing/EasingFunctions.h"
#include "core/text/NumbersUtil.h"
#include "engine/resources/NResources.h"
#include "online/feedback/ButtonClick.h"
#include "platform/base/Format.h"
#include "settings/game/VisualSettings.h"
#include "settings/localization/NLocalization.h"
#include "ui/controls/NExternalImage.h"
#include "ui/controls/NLabel.h"
#include "ui/controls/bars/NProgressBar.h"
#include "ui/input/MouseEvents.h"
#include "ui/layout/NLayoutSettings.h"
#include "ui/render/images/UITexture.h"
#include "ui/render/text/UILabel.h"

using Kavrin::Util::BaseLib::NumbersUtil::NumberToStringWithSeparators;

using Kavrin::Util::Easing::EasingFunctions;

DESCRIBE(ArenaRenderer) {
    type.Base<NRendererOf<Ptr<ArenaInfo>>>()
        PRIVATE_FIELDS(ArenaRenderer, lblCost, lblReward, lblRewardTitle, lblName, lblArenaNo, arenaImage, arenaFlag,
                       btnEnter, trophiesForWinLabel, trophiesForLossLabel, trophiesWonLabel, unlockDescriptionLabel,
                       lockSprite, imgArenaProgress, newTag);
}

static Ref<NComponent> Part(const Ref<UILabel>& label) { return label->GetComponent<NComponent>(); }
static Ref<NComponent> GroupOf(const Ref<UILabel>& label) { return Part(label)->Parent(); }

void ArenaRenderer::OnStart() {
    NRendererOf::OnStart();
    SafeSubscribe(btnEnter, MouseEvents::OnClick, Bind<&ArenaRenderer::OnEnterClicked>(this));
}

void ArenaRenderer::DataChanged(const Ptr<ArenaInfo>* item) {
    if (!item || !*item)
        return;
    const ArenaInfo& arena = **item;
    const std::string level = std::to_string(arena.level);
    lblArenaNo->SetKeyTemplate("packs_match_arena_" + level);
    lblReward->SetText(NumberToStringWithSeparators(arena.coinsPrize, ',') + " {c}");
    lblCost->SetText(NLocalization::Get("arena_entry_cost", {NumberToStringWithSeparators(arena.coinsEntryFee, ',') + " {c}"}));
    lblName->SetKeyTemplate("mainMenu_duelTiers_labelTierName" + level);
    trophiesForWinLabel->SetText("+" + std::to_string(arena.trophiesForWin) + " {trd}");
    trophiesForLossLabel->SetText((arena.trophiesForLoss > 0 ? "-" : "") + std::to_string(arena.trophiesForLoss) + " {trd}");
    unlockDescriptionLabel->SetText(
        NLocalization::Get("mainMenu_duelTiers_unlockDescription", {NumberToStringWithSeparators(arena.trophiesForUnlock, ',')}));
    trophiesWonLabel->SetText(NumberToStringWithSeparators(arena.trophiesCollected, ',') + "/" +
                              NumberToStringWithSeparators(arena.maxTrophies, ','));
    imgArenaProgress->SetPosition(arena.maxTrophies > 0 ? float(arena.trophiesCollected) / float(arena.maxTrophies) : 0);

    StopAllAnimations(true); // of the arena that the row showed before
    ShowLock(0);
    lockSprite->SetVisible(!arena.unlocked);
    GroupOf(lblCost)->SetAlpha(arena.unlocked ? 1 : 0);
    newTag->SetVisible(arena.unlocked && arena.level > 0 && arena.trophiesCollected == 0);
    btnEnter->SetVisibleEnabledAndIncludeInLayout(arena.unlocked);
    GroupOf(unlockDescriptionLabel)->SetVisibleEnabledAndIncludeInLayout(!arena.unlocked);
    arenaImage->SetMainTexture(
        Kavrin::Util::EngineLib::NResources::Load<Texture>(Format("Torvane/Textures/Arenas/arena_{0:D2}", arena.level)));
    ShowPicture(arena.unlocked ? 1 : 0);
}

void ArenaRenderer::ShowPicture(float openness) {
    arenaImage->SetColor(Lerp(VisualSettings::I()->ArenaLockedColor, Color::White, openness));
    arenaImage->GetComponent<NComponent>()->SetAlpha(0.6f + 0.4f * openness);
}

void ArenaRenderer::ShowLock(float openness) {
    const float offset = Dimension::ScaledPixelsToReal(75 * (1 - openness));
    NLayoutSettings& settings = *lockSprite->LayoutSettings();
    for (NLayoutSize* side : {&settings.LeftOffset, &settings.RightOffset, &settings.TopOffset, &settings.BottomOffset})
        side->SetAbsolute(offset);
    lockSprite->Parent()->ForceResize();
    if (openness == 0)
        lockSprite->SetAlpha(1);
}

void ArenaRenderer::AnimateUnlocked() {
    const auto open = [this](float t) {
        ShowPicture(t);
        for (const Ref<NComponent>& part : {Part(lblReward), Part(trophiesForWinLabel), Part(trophiesForLossLabel), Ref<NComponent>(lblRewardTitle)})
            part->SetAlpha(0.4f + 0.6f * t);
        GroupOf(lblCost)->SetAlpha(t);
        ShowLock(t);
    };
    open(0);
    lockSprite->SetVisible(true);
    AddAnimation01(Bind(this, open), EasingFunctions::EaseOutSine, 1);
    AddAnimation01(Bind(this, [this](float t) { lockSprite->SetAlpha(1 - t); }), EasingFunctions::EaseOutSine, 0.6f, 0.4f);
}

void ArenaRenderer::OnEnterClicked() {
    Dispatch(EnterArena);
    TellButtonClick("arenaSelection", "arena");
}
