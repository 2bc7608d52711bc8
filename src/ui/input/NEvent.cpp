/*
 * Writes an input event as one line of text, such as "Event type - KeyDown, position - (3.0, 4.0),
 * keycode - 65".
 */
#include "ui/input/NEvent.h"

#include "platform/base/Format.h"

static const char* NameOf(GuiEventType type) {
    switch (type) {
    case GuiEventType::MouseDown: return "MouseDown";
    case GuiEventType::MouseUp: return "MouseUp";
    case GuiEventType::MouseMove: return "MouseMove";
    case GuiEventType::MouseDrag: return "MouseDrag";
    case GuiEventType::KeyDown: return "KeyDown";
    case GuiEventType::KeyUp: return "KeyUp";
    case GuiEventType::ScrollWheel: return "ScrollWheel";
    }
    // Reached by a value that no case names.
    return "?";
}

std::string NEvent::ToString() const {
    std::string text = Format("Event type - {0}, position - ({1:0.0}, {2:0.0})", NameOf(type), mousePosition.x, mousePosition.y);
    // Code 0 stands for no key and adds nothing.
    if (keyCode != 0)
        text += ", keycode - " + std::to_string(keyCode);
    return text;
}
