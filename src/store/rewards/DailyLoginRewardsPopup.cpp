#include "store/rewards/DailyLoginRewardsPopup.h"

#include "engine/debug/Commands.h"
#include "online/feedback/ButtonClick.h"
#include "store/offers/PromotionPaymentItemRenderer.h"
#include "store/rewards/DailyLoginRewardRenderer.h"
#include "store/rewards/RewardsModel.h"
#include "store/shop/PaymentCompletedHelper.h"
#include "store/videos/VideoAdsService.h"
#include "ui/controls/NLabel.h"
#include "ui/controls/SpinnerTX.h"
#include "ui/input/MouseEvents.h"
#include "ui/lists/NList.h"
#include "ui/popups/Toaster.h"

DESCRIBE(DailyLoginRewardsPopup) {
    type.Base<MoneyPopup>()
        PRIVATE_FIELDS(DailyLoginRewardsPopup, claimButton, doubleRewardButton, missOutButton, rewardsList);
    type MEMBER_COMMANDS(DailyLoginRewardsPopup, ShowTest);
}

bool DailyLoginRewardsPopup::DailyLoginRewardsPopupData::IsValid() const {
    return RewardsModel::Instance().DailyLoginRewardsInfo == RewardsInfo;
}

void DailyLoginRewardsPopup::Show(const Ptr<DailyLoginRewardsInfoWrapper>& info) {
    if (const auto& controller = PopupController::Instance())
        controller->ShowPopup(MakePtr<DailyLoginRewardsPopupData>(info));
}

void DailyLoginRewardsPopup::ShowImpl(const DailyLoginRewardsPopupData& data) {
    Open<DailyLoginRewardsPopup>("UITemplates/Torvane/Popups/DailyLoginRewardsPopup/DailyLoginRewardsPopup",
                                 [&](DailyLoginRewardsPopup& popup) { popup.Initialize(data); });
}

void DailyLoginRewardsPopup::ShowTest(int currentDay) {
    DailyLoginRewardsInfo info{.currentDay = std::clamp(currentDay, 1, 7)};
    for (int day = 1; day <= 7; ++day)
        info.dailyRewards.push_back(MakePtr<DailyLoginReward>(
            day == 7       ? DailyLoginReward{.pack = PackRewardItem{PackType::Gold, 1}}
            : day % 3 == 0 ? DailyLoginReward{.ball = BallRewardItem{day % 5 + 1, day}}
                           : DailyLoginReward{.currencies = day % 3 == 1 ? Currencies{.coins = 100 * day} : Currencies{.gems = day}}));
    ShowImpl(DailyLoginRewardsPopupData(MakePtr<DailyLoginRewardsInfoWrapper>(info)));
}

void DailyLoginRewardsPopup::OnStart() {
    MoneyPopup::OnStart();
    using Self = DailyLoginRewardsPopup;
    SafeSubscribe(claimButton, MouseEvents::OnClick, Bind<&Self::OnClaimButtonClicked>(this));
    SafeSubscribe(doubleRewardButton, MouseEvents::OnClick, Bind<&Self::OnDoubleRewardBtnClick>(this));
    SafeSubscribe(missOutButton, MouseEvents::OnClick, Bind<&Self::OnMissOutBtnClick>(this));
    SafeSubscribe(rewardsList, PromotionPaymentItemRenderer::PromotionPackClick,
                  Bind<&PromotionPaymentItemRenderer::OnPromotionPackClick>());
}

void DailyLoginRewardsPopup::Initialize(const DailyLoginRewardsPopupData& data) {
    rewardsInfo = data.RewardsInfo;
    rewardsList->SetDataProvider(rewardsInfo->Rewards);
    ShowButtons(false);
}

void DailyLoginRewardsPopup::ShowButtons(bool canBeDoubled) {
    doubleRewardButton->SetVisibleEnabledAndIncludeInLayout(canBeDoubled);
    missOutButton->SetVisibleEnabledAndIncludeInLayout(canBeDoubled);
    claimButton->SetVisibleEnabledAndIncludeInLayout(!canBeDoubled);
    missOutButton->Parent()->ForceResize();
}

