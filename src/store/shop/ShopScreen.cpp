#include "store/shop/ShopScreen.h"

#include "analytics/tracking/TXAnalytics.h"
#include "content/downloads/ResourceFetcher.h"
#include "core/text/StringExtensions.h"
#include "menu/header/FlyingCurrencyTargets.h"
#include "menu/header/Header.h"
#include "menu/navigation/NotificationData.h"
#include "online/feedback/ButtonClick.h"
#include "online/models/ResourcesModel.h"
#include "online/models/TutorialModel.h"
#include "platform/base/Format.h"
#include "records/store/ReportedOffer.h"
#include "settings/localization/NLocalization.h"
#include "squad/balls/BallInfoPopup.h"
#include "squad/balls/BallsModel.h"
#include "squad/packs/PackContentPopup.h"
#include "squad/packs/PackOpeningPopup.h"
#include "store/offers/PromotionBundleContent.h"
#include "store/offers/PromotionModel.h"
#include "store/offers/PromotionPaymentItemRenderer.h"
#include "store/payments/PaidPremiumCurrencyModelTX.h"
#include "store/payments/PurchaseRefusal.h"
#include "store/shop/GemsListControl.h"
#include "store/shop/NotEnoughResourcesPopup.h"
#include "store/shop/PaymentCompletedHelper.h"
#include "store/shop/ShopItemRenderers.h"
#include "store/shop/ShopModel.h"
#include "ui/controls/NLabel.h"
#include "ui/input/MouseEvents.h"
#include "ui/layout/AutofitUtil.h"
#include "ui/lists/NScrollableList.h"
#include "ui/popups/Toaster.h"
#include "ui/scrolling/NDraggableContentHolder.h"

using Kavrin::Payments::PaidPremiumCurrencyModel;

DESCRIBE(ShopScreen) {
    type.Base<BaseScreen>()
        PRIVATE_FIELDS(ShopScreen, coinsTitle, packsTitle, ballsTitle, coinItemsList, packItemsList, ballsList,
                       offerTitle, offerTitleContainer, offersList, leftOfferButton, rightOfferButton, gemsControl,
                       draggablePanel);
}

Ptr<NotificationData> ShopScreen::NotificationData() const { return ::NotificationData::Empty(); }

bool ShopScreen::ShouldHaveHighlightInNavigation() const {
    return !screenVisitedThisSession && TutorialModel::Instance().AllTutorialsFinished();
}

void ShopScreen::OnStart() {
    BaseScreen::OnStart();
    const Ref<IEventDispatcher> self(this);
    SafeSubscribe(coinItemsList, NBaseList::ItemRendererClicked, Bind<&ShopScreen::OnCoinItemClicked>(this));
    SafeSubscribe(ballsList, NBaseList::ItemRendererClicked, Bind<&ShopScreen::OnBallItemClicked>(this));
    SafeSubscribe(self, PackItemRenderer::OpenPackContentPopup, Bind<&ShopScreen::OnPackInfoClicked>(this));
    SafeSubscribe(self, PackItemRenderer::BuyPackInstantly, Bind<&ShopScreen::OnPackBuyClicked>(this));
    SafeSubscribe(draggablePanel, NDraggableContentHolder::DraggableContentHolderDragged,
                  Bind<&ShopScreen::OnTouched>(this));
    SafeSubscribe(offersList->MainPanel(), NDraggableContentHolder::OnDraggableContentMoved,
                  Bind<&ShopScreen::UpdateOffersListTitle>(this));
    SafeSubscribe(offersList, PromotionBundleContent::BuyPromotionBundle, Bind<&ShopScreen::OnBuyPromotionBundle>(this));
    SafeSubscribe(offersList, PromotionPaymentItemRenderer::PromotionPackClick,
                  Bind<&PromotionPaymentItemRenderer::OnPromotionPackClick>());
    SafeSubscribe(leftOfferButton, MouseEvents::OnClick, Bind<&ShopScreen::OnLeftOfferButtonClicked>(this));
    SafeSubscribe(rightOfferButton, MouseEvents::OnClick, Bind<&ShopScreen::OnRightOfferButtonClicked>(this));
}

