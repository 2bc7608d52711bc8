#pragma once

#include "menu/header/MoneyPopup.h"
#include "platform/scene/Routine.h"
#include "records/store/VideoRecords.h"

class NList;

// After a duel: some coins more for a video. It asks for five seconds, then it leaves by itself.
class SponsorRewardsPopup final : public MoneyPopup {
public:
    static constexpr int SponsorRewardsPopupTimeout = 5; // seconds

    // When the menu is back after a duel with that fee; not for some duels after the player has said no.
    static void Offer(std::int64_t arenaEntryFee);
    // Waits for its turn among the popups.
    static void Show(std::vector<VideoAdRewardDefinition> items);
    // For a look at it.
    static void ShowTest();

    void PerformDefaultAction() override {}

protected:
    void OnStart() override;
    void OnCloseClicked() override;

private:
    struct SponsorRewardsPopupData;

    static void ShowImpl(const SponsorRewardsPopupData& data);
    void Initialize(const SponsorRewardsPopupData& data);
    void UpdateUI();
    void OnTick();
    Routine TimerAnimation();
    void OnWatchVideoButton();

    Ref<NList> itemsList;
    Ref<NComponent> watchVideoButton;
    Ref<NLabel> timeLabel;
    DateTime timeWhenClosed;
    bool isPulsing = false;

    REFLECTED(SponsorRewardsPopup);
};
