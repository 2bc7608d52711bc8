#include "store/offers/PromotionBundleContent.h"

#include "core/time/NTime.h"
#include "core/time/TimeUtils.h"
#include "engine/timers/Ticker.h"
#include "online/feedback/ButtonClick.h"
#include "platform/base/Text.h"
#include "settings/localization/TimeUtilsZu.h"
#include "store/offers/PromotionPaymentItemRenderer.h"
#include "ui/controls/NExternalImage.h"
#include "ui/input/MouseEvents.h"
#include "ui/lists/NList.h"
#include "ui/render/text/UILabel.h"

using Kavrin::Util::EngineLib::Ticker;

DESCRIBE(PromotionBundleContent) {
    using Self = PromotionBundleContent;
    type.Base<NRenderer>()
        PRIVATE_FIELDS(Self, title, titleRibbonImage, timerContainer, timeLeft, description, discountContainer,
                       discountDescription, discountBadgeImage, buyButton, buyButtonTitle, buyButtonDescription,
                       itemsList, backgroundImage);
}

void PromotionBundleContent::OnStart() {
    NRendererOf::OnStart();
    SafeSubscribe(&Ticker::Instance(), Ticker::TickEvent, Bind<&PromotionBundleContent::UpdateTime>(this));
    SafeSubscribe(buyButton, MouseEvents::OnClick, Bind<&PromotionBundleContent::OnBuyButtonClicked>(this));
}

void PromotionBundleContent::DataChanged(const Ptr<PromotionInfo>* data) {
    if (!data || !*data)
        return;
    const PromotionInfo& promotion = **data;
    const Localizations& words = promotion.Localizations;
    const OfferImages& images = promotion.ClientConfig.images;
    UpdateTime();
    title->SetText(words.title);
    description->SetText(words.description);
    description->MyComponent()->SetVisible(!IsWhiteSpace(words.description));
    buyButtonTitle->SetText(promotion.InAppPurchase ? promotion.InAppPurchase->Price : "");
    buyButtonDescription->SetText(words.buyDescription);
    buyButtonDescription->MyComponent()->SetVisible(!IsWhiteSpace(words.buyDescription));
    discountDescription->SetText(words.discountDescription);
    discountContainer->SetVisibleAndEnabled(!IsWhiteSpace(words.discountDescription));
    titleRibbonImage->SetImageUrl(images.ribbonUrl);
    discountBadgeImage->SetImageUrl(images.badgeUrl);
    backgroundImage->SetImageUrl(images.backgroundUrl);
    itemsList->SetDataProvider(PaymentItemExtensions::ConvertToRendererData(promotion.ClientConfig.paymentItem.items));
}

void PromotionBundleContent::UpdateTime() {
    const Ptr<PromotionInfo> promotion = Promotion();
    if (!promotion)
        return;
    using namespace Kavrin::Util::BaseLib;
    const TimeSpan left =
        TimeUtils::TimeSpanBetweenEpochs(promotion->EndTime, TimeUtils::ToEpochTimestamp(NTime::UtcNow()));
    timeLeft->SetText("{tw} " + TimeUtilsZu::GetRemainingTimeWithSpaces(left));
    const bool isOnSale = left > TimeSpan();
    timerContainer->SetVisibleAndEnabled(isOnSale);
    buyButton->SetEnabled(isOnSale); // the phone's store might take money for what the server no longer gives
}

Vector3 PromotionBundleContent::PlaceOf(int paymentItemType) const {
    const Ptr<PromotionInfo> promotion = Promotion();
    if (!promotion)
        return {};
    const std::vector<PaymentItem>& items = promotion->ClientConfig.paymentItem.items;
    for (std::size_t i = 0; i < items.size(); ++i)
        if (int(PaymentItemExtensions::GetPaymentItemType(items[i])) == paymentItemType)
            if (const auto renderer = itemsList->GetRenderer<PromotionPaymentItemRenderer>(int(i)))
                return renderer->ImagePosition();
    return {};
}

Vector3 PromotionBundleContent::BoughtCoinsStartPosition() const { return PlaceOf(int(PaymentItemType::Coins)); }
Vector3 PromotionBundleContent::BoughtGemsStartPosition() const { return PlaceOf(int(PaymentItemType::Gems)); }

void PromotionBundleContent::OnBuyButtonClicked() {
    PlayButtonClick();
    if (const Ptr<PromotionInfo> promotion = Promotion())
        Dispatch(BuyPromotionBundle, BuyPromotionBundleEventArgs(this, promotion));
}
