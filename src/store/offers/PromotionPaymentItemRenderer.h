#pragma once

#include "store/offers/PaymentItemExtensions.h"
#include "ui/components/NRendererOf.h"

class NBaseList;
class NLocalizedLabel;
class UISprite;

// One thing of an offer or a reward.
class PromotionPaymentItemRenderer final : public NRendererOf<Ptr<PaymentItemRendererData>> {
public:
    // The player wants to know what is in the pack. Whoever holds the item lets OnPromotionPackClick answer.
    inline static const EventType PromotionPackClick =
        Kavrin::Util::EventManagement::EventManager::CreateEventType("PromotionPackClick");
    struct PromotionPackClickEventArgs;
    static void OnPromotionPackClick(EventArgs& args);

    // Where its coins or gems fly from.
    Vector3 ImagePosition() const;
    // Of the first item in the list with some of that currency.
    static Vector3 PlaceOf(std::int64_t Currencies::*currency, const NBaseList& items);

protected:
    void OnStart() override;
    void DataChanged(const Ptr<PaymentItemRendererData>* data) override;

private:
    void ShowBall(BallType ball);
    void ShowPlayer(const Ptr<Player>& player, int id);
    void OnRendererClick();

    Ref<NLocalizedLabel> title;
    Ref<NGroup> standardContent; // coins, gems and packs
    Ref<NLocalizedLabel> description;
    Ref<UITexture> image;
    Ref<UISprite> infoIcon; // of a pack
    Ref<NGroup> playerContent;
    Ref<NComponent> playerBackground;
    Ref<UILabel> playerQuality;
    Ref<UILabel> playerPosition;
    Ref<UILabel> playerName;
    Ref<NComponent> playerImage;
    Ref<NGroup> ballContent;
    Ref<UILabel> ballName;
    Ref<NComponent> ballImage;

    REFLECTED(PromotionPaymentItemRenderer);
};

struct PromotionPaymentItemRenderer::PromotionPackClickEventArgs : EventArgs {
    PromotionPackClickEventArgs(Ref<IEventDispatcher> target, const PackPaymentItem& pack)
        : EventArgs(std::move(target)), Pack(pack) {}

    const PackPaymentItem Pack;
};
