#include "events/saga/GetMoreLivesPopup.h"

#include "analytics/tracking/TXAnalytics.h"
#include "core/easing/EasingFunctions.h"
#include "engine/debug/Commands.h"
#include "engine/frame/MainThreadInvoker.h"
#include "engine/timers/Ticker.h"
#include "online/feedback/ButtonClick.h"
#include "platform/scene/Time.h"
#include "settings/localization/NLocalization.h"
#include "store/payments/PaidPremiumCurrencyModelTX.h"
#include "store/videos/VideoAdsService.h"
#include "ui/controls/SpinnerTX.h"
#include "ui/input/MouseEvents.h"
#include "ui/layout/AutofitUtil.h"
#include "ui/layout/NLayoutSettings.h"
#include "ui/popups/PopupManager.h"
#include "ui/popups/SpinnerPopup.h"
#include "ui/render/images/UISprite.h"

using Kavrin::Payments::PaidPremiumCurrencyModel;
using Kavrin::Util::EngineLib::MainThreadInvoker;
using Kavrin::Util::EngineLib::Ticker;

static constexpr const char* LivesPlacement = VideoAdsModel::FreeLivesInSagaEventPlacement;

DESCRIBE(GetMoreLivesPopup) {
    type.Base<Popup>()
        PRIVATE_FIELDS(GetMoreLivesPopup, content, contentToHide, descriptionLabel, inviteButton, pricingButtonsList,
                       amountOfLives);
    type MEMBER_COMMANDS(GetMoreLivesPopup, ShowTest);
}
DESCRIBE(GetMoreLivesPriceRenderer) {
    type.Base<NRendererOf<Ptr<GetMoreLivesOffer>>>()
        PRIVATE_FIELDS(GetMoreLivesPriceRenderer, lives, button, buttonSprite, limitReachedLabel);
}

void GetMoreLivesPopup::Show(Ptr<EventInfo> event, std::vector<SagaLifePrice> prices, int totalLives,
                             int numberOfLivesReferralGives, Action onClose) {
    MainThreadInvoker::InvokeOnNextUpdate([=] {
        const auto popup = GuiUtil::InstantiatePopup<GetMoreLivesPopup>(
            "UITemplates/Torvane/Popups/EventPopups/GetMoreLivesPopup/GetMoreLivesPopup", MenuBackdrop::Blurred());
        popup->eventInfo = event;
        popup->prices = prices;
        popup->totalLives = totalLives;
        popup->numberOfLivesReferralGives = numberOfLivesReferralGives;
        popup->onCloseCallback = onClose;
        popup->Initialize();
        popup->DisplayPopup();
    });
}

void GetMoreLivesPopup::ShowTest() {
    const auto event =
        MakePtr<EventInfo>(EventInfo{.typeId = ::EventType::Saga, .endTimestamp = EventInfo::Now() + 1'323'000, .eventId = "2"});
    Show(event, {{"saga_lives_3", 3}, {"saga_lives_10", 10}}, 10, 3);
    MainThreadInvoker::InvokeAfterFrames(2, [event] {
        if (const auto popup = PopupManager::Instance().TopPopupAddon().As<GetMoreLivesPopup>())
            popup->OnPricesFetched(SagaPopup::Sample(event, 3));
    });
}

void GetMoreLivesPopup::Initialize() {
    SagaEventModel::Instance().OnSagaLivesUpdated += Bind<&GetMoreLivesPopup::OnSagaLivesUpdated>(this);
    inPlaceSpinner = SpinnerTXExtensions::AddInPlaceSpinner(content, SpinnerType::Dark);
    inPlaceSpinner->ShowSpinner();
    contentToHide->SetVisibleAndEnabled(false);
    SagaEventModel::Instance().FetchPrices(Bind<&GetMoreLivesPopup::OnPricesFetched>(this), eventInfo->eventId);
}