void ShopScreen::HandleDestroy() {
    payment.End();
    BaseScreen::HandleDestroy();
}

void ShopScreen::Initialize(const NavigationInstructions& instructions) {
    screenVisitedThisSession = true;
    navigationInstructions = instructions;
    isTouched = false;
    SafeSubscribe(&PaidPremiumCurrencyModel::Instance(), PaidPremiumCurrencyModel::InAppPurchasesUpdated,
                  Bind<&ShopScreen::PopulateShop>(this));
    for (const EventType change : {PromotionModel::PromotionsUpdated, PromotionModel::PromotionPurchased})
        SafeSubscribe(&PromotionModel::Instance(), change, Bind<&ShopScreen::PopulateShop>(this));
    shownOffer = -1;
    PopulateShop(); // what is known already doesn't wait for the answer
    ShopModel::Instance().RequestShopInfo(Bind<&ShopScreen::OnShopInfoReceived>(this));
}

void ShopScreen::OnShopInfoReceived() {
    PopulateShop();
    if (ShopModel::Instance().CoinShopItems.empty() && ShopModel::Instance().PackShopItems.empty())
        Toaster::ToastLocalized("linking_error_server_error");
}

static Ptr<PromotionInfo> FirstOf(const PromotionModel::Promotions& promotions) {
    return promotions.empty() ? nullptr : promotions.front();
}

// A part without offers takes no room.
template <class T>
static void Fill(const Ref<NList>& list, const Ref<NLabel>& title, const std::vector<T>& items) {
    list->SetDataProvider(items);
    for (const Ref<NComponent>& part : {Ref<NComponent>(list), Ref<NComponent>(title->Parent())})
        part->SetVisibleEnabledAndIncludeInLayout(!items.empty());
    AutofitUtil::FitToGridLayout(Ref<NGroup>(list));
}

void ShopScreen::PopulateShop() {
    gemsControl->Initialize(true, "shop");
    Fill(coinItemsList, coinsTitle, ShopModel::Instance().CoinShopItems);
    Fill(packItemsList, packsTitle, ShopModel::Instance().PackShopItems);
    PopulateOffers();
    std::vector<Ptr<BallItemRenderer::RendererData>> balls;
    for (const Ptr<BallInfo>& ball : BallsModel::Instance().AllBalls())
        if (ball->typeId != BallType::Default)
            balls.push_back(BallItemRenderer::RendererData::CreateShopRendererData(ball));
    Fill(ballsList, ballsTitle, balls);
    FitContent();
}

void ShopScreen::FitContent() {
    const Ref<NGroup>& content = draggablePanel->ContentGroup();
    AutofitUtil::FitToVerticalLayout(content);
    content->ForceResize();
    draggablePanel->ContentChanged(true);
    if (!isTouched)
        FocusOnListIfNeeded();
}

void ShopScreen::PopulateOffers() {
    const Ptr<PromotionInfo> first = FirstOf(PromotionModel::Instance().AllActivePromotions());
    if (!first)
        return ShowOffers();
    SafeSubscribe(&ResourceFetcher::Instance(), ResourceFetcher::ResourcesFetched,
                  Bind<&ShopScreen::OnResourcesFetched>(this));
    ResourceFetcher::Instance().RequestResources(first->AllImageUrls(), first.Get());
}

void ShopScreen::OnResourcesFetched(EventArgs& args) {
    const Ptr<PromotionInfo> first = FirstOf(PromotionModel::Instance().AllActivePromotions());
    if (!first || dynamic_cast<const ResourceFetcher::ResourcesFetchedEventArgs&>(args).IsSameContext(first.Get()))
        ShowOffers();
}

