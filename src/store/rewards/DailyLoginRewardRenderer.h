#pragma once

#include "records/store/DailyLoginRewards.h"
#include "ui/components/NRendererOf.h"

class NLabel;
class PromotionPaymentItemRenderer;
class UISprite;

// A day of the calendar of gifts.
class DailyLoginRewardRenderer final : public NRendererOf<Ptr<DailyLoginRewardWrapper>> {
public:
    const Ptr<DailyLoginRewardWrapper>& Reward() const { return *Item(); }
    // Where its coins and gems fly from.
    Vector3 RewardPosition() const;
    // A tick for what was taken. The heading asks for more when a video doubles it.
    void AnimateClaiming(bool canBeDoubled);
    void AnimateDoubleClaim(Action onDone);

protected:
    void DataChanged(const Ptr<DailyLoginRewardWrapper>* day) override;

private:
    void Tick(Callback<void(float)> step, Action onDone);

    Ref<NComponent> checkmark;
    Ref<NLabel> day;
    Ref<UISprite> dayBackground;
    Ref<NComponent> mainComponent;
    Ref<UISprite> contentBackground;
    Ref<PromotionPaymentItemRenderer> promotionRenderer;
    Ref<UISprite> frame;
    std::string frameAhead;
    Ref<NComponent> glow;

    REFLECTED(DailyLoginRewardRenderer);
};
