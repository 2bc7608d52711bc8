/*
 * Joins access to the one instance with an event source, so that listeners can subscribe to the
 * singleton itself.
 */
#pragma once

#include "engine/components/EventSource.h"
#include "engine/singletons/GenericSingleton.h"

namespace Kavrin::Util::Singleton {

// A singleton that is an event source.
template <class T, class I = T>
class GenericSingletonEventDispatcher : public GenericSingleton<T, I>, public EventManagement::EventSource {
public:
    const Lifetime& GetLifetime() const override { return lifetime; }

    void ClearEventDispatcher() { DropEventDispatcher(); }

protected:
    // With the singleton as target, neither bubbling nor cancelable.
    EventArgs DefaultEventArgs() { return EventArgs(this, false, false); }

private:
    Lifetime lifetime;
};

} // namespace Kavrin::Util::Singleton
