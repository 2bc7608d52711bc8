#pragma once

#include "platform/scene/Routine.h"

namespace Kavrin::Util::Routines {

// Waits while work is pending. Made with MakePtr; main thread only.
//
//     Load(first, Bind<&RoutineSemaphore::Notify>(semaphore));
//     Load(second, Bind<&RoutineSemaphore::Notify>(semaphore));
//     co_yield semaphore->WaitFor(2);
class RoutineSemaphore : public WaitInstruction, public std::enable_shared_from_this<RoutineSemaphore> {
public:
    explicit RoutineSemaphore(int initialCount) : counter(initialCount) {}

    Ptr<RoutineSemaphore> Wait() { return WaitFor(1); }
    Ptr<RoutineSemaphore> WaitFor(int count) {
        counter += count;
        return shared_from_this();
    }
    // May come before the wait for it.
    void Notify() { --counter; }

    bool KeepWaiting() override { return counter > 0; }

private:
    int counter;
};

inline void NotifyIfNotNull(const Ptr<RoutineSemaphore>& semaphore) {
    if (semaphore)
        semaphore->Notify();
}

} // namespace Kavrin::Util::Routines
