/*
 * Declares the events of a text field and the arguments that carry its text. The arguments own
 * their string, so a handler reads the text as it was when they were built, whatever is typed
 * later.
 */
#pragma once

#include "core/events/EventManager.h"

#include <string>

namespace Kavrin::Events {

struct TextChangedArgs : Util::EventManagement::EventManager::EventArgs {
    // Taken by value and moved on, so a temporary string is not copied.
    TextChangedArgs(Ref<Util::EventManagement::IEventDispatcher> target, std::string text, bool bubbles = true,
                    bool cancelable = true)
        : EventArgs(std::move(target), bubbles, cancelable), Text(std::move(text)) {}

    std::string Text;
};

struct TextSubmittedArgs : Util::EventManagement::EventManager::EventArgs {
    // Validity has no default, so whoever builds the arguments must decide it. A submitted text
    // may be invalid, and handlers have to look at Valid.
    TextSubmittedArgs(Ref<Util::EventManagement::IEventDispatcher> target, std::string text, bool valid,
                      bool bubbles = true, bool cancelable = true)
        : EventArgs(std::move(target), bubbles, cancelable), Text(std::move(text)), Valid(valid) {}

    std::string Text;
    bool Valid; // for the field it was typed into
};

} // namespace Kavrin::Events

// What a text field tells of itself.
struct TextInputEvents {
    using EventManager = Kavrin::Util::EventManagement::EventManager;

    inline static const EventManager::EventType OnFocus = EventManager::CreateEventType("OnTextInputFocused");
    inline static const EventManager::EventType OnTextChanged =
        EventManager::CreateEventType("OnTextChanged"); // TextChangedArgs
    inline static const EventManager::EventType OnTextSubmitted =
        EventManager::CreateEventType("OnTextSubmitted"); // TextSubmittedArgs
    // The text given here differs from the constant's name, as it does for OnFocus.
    inline static const EventManager::EventType OnTextInputCancelled =
        EventManager::CreateEventType("OnInputCancelled"); // EventArgs
};
