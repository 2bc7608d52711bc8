#pragma once

#include "core/events/EventDispatcher.h"

// What popups tell everybody of their coming and going.
class Popup {
public:
    using EventManager = Kavrin::Util::EventManagement::EventManager;
    using EventDispatcher = Kavrin::Util::EventManagement::EventDispatcher;

    struct PopupStateChangedArgs;

    inline static const EventManager::EventType PopupOpeningStarted =
        EventManager::CreateEventType("Popup Opening Started");
    inline static const EventManager::EventType PopupOpened = EventManager::CreateEventType("Popup Opened");
    inline static const EventManager::EventType PopupClosingStarted =
        EventManager::CreateEventType("Popup Closing Started");
    inline static const EventManager::EventType PopupClosingEnded =
        EventManager::CreateEventType("Popup Closing Ended");

    // On it they are told, with PopupStateChangedArgs.
    static EventDispatcher& StaticEventDispatcher() {
        static EventDispatcher& dispatcher = *new EventDispatcher;
        return dispatcher;
    }
};

struct Popup::PopupStateChangedArgs : EventManager::EventArgs {
    explicit PopupStateChangedArgs(Ref<::Popup> popup) : EventArgs(&StaticEventDispatcher()), Popup(std::move(popup)) {}

    const Ref<::Popup> Popup;
};
