#include "pvp/match/EndGamePopup.h"

#include "content/pictures/TextureProviderTX.h"
#include "core/easing/EasingFunctions.h"
#include "core/text/NumbersUtil.h"
#include "login/user/PlayerAvatar.h"
#include "login/user/UserModelTX.h"
#include "menu/header/FlyingCurrencyTargets.h"
#include "menu/header/Header.h"
#include "online/feedback/ButtonClick.h"
#include "online/models/ResourcesModel.h"
#include "platform/render/ParticleSystem.h"
#include "platform/render/Screen.h"
#include "platform/scene/Time.h"
#include "settings/game/VisualSettings.h"
#include "settings/localization/NLocalization.h"
#include "squad/packs/PackOpeningPopup.h"
#include "squad/packs/PackUtil.h"
#include "store/rewards/RewardsModel.h"
#include "store/shop/NotEnoughResourcesPopup.h"
#include "ui/components/NComponent6D.h"
#include "ui/controls/NLabel.h"
#include "ui/effects/FlyingCurrency.h"
#include "ui/input/MouseEvents.h"
#include "ui/layout/NLayoutSettings.h"
#include "ui/render/images/UITexture.h"
#include "ui/render/text/UILabel.h"

using Kavrin::Torvane::UserInfoExtended;
using Kavrin::Util::BaseLib::NumbersUtil::NumberToStringWithSeparators;

DESCRIBE(MatchResultPopup) {
    using Self = MatchResultPopup;
    type.Base<MoneyPopup>()
        PRIVATE_FIELDS(Self, title, myAvatar, opponentAvatar, myTrophies, opponentTrophies, btnMainMenu,
                       winnerParticleCircleHolder, winnerParticleStarHolder, celebration, myWinnerGroup, opponentWinnerGroup,
                       scoreMine, scoreOpponent, targetPointsMine, targetPointsOpponent, playerBonusMine,
                       playerBonusOpponent, ballBonusMine, ballBonusOpponent, shotsMine, shotsOpponent, goalsMine,
                       goalsOpponent);
}
DESCRIBE(EndGamePopup) {
    using Self = EndGamePopup;
    type.Base<MatchResultPopup>()
        PRIVATE_FIELDS(Self, bottomGroup, winnings, matchPackGroup, packTexture, packTitle, instantUnlockLabel,
                       instantUnlockButton, instantUnlockClaimedLabel, instantUnlockPriceLabel, coinsImage, news);
}
DESCRIBE(ChallengeEndGamePopup) { type.Base<MatchResultPopup>(); }

// --- What all results show ---

void MatchResultPopup::Fill(const UserInfoExtended& opponent, const MatchStats& mine, const MatchStats* theirs) {
    const int lead = theirs ? mine.score - theirs->score : 0;
    iWon = lead > 0;
    if (iWon) {
        title->SetKeyTemplate("caption_result_winner");
        title->Label()->SetColor(Color(1, 0.88f, 0.25f));
        title->Label()->SetEffectColor(Color(0.36f, 0.17f, 0));
    } else if (theirs && lead == 0) {
        title->SetKeyTemplate("friendRenderer_challenge_draw");
    }
    celebration->SetVisible(iWon);
    myWinnerGroup->SetVisible(iWon);
    opponentWinnerGroup->SetVisible(lead < 0);
    const auto show = [](const Ref<PlayerAvatar>& avatar, const Ref<UILabel>& trophies, const UserInfoExtended& user) {
        avatar->Init(user.userInfo, true);
        trophies->SetText(NumberToStringWithSeparators(user.trophiesTotal, ',') + " {trd}");
    };
    if (const auto& me = UserModelTX::Instance().Me())
        show(myAvatar, myTrophies, *me);
    show(opponentAvatar, opponentTrophies, opponent);
    SafeSubscribe(btnMainMenu, MouseEvents::OnClick, Bind<&MatchResultPopup::OnContinueClicked>(this));
    if (theirs)
        ShowWinnerEffects(lead);
    SetupStatsView(mine, theirs);
}

