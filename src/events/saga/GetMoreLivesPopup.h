#pragma once

#include "events/saga/SagaPopup.h"
#include "platform/scene/Routine.h"
#include "ui/components/NRendererOf.h"
#include "ui/lists/NList.h"

class UISprite;

// Lives on offer, and what they cost: a video, or the store's price.
struct GetMoreLivesOffer {
    int ShotsAmount = 0; // lives
    Ptr<Kavrin::Payments::TokenOffer> InAppPurchase;
    bool IsVideoAd = false;

    REFLECT(GetMoreLivesOffer, ShotsAmount, InAppPurchase, IsVideoAd);
};

class GetMoreLivesPriceRenderer final : public NRendererOf<Ptr<GetMoreLivesOffer>> {
public:
    using RendererData = GetMoreLivesOffer;

    // With the item's index, for the list.
    inline static const EventType BuyButtonClicked = Kavrin::Util::EventManagement::EventManager::CreateEventType();

protected:
    void OnStart() override;
    void DataChanged(const Ptr<GetMoreLivesOffer>* item) override;

private:
    void OnButtonClick();

    Ref<NLabel> lives;
    Ref<NGroup> button;
    Ref<UISprite> buttonSprite;
    Ref<NLabel> limitReachedLabel;

    REFLECTED(GetMoreLivesPriceRenderer);
};

// More lives for a saga: for a video, from the store, or through friends. They arrive at the saga's model, and the popup shows it.
class GetMoreLivesPopup final : public Popup {
public:
    // Opens in the next frame. The action runs when the player closes it by its key.
    static void Show(Ptr<EventInfo> event, std::vector<SagaLifePrice> prices, int totalLives, int numberOfLivesReferralGives,
                     Action onClose = nullptr);
    static void ShowTest();

    // The video first, if there is one or was one today.
    static std::vector<SagaLifePrice> FilterLivesPrices(const std::vector<SagaLifePrice>& prices);

protected:
    void OnStart() override;
    void OnClosePressed() override;
    void OnCloseClicked() override;
    void HandleDestroy() override;

private:
    void Initialize();
    void OnPricesFetched(const Ptr<SagaEventWrapper>& saga);
    void UpdateView();
    void OnBuyButtonClicked(EventManager::EventArgs& args);
    void OnPurchaseUnsuccessful();
    void OnSagaLivesUpdated(Ptr<SagaEventWrapper> saga);
    void OnInviteClicked();
    void Wait(bool isWaiting);
    Routine AnimateLives();

    Ref<NGroup> content;
    Ref<NGroup> contentToHide;
    Ref<NLabel> descriptionLabel;
    Ref<NGroup> inviteButton;
    Ref<NList> pricingButtonsList;
    Ref<NLabel> amountOfLives;

    Ptr<EventInfo> eventInfo;
    Action onCloseCallback;
    int totalLives = 0;
    std::vector<SagaLifePrice> prices;
    int numberOfLivesReferralGives = 0;
    Ref<NSpinnerHolder> inPlaceSpinner;
    bool isWaitingForLives = false;
    bool hasVideo = false;
    RoutineHandle bump;

    REFLECTED(GetMoreLivesPopup);
};
