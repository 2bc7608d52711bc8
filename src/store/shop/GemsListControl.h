#pragma once

#include "store/rewards/StateAfterReward.h"
#include "store/shop/PaymentWait.h"
#include "ui/components/NGroup.h"
#include "ui/input/InputEventManager.h"
#include "ui/lists/NList.h"

class FlyingCurrencyTargetDummy;
class NLabel;

// The gems that are sold for real money. A tap on some buys them, and they fly into the purse.
class GemsListControl final : public NGroup {
public:
    inline static const EventType PaymentSuccess =
        Kavrin::Util::EventManagement::EventManager::CreateEventType("PaymentSuccess");
    inline static const EventType PaymentFailed =
        Kavrin::Util::EventManagement::EventManager::CreateEventType("PaymentFailed");

    // None without a title.
    Ref<NComponent> Title() const;
    // The tag is the screen's name in reports. Without gems to sell it takes no room.
    void Initialize(bool showTitle, const std::string& trackingTag);

protected:
    void HandleDestroy() override;

private:
    void PopulateWithGemItems(bool showTitle);
    void OnGemItemClicked(EventArgs& args);
    void OnGemsPurchaseStopped();
    void OnGemsPaymentCompleted(const StateAfterPayment& after, const StateBeforePayment& before);
    void OnGemsShown();

    Ref<NList> gemItemsList;
    Ref<NLabel> gemsTitle;
    Vector3 boughtGemsStartPosition;
    std::string trackingTag;
    Ref<FlyingCurrencyTargetDummy> dummyFlyingCirrencyTarget;
    PaymentWait payment;

    REFLECTED(GemsListControl);
};
