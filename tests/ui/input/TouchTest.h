#pragma once

#include "../InterfaceTest.h"

#include "ui/input/MouseEvents.h"

// A page with buttons, real fingers, and a diary of what the buttons were told.
class TouchTest : public InterfaceTest {
protected:
    TouchTest();

    // A component that takes touches and writes into the diary: "A:press A:click".
    Ref<NComponent> AddButton(const Ref<NGroup>& parent, const std::string& name, float x, float y, float width = 100,
                              float height = 100);
    void WriteDown(const Ref<NComponent>& component);
    // What was told since the last call.
    std::string Told() { return std::exchange(told, {}); }

    // Plays a touch script and the frames after it.
    void Play(std::string_view touches, double secondsAfterwards = 0.1);
    // Nobody is pressed and no error came up; a tap on a fresh button works.
    void ExpectThatAllIsWell();

    Ref<NRoot> root;
    Ref<NGroup> page;
    std::string told;
};
