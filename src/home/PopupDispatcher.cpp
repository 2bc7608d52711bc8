#include "home/PopupDispatcher.h"

#include "engine/preferences/PreferenceVariables.h"
#include "engine/preferences/Storage.h"
#include "events/EventsModel.h"
#include "events/saga/SagaAnnouncementPopup.h"
#include "events/saga/SagaFinishedPopup.h"
#include "events/saga/SagaProgressPopup.h"
#include "home/widgets/EventInfoPopup.h"
#include "login/user/UserModelTX.h"
#include "platform/base/Parse.h"
#include "store/rewards/CashbackClaimRewardPopup.h"
#include "store/rewards/CashbackPopup.h"

void PopupDispatcher::ShowEvent(const Ptr<EventInfo>& event) {
    if (event->typeId == EventType::FreeKick)
        return EventInfoPopup::Show(event);
    const EventPhase phase = event->CurrentPhase();
    (phase == EventPhase::Announcement ? &SagaAnnouncementPopup::Show
     : phase == EventPhase::InProgress ? &SagaProgressPopup::Show
                                       : &SagaFinishedPopup::Show)(event);
}

void PopupDispatcher::DisplayCashbackPopup(const Ptr<CashbackEvent>& event) {
    auto& storage = Kavrin::Util::EngineLib::Storage::Instance();
    constexpr const char* LastShown = "CashbackTimestamp";
    constexpr std::int64_t Day = 24 * 60 * 60 * 1000;
    if (!event)
        return;
    if (event->IsFinished())
        return CashbackClaimRewardPopup::Show(event->currentRewardInGems);
    const std::int64_t now = EventInfo::Now();
    if (storage.HasKey(LastShown) && now - TryParse<std::int64_t>(storage.GetStringForKey(LastShown)).value_or(0) < Day)
        return;
    storage.StoreStringForKey(LastShown, std::to_string(now));
    CashbackPopup::Show(event);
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
