#pragma once

#include "home/widgets/WidgetController.h"
#include "records/store/PromotionInfo.h"

// The home screen's right card: offers and the gift box, in turn.
class OfferWidgetController final : public WidgetController {
public:
    // No offer has this number.
    static constexpr const char* GiftBoxId = "9223372036854775807";

    std::vector<Ptr<PromotionInfo>> PromotionsList;

    void UpdatePromotions(const std::vector<Ptr<PromotionInfo>>& promotions);
    void UpdateGiftBox(bool hasGiftBox);

protected:
    void OnStart() override;
    void OnNotificationShown() override;
    void OnWidgetClicked(const WidgetData& item) override;

private:
    Ptr<PromotionInfo> FindPromotion(const std::string& dealId) const;
    static WidgetData CreateGiftBox();
    void OnPromotionClicked(const std::string& dealId);
    void OnGiftBoxClicked();

    REFLECTED(OfferWidgetController);
};
