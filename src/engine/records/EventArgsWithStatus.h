/*
 * Event arguments with a success flag and a number beside it; neither is worked out from the
 * other, and the number is 0 unless the sender gives one.
 */
#pragma once

#include "core/events/EventManager.h"

namespace Kavrin::BaseMVC {

// Tells whether something succeeded.
struct EventArgsWithStatus : Util::EventManagement::EventManager::EventArgs {
    EventArgsWithStatus(Ref<Util::EventManagement::IEventDispatcher> target, bool isStatusOK, int status = 0,
                        bool bubbles = true, bool cancelable = true)
        : EventArgs(std::move(target), bubbles, cancelable), isStatusOK(isStatusOK), status(status) {}

    bool isStatusOK;
    int status;
};

} // namespace Kavrin::BaseMVC
