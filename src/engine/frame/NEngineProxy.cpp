/*
 * Turns the callbacks of one engine component into events of NEngineEvents, and messages from the
 * device into calls of NativeCallbacks. Init connects the invoker and the timers; without it,
 * actions handed to the main thread would wait forever. The end of a frame has no callback here,
 * so a routine raises it for as long as the component is enabled.
 */
#include "engine/frame/NEngineProxy.h"

#include "engine/frame/MainThreadInvoker.h"
#include "engine/frame/NEngineEvents.h"
#include "engine/frame/NativeCallbacks.h"
#include "engine/timers/NTimer.h"
#include "platform/scene/ComponentClass.h"

namespace Kavrin::Util::EngineLib {

// The method is registered under its name as a string, by which it is called from outside, so the
// two have to change together.
DESCRIBE(NEngineProxy) {
    type.Mark<RunsAroundOthers>()
        .Base<Singleton::GenericBehaviourSingletonBase>()
        .Method<&NEngineProxy::ExecuteByNativeCode>("ExecuteByNativeCode");
}

void NEngineProxy::ExecuteByNativeCode(const std::string& callbackIdDollarParameter) {
    NativeCallbacks::ExecuteByNativeCode(callbackIdDollarParameter);
}

void NEngineProxy::Init() {
    // Other threads may be the first to use these.
    MainThreadInvoker::Initialize();
    NTimer::Initialize();
}

void NEngineProxy::HandleEnable() {
    endOfFrameLoop = StartRoutine(RaiseEndOfFrame());
}

void NEngineProxy::HandleDisable() {
    // Without this, enabling the component again would start a second loop beside the first, and
    // the event would come twice a frame.
    endOfFrameLoop.Stop();
}

Routine NEngineProxy::RaiseEndOfFrame() {
    while (IsEnabled()) {
        // Waits first, so even the first event follows a drawn frame.
        co_yield WaitForEndOfFrame();
        NEngineEvents::TriggerEndOfFrame();
    }
}

void NEngineProxy::HandleUpdate() {
    NEngineEvents::TriggerUpdate();
}

void NEngineProxy::HandleLateUpdate() {
    NEngineEvents::TriggerLateFrame();
}

void NEngineProxy::HandleFocus(bool hasFocus) {
    NEngineEvents::TriggerApplicationChangedFocus(hasFocus);
}

void NEngineProxy::HandlePause(bool isPaused) {
    if (isPaused)
        NEngineEvents::TriggerApplicationEnteredBackground();
    else
        NEngineEvents::TriggerApplicationEnteredForeground();
}

void NEngineProxy::HandleQuit() {
    GenericBehaviourSingleton::HandleQuit();
    NEngineEvents::TriggerApplicationQuit();
}

} // namespace Kavrin::Util::EngineLib