void ShopScreen::ShowOffers() {
    const PromotionModel::Promotions promotions = PromotionModel::Instance().AllActivePromotions();
    const float before = gemsControl->Y(); // below them
    offerTitleContainer->SetVisibleEnabledAndIncludeInLayout(!promotions.empty());
    offersList->SetVisibleEnabledAndIncludeInLayout(!promotions.empty());
    const Ptr<PromotionInfo> seen = OfferInView();
    offersList->SetDataProvider(promotions);
    for (std::size_t i = 0; seen && i < promotions.size(); ++i) // a broadcast brings them anew
        if (promotions[i]->OfferId == seen->OfferId)
            offersList->FocusOnIndex(int(i), NScrollableList::FocusPosition::Beginning, true, false);
    UpdateOffersListTitle();
    FitContent();
    // What the player looks at stays where it is, also when offers come above it or go.
    const float grown = gemsControl->Y() - before;
    if (isTouched && grown != 0 && draggablePanel->ContentOffset().y < 0)
        ScrollTo(grown - draggablePanel->ContentOffset().y);
}

Ptr<PromotionInfo> ShopScreen::OfferInView() const {
    const int index = offersList->Count() == 0 ? -1 : offersList->GetBestIndexToFocusTo();
    return index < 0 ? nullptr : (*offersList->DataProvider())[std::size_t(index)].As<Ptr<PromotionInfo>>();
}

void ShopScreen::UpdateOffersListTitle() {
    const int count = offersList->Count();
    const int index = count == 0 ? -1 : offersList->GetBestIndexToFocusTo();
    leftOfferButton->SetVisibleAndEnabled(index > 0);
    rightOfferButton->SetVisibleAndEnabled(index != count - 1);
    offerTitle->SetLocalizationMethod([index, count] {
        return count == 1 ? NLocalization::Get("one_offer_title")
                          : NLocalization::Get("multiple_offers_title", {std::to_string(index + 1), std::to_string(count)});
    });
    const Ptr<PromotionInfo> promotion = OfferInView();
    if (!promotion || std::exchange(shownOffer, promotion->DealId) == promotion->DealId)
        return;
    for (const Ref<NComponent>& button : {leftOfferButton, rightOfferButton}) // what was hidden isn't laid out
        button.As<NGroup>()->ForceResize();
    TXAnalytics::PromotionOfferShow("shop_screen", *promotion);
    TXAnalytics::PromotionOfferOpen("shop_screen", *promotion);
}

void ShopScreen::FocusOnOffer(int step) {
    offersList->FocusOnIndex(offersList->GetBestIndexToFocusTo() + step, NScrollableList::FocusPosition::Beginning, true, true, 0.1f);
}

void ShopScreen::OnBuyPromotionBundle(EventArgs& args) {
    const Ref<PromotionBundleContent> bundle = args.OriginalTarget().As<PromotionBundleContent>();
    if (payment.IsRunning() || !bundle || !bundle->Promotion())
        return;
    const Ptr<PromotionInfo> promotion = bundle->Promotion();
    // Its gems and coins fly from where they are now: the store's answer may take the offer away before they are there.
    const auto view = PaymentCompletedHelper::ToHeader(bundle->BoughtCoinsStartPosition(), bundle->BoughtGemsStartPosition());
    payment.Begin(Bind([promotion] { TXAnalytics::PromotionOfferPurchaseCanceled("shop_screen", *promotion); }),
                  Bind(this, [this, view](const StateAfterPayment& after, const StateBeforePayment& before) {
                      PaymentCompletedHelper::ProcessOneStateAfterPayment(after, before, view, Bind<&ShopScreen::PopulateShop>(this));
                  }));
    TXAnalytics::PromotionOfferStartPurchase("shop_screen", *promotion);
    PromotionModel::Instance().Purchase(*promotion);
}

void ShopScreen::ScrollTo(float distance) {
    // No further than to its end.
    const float most = std::max(0.0f, draggablePanel->ContentGroup()->Height() - draggablePanel->Height());
    draggablePanel->SetContentOffset({draggablePanel->ContentOffset().x, -std::clamp(distance, 0.0f, most), 0});
}

