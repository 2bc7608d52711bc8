#include "squad/packs/PackContentPopup.h"

#include "analytics/tracking/AnalyticsUtilTracker.h"
#include "analytics/tracking/TXAnalytics.h"
#include "engine/debug/Commands.h"
#include "engine/timers/Ticker.h"
#include "online/feedback/ButtonClick.h"
#include "settings/game/VisualSettings.h"
#include "settings/localization/LanguageUtil.h"
#include "settings/localization/LocalizationStringExtensions.h"
#include "settings/localization/NLocalization.h"
#include "settings/localization/TimeUtilsZu.h"
#include "squad/packs/PackOpeningRenderers.h"
#include "squad/packs/PackUtil.h"
#include "store/rewards/RewardsModel.h"
#include "store/videos/VideoAdsService.h"
#include "ui/input/MouseEvents.h"
#include "ui/layout/AutofitUtil.h"
#include "ui/popups/Toaster.h"
#include "ui/render/images/UITexture.h"

using Kavrin::Util::EngineLib::Ticker;
using Kavrin::Util::Localization::LanguageUtil;
using RowData = PackContentCardRenderer::RendererData;

DESCRIBE(PackContentPopup) {
    type.Base<MoneyPopup>()
        PRIVATE_FIELDS(PackContentPopup, contentGroup, packTypeLabel, packArenaLabel, packTexture, totalCardsAmount,
                       totalCardsBonusAmount, totalCardsBonusGroup, timerGroup, timerLabel, guaranteedAtLeastLabel,
                       cardsList, buttonGroup, buyButton, speedUpButton, oneAtATime, additionalLabel, additionalGroup,
                       additionalBalls, additionalCoins, additionalGems);
    type MEMBER_COMMANDS(PackContentPopup, ShowTestShop);
}

static constexpr const char* Template = "UITemplates/Torvane/Popups/PackPopup/PackContentPopup";

void PackContentPopup::Show(Type type, const PackInfo& pack, Action onConfirm) {
    Open<PackContentPopup>(Template, [&](PackContentPopup& popup) {
        popup.onConfirm = std::move(onConfirm);
        popup.Initialize(type, pack);
    });
}

void PackContentPopup::Show(const PackShopItem& item, Action onConfirm) {
    Open<PackContentPopup>(Template, [&](PackContentPopup& popup) {
        popup.onConfirm = std::move(onConfirm);
        popup.packShopItem = item;
        popup.Initialize(Type::Buy, item.packInfo);
    });
}

void PackContentPopup::Show(Type type, const Ptr<MatchPackInfo>& pack, Action onStartUnlocking, Action onOpenNow) {
    Open<PackContentPopup>(Template, [&](PackContentPopup& popup) {
        popup.onConfirm = type == Type::Open ? onStartUnlocking : onOpenNow;
        popup.startUnlockingCallback = std::move(onStartUnlocking);
        popup.instantUnlockCallback = std::move(onOpenNow);
        popup.matchPackInfo = pack;
        popup.Initialize(type, pack->packInfo);
    });
}

void PackContentPopup::ShowTestShop() {
    Show({.priceInGems = 200,
          .packInfo = {.typeId = PackType::Bronze,
                       .level = 3,
                       .totalCards = 16,
                       .proCards = 10,
                       .eliteCards = 3,
                       .superstarCards = 2,
                       .legendCards = 1,
                       .hasPotentialBalls = true,
                       .hasPotentialCoins = true}},
         nullptr);
}

void PackContentPopup::OnStart() {
    MoneyPopup::OnStart();
    SafeSubscribe(buyButton, MouseEvents::OnClick, Bind<&PackContentPopup::OnBuyClicked>(this));
    SafeSubscribe(speedUpButton, MouseEvents::OnClick, Bind<&PackContentPopup::OnSpeedUpClicked>(this));
    SafeSubscribe(&Ticker::Instance(), Ticker::TickEvent, Bind<&PackContentPopup::OnTick>(this));
}

