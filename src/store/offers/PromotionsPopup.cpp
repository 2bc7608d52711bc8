#include "store/offers/PromotionsPopup.h"

#include "analytics/tracking/TXAnalytics.h"
#include "engine/resources/NResources.h"
#include "online/feedback/ButtonClick.h"
#include "records/store/ReportedOffer.h"
#include "store/offers/PromotionBundleContent.h"
#include "store/offers/PromotionModel.h"
#include "store/offers/PromotionPaymentItemRenderer.h"
#include "store/shop/PaymentCompletedHelper.h"
#include "ui/popups/PopupController.h"

DESCRIBE(PromotionsPopup) { type.Base<MoneyPopup>().PrivateField("container", &PromotionsPopup::container); }

struct PromotionsPopup::PromotionPopupData : PopupController::PopupData {
    PromotionPopupData(Ptr<::PromotionInfo> promotion, std::string source)
        : PromotionInfo(std::move(promotion)), Source(std::move(source)) {}

    void Show() override { ShowImpl(MakePtr<PromotionPopupData>(*this)); }
    bool IsValid() const override { return PromotionInfo->IsActive(); }

    Ptr<::PromotionInfo> PromotionInfo;
    std::string Source;
};

void PromotionsPopup::Show(const Ptr<PromotionInfo>& promotion, const std::string& source) {
    PopupController::Instance()->ShowPopup(MakePtr<PromotionPopupData>(promotion, source));
}

void PromotionsPopup::ShowImpl(const Ptr<PromotionPopupData>& data) {
    Open<PromotionsPopup>("UITemplates/Torvane/Popups/PromotionsPopup/PromotionsPopup",
                          [&](PromotionsPopup& popup) { popup.Initialize(data); });
}

void PromotionsPopup::Initialize(const Ptr<PromotionPopupData>& newData) {
    data = newData;
    popupContent = container->InstantiateChild<PromotionBundleContent>(PromotionBundleContent::TemplatePath);
    popupContent->SetData(data->PromotionInfo);
    SafeSubscribe(popupContent, PromotionBundleContent::BuyPromotionBundle,
                  Bind<&PromotionsPopup::OnBuyPromotionBundle>(this));
    SafeSubscribe(popupContent, PromotionPaymentItemRenderer::PromotionPackClick,
                  Bind<&PromotionPaymentItemRenderer::OnPromotionPackClick>());
    container->ForceResize();
}

void PromotionsPopup::OnBuyPromotionBundle() {
    if (payment.IsRunning())
        return;
    // Its gems and coins fly from where they are now.
    const auto view = PaymentCompletedHelper::ToHeader(popupContent->BoughtCoinsStartPosition(), popupContent->BoughtGemsStartPosition());
    payment.Begin(Bind<&PromotionsPopup::OnPromotionPurchaseStopped>(this),
                  Bind(this, [this, view](const StateAfterPayment& after, const StateBeforePayment& before) {
                      PaymentCompletedHelper::ProcessOneStateAfterPayment(after, before, view,
                                                                          Bind<&PromotionsPopup::CloseAfterPayment>(this));
                  }));
    TXAnalytics::PromotionOfferStartPurchase(data->Source, *data->PromotionInfo);
    PromotionModel::Instance().Purchase(*data->PromotionInfo);
}

void PromotionsPopup::OnPromotionPurchaseStopped() {
    TXAnalytics::PromotionOfferPurchaseCanceled(data->Source, *data->PromotionInfo);
}

void PromotionsPopup::OnCloseClicked() {
    MoneyPopup::OnCloseClicked();
    TellButtonClick("promotionsPopup", "close");
}

void PromotionsPopup::HandleDestroy() {
    payment.End();
    MoneyPopup::HandleDestroy();
}
