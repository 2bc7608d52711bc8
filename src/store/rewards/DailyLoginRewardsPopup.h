#pragma once

#include "menu/header/MoneyPopup.h"
#include "records/store/DailyLoginRewards.h"
#include "store/rewards/StateAfterReward.h"
#include "ui/popups/PopupController.h"

class DailyLoginRewardRenderer;
class NBaseList;

// The calendar of gifts: today's one, and the same again for a video.
class DailyLoginRewardsPopup final : public MoneyPopup {
public:
    struct DailyLoginRewardsPopupData final : PopupController::PopupData {
        explicit DailyLoginRewardsPopupData(Ptr<DailyLoginRewardsInfoWrapper> info) : RewardsInfo(std::move(info)) {}

        Ptr<DailyLoginRewardsInfoWrapper> RewardsInfo;

        void Show() override { ShowImpl(*this); }
        // Each start of the home screen queues it until it was claimed.
        bool IsValid() const override;
    };

    // When its turn comes.
    static void Show(const Ptr<DailyLoginRewardsInfoWrapper>& info);
    static void ShowImpl(const DailyLoginRewardsPopupData& data);
    // A week with this day as today.
    static void ShowTest(int currentDay);

    void PerformDefaultAction() override {}

protected:
    void OnStart() override;

private:
    using Before = std::optional<StateBeforePayment>;
    using After = std::optional<StateAfterPayment>;

    void Initialize(const DailyLoginRewardsPopupData& data);
    void ShowButtons(bool canBeDoubled);
    Ref<DailyLoginRewardRenderer> Today() const;
    void ShowReward(const Before& before, const After& after, Action onDone);
    void FailWith(const std::string& toastKey);

    void OnClaimButtonClicked();
    void OnClaimCompleted(const Before& before, const After& after);
    void OnFreeClaimCompleted();
    void OnMissOutBtnClick();
    void OnDoubleRewardBtnClick();
    void PlayVideo(bool afterWaiting);
    void OnVideoAdClaimCompleted(const Before& before, const After& after);

    Ref<NGroup> claimButton;
    Ref<NGroup> doubleRewardButton;
    Ref<NGroup> missOutButton;
    Ref<NBaseList> rewardsList;
    Ptr<DailyLoginRewardsInfoWrapper> rewardsInfo;

    REFLECTED(DailyLoginRewardsPopup);
};
