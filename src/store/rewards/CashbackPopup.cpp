#include "store/rewards/CashbackPopup.h"

#include "core/time/NTime.h"
#include "core/time/TimeUtils.h"
#include "engine/debug/Commands.h"
#include "engine/frame/MainThreadInvoker.h"
#include "engine/timers/Ticker.h"
#include "menu/ApplicationTX.h"
#include "menu/header/MenuBackdrop.h"
#include "online/feedback/ButtonClick.h"
#include "settings/game/VisualSettings.h"
#include "settings/localization/TimeUtilsZu.h"
#include "ui/components/GuiUtil.h"
#include "ui/components/NGroup.h"
#include "ui/input/MouseEvents.h"
#include "ui/layout/NLayoutSettings.h"
#include "ui/render/images/UISprite.h"
#include "ui/render/text/UILabel.h"

using Kavrin::Util::BaseLib::NTime;
using Kavrin::Util::BaseLib::TimeUtils;
using Kavrin::Util::EngineLib::Ticker;

DESCRIBE(CashbackPopup) {
    type.Base<Popup>()
        PRIVATE_FIELDS(CashbackPopup, lblTimeLeft, lblCurrentAmountOfGems, lblCurrentRewardOfGems, btnGoToshop,
                       gemsSpentLabels, percentageLabels, progressBarFill, contentGroup);
    type MEMBER_COMMANDS(CashbackPopup, ShowTest, Show);
}

void CashbackPopup::Show(const Ptr<CashbackEvent>& event) {
    if (const auto& controller = PopupController::Instance())
        controller->ShowPopup(MakePtr<CashBackPopupData>(event));
}

void CashbackPopup::ShowImpl(const CashBackPopupData& data) {
    const auto popup = GuiUtil::InstantiatePopup<CashbackPopup>(
        "UITemplates/Torvane/Popups/CashBackPopup/CashBackPopup", MenuBackdrop::Blurred());
    popup->Initialize(data);
    popup->DisplayPopup();
}

void CashbackPopup::ShowTest() {
    const auto event = MakePtr<CashbackEvent>(CashbackEvent{.currentAmountOfGems = 15,
                                                            .milestones = {{10, 20}, {20, 40}, {40, 60}, {80, 80}, {160, 100}},
                                                            .currentRewardInGems = 45,
                                                            .remainingTimeInSeconds = 600});
    event->CalculateEndTimestamp();
    Show(event);
}

void CashbackPopup::Initialize(const CashBackPopupData& data) {
    eventData = data.Cashback;
    Kavrin::Util::EngineLib::MainThreadInvoker::InvokeAfterFrames(1, Bind<&CashbackPopup::Fill>(this));
}

static std::string InGems(std::int64_t amount) { return std::to_string(amount) + " {g}"; }

void CashbackPopup::Fill() {
    lblCurrentAmountOfGems->SetText(InGems(eventData->currentAmountOfGems));
    lblCurrentRewardOfGems->SetText(InGems(eventData->currentRewardInGems));
    const std::vector<CashbackMilestone>& steps = eventData->milestones;
    const std::size_t places = std::min(gemsSpentLabels.size(), percentageLabels.size());
    Ref<UILabel> reached;
    for (std::size_t i = 0; i < places; ++i) {
        const bool isThere = i < steps.size();
        gemsSpentLabels[i]->GetComponent<NComponent>()->SetVisible(isThere);
        percentageLabels[i]->GetComponent<NComponent>()->Parent()->SetVisible(isThere);
        if (!isThere)
            continue;
        gemsSpentLabels[i]->SetText(InGems(steps[i].gems));
        percentageLabels[i]->SetText(std::to_string(steps[i].percent) + "%");
        if (eventData->currentAmountOfGems >= steps[i].gems)
            reached = percentageLabels[i];
    }
    if (reached)
        reached->SetColor(VisualSettings::I()->NavigationRendererIconSelected);
    const Ref<NComponent> fill = progressBarFill->GetComponent<NComponent>();
    fill->SetVisibleAndEnabled(eventData->currentAmountOfGems > 0);
    fill->LayoutSettings()->TopOffset.SetRelative(1 - GetFillPercentage());
    fill->Parent()->ForceResize();
    UpdateTime();
    SafeSubscribe(btnGoToshop, MouseEvents::OnClick, Bind<&CashbackPopup::OnClickBtnGoToshop>(this));
    SafeSubscribe(&Ticker::Instance(), Ticker::TickEvent, Bind<&CashbackPopup::UpdateTime>(this));
}

float CashbackPopup::GetFillPercentage() const {
    const std::vector<CashbackMilestone>& steps = eventData->milestones;
    const float spent = float(eventData->currentAmountOfGems);
    float below = 0;
    for (std::size_t i = 0; i < steps.size(); ++i) {
        const float step = float(steps[i].gems);
        if (spent < step)
            return std::min(1.0f, (float(i) + (spent - below) / (step - below)) * 0.25f);
        below = step;
    }
    return 1;
}

void CashbackPopup::UpdateTime() {
    const TimeSpan left = TimeUtils::TimeSpanBetweenEpochs(eventData->EndTimestamp, TimeUtils::ToEpochTimestamp(NTime::UtcNow()));
    lblTimeLeft->SetText(TimeUtilsZu::GetRemainingTimeWithSpaces(std::max(left, TimeSpan())));
}

void CashbackPopup::OnClickBtnGoToshop() {
    TellButtonClick("cashbackPopup", "goToShop");
    ApplicationTX::Navigation()->Open(BaseScreen::Type::Shop, {{"FocusOnList", Value::Of(std::string("Gems"))}});
    Close(true);
}

void CashbackPopup::OnCloseClicked() {
    TellButtonClick("cashbackPopup", "close");
    Popup::OnCloseClicked();
}