Ref<DailyLoginRewardRenderer> DailyLoginRewardsPopup::Today() const {
    return rewardsList->GetRenderer<DailyLoginRewardRenderer>(rewardsInfo->Day - 1);
}

void DailyLoginRewardsPopup::ShowReward(const Before& before, const After& after, Action onDone) {
    const Ref<DailyLoginRewardRenderer> today = Today();
    const Vector3 place = today ? today->RewardPosition() : Vector3();
    PaymentCompletedHelper::ProcessOneStateAfterPayment(*after, *before, PaymentCompletedHelper::ToHeader(place, place), std::move(onDone));
}

void DailyLoginRewardsPopup::FailWith(const std::string& toastKey) {
    Close(true);
    Toaster::ToastLocalized(toastKey);
}

// --- The gift ---

void DailyLoginRewardsPopup::OnClaimButtonClicked() {
    TellButtonClick("DailyLoginRewardPopup", "claim");
    claimButton->NComponent::SetEnabled(false);
    RewardsModel::Instance().ClaimDailyLoginReward(*rewardsInfo->TodayReward, Bind<&DailyLoginRewardsPopup::OnClaimCompleted>(this));
}

// There is no other way out, so a refusal is one.
void DailyLoginRewardsPopup::OnClaimCompleted(const Before& before, const After& after) {
    if (!after)
        return FailWith("linking_error_server_error");
    ShowReward(before, after, Bind(this, [this] {
                   Today()->AnimateClaiming(!VideoAdsService::Instance().IsLimitReached(VideoAdsModel::DailyBonusPlacement));
                   InvokeAfterSeconds(0.7, Bind<&DailyLoginRewardsPopup::OnFreeClaimCompleted>(this));
               }));
}

void DailyLoginRewardsPopup::OnFreeClaimCompleted() {
    if (VideoAdsService::Instance().IsLimitReached(VideoAdsModel::DailyBonusPlacement))
        Close(true);
    else
        ShowButtons(true);
}

// --- The same again for a video ---

void DailyLoginRewardsPopup::OnMissOutBtnClick() {
    TellButtonClick("DailyLoginRewardPopup", "missOut");
    Close(true);
}

void DailyLoginRewardsPopup::OnDoubleRewardBtnClick() {
    TellButtonClick("DailyLoginRewardPopup", "doubleReward");
    doubleRewardButton->NComponent::SetEnabled(false);
    missOutButton->NComponent::SetEnabled(false);
    const auto isReady = [] { return VideoAdsService::Instance().HasVideoAdReady(VideoAdsModel::DailyBonusPlacement); };
    if (isReady())
        return PlayVideo(false);
    SpinnerTXExtensions::AddInPlaceSpinner(doubleRewardButton, SpinnerType::Dark)->ShowSpinner();
    doubleRewardButton->MainLabel()->SetVisible(false);
    InvokeAfterSeconds(5, Bind(this, [this, isReady] { isReady() ? PlayVideo(true) : FailWith("video_ad_failed_toast"); }));
}

void DailyLoginRewardsPopup::PlayVideo(bool afterWaiting) {
    VideoAdsService::Instance().PlayVideoForDailyBonus(
        rewardsInfo->Day, rewardsInfo->TodayReward->RewardMessage, Bind(this, [this, afterWaiting](const Before& before, const After& after) {
            if (!after)
                return FailWith("linking_error_server_error");
            OnVideoAdClaimCompleted(before, after);
            RewardsModel::Instance().ClearDailyLoginInfo();
            if (afterWaiting)
                InvokeAfterSeconds(1, Bind(this, [this] { Close(true); }));
        }));
}

void DailyLoginRewardsPopup::OnVideoAdClaimCompleted(const Before& before, const After& after) {
    ShowReward(before, after, Bind(this, [this] { Today()->AnimateDoubleClaim(Bind(this, [this] { Close(true); })); }));
}
