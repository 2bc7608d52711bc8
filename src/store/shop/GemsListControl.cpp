#include "store/shop/GemsListControl.h"

#include "home/header/Header.h"
#include "online/feedback/ButtonClick.h"
#include "store/payments/PaidPremiumCurrencyModelTX.h"
#include "store/rewards/FlyingCurrencyTargets.h"
#include "store/shop/PaymentCompletedHelper.h"
#include "store/shop/ShopModel.h"
#include "ui/components/NComponentPositioningHelper.h"
#include "ui/controls/NLabel.h"
#include "ui/layout/AutofitUtil.h"
#include "ui/popups/SpinnerPopup.h"

using Kavrin::Payments::PaidPremiumCurrencyModel;
using Kavrin::Payments::TokenOffer;

DESCRIBE(GemsListControl) {
    type.Base<NGroup>()
        .PrivateField("gemItemsList", &GemsListControl::gemItemsList)
        .PrivateField("gemsTitle", &GemsListControl::gemsTitle)
        .PrivateField("dummyFlyingCirrencyTarget", &GemsListControl::dummyFlyingCirrencyTarget);
}

Ref<NComponent> GemsListControl::Title() const { return gemsTitle ? Ref<NComponent>(gemsTitle->Parent()) : nullptr; }

void GemsListControl::Initialize(bool showTitle, const std::string& tag) {
    trackingTag = tag;
    PopulateWithGemItems(showTitle);
    SafeSubscribe(Ref<IEventDispatcher>(gemItemsList), NBaseList::ItemRendererClicked,
                  Bind<&GemsListControl::OnGemItemClicked>(this));
}

void GemsListControl::PopulateWithGemItems(bool showTitle) {
    std::vector<Ptr<TokenOffer>> offers = PaidPremiumCurrencyModel::Instance().InAppPurchases();
    // The others belong to events and offers.
    std::erase_if(offers, [](const Ptr<TokenOffer>& offer) { return offer->Index <= 0 && offer->Items.empty(); });
    gemItemsList->SetDataProvider(offers);
    if (Title())
        Title()->SetVisibleEnabledAndIncludeInLayout(showTitle && !offers.empty());
    SetVisibleEnabledAndIncludeInLayout(!offers.empty());
    AutofitUtil::FitToGridLayout(Ref<NGroup>(gemItemsList));
    AutofitUtil::FitToVerticalLayout(Ref<NGroup>(this));
}

void GemsListControl::OnGemItemClicked(EventArgs& args) {
    const int index = dynamic_cast<NBaseList::ItemRendererClickedEventArgs&>(args).Index;
    const Ref<NRenderer> renderer = gemItemsList->GetRendererForIndex(index);
    if (isWaiting || !renderer || renderer->Data().IsNone())
        return;
    const auto offer = renderer->Data().As<Ptr<TokenOffer>>();
    const Vector2 center = NComponentPositioningHelper::ToWorldSpace(*renderer, NComponentPosition::Center);
    boughtGemsStartPosition = {center.x, center.y, 0};
    isWaiting = true;
    SpinnerPopup::Show();
    PaidPremiumCurrencyModel& store = PaidPremiumCurrencyModel::Instance();
    for (const EventType end : {PaidPremiumCurrencyModel::InAppPurchaseFailed, PaidPremiumCurrencyModel::InAppPurchaseCancelled})
        SafeSubscribe(Ref<IEventDispatcher>(&store), end, Bind<&GemsListControl::OnGemsPurchaseStopped>(this));
    ShopModel::Instance().PaymentCompleted.Subscribe(Bind<&GemsListControl::OnGemsPaymentCompleted>(this));
    store.Purchase(*offer);
    TellButtonClick(trackingTag, "gem_" + offer->ProductId);
}

void GemsListControl::StopWaiting() {
    if (!isWaiting)
        return;
    isWaiting = false;
    ShopModel::Instance().PaymentCompleted.Unsubscribe(Bind<&GemsListControl::OnGemsPaymentCompleted>(this));
    PaidPremiumCurrencyModel& store = PaidPremiumCurrencyModel::Instance();
    for (const EventType end : {PaidPremiumCurrencyModel::InAppPurchaseFailed, PaidPremiumCurrencyModel::InAppPurchaseCancelled})
        store.Unsubscribe(end, Bind<&GemsListControl::OnGemsPurchaseStopped>(this));
    SpinnerPopup::Hide();
}

void GemsListControl::OnGemsPurchaseStopped() {
    StopWaiting();
    Dispatch(PaymentFailed);
}

void GemsListControl::OnGemsPaymentCompleted(const StateAfterPayment& after, const StateBeforePayment& before) {
    StopWaiting();
    const Ref<Header> header = Header::Instance();
    const Ref<FlyingCurrencyTarget> gems(header ? header->FlyingGemsTarget : dummyFlyingCirrencyTarget);
    const Ref<FlyingCurrencyTarget> coins(header ? header->FlyingCoinsTarget : dummyFlyingCirrencyTarget);
    PaymentCompletedHelper::ProcessOneStateAfterPayment(
        after, before, {.GemsStartPosition = boughtGemsStartPosition, .FlyingGemsTarget = gems, .FlyingCoinsTarget = coins},
        Bind<&GemsListControl::OnGemsShown>(this));
}

void GemsListControl::OnGemsShown() { Dispatch(PaymentSuccess); }

void GemsListControl::HandleDestroy() {
    StopWaiting();
    NGroup::HandleDestroy();
}