void GetMoreLivesPopup::OnStart() {
    Popup::OnStart();
    SafeSubscribe(inviteButton, MouseEvents::OnClick, Bind<&GetMoreLivesPopup::OnInviteClicked>(this));
    SafeSubscribe(pricingButtonsList, GetMoreLivesPriceRenderer::BuyButtonClicked,
                  Bind<&GetMoreLivesPopup::OnBuyButtonClicked>(this));
    SafeSubscribe(&Ticker::Instance(), Ticker::TickEvent, Bind(this, [this] {
                      if (pricingButtonsList->Visible() && !eventInfo->IsActive())
                          UpdateView();
                  }));
    const Ref<IEventDispatcher> store = &PaidPremiumCurrencyModel::Instance();
    for (const EventType end : {PaidPremiumCurrencyModel::InAppPurchaseCancelled, PaidPremiumCurrencyModel::InAppPurchaseFailed})
        SafeSubscribe(store, end, Bind<&GetMoreLivesPopup::OnPurchaseUnsuccessful>(this));
}

void GetMoreLivesPopup::OnPricesFetched(const Ptr<SagaEventWrapper>& saga) {
    inPlaceSpinner->HideSpinner();
    contentToHide->SetVisibleAndEnabled(true);
    prices = saga->SagaEvent.prices;
    UpdateView();
}

// --- What is on offer ---

static int LivesOfVideo() {
    const Placement* const placement = VideoAdsService::Instance().GetPlacement(LivesPlacement);
    if (!placement || placement->clientData.rewards.empty() || !placement->clientData.rewards.front().guaranteedReward)
        return 0;
    return placement->clientData.rewards.front().guaranteedReward->numberOfFreeKickEventLives.value_or(0);
}

std::vector<SagaLifePrice> GetMoreLivesPopup::FilterLivesPrices(const std::vector<SagaLifePrice>& prices) {
    const VideoAdsService& videos = VideoAdsService::Instance();
    std::vector<SagaLifePrice> offers;
    if (videos.IsVideoAdPlacementActive(LivesPlacement) && (videos.HasVideoAdReady(LivesPlacement) || videos.IsLimitReached(LivesPlacement)))
        offers.push_back({.amount = LivesOfVideo(), .freeVideoLife = true});
    offers.insert(offers.end(), prices.begin(), prices.end());
    return offers;
}

void GetMoreLivesPopup::UpdateView() {
    descriptionLabel->SetLocalizationMethod([friends = std::to_string(numberOfLivesReferralGives)] {
        return NLocalization::Get("eventSaga_progress_lives_description_v2", {friends});
    });
    amountOfLives->Label()->SetText(SagaPopup::LivesText(totalLives));
    std::vector<SagaLifePrice> shown = FilterLivesPrices(prices);
    // While the next video loads, no other key takes the place of this one.
    if (const bool isThere = !shown.empty() && shown.front().freeVideoLife; hasVideo && !isThere)
        shown.insert(shown.begin(), {.amount = LivesOfVideo(), .freeVideoLife = true});
    else
        hasVideo = isThere;
    std::vector<Ptr<GetMoreLivesOffer>> offers;
    for (const SagaLifePrice& price : shown) {
        const auto purchase = EventPrices::Find(price.productId);
        if (price.freeVideoLife || purchase)
            offers.push_back(MakePtr<GetMoreLivesOffer>(GetMoreLivesOffer{price.amount, purchase, price.freeVideoLife}));
    }
    pricingButtonsList->SetDataProvider(offers);
    pricingButtonsList->SetVisibleEnabledAndIncludeInLayout(!offers.empty() && eventInfo->IsActive());
    AutofitUtil::FitWindowToList(content, pricingButtonsList);
}

// --- Taking an offer ---

void GetMoreLivesPopup::Wait(bool isWaiting) {
    pricingButtonsList->NComponent::SetEnabled(!isWaiting);
    CloseButton()->SetEnabled(!isWaiting);
    if (std::exchange(isWaitingForLives, isWaiting) == isWaiting)
        return;
    if (isWaiting)
        SpinnerPopup::Show();
    else
        SpinnerPopup::Hide();
}

