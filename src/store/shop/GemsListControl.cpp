#include "store/shop/GemsListControl.h"

#include "menu/header/FlyingCurrencyTargets.h"
#include "online/feedback/ButtonClick.h"
#include "store/payments/PaidPremiumCurrencyModelTX.h"
#include "store/shop/PaymentCompletedHelper.h"
#include "ui/controls/NLabel.h"
#include "ui/layout/AutofitUtil.h"

using Kavrin::Payments::PaidPremiumCurrencyModel;
using Kavrin::Payments::TokenOffer;

DESCRIBE(GemsListControl) {
    type.Base<NGroup>()
        PRIVATE_FIELDS(GemsListControl, gemItemsList, gemsTitle, dummyFlyingCirrencyTarget);
}

Ref<NComponent> GemsListControl::Title() const { return gemsTitle ? Ref<NComponent>(gemsTitle->Parent()) : nullptr; }

void GemsListControl::Initialize(bool showTitle, const std::string& tag) {
    trackingTag = tag;
    PopulateWithGemItems(showTitle);
    SafeSubscribe(gemItemsList, NBaseList::ItemRendererClicked,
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
    if (payment.IsRunning() || !renderer || renderer->Data().IsNone())
        return;
    const auto offer = renderer->Data().As<Ptr<TokenOffer>>();
    boughtGemsStartPosition = renderer->PivotPosition(0.5f, 0.5f);
    payment.Begin(Bind<&GemsListControl::OnGemsPurchaseStopped>(this), Bind<&GemsListControl::OnGemsPaymentCompleted>(this));
    PaidPremiumCurrencyModel::Instance().Purchase(*offer);
    TellButtonClick(trackingTag, "gem_" + offer->ProductId);
}

void GemsListControl::OnGemsPurchaseStopped() { Dispatch(PaymentFailed); }

void GemsListControl::OnGemsPaymentCompleted(const StateAfterPayment& after, const StateBeforePayment& before) {
    auto view = PaymentCompletedHelper::ToHeader({}, boughtGemsStartPosition);
    if (!view.FlyingGemsTarget)
        view.FlyingGemsTarget = view.FlyingCoinsTarget = Ref<FlyingCurrencyTarget>(dummyFlyingCirrencyTarget);
    PaymentCompletedHelper::ProcessOneStateAfterPayment(after, before, view, Bind<&GemsListControl::OnGemsShown>(this));
}

void GemsListControl::OnGemsShown() { Dispatch(PaymentSuccess); }

void GemsListControl::HandleDestroy() {
    payment.End();
    NGroup::HandleDestroy();
}
