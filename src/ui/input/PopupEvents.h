/*
 * Declares the event for a closing popup and its arguments, which carry the popup beside the
 * event's target.
 */
#pragma once

#include "core/events/EventManager.h"

class Popup;

namespace Kavrin::Events {

struct PopupEventArgs : Util::EventManagement::EventManager::EventArgs {
    PopupEventArgs(Ref<Util::EventManagement::IEventDispatcher> target, Ref<::Popup> popup, bool bubbles = true,
                   bool cancelable = true)
        : EventArgs(std::move(target), bubbles, cancelable), Popup(std::move(popup)) {}

    // The member bears the name of its type, so the type must be written with leading colons to be
    // found here.
    Ref<::Popup> Popup;
};

} // namespace Kavrin::Events

struct PopupEvents {
    using EventManager = Kavrin::Util::EventManagement::EventManager;

    // A popup closes, for whatever reason.
    inline static const EventManager::EventType Close =
        EventManager::CreateEventType("Close Button Clicked"); // PopupEventArgs
};
