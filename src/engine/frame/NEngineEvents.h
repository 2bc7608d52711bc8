#pragma once

#include "core/delegates/NOrderedDelegate.h"
#include "platform/base/DateTime.h"

namespace Kavrin::Util::EngineLib {

// What the engine tells each frame and when the application's state changes. Everything that isn't a component of its own
// listens here. The functions ending in Delegate let the subscriber choose an order; the others subscribe at 0. For the
// main thread.
class NEngineEvents {
public:
    using Event = BaseLib::INDelegate<>;
    using OrderedEvent = BaseLib::INOrderedDelegate<>;

    // Before the updates of all components, and after their late ones.
    static Event& Update();
    static Event& LateFrame();
    static BaseLib::INDelegate<bool>& ApplicationChangedFocus();
    static Event& ApplicationEnteredBackground();
    static Event& ApplicationEnteredForeground();
    static Event& ApplicationQuit();
    // The frame has been drawn.
    static Event& EndOfFrame();

    static OrderedEvent& UpdateDelegate();
    static OrderedEvent& LateFrameDelegate();
    static BaseLib::INOrderedDelegate<bool>& ApplicationChangedFocusDelegate();
    static OrderedEvent& ApplicationEnteredBackgroundDelegate();
    static OrderedEvent& ApplicationEnteredForegroundDelegate();
    static OrderedEvent& ApplicationQuitDelegate();
    static OrderedEvent& EndOfFrameDelegate();

    // Set before the event is raised; at first the smallest date.
    static DateTime LastApplicationEnteredBackgroundTime();
    // At first the time when it is first asked for.
    static DateTime LastApplicationEnteredForegroundTime();

private:
    friend class NEngineProxy;

    static void TriggerUpdate();
    static void TriggerLateFrame();
    static void TriggerApplicationChangedFocus(bool isInFocus);
    static void TriggerApplicationEnteredBackground();
    static void TriggerApplicationEnteredForeground();
    static void TriggerApplicationQuit();
    static void TriggerEndOfFrame();
};

} // namespace Kavrin::Util::EngineLib
