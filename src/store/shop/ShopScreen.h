#pragma once

#include "records/store/ShopRecords.h"
#include "squad/packs/OpenedPack.h"
#include "store/shop/PaymentWait.h"
#include "ui/lists/NList.h"
#include "ui/navigation/BaseScreen.h"

class GemsListControl;
class NDraggableContentHolder;
class NLabel;
class NLocalizedLabel;
class NScrollableList;
struct PromotionInfo;

// The menu's fifth tab: offers and gems for real money, then coins, packs and balls for gems.
class ShopScreen final : public BaseScreen {
public:
    // Which part to show first: {{"FocusOnList", "Coins"}}.
    static constexpr const char* NavigationInstructionFocusOnListKey = "FocusOnList";
    static constexpr const char* NavigationInstructionFocusOnPack = "Pack";
    static constexpr const char* NavigationInstructionFocusOnGems = "Gems";
    static constexpr const char* NavigationInstructionFocusOnCoins = "Coins";

    Ptr<::NotificationData> NotificationData() const override;
    Type ScreenType() const override { return Type::Shop; }
    // Until it was opened once.
    bool ShouldHaveHighlightInNavigation() const override;
    void Initialize(const NavigationInstructions& instructions) override;

protected:
    void OnStart() override;
    void HandleDestroy() override;

private:
    void PopulateShop();
    void OnShopInfoReceived();
    void FitContent();
    // The offers come when the first one's pictures are there.
    void PopulateOffers();
    void OnResourcesFetched(EventArgs& args);
    void ShowOffers();
    Ptr<PromotionInfo> OfferInView() const; // none without offers
    void UpdateOffersListTitle();
    void FocusOnOffer(int step);
    void OnLeftOfferButtonClicked() { FocusOnOffer(-1); }
    void OnRightOfferButtonClicked() { FocusOnOffer(1); }
    void OnBuyPromotionBundle(EventArgs& args);
    void FocusOnListIfNeeded();
    void ScrollTo(float distance);
    void OnTouched() { isTouched = true; }
    void OnCoinItemClicked(EventArgs& args);
    void OnPackInfoClicked(EventArgs& args);
    void OnPackBuyClicked(EventArgs& args);
    void OnBallItemClicked(EventArgs& args);
    void BuyPack(const PackShopItem& item);

    Ref<NLabel> coinsTitle;
    Ref<NLabel> packsTitle;
    Ref<NLabel> ballsTitle;
    Ref<NList> coinItemsList;
    Ref<NList> packItemsList;
    Ref<NList> ballsList;
    Ref<NLocalizedLabel> offerTitle;
    Ref<NGroup> offerTitleContainer;
    Ref<NScrollableList> offersList;
    Ref<NComponent> leftOfferButton;
    Ref<NComponent> rightOfferButton;
    Ref<GemsListControl> gemsControl;
    Ref<NDraggableContentHolder> draggablePanel;
    NavigationInstructions navigationInstructions;
    int shownOffer = -1; // the deal that was told to be seen last
    PaymentWait payment;
    bool isTouched = false; // then it no longer scrolls by itself
    inline static bool screenVisitedThisSession = false;

    REFLECTED(ShopScreen);
};
