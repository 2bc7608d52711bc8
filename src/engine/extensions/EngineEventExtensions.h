/*
 * Reads the wheel's movement and the pressed button from an interface event.
 */
#pragma once

#include "platform/input/Input.h"

namespace Kavrin::Util::EngineLib::EngineEventExtensions {

inline float ScrollWheelValue(const GuiEvent& event) {
    // A delta of 30 gives about 1.
    return event.delta.y * 0.033333335f;
}

inline bool FirstButton(const GuiEvent& event) {
    return event.button == 0;
}

} // namespace Kavrin::Util::EngineLib::EngineEventExtensions