void PackContentPopup::Initialize(Type type, const PackInfo& pack) {
    popupType = type;
    packInfo = pack;
    hasVideoAdReady = VideoAdsService::Instance().HasVideoAdReady(VideoAdsModel::MatchPackUnlockSpeedUpPlacement);
    if (popupType == Type::Opening && hasVideoAdReady)
        AnalyticsUtilTracker::VideoAdOffered(VideoAdsModel::MatchPackUnlockSpeedUpPlacement);
    UpdateButtons();
    FillWithPackInformation();
}

// The last reward that shortens the wait counts.
int PackContentPopup::SpeedUpSeconds() const {
    int seconds = 0;
    if (const Placement* const placement =
            VideoAdsService::Instance().GetPlacement(VideoAdsModel::MatchPackUnlockSpeedUpPlacement))
        for (const VideoAdReward& reward : placement->clientData.rewards)
            if (reward.guaranteedReward && reward.guaranteedReward->matchPackSpeedUpInSeconds)
                seconds = *reward.guaranteedReward->matchPackSpeedUpInSeconds;
    return seconds;
}

// A button's words are capitals, but "20m" isn't 20 million.
static std::string Capitals(const char* textKey) {
    return LocalizationStringExtensions::ToUpper(NLocalization::Get(textKey), LanguageUtil::GetCachedLanguageCode());
}

void PackContentPopup::UpdateButtons() {
    buttonGroup->SetVisibleEnabledAndIncludeInLayout(popupType != Type::Info);
    oneAtATime->SetVisibleAndIncludeInLayout(popupType == Type::OtherOpening);
    const int seconds = popupType == Type::Opening && hasVideoAdReady ? SpeedUpSeconds() : 0;
    speedUpButton->SetVisibleEnabledAndIncludeInLayout(seconds > 0);
    speedUpButton->MainLabel()->Label()->SetText(
        NLocalization::Get("packContentPopup_skip_minutes", {std::to_string(seconds / 60)}) + " {videoAd}");
    std::string words;
    switch (popupType) {
    case Type::Info:
        break;
    case Type::Buy:
        words = "{g} " + std::to_string(packShopItem ? packShopItem->priceInGems : 0);
        break;
    case Type::Open:
        words = Capitals("packs_popup_start_unlocking_label") + " " +
                TimeUtilsZu::GetRemainingTime(TimeSpan::FromMilliseconds(double(matchPackInfo->timeLeftForUnlock)));
        break;
    case Type::OtherOpening:
    case Type::Opening:
        words = Capitals("packs_popup_start_unlocking_instant_unlock") + " " +
                std::to_string(matchPackInfo->GemsRequiredForInstantUnlock()) + " {g}";
    }
    buyButton->MainLabel()->Label()->SetText(words);
}

void PackContentPopup::FillWithPackInformation() {
    packTypeLabel->SetText(PackUtil::GetLocalizedName(packInfo.typeId) +
                           (packInfo.subType < 1 ? "" : " " + std::to_string(packInfo.subType)));
    packArenaLabel->SetKeyTemplate("packs_match_arena_" + std::to_string(packInfo.level));
    packTexture->GetTexture()->SetMainTexture(VisualSettings::LoadBigPackTexture(int(packInfo.typeId)));
    RefreshTimer();
    totalCardsAmount->SetText(NLocalization::Get("packContentPopup_card_number", {std::to_string(packInfo.totalCards)}));
    totalCardsBonusGroup->SetVisible(packInfo.totalCardsBonus > 0);
    totalCardsBonusAmount->SetText("+" + std::to_string(packInfo.totalCardsBonus));

    const bool keepsBonusPlace = std::max({packInfo.eliteCardsBonus, packInfo.superstarCardsBonus, packInfo.legendCardsBonus}) > 0;
    std::vector<RowData> rows;
    using Rarity = PlayerInfo::Rarity;
    const std::tuple<Rarity, int, int> counts[] = {
        {Rarity::Elite, packInfo.eliteCards, packInfo.eliteCardsBonus},
        {Rarity::Superstar, packInfo.superstarCards, packInfo.superstarCardsBonus},
        {Rarity::Legend, packInfo.legendCards, packInfo.legendCardsBonus}};
    for (const auto& [rarity, count, bonus] : counts)
        if (count > 0)
            rows.emplace_back(rarity, count, bonus, keepsBonusPlace);
    if (!rows.empty() && packInfo.guaranteedBallType)
        rows.emplace_back(*packInfo.guaranteedBallType, packInfo.guaranteedBallAmount);
    guaranteedAtLeastLabel->SetVisibleAndIncludeInLayout(!rows.empty());
    cardsList->SetVisibleAndIncludeInLayout(!rows.empty());
    cardsList->SetDataProvider(rows);

    const bool mayHoldMore = packInfo.hasPotentialBalls || packInfo.hasPotentialCoins || packInfo.hasPotentialGems;
    additionalLabel->SetVisibleAndIncludeInLayout(mayHoldMore);
    additionalGroup->SetVisibleAndIncludeInLayout(mayHoldMore);
    additionalBalls->SetVisibleAndIncludeInLayout(packInfo.hasPotentialBalls);
    additionalCoins->SetVisibleAndIncludeInLayout(packInfo.hasPotentialCoins);
    additionalGems->SetVisibleAndIncludeInLayout(packInfo.hasPotentialGems);
    cardsList->ForceResize();
    additionalGroup->ForceResize();
    // The window is as high as its rows, its head and its foot.
    AutofitUtil::FitToVerticalLayout(buttonGroup);
    AutofitUtil::FitToVerticalLayout(contentGroup);
    const Ref<NGroup> window = contentGroup->Parent();
    window->SetHeight(contentGroup->Height() + Dimension::ScaledPixelsToReal(124));
    window->Parent()->ForceResize();
    window->ForceResize();
}

