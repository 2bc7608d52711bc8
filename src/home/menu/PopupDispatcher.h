#pragma once

#include "engine/singletons/GenericSingleton.h"
#include "platform/base/Ptr.h"

struct EventInfo;

// What the player is shown unasked when the home screen starts: once a day each event.
class PopupDispatcher final : public Kavrin::Util::Singleton::GenericSingleton<PopupDispatcher> {
public:
    // One at most.
    void DispatchEventsForShowing();
    // The popup that fits the event and its phase.
    static void ShowEvent(const Ptr<EventInfo>& event);
};
