#include "events/freekick/FreeKickChooseShotsPopup.h"

#include "core/logger/NLog.h"
#include "engine/debug/Commands.h"
#include "engine/frame/MainThreadInvoker.h"
#include "engine/timers/Ticker.h"
#include "events/EventPrices.h"
#include "events/freekick/FreeKickEventModel.h"
#include "events/freekick/FreeKickMatchModel.h"
#include "menu/header/MenuBackdrop.h"
#include "online/channel/SocketIOSession.h"
#include "online/feedback/ButtonClick.h"
#include "menu/scenes/SceneManagerTX.h"
#include "settings/game/VisualSettings.h"
#include "settings/localization/NLocalization.h"
#include "squad/packs/PackContentPopup.h"
#include "squad/packs/PackUtil.h"
#include "store/payments/PaidPremiumCurrencyModelTX.h"
#include "store/videos/VideoAdsService.h"
#include "ui/controls/NLabel.h"
#include "ui/input/MouseEvents.h"
#include "ui/layout/AutofitUtil.h"
#include "ui/render/images/UISprite.h"
#include "ui/render/images/UITexture.h"
#include "ui/popups/Toaster.h"
#include "ui/render/text/UILabel.h"

using Kavrin::Payments::PaidPremiumCurrencyModel;
using Kavrin::Torvane::SceneManagerTX;
using Kavrin::Util::EngineLib::MainThreadInvoker;
using Kavrin::Util::EngineLib::Ticker;

static constexpr const char* ShotPlacement = VideoAdsModel::FreeKickFreeShotPlacement;

DESCRIBE(FreeKickPricingButtonRenderer) {
    type.Base<NRendererOf<Ptr<FreeKickShotsOffer>>>()
        PRIVATE_FIELDS(FreeKickPricingButtonRenderer, shots, button, buttonSprite, limitReachedLabel);
}
DESCRIBE(FreeKickRewardItemRenderer) {
    type.Base<NRendererOf<EventRewardInfo>>()
        PRIVATE_FIELDS(FreeKickRewardItemRenderer, target, targetDescription, card, amount);
}
DESCRIBE(FreeKickChooseShotsPopup) {
    type.Base<MatchPopup>()
        PRIVATE_FIELDS(FreeKickChooseShotsPopup, descriptionLabel, rewardsList, pricingButtonsList, popupContent);
    type MEMBER_COMMANDS(FreeKickChooseShotsPopup, ShowTest);
}

void FreeKickChooseShotsPopup::Show(Ptr<EventInfo> event, Ptr<FreeKickStage> stage, bool inMatch, Action onClose) {
    MainThreadInvoker::InvokeOnNextUpdate([=] {
        constexpr const char* Template =
            "UITemplates/Torvane/Popups/EventPopups/FreeKickChooseShotsPopup/FreeKickChooseShotsPopup";
        const auto popup =
            GuiUtil::InstantiatePopup<FreeKickChooseShotsPopup>(Template, inMatch ? FrozenMatch() : MenuBackdrop::Blurred());
        popup->Initialize(event, stage, onClose);
        popup->DisplayPopup();
    });
}

void FreeKickChooseShotsPopup::ShowTest() {
    const auto event = MakePtr<EventInfo>(EventInfo{.endTimestamp = EventInfo::Now() + 1'323'000, .eventId = "1"});
    const auto stage = MakePtr<FreeKickStage>();
    stage->rewards = {{FreeKickGoalType::RedTarget, {.typeId = PackType::Ruby}},
                      {FreeKickGoalType::BlueTarget, {.typeId = PackType::Sapphire}},
                      {FreeKickGoalType::GreenTarget, {.typeId = PackType::Emerald}},
                      {FreeKickGoalType::Goal, {.typeId = PackType::Quartz}}};
    stage->prices = {{.amount = 1, .freeShot = true}, {.productId = "freekick_shots_3", .amount = 3}, {.productId = "freekick_shots_10", .amount = 10}};
    Show(event, stage, false);
}

void FreeKickChooseShotsPopup::Initialize(Ptr<EventInfo> event, Ptr<FreeKickStage> stageInfo, Action onClose) {
    eventInfo = std::move(event);
    stage = std::move(stageInfo);
    onCloseCallback = std::move(onClose);
    UpdateView();
}

void FreeKickChooseShotsPopup::OnStart() {
    MatchPopup::OnStart();
    SafeSubscribe(pricingButtonsList, FreeKickPricingButtonRenderer::BuyButtonClicked,
                  Bind<&FreeKickChooseShotsPopup::OnBuyButtonClicked>(this));
    SafeSubscribe(&Ticker::Instance(), Ticker::TickEvent, Bind(this, [this] {
                      if (pricingButtonsList->Visible() && !eventInfo->IsActive())
                          UpdateView();
                  }));
    const Ref<IEventDispatcher> store = &PaidPremiumCurrencyModel::Instance();
    for (const EventType end : {PaidPremiumCurrencyModel::InAppPurchaseCancelled, PaidPremiumCurrencyModel::InAppPurchaseFailed})
        SafeSubscribe(store, end, Bind<&FreeKickChooseShotsPopup::OnPurchaseUnsuccessful>(this));
    SafeSubscribe(store, PaidPremiumCurrencyModel::InAppPurchaseCompleted, Bind<&FreeKickChooseShotsPopup::OnPurchaseCompleted>(this));
}

