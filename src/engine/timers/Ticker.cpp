/*
 * Checks the clock in each update and dispatches the whole seconds once at least one has passed:
 * 2.7 s give a single event with 2.
 */
#include "engine/timers/Ticker.h"

#include "engine/frame/NEngineEvents.h"
#include "platform/scene/Time.h"

namespace Kavrin::Util::EngineLib {

Ticker::Ticker() : lastSample(Time::SinceStart()) {
    NEngineEvents::Update().Subscribe(Bind<&Ticker::OnUpdate>(this));
}

void Ticker::OnUpdate() {
    const double now = Time::SinceStart();
    const double elapsed = now - lastSample;
    if (elapsed < 1)
        return;
    Dispatch(TickEvent, TickEventArgs(int(elapsed)));
    lastSample = now;
}

} // namespace Kavrin::Util::EngineLib
