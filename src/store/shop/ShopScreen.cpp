#include "store/shop/ShopScreen.h"

#include "events/tutorial/TutorialModel.h"
#include "home/header/Header.h"
#include "home/notifications/NotificationData.h"
#include "home/resources/NotEnoughResourcesPopup.h"
#include "online/feedback/ButtonClick.h"
#include "online/models/ResourcesModel.h"
#include "platform/base/Format.h"
#include "squad/balls/BallInfoPopup.h"
#include "squad/balls/BallsModel.h"
#include "squad/packs/PackContentPopup.h"
#include "squad/packs/PackOpeningPopup.h"
#include "store/payments/PaidPremiumCurrencyModelTX.h"
#include "store/rewards/FlyingCurrencyTargets.h"
#include "store/shop/GemsListControl.h"
#include "store/shop/ShopItemRenderers.h"
#include "store/shop/ShopModel.h"
#include "ui/components/NComponentPositioningHelper.h"
#include "ui/controls/NLabel.h"
#include "ui/layout/AutofitUtil.h"
#include "ui/scrolling/NDraggableContentHolder.h"

using Kavrin::Payments::PaidPremiumCurrencyModel;

DESCRIBE(ShopScreen) {
    type.Base<BaseScreen>()
        .PrivateField("coinsTitle", &ShopScreen::coinsTitle)
        .PrivateField("packsTitle", &ShopScreen::packsTitle)
        .PrivateField("ballsTitle", &ShopScreen::ballsTitle)
        .PrivateField("coinItemsList", &ShopScreen::coinItemsList)
        .PrivateField("packItemsList", &ShopScreen::packItemsList)
        .PrivateField("ballsList", &ShopScreen::ballsList)
        .PrivateField("gemsControl", &ShopScreen::gemsControl)
        .PrivateField("draggablePanel", &ShopScreen::draggablePanel);
}

Ptr<NotificationData> ShopScreen::NotificationData() const { return ::NotificationData::Empty(); }

bool ShopScreen::ShouldHaveHighlightInNavigation() const {
    return !screenVisitedThisSession && TutorialModel::Instance().AllTutorialsFinished();
}

void ShopScreen::OnStart() {
    BaseScreen::OnStart();
    const Ref<IEventDispatcher> self(this);
    SafeSubscribe(Ref<IEventDispatcher>(coinItemsList), NBaseList::ItemRendererClicked, Bind<&ShopScreen::OnCoinItemClicked>(this));
    SafeSubscribe(Ref<IEventDispatcher>(ballsList), NBaseList::ItemRendererClicked, Bind<&ShopScreen::OnBallItemClicked>(this));
    SafeSubscribe(self, PackItemRenderer::OpenPackContentPopup, Bind<&ShopScreen::OnPackInfoClicked>(this));
    SafeSubscribe(self, PackItemRenderer::BuyPackInstantly, Bind<&ShopScreen::OnPackBuyClicked>(this));
    SafeSubscribe(Ref<IEventDispatcher>(draggablePanel), NDraggableContentHolder::DraggableContentHolderDragged,
                  Bind<&ShopScreen::OnTouched>(this));
}

void ShopScreen::Initialize(const NavigationInstructions& instructions) {
    screenVisitedThisSession = true;
    navigationInstructions = instructions;
    isTouched = false;
    SafeSubscribe(Ref<IEventDispatcher>(&PaidPremiumCurrencyModel::Instance()), PaidPremiumCurrencyModel::InAppPurchasesUpdated,
                  Bind<&ShopScreen::PopulateShop>(this));
    PopulateShop(); // what is known already doesn't wait for the answer
    ShopModel::Instance().RequestShopInfo(Bind<&ShopScreen::PopulateShop>(this));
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
    std::vector<Ptr<BallItemRenderer::RendererData>> balls;
    for (const Ptr<BallInfo>& ball : BallsModel::Instance().AllBalls())
        if (ball->typeId != BallType::Default)
            balls.push_back(BallItemRenderer::RendererData::CreateShopRendererData(ball));
    Fill(ballsList, ballsTitle, balls);

    const Ref<NGroup>& content = draggablePanel->ContentGroup();
    AutofitUtil::FitToVerticalLayout(content);
    content->ForceResize();
    draggablePanel->ContentChanged(true);
    if (!isTouched)
        FocusOnListIfNeeded();
}

void ShopScreen::FocusOnListIfNeeded() {
    Ref<NComponent> target;
    if (navigationInstructions.empty()) {
        target = gemsControl;
    } else if (const auto focus = navigationInstructions.find(NavigationInstructionFocusOnListKey); focus != navigationInstructions.end()) {
        const std::string name = focus->second.ToString();
        if (name == NavigationInstructionFocusOnGems)
            target = gemsControl;
        else if (name == NavigationInstructionFocusOnCoins)
            target = coinsTitle->Parent();
        else if (name == NavigationInstructionFocusOnPack)
            target = packsTitle->Parent();
    }
    if (!target)
        return;
    // No further than to its end.
    const float most = std::max(0.0f, draggablePanel->ContentGroup()->Height() - draggablePanel->Height());
    draggablePanel->SetContentOffset({draggablePanel->ContentOffset().x, -std::min(target->Y(), most), 0});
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
    const Vector2 center = NComponentPositioningHelper::ToWorldSpace(*renderer, NComponentPosition::Center);
    ShopModel::Instance().PurchaseCoinShopItem(
        item->productId, Bind(this, [center](const std::optional<Currencies>& currencies) {
            if (currencies && Header::Instance())
                FlyingCurrency::ThrowCoins({center.x, center.y, 0}, Ref<FlyingCurrencyTarget>(Header::Instance()->FlyingCoinsTarget),
                                           currencies->coins);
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
                                               }));
}

void ShopScreen::OnBallItemClicked(EventArgs& args) {
    const auto renderer =
        ballsList->GetRenderer<BallItemRenderer>(dynamic_cast<NBaseList::ItemRendererClickedEventArgs&>(args).Index);
    if (renderer && renderer->Offer())
        BallInfoPopup::Show(BallsModel::Instance().GetBallByType(renderer->Offer()->BallInfo->typeId), BallInfoPopup::Type::Shop);
}
