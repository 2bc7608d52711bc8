#include "home/widgets/OfferWidgetController.h"

#include "analytics/tracking/TXAnalytics.h"
#include "core/time/TimeUtils.h"
#include "records/store/ReportedOffer.h"
#include "settings/localization/NLocalization.h"
#include "store/offers/PromotionsPopup.h"
#include "store/videos/GiftBoxPopup.h"
#include "store/videos/VideoAdsService.h"

DESCRIBE(OfferWidgetController) { type.Base<WidgetController>(); }

void OfferWidgetController::OnStart() {
    WidgetController::OnStart();
    SafeSubscribe(&NLocalization::Instance(), NLocalization::LanguageChanged, Bind(this, [this] {
                      if (Holds(GiftBoxId)) {
                          UpdateGiftBox(false);
                          UpdateGiftBox(true);
                      }
                  }));
}

void OfferWidgetController::UpdatePromotions(const std::vector<Ptr<PromotionInfo>>& promotions) {
    std::erase_if(Data, [](const WidgetData& item) { return item.Id != GiftBoxId; });
    PromotionsList = promotions;
    for (const Ptr<PromotionInfo>& promotion : promotions)
        Data.push_back({.Id = std::to_string(promotion->DealId),
                        .ImagePath = promotion->ClientConfig.images.notificationBackgroundUrl,
                        .Title = promotion->Localizations.title,
                        .Deadline = Kavrin::Util::BaseLib::TimeUtils::EpochToLocal(promotion->EndTime)});
    // The server tells them in the player's language, so they come again after he has changed it.
    const Ptr<WidgetData>& shown = CurrentlyDisplayedData();
    const Ptr<PromotionInfo> promotion = shown ? FindPromotion(shown->Id) : nullptr;
    if (promotion && promotion->Localizations.title != shown->Title)
        Forget();
    UpdateNotification();
}

WidgetData OfferWidgetController::CreateGiftBox() {
    return {.Id = GiftBoxId,
            .ImagePath = "Torvane/Textures/Home Screen Notifications/gift_box.png",
            .Title = NLocalization::Get("giftBox_home_screen_label")};
}

void OfferWidgetController::UpdateGiftBox(bool hasGiftBox) {
    if (hasGiftBox == Holds(GiftBoxId))
        return;
    if (hasGiftBox)
        Data.push_back(CreateGiftBox());
    else
        std::erase_if(Data, [](const WidgetData& item) { return item.Id == GiftBoxId; });
    UpdateNotification();
}

Ptr<PromotionInfo> OfferWidgetController::FindPromotion(const std::string& dealId) const {
    const auto found = std::find_if(PromotionsList.begin(), PromotionsList.end(), [&](const Ptr<PromotionInfo>& promotion) {
        return std::to_string(promotion->DealId) == dealId;
    });
    return found == PromotionsList.end() ? nullptr : *found;
}

void OfferWidgetController::OnNotificationShown() {
    if (const Ptr<PromotionInfo> promotion = FindPromotion(CurrentlyDisplayedData()->Id))
        TXAnalytics::PromotionOfferShow(PromotionsPopup::FromHomeScreen, *promotion);
}

void OfferWidgetController::OnWidgetClicked(const WidgetData& item) {
    if (item.Id == GiftBoxId)
        OnGiftBoxClicked();
    else
        OnPromotionClicked(item.Id);
}

void OfferWidgetController::OnPromotionClicked(const std::string& dealId) {
    const Ptr<PromotionInfo> promotion = FindPromotion(dealId);
    if (!promotion)
        return;
    TXAnalytics::PromotionOfferOpen(PromotionsPopup::FromHomeScreen, *promotion);
    PromotionsPopup::Show(promotion, PromotionsPopup::FromHomeScreen);
}

void OfferWidgetController::OnGiftBoxClicked() {
    const Placement* const placement = VideoAdsService::Instance().GetPlacement(VideoAdsModel::GiftBoxPlacement);
    if (!placement)
        return;
    std::vector<VideoAdRewardDefinition> guaranteed;
    std::vector<VideoAdPossibleReward> possible;
    for (const VideoAdReward& reward : placement->clientData.rewards) {
        if (reward.guaranteedReward)
            guaranteed.push_back(*reward.guaranteedReward);
        if (reward.possibleRewards)
            possible.insert(possible.end(), reward.possibleRewards->begin(), reward.possibleRewards->end());
    }
    GiftBoxPopup::Show(std::move(guaranteed), std::move(possible));
}