void MatchResultPopup::ShowWinnerEffects(int lead) {
    if (winnerParticleCircleHolder->HasContent())
        return;
    const Ref<SceneObject> circles = winnerParticleCircleHolder->InstantiateTemplate("UITemplates/WinnerVfx");
    const Ref<SceneObject> stars = winnerParticleStarHolder->InstantiateTemplate("UITemplates/WinnerParticleSmallCircle");
    // A long screen is narrower.
    const float ratio = float(Screen::Height()) / float(Screen::Width());
    const float size = ratio > 16.0f / 9 ? (67 - 18 * ratio) / 35 : 1;
    for (const Ref<SceneObject>& effect : {circles, stars})
        for (const Ref<ParticleSystem>& particles : effect->GetComponentsInChildren<ParticleSystem>(true)) {
            ParticleSettings& settings = particles->Settings();
            settings.size = {settings.size.min * size, settings.size.max * size};
            settings.radius *= size;
            if (effect == circles)
                settings.force.x = std::copysign(settings.force.x, float(lead));
        }
    for (const Ref<NComponent6D>& holder : {winnerParticleCircleHolder, winnerParticleStarHolder}) {
        NLayoutSettings& place = *holder->LayoutSettings();
        place.LeftOffset.SetInactive();
        place.RightOffset.SetInactive();
        (lead > 0 ? place.LeftOffset : place.RightOffset).SetRelative(0);
        if (lead == 0)
            holder->SetVisibleAndEnabled(false);
    }
    winnerParticleCircleHolder->Parent()->ForceResize();
}

void MatchResultPopup::SetupStatsView(const MatchStats& mine, const MatchStats* theirs) {
    const auto show = [&](const Ref<UILabel>& left, const Ref<UILabel>& right, const auto& text) {
        left->SetText(text(mine));
        right->SetText(theirs ? text(*theirs) : "-");
    };
    // The better one shines; who hasn't played has 0.
    const auto compare = [&](const Ref<UILabel>& left, const Ref<UILabel>& right, const auto& value) {
        show(left, right, [&](const MatchStats& side) { return std::to_string(value(side)); });
        const int lead = value(mine) - (theirs ? value(*theirs) : 0);
        if (lead != 0)
            (lead > 0 ? left : right)->SetColor(VisualSettings::I()->YellowStartsColor);
    };
    show(scoreMine, scoreOpponent, [](const MatchStats& side) { return std::to_string(side.score); });
    compare(targetPointsMine, targetPointsOpponent,
            [](const MatchStats& side) { return side.score - side.ballBonuses - side.playerBonuses; });
    compare(playerBonusMine, playerBonusOpponent, [](const MatchStats& side) { return side.playerBonuses; });
    compare(ballBonusMine, ballBonusOpponent, [](const MatchStats& side) { return side.ballBonuses; });
    compare(shotsMine, shotsOpponent, [](const MatchStats& side) { return side.shots; });
    compare(goalsMine, goalsOpponent, [](const MatchStats& side) { return side.goals; });
    show(goalsMine, goalsOpponent, [](const MatchStats& side) {
        return std::to_string(side.goals) + " (" + std::to_string(std::lrint(side.goalPercent * 100)) + "%)";
    });
}

// --- A duel ---

void EndGamePopup::Show(const Ptr<PvPMatchInfo>& match, std::int64_t prize, const Ptr<MatchPackInfo>& newestPack, int slot, Action then) {
    const Ref<EndGamePopup> shown =
        Open<EndGamePopup>("UITemplates/Torvane/Popups/EndGamePopup/EndGamePopup", [&](EndGamePopup& popup) {
            popup.newestPack = newestPack;
            popup.prize = prize;
            popup.afterwards = std::move(then);
            popup.Fill(*match);
            popup.winnings->SetText(popup.iWon ? NumberToStringWithSeparators(prize, ',') + " {c}" : "0 {c}");
            popup.coinsImage->SetMainTexture(TextureProviderTX::GetCoinsPackageImageUrl("coins_3"));
            popup.coinsImage->SetGrayOut(popup.iWon ? 0 : 1);
            popup.RefreshPackView(slot);
            const bool isLevel = match->MyMatchStats->score == match->OpponentMatchStats->score;
            popup.news->SetVisible(match->OpenedArena || isLevel);
            if (match->OpenedArena)
                popup.news->MainLabel()->Label()->SetText(NLocalization::Get(
                    "caption_result_new_arena", {NLocalization::Get("mainMenu_duelTiers_labelTierName" + std::to_string(*match->OpenedArena))}));
            else if (isLevel)
                popup.news->MainLabel()->Label()->SetText(NLocalization::Get("caption_result_entry_back"));
        });
    if (shown->iWon)
        shown->heldPrize.Hold(CurrencyType::Coins, prize);
    if (newestPack)
        shown->StartRoutine(shown->AnimatePackReveal());
}

