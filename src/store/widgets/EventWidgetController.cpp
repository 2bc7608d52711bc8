#include "store/widgets/EventWidgetController.h"

#include "content/pictures/TextureProviderTX.h"
#include "core/time/TimeUtils.h"
#include "events/EventsModel.h"
#include "home/menu/PopupDispatcher.h"
#include "online/feedback/ButtonClick.h"
#include "settings/localization/NLocalization.h"

DESCRIBE(EventWidgetController) { type.Base<WidgetController>(); }

void EventWidgetController::OnStart() {
    WidgetController::OnStart();
    SafeSubscribe(Ref<IEventDispatcher>(Notification()), HomeScreenNotification::TimerExpired,
                  Bind<&EventWidgetController::OnTimerExpired>(this));
    SafeSubscribe(Ref<IEventDispatcher>(&NLocalization::Instance()), NLocalization::LanguageChanged, Bind(this, [this] {
                      Forget();
                      UpdateEventInfo(Ptr<::EventInfo>(eventInfo));
                  }));
}

WidgetData EventWidgetController::CreateWidgetDataFromEventInfo(const ::EventInfo& event) {
    const std::string type = event.TypeName();
    return {.Id = event.eventId,
            .ImagePath = TextureProviderTX::GetEventHomeNotificationImage(type),
            .Title = NLocalization::Get("event" + type + "_" + event.eventId + "_home_notification_title"),
            .Deadline = Kavrin::Util::BaseLib::TimeUtils::EpochToLocal(event.CurrentPhaseEndTimestamp())};
}

void EventWidgetController::UpdateEventInfo(const Ptr<::EventInfo>& event) {
    eventInfo = event;
    Data.clear();
    if (event)
        Data.push_back(CreateWidgetDataFromEventInfo(*event));
    UpdateNotification();
}

void EventWidgetController::OnWidgetClicked(const WidgetData&) { OnEventInfoClicked(); }

void EventWidgetController::OnEventInfoClicked() {
    TellButtonClick("HomeScreen", "eventNotification");
    if (eventInfo)
        PopupDispatcher::ShowEvent(eventInfo);
}

void EventWidgetController::OnTimerExpired() {
    if (eventInfo)
        EventsModel::Instance().EventExpired(*eventInfo);
}
