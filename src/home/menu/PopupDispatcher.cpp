#include "home/menu/PopupDispatcher.h"

#include "engine/preferences/PreferenceVariables.h"
#include "events/EventsModel.h"
#include "events/saga/SagaAnnouncementPopup.h"
#include "events/saga/SagaFinishedPopup.h"
#include "events/saga/SagaProgressPopup.h"
#include "login/user/UserModelTX.h"
#include "store/widgets/EventInfoPopup.h"

void PopupDispatcher::ShowEvent(const Ptr<EventInfo>& event) {
    if (event->typeId == EventType::FreeKick)
        return EventInfoPopup::Show(event);
    const EventPhase phase = event->CurrentPhase();
    (phase == EventPhase::Announcement ? &SagaAnnouncementPopup::Show
     : phase == EventPhase::InProgress ? &SagaProgressPopup::Show
                                       : &SagaFinishedPopup::Show)(event);
}

void PopupDispatcher::DispatchEventsForShowing() {
    if (UserModelTX::Instance().RegisteredInThisSession())
        return;
    const Ptr<EventInfo> event = EventsModel::Instance().NextEventForInformingTheUser();
    if (!event)
        return;
    ShowEvent(event);
    Kavrin::Util::EngineLib::PreferenceVariables::GetLong(EventsModel::TimestampKey(event->eventId)).SetValue(EventInfo::Now());
}
