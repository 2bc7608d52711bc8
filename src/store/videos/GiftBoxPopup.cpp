#include "store/videos/GiftBoxPopup.h"

#include "analytics/tracking/AnalyticsUtilTracker.h"
#include "engine/debug/Commands.h"
#include "engine/frame/MainThreadInvoker.h"
#include "menu/header/Header.h"
#include "online/feedback/ButtonClick.h"
#include "store/offers/PromotionPaymentItemRenderer.h"
#include "store/shop/PaymentCompletedHelper.h"
#include "store/videos/VideoAdsService.h"
#include "ui/input/MouseEvents.h"
#include "ui/lists/NList.h"
#include "ui/popups/Toaster.h"

DESCRIBE(GiftBoxPopup) {
    type.Base<MoneyPopup>()
        PRIVATE_FIELDS(GiftBoxPopup, guaranteedRewards, possibleRewards, watchVideoButton, claimButton, wonRewards,
                       previewGroup, claimGroup, popupGroup);
    type MEMBER_COMMANDS(GiftBoxPopup, ShowTest);
}

void GiftBoxPopup::Show(std::vector<VideoAdRewardDefinition> guaranteedRewards, std::vector<VideoAdPossibleReward> possibleRewards) {
    const auto data = MakePtr<GiftBoxPopupData>();
    data->GuaranteedRewards = std::move(guaranteedRewards);
    data->PossibleRewards = std::move(possibleRewards);
    if (const auto& controller = PopupController::Instance())
        controller->ShowPopup(data);
}

void GiftBoxPopup::ShowImpl(const GiftBoxPopupData& data) {
    Open<GiftBoxPopup>("UITemplates/Torvane/Popups/GiftBoxPopup/GiftBoxPopup",
                       [&](GiftBoxPopup& popup) { popup.Initialize(data); });
}

void GiftBoxPopup::ShowTest() {
    const auto reward = [](VideoAdRewardInfo info) { return VideoAdRewardDefinition{.rewardInfo = std::move(info)}; };
    GiftBoxPopupData data;
    data.GuaranteedRewards = {reward({.currencies = Currencies{.coins = 1000}}), reward({.currencies = Currencies{.gems = 2}})};
    data.PossibleRewards = {{reward({.pack = PackRewardItem{PackType::Bronze, 5}}), 0.2f, true}, {reward({.ball = BallRewardItem{3, 1}}), 0.2f, true}};
    ShowImpl(data);
}

void GiftBoxPopup::OnStart() {
    MoneyPopup::OnStart();
    SafeSubscribe(watchVideoButton, MouseEvents::OnClick, Bind<&GiftBoxPopup::OnWatchVideoButton>(this));
    SafeSubscribe(claimButton, MouseEvents::OnClick, Bind<&GiftBoxPopup::OnClaimButton>(this));
    for (const Ref<NList>& list : {guaranteedRewards, possibleRewards})
        SafeSubscribe(list, PromotionPaymentItemRenderer::PromotionPackClick,
                      Bind<&PromotionPaymentItemRenderer::OnPromotionPackClick>());
}

void GiftBoxPopup::Initialize(const GiftBoxPopupData& data) {
    SetPopupHeight(popupHeightWithPreview);
    std::vector<VideoAdRewardDefinition> possible;
    for (const VideoAdPossibleReward& reward : data.PossibleRewards)
        if (reward.isShownInPreview)
            possible.push_back(reward.reward);
    Kavrin::Util::EngineLib::MainThreadInvoker::InvokeAfterFrames(
        1, Bind(this, [this, guaranteed = data.GuaranteedRewards, possible] {
            guaranteedRewards->SetDataProvider(PaymentItemExtensions::ConvertToRendererData(guaranteed));
            possibleRewards->SetDataProvider(PaymentItemExtensions::ConvertToRendererData(possible));
            popupGroup->ForceResize();
            AnalyticsUtilTracker::VideoAdOffered(VideoAdsModel::GiftBoxPlacement);
        }));
}

void GiftBoxPopup::SetPopupHeight(const Dimension& height) {
    popupGroup->SetHeight(height.ActualValue());
    popupGroup->Parent()->ForceResize();
}

void GiftBoxPopup::OnWatchVideoButton() {
    watchVideoButton->SetVisibleAndEnabled(false);
    TellButtonClick("GiftBoxPopup", "watchVideo");
    VideoAdsService::Instance().PlayVideoForGiftBox(Bind(this, [this](const std::optional<VideoWatchedInfo>& watched) {
        watched ? ShowWon(*watched) : Close(true);
    }));
}

void GiftBoxPopup::ShowWon(const VideoWatchedInfo& watched) {
    video = watched;
    previewGroup->SetVisibleAndEnabled(false);
    claimGroup->SetVisibleAndEnabled(true);
    CloseButton()->SetVisibleAndEnabled(false);
    SetPopupHeight(popupHeightWithClaim);
    wonRewards->SetDataProvider(
        PaymentItemExtensions::ConvertToRendererData(VideoAdsService::Instance().GetClaimableRewards(watched.placementName)));
    claimGroup->ForceResize();
}

void GiftBoxPopup::PerformDefaultAction() { video ? OnClaimButton() : MoneyPopup::PerformDefaultAction(); }

void GiftBoxPopup::OnClaimButton() {
    if (!claimButton->Enabled())
        return;
    claimButton->SetEnabled(false);
    TellButtonClick("GiftBoxPopup", "claimReward");
    VideoAdsService::Instance().ClaimGiftBoxReward(
        *video, Bind(this, [this](const std::optional<StateBeforePayment>& before, const std::optional<StateAfterPayment>& after) {
            if (!after) // the next video brings the same
                Toaster::ToastLocalized("linking_error_server_error");
            if (!after || !Header::Instance())
                return Close(true);
            const auto placeOf = [this](std::int64_t Currencies::*currency) {
                return PromotionPaymentItemRenderer::PlaceOf(currency, *wonRewards);
            };
            PaymentCompletedHelper::ProcessOneStateAfterPayment(
                *after, *before, PaymentCompletedHelper::ToHeader(placeOf(&Currencies::coins), placeOf(&Currencies::gems)),
                Bind(this, [this] { Close(true); }));
        }));
}
