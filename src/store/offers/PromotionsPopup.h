#pragma once

#include "menu/header/MoneyPopup.h"
#include "store/shop/PaymentWait.h"

class PromotionBundleContent;
struct PromotionInfo;

// One offer, to be bought there and then.
class PromotionsPopup final : public MoneyPopup {
public:
    // Where offers open: the names by which analytics knows them.
    static constexpr const char* ByItself = "promotions_popup";
    static constexpr const char* FromHomeScreen = "home_screen_promotion_notification";

    // As soon as the player is in the menu with nothing else open, if it can still be bought then.
    static void Show(const Ptr<PromotionInfo>& promotion, const std::string& source);

protected:
    void OnCloseClicked() override;
    void HandleDestroy() override;

private:
    struct PromotionPopupData;

    static void ShowImpl(const Ptr<PromotionPopupData>& data);
    void Initialize(const Ptr<PromotionPopupData>& data);
    void OnBuyPromotionBundle();
    void OnPromotionPurchaseStopped();
    void CloseAfterPayment() { Close(true); }

    Ref<NGroup> container;
    Ref<PromotionBundleContent> popupContent;
    Ptr<PromotionPopupData> data;
    PaymentWait payment;

    REFLECTED(PromotionsPopup);
};
