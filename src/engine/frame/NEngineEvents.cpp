/*
 * Holds one delegate for each engine event and passes on what NEngineProxy triggers. Each event
 * can be reached through two functions, which return the same delegate under a plain or an ordered
 * interface, so listeners from both end up in one list. The two changes between background and
 * foreground also record their time, before the listeners are called. All of it lives in one
 * shared object, made at first use.
 */
#include "engine/frame/NEngineEvents.h"

#include "core/time/NTime.h"

namespace Kavrin::Util::EngineLib {

namespace {

struct Events {
    BaseLib::NOrderedDelegate<> update;
    BaseLib::NOrderedDelegate<> lateFrame;
    BaseLib::NOrderedDelegate<bool> changedFocus;
    BaseLib::NOrderedDelegate<> enteredBackground;
    BaseLib::NOrderedDelegate<> enteredForeground;
    BaseLib::NOrderedDelegate<> quit;
    BaseLib::NOrderedDelegate<> endOfFrame;
    DateTime backgroundTime;
    // Taken when any function here first needs the events, be it only to subscribe. So until the
    // first return from the background this is roughly the time when the events came into use.
    DateTime foregroundTime = BaseLib::NTime::Now();
};

Events& GetEvents() {
    // Never deleted, so that objects destroyed at the end of the program can still reach their
    // events.
    static Events& events = *new Events;
    return events;
}

} // namespace

NEngineEvents::Event& NEngineEvents::Update() { return GetEvents().update; }
NEngineEvents::Event& NEngineEvents::LateFrame() { return GetEvents().lateFrame; }
BaseLib::INDelegate<bool>& NEngineEvents::ApplicationChangedFocus() { return GetEvents().changedFocus; }
NEngineEvents::Event& NEngineEvents::ApplicationEnteredBackground() { return GetEvents().enteredBackground; }
NEngineEvents::Event& NEngineEvents::ApplicationEnteredForeground() { return GetEvents().enteredForeground; }
NEngineEvents::Event& NEngineEvents::ApplicationQuit() { return GetEvents().quit; }
NEngineEvents::Event& NEngineEvents::EndOfFrame() { return GetEvents().endOfFrame; }

// The same objects as above: an order chosen here also counts against the listeners that
// subscribed through the plain functions.
NEngineEvents::OrderedEvent& NEngineEvents::UpdateDelegate() { return GetEvents().update; }
NEngineEvents::OrderedEvent& NEngineEvents::LateFrameDelegate() { return GetEvents().lateFrame; }
BaseLib::INOrderedDelegate<bool>& NEngineEvents::ApplicationChangedFocusDelegate() { return GetEvents().changedFocus; }
NEngineEvents::OrderedEvent& NEngineEvents::ApplicationEnteredBackgroundDelegate() { return GetEvents().enteredBackground; }
NEngineEvents::OrderedEvent& NEngineEvents::ApplicationEnteredForegroundDelegate() { return GetEvents().enteredForeground; }
NEngineEvents::OrderedEvent& NEngineEvents::ApplicationQuitDelegate() { return GetEvents().quit; }
NEngineEvents::OrderedEvent& NEngineEvents::EndOfFrameDelegate() { return GetEvents().endOfFrame; }

DateTime NEngineEvents::LastApplicationEnteredBackgroundTime() { return GetEvents().backgroundTime; }
DateTime NEngineEvents::LastApplicationEnteredForegroundTime() { return GetEvents().foregroundTime; }

// The triggers are private and meant for NEngineProxy, a friend. Listeners run inside the call,
// before it returns.
void NEngineEvents::TriggerUpdate() { GetEvents().update.Dispatch(); }
void NEngineEvents::TriggerLateFrame() { GetEvents().lateFrame.Dispatch(); }
void NEngineEvents::TriggerApplicationChangedFocus(bool isInFocus) { GetEvents().changedFocus.Dispatch(isInFocus); }

void NEngineEvents::TriggerApplicationEnteredBackground() {
    // A listener that asks for the time must get this one and not that of the previous change.
    GetEvents().backgroundTime = BaseLib::NTime::Now();
    GetEvents().enteredBackground.Dispatch();
}

void NEngineEvents::TriggerApplicationEnteredForeground() {
    // The background time stays as it was, so a listener can work out how long the application was
    // away: left at second 100 and back at 130 makes 30.
    GetEvents().foregroundTime = BaseLib::NTime::Now();
    GetEvents().enteredForeground.Dispatch();
}

void NEngineEvents::TriggerApplicationQuit() { GetEvents().quit.Dispatch(); }
void NEngineEvents::TriggerEndOfFrame() { GetEvents().endOfFrame.Dispatch(); }

} // namespace Kavrin::Util::EngineLib