void ShopScreen::FocusOnListIfNeeded() {
    Ref<NComponent> target;
    if (navigationInstructions.empty()) {
        target = PromotionModel::Instance().HighestPriorityPromotion() && offerTitleContainer->Visible() ? Ref<NComponent>(offerTitleContainer)
                                                                                                         : Ref<NComponent>(gemsControl);
    } else if (const auto focus = navigationInstructions.find(NavigationInstructionFocusOnListKey); focus != navigationInstructions.end()) {
        const std::string name = focus->second.ToString();
        if (name == NavigationInstructionFocusOnGems)
            target = gemsControl;
        else if (name == NavigationInstructionFocusOnCoins)
            target = coinsTitle->Parent();
        else if (name == NavigationInstructionFocusOnPack)
            target = packsTitle->Parent();
    }
    if (target)
        ScrollTo(target->Y());
}

void ShopScreen::OnCoinItemClicked(EventArgs& args) {
    const Ref<NRenderer> renderer =
        coinItemsList->GetRendererForIndex(dynamic_cast<NBaseList::ItemRendererClickedEventArgs&>(args).Index);
    if (!renderer || renderer->Data().IsNone())
        return;
    const auto item = renderer->Data().As<Ptr<CoinShopItem>>();
    if (!ResourcesModel::Instance().HasEnough(CurrencyType::Gems, item->priceInGems)) {
        TellButtonClick("shop", "coins_not_enough_gems_" + item->productId);
        return NotEnoughResourcesPopup::Show(CurrencyType::Gems);
    }
    TellButtonClick("shop", "coins_" + item->productId);
    const Vector3 place = renderer->PivotPosition(0.5f, 0.5f);
    ShopModel::Instance().PurchaseCoinShopItem(
        item->productId, Bind(this, [place, coins = item->coinAmount](const std::optional<Currencies>& currencies) {
            if (!currencies)
                return TellRefusedPurchase();
            if (Header::Instance())
                FlyingCurrency::ThrowCoins(place, Ref<FlyingCurrencyTarget>(Header::Instance()->FlyingCoinsTarget), coins);
        }));
}

static std::string NameOf(const PackInfo& pack) {
    return FormatInvariant("type_{0}_level_{1}", Value::Of(pack.typeId).ToString(), pack.level);
}

// Of the renderer that an event comes from.
static Ptr<PackShopItem> PackOf(const BaseScreen::EventArgs& args) {
    const auto renderer = args.OriginalTarget().As<PackItemRenderer>();
    return renderer && renderer->Item() ? *renderer->Item() : nullptr;
}

void ShopScreen::OnPackInfoClicked(EventArgs& args) {
    const Ptr<PackShopItem> item = PackOf(args);
    if (!item)
        return;
    TellButtonClick("shop", "packs_" + NameOf(item->packInfo) + "_content");
    PackContentPopup::Show(*item, Bind(this, [this, item] { BuyPack(*item); }));
}

void ShopScreen::OnPackBuyClicked(EventArgs& args) {
    const Ptr<PackShopItem> item = PackOf(args);
    if (!item)
        return;
    TellButtonClick("shop", "packs_" + NameOf(item->packInfo) + "_buy");
    BuyPack(*item);
}

void ShopScreen::BuyPack(const PackShopItem& item) {
    if (!ResourcesModel::Instance().HasEnough(CurrencyType::Gems, item.priceInGems)) {
        TellButtonClick("shop", "packs_not_enough_gems_" + NameOf(item.packInfo));
        return NotEnoughResourcesPopup::Show(CurrencyType::Gems);
    }
    TellButtonClick("shop", "packs_confirmed_" + NameOf(item.packInfo));
    ShopModel::Instance().PurchasePackShopItem(item, Bind(this, [type = item.packInfo.typeId](const std::optional<OpenedPack>& opened) {
                                                   if (opened)
                                                       PackOpeningPopup::Show(type, *opened);
                                                   else
                                                       TellRefusedPurchase();
                                               }));
}

void ShopScreen::OnBallItemClicked(EventArgs& args) {
    const auto renderer =
        ballsList->GetRenderer<BallItemRenderer>(dynamic_cast<NBaseList::ItemRendererClickedEventArgs&>(args).Index);
    if (renderer && renderer->Offer())
        BallInfoPopup::Show(BallsModel::Instance().GetBallByType(renderer->Offer()->BallInfo->typeId), BallInfoPopup::Type::Shop);
}
