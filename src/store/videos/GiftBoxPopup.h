#pragma once

#include "menu/header/MoneyPopup.h"
#include "records/store/VideoRecords.h"
#include "ui/components/Dimension.h"
#include "ui/popups/PopupController.h"

class NList;

// A video for a box of gifts: what is in it for certain, what may be, and after the video what was.
class GiftBoxPopup final : public MoneyPopup {
public:
    struct GiftBoxPopupData final : PopupController::PopupData {
        std::vector<VideoAdRewardDefinition> GuaranteedRewards;
        std::vector<VideoAdPossibleReward> PossibleRewards;

        void Show() override { ShowImpl(*this); }
        bool IsValid() const override { return true; }
    };

    // When its turn comes.
    static void Show(std::vector<VideoAdRewardDefinition> guaranteedRewards, std::vector<VideoAdPossibleReward> possibleRewards);
    static void ShowImpl(const GiftBoxPopupData& data);
    static void ShowTest();

    // Won gifts can't be left behind.
    void PerformDefaultAction() override;

protected:
    void OnStart() override;

private:
    void Initialize(const GiftBoxPopupData& data);
    void SetPopupHeight(const Dimension& height);
    void OnWatchVideoButton();
    void ShowWon(const VideoWatchedInfo& watched);
    void OnClaimButton();

    static constexpr Dimension popupHeightWithPreview{1163, 0};
    static constexpr Dimension popupHeightWithClaim{808, 0};

    Ref<NList> guaranteedRewards;
    Ref<NList> possibleRewards;
    Ref<NComponent> watchVideoButton;
    Ref<NComponent> claimButton;
    Ref<NList> wonRewards;
    Ref<NGroup> previewGroup;
    Ref<NGroup> claimGroup;
    Ref<NGroup> popupGroup;
    std::optional<VideoWatchedInfo> video; // once it was watched

    REFLECTED(GiftBoxPopup);
};
