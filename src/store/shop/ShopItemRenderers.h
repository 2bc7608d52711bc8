#pragma once

#include "records/store/ShopRecords.h"
#include "records/store/TokenOffer.h"
#include "ui/components/NRendererOf.h"

class NLocalizedLabel;

// Gems for real money.
class GemItemRenderer final : public NRendererOf<Ptr<Kavrin::Payments::TokenOffer>> {
protected:
    void DataChanged(const Ptr<Kavrin::Payments::TokenOffer>* offer) override;

private:
    Ref<NComponent> gemImage;
    Ref<NComponent> percentageLabel;
    Ref<NGroup> percentageGroup;
    Ref<NComponent> oldAmountLabel; // in its struck-through row
    Ref<NComponent> newAmountLabel;
    Ref<NComponent> packagePriceLabel;

    REFLECTED(GemItemRenderer);
};

// Coins for gems.
class CoinItemRenderer final : public NRendererOf<Ptr<CoinShopItem>> {
protected:
    void DataChanged(const Ptr<CoinShopItem>* offer) override;

private:
    Ref<NComponent> coinsImage;
    Ref<NComponent> percentageLabel;
    Ref<NGroup> percentageGroup;
    Ref<NComponent> amountLabel;
    Ref<NComponent> packagePriceLabel;
    Ref<NGroup> oldAmountGroup;
    Ref<NComponent> oldAmountLabel;

    REFLECTED(CoinItemRenderer);
};

// A pack for gems. Its picture tells what is in it, its price buys it.
class PackItemRenderer final : public NRendererOf<Ptr<PackShopItem>> {
public:
    inline static const EventType OpenPackContentPopup =
        Kavrin::Util::EventManagement::EventManager::CreateEventType("OpenPackContentPopup");
    inline static const EventType BuyPackInstantly =
        Kavrin::Util::EventManagement::EventManager::CreateEventType("BuyPackInstantly");

protected:
    void DataChanged(const Ptr<PackShopItem>* offer) override;

private:
    void OnContentClicked() { Dispatch(OpenPackContentPopup); }
    void OnPriceClicked() { Dispatch(BuyPackInstantly); }

    Ref<NGroup> content;
    Ref<NGroup> buttonGroup;
    Ref<NComponent> packImage;
    Ref<NLocalizedLabel> levelLabel;
    Ref<NComponent> priceLabel;
    Ref<NLocalizedLabel> typeLabel;

    REFLECTED(PackItemRenderer);
};