// --- What is on offer ---

std::vector<FreeKickPrice> FreeKickChooseShotsPopup::FilterFreeKickPrices(const FreeKickStage& stage) {
    const VideoAdsService& videos = VideoAdsService::Instance();
    std::vector<FreeKickPrice> prices;
    const bool hasFreeShot =
        std::any_of(stage.prices.begin(), stage.prices.end(), [](const FreeKickPrice& price) { return price.freeShot; });
    const Placement* const placement = videos.GetPlacement(ShotPlacement);
    if (placement && !hasFreeShot && (videos.HasVideoAdReady(ShotPlacement) || videos.IsLimitReached(ShotPlacement))) {
        const auto& rewards = placement->clientData.rewards;
        const bool isGuaranteed = !rewards.empty() && rewards.front().guaranteedReward;
        const int shots = isGuaranteed ? rewards.front().guaranteedReward->numberOfFreeKickEventLives.value_or(0) : 0;
        prices.push_back({.amount = shots, .freeVideoShot = true});
    }
    prices.insert(prices.end(), stage.prices.begin(), stage.prices.end());
    return prices;
}

// What the store can't sell has no button.
std::vector<Ptr<FreeKickShotsOffer>> FreeKickChooseShotsPopup::OffersOf(const EventInfo& event, const FreeKickStage& stage) {
    std::vector<Ptr<FreeKickShotsOffer>> offers;
    for (const FreeKickPrice& price : event.IsActive() ? FilterFreeKickPrices(stage) : std::vector<FreeKickPrice>()) {
        const auto purchase = EventPrices::Find(price.productId);
        if (purchase || price.freeShot || price.freeVideoShot)
            offers.push_back(MakePtr<FreeKickShotsOffer>(FreeKickShotsOffer{price.amount, purchase, price.freeShot, price.freeVideoShot}));
    }
    return offers;
}

bool FreeKickChooseShotsPopup::HasOffers(const EventInfo& event, const FreeKickStage& stage) {
    return !OffersOf(event, stage).empty();
}

void FreeKickChooseShotsPopup::UpdateView() {
    TitleLabel()->SetKeyTemplate("eventFreeKick_" + eventInfo->eventId + "_stage_" + std::to_string(stage->id) + "_opponents");
    descriptionLabel->SetKeyTemplate("eventFreeKick_choose_shots_description");
    rewardsList->SetDataProvider(stage->rewards);
    const auto offers = OffersOf(*eventInfo, *stage);
    pricingButtonsList->SetDataProvider(offers);
    pricingButtonsList->SetVisibleEnabledAndIncludeInLayout(!offers.empty());
    AutofitUtil::FitWindowToList(popupContent, pricingButtonsList);
}

// --- Getting shots ---

void FreeKickChooseShotsPopup::Wait(bool isWaiting) {
    isWaitingForMatch = isWaiting;
    pricingButtonsList->NComponent::SetEnabled(!isWaiting);
    CloseButton()->SetEnabled(!isWaiting);
    SocketIOSession& session = SocketIOSession::Instance();
    session.Unsubscribe(MessageEvents::FreeKickMatchStarting, Bind<&FreeKickChooseShotsPopup::FreeKickMatchStarting>(this));
    if (isWaiting)
        session.Subscribe(MessageEvents::FreeKickMatchStarting, Bind<&FreeKickChooseShotsPopup::FreeKickMatchStarting>(this));
}

void FreeKickChooseShotsPopup::OnBuyButtonClicked(EventManager::EventArgs& args) {
    const auto* const click = dynamic_cast<const NBaseList::ItemRendererEventArgs*>(&args);
    const auto item = click ? pricingButtonsList->GetRenderer<FreeKickPricingButtonRenderer>(click->Index) : nullptr;
    if (!item || !item->Item() || isWaitingForMatch)
        return;
    const FreeKickShotsOffer offer = **item->Item();
    Wait(true);
    if (offer.IsFree)
        PlayFreeKick();
    else if (offer.IsVideoAd)
        VideoAdsService::Instance().PlayVideoForFreeKickShot(
            stage->id, eventInfo->eventId, Bind(this, [this](const std::optional<SinglePlayerNoLivesResponse>& answer, bool wasWatched) {
                if (wasWatched && answer && answer->success)
                    PlayFreeKick();
                else
                    OnPurchaseUnsuccessful();
            }));
    else
        PaidPremiumCurrencyModel::Instance().Purchase(
            *offer.InAppPurchase, {{"stageId", std::to_string(stage->id)}, {"eventId", eventInfo->eventId}});
}

void FreeKickChooseShotsPopup::PlayFreeKick() {
    FreeKickMatchModel::Instance().Play(eventInfo->eventId, stage->id, Bind(this, [this](bool willStart) {
        if (willStart)
            return FreeKickEventModel::Instance().RemoveKicksThatAreFree(eventInfo->eventId, stage->id);
        OnNotStarted();
    }));
}

