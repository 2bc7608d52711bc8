#pragma once

#include "platform/input/Input.h"

#include <string>

// What a finger, the mouse or a key did, as it goes to the user interface.
struct NEvent : GuiEvent {
    NEvent() = default;
    explicit NEvent(const GuiEvent& event) : GuiEvent(event) {}

    std::string ToString() const;
};
