#pragma once

#include "match/hud/MatchPopup.h"
#include "store/rewards/StateAfterReward.h"
#include "ui/components/NRendererOf.h"
#include "ui/lists/NList.h"

class NLabel;
class UITexture;

// Packs of a kind that a match has won.
struct WonPacks {
    PackInfo Info; // of the first one
    int Count = 0;

    REFLECT(WonPacks, Info, Count);
};

class FreeKickPackRewardItemRenderer final : public NRendererOf<WonPacks> {
public:
    using RendererData = WonPacks;

protected:
    void DataChanged(const WonPacks* item) override;

private:
    Ref<NLabel> title;
    Ref<NLabel> description;
    Ref<UITexture> image;

    REFLECTED(FreeKickPackRewardItemRenderer);
};

// The end of a cup's match: the packs. Its only key claims them, and tells it on the popups' dispatcher.
class FreeKickMatchFinishedPopup final : public MatchPopup {
public:
    inline static const EventType FinishMatch = EventManager::CreateEventType("FinishMatch");

    static void Show(const std::vector<PackInfo>& rewards);
    // Opens the packs, then closes.
    static void ClaimRewards(const StateBeforePayment& before, const StateAfterPayment& after, Callback<void()> onDone);
    static void FreeKickMatchFinishedPopupShowTest();
    static void FreeKickMatchFinishedPopupShowTestWithNoRewards();

    void PerformDefaultAction() override {}

protected:
    void OnStart() override;

private:
    void Initialize(const std::vector<PackInfo>& rewards);
    static void OnClaimClicked();

    inline static Ref<FreeKickMatchFinishedPopup> instance;

    Ref<NComponent> backgroundTextureWhenPackAnimationsIsOpened;
    Ref<NComponent> claimButton;
    Ref<NList> lstRewards;
    Ref<NRenderer> onlyPack; // larger, for packs of one kind
    Ref<NGroup> popupGroup;
    Ref<NLabel> lblBtnClaim;
    Ref<NLabel> lblDescription;
    Ref<NComponent> coach;

    REFLECTED(FreeKickMatchFinishedPopup);
};