void FreeKickChooseShotsPopup::OnNotStarted() {
    NLog::Logger().Error("<color=magenta>Cannot play free kick event</color>");
    Toaster::ToastLocalized("Single_Match_Start_Failed_Toast");
    Wait(false);
}

void FreeKickChooseShotsPopup::OnPurchaseUnsuccessful() { Wait(false); }

// As a rule the match begins at once. But the server keeps the shots for later while another match isn't over for it.
void FreeKickChooseShotsPopup::OnPurchaseCompleted() {
    constexpr double SecondsToWait = 5;
    InvokeAfterSeconds(SecondsToWait, Bind(this, [this] { CloseButton()->SetEnabled(true); }));
}

void FreeKickChooseShotsPopup::FreeKickMatchStarting(const std::string& message) {
    SocketIOSession::Instance().Unsubscribe(MessageEvents::FreeKickMatchStarting,
                                            Bind<&FreeKickChooseShotsPopup::FreeKickMatchStarting>(this));
    try {
        FreeKickMatchModel::Instance().FreeKickMatchStartingHandler(message);
    } catch (const std::exception& exception) {
        NLog::Logger().Error(exception);
        OnNotStarted();
        return;
    }
    SceneManagerTX::OpenBattleScene();
}

// --- The way out ---

void FreeKickChooseShotsPopup::OnCloseClicked() {
    MatchPopup::OnCloseClicked();
    if (onCloseCallback)
        onCloseCallback();
}

// The match may still come by itself after a purchase; then the next login leads to it.
void FreeKickChooseShotsPopup::HandleDestroy() {
    if (std::exchange(isWaitingForMatch, false))
        SocketIOSession::Instance().Unsubscribe(MessageEvents::FreeKickMatchStarting,
                                                Bind<&FreeKickChooseShotsPopup::FreeKickMatchStarting>(this));
    MatchPopup::HandleDestroy();
}

// --- An offer ---

void FreeKickPricingButtonRenderer::OnStart() {
    NRendererOf::OnStart();
    SafeSubscribe(button, MouseEvents::OnClick, Bind<&FreeKickPricingButtonRenderer::OnButtonClick>(this));
}

void FreeKickPricingButtonRenderer::DataChanged(const Ptr<FreeKickShotsOffer>* item) {
    if (!item)
        return;
    const FreeKickShotsOffer& offer = **item;
    const bool isUsedUp = offer.IsVideoAd && VideoAdsService::Instance().IsLimitReached(ShotPlacement);
    const std::string free = NLocalization::Get("eventFreeKick_choose_shots_free");
    shots->Label()->SetText(NLocalization::Get("eventFreeKick_shots_count", {std::to_string(offer.ShotsAmount)}));
    limitReachedLabel->SetVisibleAndEnabled(isUsedUp);
    // Words take their colours from the face.
    buttonSprite->SetSpriteName(offer.IsVideoAd ? "purple_button_mid" : "yellow_button_mid");
    button->MainLabel()->Label()->SetText(offer.IsFree ? free : offer.IsVideoAd ? free + " {videoAd}" : offer.InAppPurchase->Price);
    button->NComponent::SetEnabled(!isUsedUp);
}

void FreeKickPricingButtonRenderer::OnButtonClick() {
    TellButtonClick("FreeKickChooseShotsPopup", "btnBuy");
    NBaseList::ItemRendererEventArgs clicked(Ref<IEventDispatcher>(this), Index(), List());
    Dispatch(BuyButtonClicked, clicked);
}

// --- A reward ---

void FreeKickRewardItemRenderer::OnStart() {
    NRendererOf::OnStart();
    SafeSubscribe(card, MouseEvents::OnClick, Bind<&FreeKickRewardItemRenderer::OnCardClicked>(this));
}

void FreeKickRewardItemRenderer::OnCardClicked() {
    TellButtonClick("FreeKickRewardItemRenderer", "btnPackInfo");
    if (Item())
        PackContentPopup::Show(PackContentPopup::Type::Info, Item()->pack);
}

void FreeKickRewardItemRenderer::DataChanged(const EventRewardInfo* item) {
    if (!item)
        return;
    const PackInfo& pack = item->pack;
    card->GetTexture()->SetMainTexture(VisualSettings::LoadBigPackTexture(int(pack.typeId)));
    const auto tint = [this](int red, int green, int blue) {
        target->SetColor(Color(float(red) / 255, float(green) / 255, float(blue) / 255));
    };
    switch (pack.typeId) {
    case PackType::Quartz: tint(165, 191, 214); break;
    case PackType::Emerald: tint(54, 213, 175); break;
    case PackType::Sapphire: tint(64, 140, 240); break; // as its circle on the pitch
    case PackType::Ruby: tint(239, 52, 105); break;
    default: break;
    }
    amount->SetLocalizationMethod([type = pack.typeId, subType = pack.subType] {
        return PackUtil::GetLocalizedName(type) + (subType >= 1 ? " " + std::to_string(subType) : "");
    });
    targetDescription->SetKeyTemplate(GetTargetName(item->goalType));
}