void GetMoreLivesPopup::OnBuyButtonClicked(EventManager::EventArgs& args) {
    const auto* const click = dynamic_cast<const NBaseList::ItemRendererEventArgs*>(&args);
    const auto item = click ? pricingButtonsList->GetRenderer<GetMoreLivesPriceRenderer>(click->Index) : nullptr;
    if (!item || !item->Item() || isWaitingForLives)
        return;
    const GetMoreLivesOffer offer = **item->Item();
    Wait(true);
    TXAnalytics::TrackButtonClick("GetMoreLivesPopup", offer.IsVideoAd ? "videoAdButton" : "buyButton");
    if (offer.IsVideoAd)
        SagaEventModel::Instance().ClaimFreeLivesFromVideoAd(eventInfo->eventId);
    else
        PaidPremiumCurrencyModel::Instance().Purchase(*offer.InAppPurchase, {{"eventId", eventInfo->eventId}});
}

void GetMoreLivesPopup::OnPurchaseUnsuccessful() { Wait(false); }

void GetMoreLivesPopup::OnSagaLivesUpdated(Ptr<SagaEventWrapper> saga) {
    if (saga->Id() != eventInfo->eventId)
        return;
    totalLives = saga->Lives();
    UpdateView();
    Wait(false);
    bump.Stop();
    bump = StartRoutine(AnimateLives());
}

// The number jumps once.
Routine GetMoreLivesPopup::AnimateLives() {
    constexpr float Rest = 25, Up = 5;
    for (const auto& [from, to] : {std::pair(Rest, Up), std::pair(Up, Rest)})
        for (float progress = 0; progress < 1;) {
            progress += 4 * Time::Delta();
            const float share = Clamp(progress, 0.0f, 1.0f);
            const float offset = Lerp(from, to, share * share * (3 - 2 * share));
            amountOfLives->LayoutSettings()->TopOffset.SetAbsoluteDimension(Dimension(offset, 0));
            amountOfLives->LayoutSettings()->BottomOffset.SetAbsoluteDimension(Dimension(offset, 0));
            amountOfLives->Parent()->ForceResize();
            co_yield nullptr;
        }
}

// --- The way out ---

void GetMoreLivesPopup::OnInviteClicked() { SagaPopup::InviteFriends("GetMoreLivesPopup"); }

void GetMoreLivesPopup::OnClosePressed() { PlayButtonClick(); }

void GetMoreLivesPopup::OnCloseClicked() {
    Popup::OnCloseClicked();
    if (onCloseCallback)
        onCloseCallback();
}

void GetMoreLivesPopup::HandleDestroy() {
    SagaEventModel::Instance().OnSagaLivesUpdated -= Bind<&GetMoreLivesPopup::OnSagaLivesUpdated>(this);
    if (std::exchange(isWaitingForLives, false))
        SpinnerPopup::Hide();
    Popup::HandleDestroy();
}

// --- An offer ---

void GetMoreLivesPriceRenderer::OnStart() {
    NRendererOf::OnStart();
    SafeSubscribe(button, MouseEvents::OnClick, Bind<&GetMoreLivesPriceRenderer::OnButtonClick>(this));
}

void GetMoreLivesPriceRenderer::DataChanged(const Ptr<GetMoreLivesOffer>* item) {
    if (!item)
        return;
    const GetMoreLivesOffer& offer = **item;
    const bool isUsedUp = offer.IsVideoAd && VideoAdsService::Instance().IsLimitReached(LivesPlacement);
    lives->Label()->SetText(NLocalization::Get("getMoreLivesPriceRenderer_lives_amount", {std::to_string(offer.ShotsAmount)}));
    limitReachedLabel->SetVisibleAndEnabled(isUsedUp);
    // Words take their colours from the face.
    buttonSprite->SetSpriteName(offer.IsVideoAd ? "purple_button_mid" : "yellow_button_mid");
    button->MainLabel()->Label()->SetText(offer.IsVideoAd ? NLocalization::Get("getMoreLivesPriceRenderer_free_life") + " {videoAd}"
                                                          : offer.InAppPurchase->Price);
    button->NComponent::SetEnabled(!isUsedUp);
}

void GetMoreLivesPriceRenderer::OnButtonClick() {
    TellButtonClick("GetMoreLivesPopup", "btnBuy");
    NBaseList::ItemRendererEventArgs clicked(Ref<IEventDispatcher>(this), Index(), List());
    Dispatch(BuyButtonClicked, clicked);
}
