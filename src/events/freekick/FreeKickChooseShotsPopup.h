#pragma once

#include "match/hud/MatchPopup.h"
#include "records/events/EventInfo.h"
#include "records/events/FreeKickRecords.h"
#include "records/store/TokenOffer.h"
#include "ui/components/NRendererOf.h"
#include "ui/lists/NList.h"

class NLabel;
class UISprite;
class UITexture;

// Shots on offer, and what they cost.
struct FreeKickShotsOffer {
    int ShotsAmount = 0;
    Ptr<Kavrin::Payments::TokenOffer> InAppPurchase;
    bool IsFree = false;
    bool IsVideoAd = false;

    REFLECT(FreeKickShotsOffer, ShotsAmount, InAppPurchase, IsFree, IsVideoAd);
};

class FreeKickPricingButtonRenderer final : public NRendererOf<Ptr<FreeKickShotsOffer>> {
public:
    using RendererData = FreeKickShotsOffer;

    // With the item's index, for the list.
    inline static const EventType BuyButtonClicked = Kavrin::Util::EventManagement::EventManager::CreateEventType();

protected:
    void OnStart() override;
    void DataChanged(const Ptr<FreeKickShotsOffer>* item) override;

private:
    void OnButtonClick();

    Ref<NLabel> shots;
    Ref<NGroup> button;
    Ref<UISprite> buttonSprite;
    Ref<NLabel> limitReachedLabel;

    REFLECTED(FreeKickPricingButtonRenderer);
};

// What a kind of goal wins. A tap tells what the pack may hold.
class FreeKickRewardItemRenderer final : public NRendererOf<EventRewardInfo> {
public:
    static const char* GetTargetName(FreeKickGoalType type) {
        return type == FreeKickGoalType::Goal ? "eventFreeKick_choose_shots_goal" : "eventFreeKick_choose_shots_target";
    }

protected:
    void OnStart() override;
    void DataChanged(const EventRewardInfo* item) override;

private:
    void OnCardClicked();

    Ref<UISprite> target;
    Ref<NLabel> targetDescription;
    Ref<NComponent> card;
    Ref<NLabel> amount;

    REFLECTED(FreeKickRewardItemRenderer);
};

// How many shots a stage of the cup is played with: the free one, one for a video, or some from the store. Opens over the menu,
// and over the pitch when a match is over.
class FreeKickChooseShotsPopup final : public MatchPopup {
public:
    // Opens in the next frame. The action runs when the player closes it by its key.
    static void Show(Ptr<EventInfo> event, Ptr<FreeKickStage> stage, bool inMatch, Action onClose = nullptr);
    static void ShowTest();
    static bool HasOffers(const EventInfo& event, const FreeKickStage& stage);
    static std::vector<FreeKickPrice> FilterFreeKickPrices(const FreeKickStage& stage);

    void UpdateView();
    void PerformDefaultAction() override {}

protected:
    void OnStart() override;
    void OnCloseClicked() override;
    void HandleDestroy() override;

private:
    static std::vector<Ptr<FreeKickShotsOffer>> OffersOf(const EventInfo& event, const FreeKickStage& stage);
    void Initialize(Ptr<EventInfo> event, Ptr<FreeKickStage> stage, Action onClose);
    void OnBuyButtonClicked(EventManager::EventArgs& args);
    void PlayFreeKick();
    void OnNotStarted();
    void OnPurchaseUnsuccessful();
    void OnPurchaseCompleted();
    void Wait(bool isWaiting);
    void FreeKickMatchStarting(const std::string& message);

    Ref<NLabel> descriptionLabel;
    Ref<NList> rewardsList;
    Ref<NList> pricingButtonsList;
    Ref<NGroup> popupContent;
    Ptr<FreeKickStage> stage;
    Ptr<EventInfo> eventInfo;
    Action onCloseCallback;
    bool isWaitingForMatch = false;

    REFLECTED(FreeKickChooseShotsPopup);
};
