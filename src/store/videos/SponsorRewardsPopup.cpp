#include "store/videos/SponsorRewardsPopup.h"

#include "analytics/tracking/AnalyticsUtilTracker.h"
#include "core/easing/EasingFunctions.h"
#include "core/time/NTime.h"
#include "engine/debug/Commands.h"
#include "engine/preferences/PreferenceVariables.h"
#include "engine/timers/Ticker.h"
#include "online/feedback/ButtonClick.h"
#include "platform/scene/Time.h"
#include "settings/localization/TimeUtilsZu.h"
#include "store/offers/PromotionPaymentItemRenderer.h"
#include "store/shop/PaymentCompletedHelper.h"
#include "store/videos/VideoAdsService.h"
#include "ui/controls/NLabel.h"
#include "ui/input/MouseEvents.h"
#include "ui/lists/NList.h"
#include "ui/popups/PopupController.h"
#include "ui/render/text/UILabel.h"

using Kavrin::Util::BaseLib::NTime;
using Kavrin::Util::EngineLib::PreferenceVariables;
using Kavrin::Util::EngineLib::Ticker;

DESCRIBE(SponsorRewardsPopup) {
    type.Base<MoneyPopup>()
        PRIVATE_FIELDS(SponsorRewardsPopup, itemsList, watchVideoButton, timeLabel);
    type MEMBER_COMMANDS(SponsorRewardsPopup, ShowTest);
}

struct SponsorRewardsPopup::SponsorRewardsPopupData final : PopupController::PopupData {
    explicit SponsorRewardsPopupData(std::vector<VideoAdRewardDefinition> items) : Items(std::move(items)) {}

    void Show() override { ShowImpl(*this); }
    bool IsValid() const override { return true; }

    const std::vector<VideoAdRewardDefinition> Items;
    const int TimeForClosing = SponsorRewardsPopupTimeout;
};

// --- When it comes ---

static auto& MatchesToWait() { return PreferenceVariables::GetInt("MatchesUntilSponsorPopupOpens", true); }

void SponsorRewardsPopup::Offer(std::int64_t arenaEntryFee) {
    if (const int matches = MatchesToWait().Value(); matches != 0)
        return MatchesToWait().SetValue(matches - 1);
    VideoAdsService& videos = VideoAdsService::Instance();
    if (!videos.HasVideoAdReady(VideoAdsModel::PvPMatchFinishedPlacement))
        return;
    videos.CalculatePvPPercentageReward(arenaEntryFee);
    Show(videos.GetClaimableRewards(VideoAdsModel::PvPMatchFinishedPlacement));
}

void SponsorRewardsPopup::Show(std::vector<VideoAdRewardDefinition> items) {
    if (const auto& queue = PopupController::Instance())
        queue->ShowPopup(MakePtr<SponsorRewardsPopupData>(std::move(items)));
}

void SponsorRewardsPopup::ShowTest() {
    Show({{.rewardInfo = VideoAdRewardInfo{.ball = BallRewardItem{.typeId = 1, .amount = 5}}}});
}

void SponsorRewardsPopup::ShowImpl(const SponsorRewardsPopupData& data) {
    Open<SponsorRewardsPopup>("UITemplates/Torvane/Popups/SponsorRewardsPopup/SponsorRewardsPopup",
                              [&](SponsorRewardsPopup& popup) { popup.Initialize(data); });
}

// --- The five seconds ---

void SponsorRewardsPopup::OnStart() {
    MoneyPopup::OnStart();
    SafeSubscribe(watchVideoButton, MouseEvents::OnClick, Bind<&SponsorRewardsPopup::OnWatchVideoButton>(this));
    SafeSubscribe(itemsList, PromotionPaymentItemRenderer::PromotionPackClick,
                  Bind<&PromotionPaymentItemRenderer::OnPromotionPackClick>());
}

void SponsorRewardsPopup::Initialize(const SponsorRewardsPopupData& data) {
    timeWhenClosed = NTime::UtcNow().AddSeconds(data.TimeForClosing);
    itemsList->SetDataProvider(PaymentItemExtensions::ConvertToRendererData(data.Items));
    UpdateUI();
    SafeSubscribe(&Ticker::Instance(), Ticker::TickEvent, Bind<&SponsorRewardsPopup::OnTick>(this));
    AnalyticsUtilTracker::VideoAdOffered(VideoAdsModel::PvPMatchFinishedPlacement);
}

void SponsorRewardsPopup::UpdateUI() {
    const TimeSpan left = timeWhenClosed - NTime::UtcNow();
    timeLabel->Label()->SetText(TimeUtilsZu::GetRemainingTimeWithSpaces(left));
    if (left.TotalSeconds() <= SponsorRewardsPopupTimeout && !std::exchange(isPulsing, true))
        StartRoutine(TimerAnimation());
}

void SponsorRewardsPopup::OnTick() {
    if (timeWhenClosed > NTime::UtcNow())
        UpdateUI();
    else
        Close(true);
}

// It grows and shrinks once a second.
Routine SponsorRewardsPopup::TimerAnimation() {
    for (float v = 0; v <= 1; co_yield nullptr) {
        v += Time::Delta() / SponsorRewardsPopupTimeout;
        const float half = Kavrin::Util::Easing::EasingFunctions::EaseOutSine(std::fmod(v, 0.1f) * 10);
        const bool isGrowing = std::fmod(v, 0.2f) < 0.1f;
        timeLabel->ScaleFromCenter(isGrowing ? Lerp(1, 1.5f, half) : Lerp(1.5f, 1, half));
    }
}

// --- The video, or none ---

void SponsorRewardsPopup::OnWatchVideoButton() {
    Ticker::Instance().Unsubscribe(Ticker::TickEvent, Bind<&SponsorRewardsPopup::OnTick>(this));
    watchVideoButton->SetVisibleAndEnabled(false);
    TellButtonClick("SponsorRewardsPopup", "watchVideo");
    VideoAdsService::Instance().PlayVideoForPvPMatchFinished(
        Bind(this, [this](const std::optional<StateBeforePayment>& before, const std::optional<StateAfterPayment>& after) {
            if (!before || !after)
                return Close(true);
            const auto placeOf = [this](std::int64_t Currencies::*currency) {
                return PromotionPaymentItemRenderer::PlaceOf(currency, *itemsList);
            };
            PaymentCompletedHelper::ProcessOneStateAfterPayment(
                *after, *before, PaymentCompletedHelper::ToHeader(placeOf(&Currencies::coins), placeOf(&Currencies::gems)),
                Bind(this, [this] { Close(true); }));
        }));
}

// By the player: he is left alone for some duels.
void SponsorRewardsPopup::OnCloseClicked() {
    const Placement* const placement = VideoAdsService::Instance().GetPlacement(VideoAdsModel::PvPMatchFinishedPlacement);
    MatchesToWait().SetValue(placement ? placement->clientData.numberOfMatchesToWaitIfCancelled.value_or(0) : 0);
    MoneyPopup::OnCloseClicked();
}
