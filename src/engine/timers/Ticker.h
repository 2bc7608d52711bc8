#pragma once

#include "engine/singletons/GenericSingletonEventDispatcher.h"

namespace Kavrin::Util::EngineLib {

// Tells about once per second how many whole seconds have passed. What is left of the last one is dropped, so countdowns
// are shown from the clock, not by counting ticks.
class Ticker final : public Singleton::GenericSingletonEventDispatcher<Ticker> {
public:
    inline static const EventType TickEvent = EventManagement::EventManager::CreateEventType("TickEvent");

    struct TickEventArgs : EventArgs {
        explicit TickEventArgs(int elapsedTicks) : EventArgs(&Instance(), false, false), elapsedTicks(elapsedTicks) {}

        int elapsedTicks;
    };

    Ticker();

private:
    void OnUpdate();

    double lastSample;
};

} // namespace Kavrin::Util::EngineLib
