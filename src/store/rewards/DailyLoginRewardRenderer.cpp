#include "store/rewards/DailyLoginRewardRenderer.h"

#include "core/easing/EasingFunctions.h"
#include "settings/game/VisualSettings.h"
#include "store/offers/PromotionPaymentItemRenderer.h"
#include "ui/controls/NLabel.h"
#include "ui/render/images/UISprite.h"
#include "ui/render/text/UILabel.h"

using State = DailyLoginRewardWrapper::State;

DESCRIBE(DailyLoginRewardRenderer) {
    type.Base<NRenderer>()
        PRIVATE_FIELDS(DailyLoginRewardRenderer, checkmark, day, dayBackground, mainComponent, contentBackground,
                       promotionRenderer, frame, frameAhead, glow);
}

Vector3 DailyLoginRewardRenderer::RewardPosition() const { return promotionRenderer->PivotPosition(0.5f, 0.5f); }

void DailyLoginRewardRenderer::DataChanged(const Ptr<DailyLoginRewardWrapper>* data) {
    if (!data || !*data)
        return;
    const VisualSettings& colors = *VisualSettings::I();
    const bool isAhead = (*data)->RewardState == State::NotClaimable;
    const bool isOver = (*data)->RewardState == State::Completed;
    promotionRenderer->SetData(Value::Of(PaymentItemExtensions::GetPaymentItemFromDailyLoginReward(**data)));
    checkmark->SetVisible(isOver);
    day->SetKeyTemplate("daily_login_reward_day_" + std::to_string((*data)->Day));
    day->Label()->SetColor(isAhead ? Color::White : colors.DarkBlueText);
    dayBackground->SetColor(isAhead ? colors.DailyRewardDayBackground : colors.YellowStartsColor);
    contentBackground->SetSpriteName(isAhead ? "pack_sot_in_progress" : "pack_slot_ready");
    frame->SetSpriteName(isAhead ? frameAhead : isOver ? "panel_dark" : "panel_gold");
    glow->SetVisible(!isAhead && !isOver);
    mainComponent->SetAlpha(isOver ? 0.5f : 1);
    // What is over steps back, with its heading.
    dayBackground->SetColorOver(isOver ? Color32(20, 49, 127, 255) : Color32(0, 0, 0, 0));
    day->Label()->SetColorOver(isOver ? Color32(188, 208, 255, 255) : Color32(0, 0, 0, 0));
}

void DailyLoginRewardRenderer::Tick(Callback<void(float)> step, Action onDone) {
    checkmark->SetVisible(true);
    checkmark->ScaleFromCenter(3);
    AddAnimation01(Bind(this, [this, step](float progress) {
                       checkmark->ScaleFromCenter(3 - 2 * progress);
                       step(progress);
                   }),
                   Kavrin::Util::Easing::EasingFunctions::EaseInQuartic, 0.7f, 0, 0, AnimationType::Once, std::move(onDone));
}

void DailyLoginRewardRenderer::AnimateClaiming(bool canBeDoubled) {
    if (canBeDoubled) {
        day->SetKeyTemplate("daily_login_double_reward");
        day->Label()->SetColor(Color::White);
        dayBackground->SetColor(VisualSettings::I()->Purple);
    }
    Tick(Bind(this, [this](float progress) { promotionRenderer->SetAlpha(1 - progress / 2); }), nullptr);
}

void DailyLoginRewardRenderer::AnimateDoubleClaim(Action onDone) { Tick([](float) {}, std::move(onDone)); }
