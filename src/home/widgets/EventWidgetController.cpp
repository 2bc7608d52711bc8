#include "home/widgets/EventWidgetController.h"

#include "content/pictures/TextureProviderTX.h"
#include "core/time/TimeUtils.h"
#include "events/EventsModel.h"
#include "home/PopupDispatcher.h"
#include "online/feedback/ButtonClick.h"
#include "settings/localization/NLocalization.h"
#include "store/rewards/CashbackModel.h"
#include "store/rewards/CashbackPopup.h"

#include <limits>

using Kavrin::Util::BaseLib::TimeUtils;

const std::string EventWidgetController::CashBackId = std::to_string(std::numeric_limits<std::int64_t>::max());

DESCRIBE(EventWidgetController) { type.Base<WidgetController>(); }

void EventWidgetController::OnStart() {
    WidgetController::OnStart();
    SafeSubscribe(Notification(), HomeScreenNotification::TimerExpired,
                  Bind<&EventWidgetController::OnTimerExpired>(this));
    SafeSubscribe(&NLocalization::Instance(), NLocalization::LanguageChanged, Bind<&EventWidgetController::Localize>(this));
}

void EventWidgetController::Localize() {
    Forget();
    Data.clear();
    UpdateCashBack(CashbackModel::Instance().Data);
    UpdateEventInfo(Ptr<::EventInfo>(eventInfo));
}

WidgetData EventWidgetController::CreateWidgetDataFromEventInfo(const ::EventInfo& event) {
    const std::string type = event.TypeName();
    return {.Id = event.eventId,
            .ImagePath = TextureProviderTX::GetEventHomeNotificationImage(type),
            .Title = NLocalization::Get("event" + type + "_" + event.eventId + "_home_notification_title"),
            .Deadline = TimeUtils::EpochToLocal(event.CurrentPhaseEndTimestamp())};
}

WidgetData EventWidgetController::CreateWidgetDataFromCashBack(const CashbackEvent& event) {
    return {.Id = CashBackId,
            .ImagePath = "Torvane/Textures/Home Screen Notifications/cash_back",
            .Title = NLocalization::Get("cashback_title"),
            .Deadline = TimeUtils::EpochToLocal(event.EndTimestamp)};
}

void EventWidgetController::UpdateEventInfo(const Ptr<::EventInfo>& event) {
    eventInfo = event;
    std::erase_if(Data, [](const WidgetData& item) { return item.Id != CashBackId; });
    if (event)
        Data.insert(Data.begin(), CreateWidgetDataFromEventInfo(*event));
    UpdateNotification();
}

void EventWidgetController::UpdateCashBack(const Ptr<CashbackEvent>& event) {
    if (bool(event) == Holds(CashBackId))
        return;
    if (event)
        Data.push_back(CreateWidgetDataFromCashBack(*event));
    else
        std::erase_if(Data, [](const WidgetData& item) { return item.Id == CashBackId; });
    UpdateNotification();
}

void EventWidgetController::OnWidgetClicked(const WidgetData& item) {
    if (item.Id != CashBackId)
        return OnEventInfoClicked();
    if (const Ptr<CashbackEvent>& event = CashbackModel::Instance().Data)
        CashbackPopup::Show(event);
}

void EventWidgetController::OnEventInfoClicked() {
    TellButtonClick("HomeScreen", "eventNotification");
    if (eventInfo)
        PopupDispatcher::ShowEvent(eventInfo);
}

// A phase is over, which may not be the last one.
void EventWidgetController::OnTimerExpired() {
    if (!eventInfo || CurrentlyDisplayedData()->Id == CashBackId)
        return;
    if (eventInfo->IsFinished())
        return EventsModel::Instance().EventExpired(*eventInfo);
    Forget();
    UpdateEventInfo(Ptr<::EventInfo>(eventInfo));
}