void EndGamePopup::RefreshPackView(int slot) {
    const bool isLeftOver = newestPack && slot < 0;
    instantUnlockButton->SetVisibleEnabledAndIncludeInLayout(isLeftOver);
    instantUnlockLabel->GetComponent<NComponent>()->SetVisible(isLeftOver);
    instantUnlockClaimedLabel->GetComponent<NComponent>()->SetVisible(false);
    matchPackGroup->SetVisibleEnabledAndIncludeInLayout(bool(newestPack));
    bottomGroup->SetHeight(Dimension::ScaledPixelsToReal(newestPack ? ContentHeightWithPack : ContentHeightWithoutPack));
    if (newestPack) {
        packTexture->SetMainTexture(VisualSettings::LoadBigPackTexture(int(newestPack->packInfo.typeId)));
        packTitle->SetKeyTemplate(PackUtil::GetUppercaseLocalizationKey(newestPack->packInfo.typeId));
    }
    if (!isLeftOver) // nothing else stands beside the pack
        packTitle->LayoutSettings()->TopOffset.SetAbsolute(Dimension::ScaledPixelsToReal(108));
    if (isLeftOver) {
        instantUnlockPriceLabel->SetText(NLocalization::Get("packs_popup_start_unlocking_instant_unlock") + " " +
                                         std::to_string(newestPack->GemsRequiredForInstantUnlock()) + " {g}");
        SafeSubscribe(instantUnlockButton, MouseEvents::OnClick, Bind<&EndGamePopup::OnUnlockClicked>(this));
    }
    bottomGroup->Parent()->ForceResize();
}

Routine EndGamePopup::AnimatePackReveal() {
    const Ref<NComponent> pack = packTexture->GetComponent<NComponent>();
    for (int frame = 0; frame < 3; ++frame)
        co_yield nullptr;
    for (float t = 0; t < 1;) {
        t += Time::UnscaledDelta();
        pack->ScaleFromCenter(Lerp(1.5f, 1, Kavrin::Util::Easing::EasingFunctions::BounceInFunction(Clamp01(t))));
        co_yield nullptr;
    }
}

void EndGamePopup::OnUnlockClicked() {
    TellButtonClick("endGamePopup", "instantUnlock");
    const int price = newestPack->GemsRequiredForInstantUnlock();
    if (!ResourcesModel::Instance().HasEnough(CurrencyType::Gems, price))
        return NotEnoughResourcesPopup::Show(CurrencyType::Gems, nullptr, nullptr, true);
    instantUnlockButton->NComponent::SetEnabled(false);
    RewardsModel::Instance().InstantOpenMatchPack(-1, price, true, Bind(this, [this](const std::optional<OpenedPack>& opened) {
                                                      if (!opened)
                                                          return instantUnlockButton->NComponent::SetEnabled(true);
                                                      instantUnlockButton->SetVisible(false);
                                                      instantUnlockLabel->GetComponent<NComponent>()->SetVisible(false);
                                                      instantUnlockClaimedLabel->GetComponent<NComponent>()->SetVisible(true);
                                                      PackOpeningPopup::Show(newestPack->packInfo.typeId, *opened);
                                                  }));
}

void EndGamePopup::OnContinueClicked() {
    const Vector3 from = winnings->GetComponent<NComponent>()->PivotPosition(0.5f, 0.5f);
    Close(true);
    heldPrize.Release();
    if (iWon && Header::Instance())
        FlyingCurrency::ThrowCoins(from, Header::Instance()->FlyingCoinsTarget, prize);
    TellButtonClick("endGamePopup", "mainMenu");
}

// The header is given back first: what comes next may want it, too.
void EndGamePopup::AnimatePopupClosing(Action callback) {
    MatchResultPopup::AnimatePopupClosing(Bind([callback, then = std::exchange(afterwards, nullptr)] {
        if (then)
            then();
        if (callback)
            callback();
    }));
}

// --- A match with a friend ---

void ChallengeEndGamePopup::Show(const Ptr<PvPMatchInfo>& match) {
    Open<ChallengeEndGamePopup>("UITemplates/Torvane/Popups/ChallengeEndGamePopup/ChallengeEndGamePopup",
                                [&](ChallengeEndGamePopup& popup) { popup.Fill(*match); });
}

void ChallengeEndGamePopup::OnContinueClicked() {
    Close(true);
    TellButtonClick("challengeEndGamePopup", "mainMenu");
}
