#pragma once

#include "records/store/PromotionInfo.h"
#include "ui/components/NRendererOf.h"

class NExternalImage;
class NList;

// One offer: what it is about, what it brings, its clock and its price.
class PromotionBundleContent final : public NRendererOf<Ptr<PromotionInfo>> {
public:
    static constexpr const char* TemplatePath = "UITemplates/Torvane/Promotions/PromotionBundleContent";

    // Its key was pressed.
    inline static const EventType BuyPromotionBundle =
        Kavrin::Util::EventManagement::EventManager::CreateEventType("BuyPromotionBundle");
    struct BuyPromotionBundleEventArgs;

    Ptr<PromotionInfo> Promotion() const { return Item() ? *Item() : nullptr; }
    // Where what it brings flies from. The origin when it brings none.
    Vector3 BoughtCoinsStartPosition() const;
    Vector3 BoughtGemsStartPosition() const;

protected:
    void OnStart() override;
    void DataChanged(const Ptr<PromotionInfo>* promotion) override;

private:
    Vector3 PlaceOf(int paymentItemType) const;
    void UpdateTime();
    void OnBuyButtonClicked();

    Ref<UILabel> title;
    Ref<NExternalImage> titleRibbonImage;
    Ref<NGroup> timerContainer;
    Ref<UILabel> timeLeft;
    Ref<UILabel> description;
    Ref<NGroup> discountContainer;
    Ref<UILabel> discountDescription;
    Ref<NExternalImage> discountBadgeImage;
    Ref<NComponent> buyButton;
    Ref<UILabel> buyButtonTitle;
    Ref<UILabel> buyButtonDescription;
    Ref<NList> itemsList;
    Ref<NExternalImage> backgroundImage;

    REFLECTED(PromotionBundleContent);
};

struct PromotionBundleContent::BuyPromotionBundleEventArgs : EventArgs {
    BuyPromotionBundleEventArgs(Ref<IEventDispatcher> target, Ptr<PromotionInfo> promotion)
        : EventArgs(std::move(target)), Promotion(std::move(promotion)) {}

    const Ptr<PromotionInfo> Promotion;
};
