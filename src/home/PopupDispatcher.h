#pragma once

#include "engine/singletons/GenericSingleton.h"
#include "platform/base/Ptr.h"

struct CashbackEvent;
struct EventInfo;

// What the player is shown unasked when the home screen starts: once a day each event.
class PopupDispatcher final : public Kavrin::Util::Singleton::GenericSingleton<PopupDispatcher> {
public:
    // Once a day, but its reward until it was claimed.
    void DisplayCashbackPopup(const Ptr<CashbackEvent>& event);
    // One at most.
    void DispatchEventsForShowing();
    // The popup that fits the event and its phase.
    static void ShowEvent(const Ptr<EventInfo>& event);
};