void PackContentPopup::RefreshTimer() {
    const TimeSpan left = !matchPackInfo                       ? TimeSpan()
                          : matchPackInfo->unlockInProgress ? matchPackInfo->TimeLeft()
                                                            : TimeSpan::FromMilliseconds(double(matchPackInfo->timeLeftForUnlock));
    timerGroup->SetVisible(left > TimeSpan());
    timerLabel->SetText("{tw} " + TimeUtilsZu::GetRemainingTimeWithSpaces(left));
}

void PackContentPopup::OnTick() {
    if (!matchPackInfo)
        return;
    // The server didn't let it start.
    if (popupType == Type::Opening && !matchPackInfo->unlockInProgress) {
        popupType = Type::Open;
        onConfirm = startUnlockingCallback;
        UpdateButtons();
        FillWithPackInformation();
    }
    if (!matchPackInfo->unlockInProgress)
        return;
    if (matchPackInfo->GemsRequiredForInstantUnlock() < 1)
        return Close(true);
    RefreshTimer();
    UpdateButtons();
}

void PackContentPopup::OnBuyClicked() {
    if (hasJustChanged)
        return;
    PlayButtonClick();
    const Action confirm = std::exchange(onConfirm, nullptr);
    if (popupType != Type::Open) {
        Close(true);
        if (confirm)
            confirm();
        return;
    }
    matchPackInfo->CalculateTimeWhenPackUnlocks();
    matchPackInfo->unlockInProgress = true;
    popupType = Type::Opening;
    onConfirm = instantUnlockCallback;
    // The same key costs gems now, and his thumb may still tap.
    hasJustChanged = true;
    InvokeAfterSeconds(0.7f, Bind(this, [this] { hasJustChanged = false; }));
    UpdateButtons();
    FillWithPackInformation();
    if (hasVideoAdReady)
        AnalyticsUtilTracker::VideoAdOffered(VideoAdsModel::MatchPackUnlockSpeedUpPlacement);
    if (confirm)
        confirm();
}

void PackContentPopup::OnSpeedUpClicked() {
    speedUpButton->NComponent::SetEnabled(false);
    VideoAdsService::Instance().PlayVideoForMatchPackSpeedUp(
        matchPackInfo->index, Bind(this, [this](const std::optional<MatchPackUnlockSpeedUpResponse>& response, bool) {
            if (response && response->success)
                RewardsModel::Instance().RefreshMatchPacks(response->matchPacks);
            else
                Toaster::ToastLocalized("helpshift_toast_actionFailed");
            Close(true);
        }));
    TXAnalytics::TrackButtonClick("PackContentPopup", "watchVideo");
}
