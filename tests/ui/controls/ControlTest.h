/*
 * Gives control tests a root with an 800 by 1422 page, controls made from templates, scripted
 * touches and event counters. Place and Play both run frames, so what they start has time to take
 * effect.
 */
#pragma once

#include "../InterfaceTest.h"

#include "platform/input/TouchScript.h"
#include "ui/input/CameraEventManager.h"

// A page with controls from their templates, and a finger.
class ControlTest : public InterfaceTest {
protected:
    // root must stay declared before page: members are built in that order, and page is made
    // inside root.
    ControlTest() : root(MakeRoot()), page(Add<NGroup>(root, "Page", 0, 0, 800, 1422)) {}

    template <class T>
    Ref<T> Place(std::string_view path, float x, float y) {
        const Ref<T> control = GuiUtil::InstantiateNComponent(page, path).As<T>();
        control->MoveTo(x, y);
        Step();
        return control;
    }
    void Play(std::string_view touches, double secondsAfterwards = 0.1) {
        TouchScript script(touches);
        // One frame more, so that the end is fed too: 1 s with 0.5 s after it is 91 frames, the
        // last at 90 / 60 = 1.5.
        const int frames = int((script.Duration() + secondsAfterwards) * 60) + 1;
        for (int frame = 0; frame < frames; ++frame) {
            script.Feed(frame / 60.0);
            Step();
        }
    }
    // Counts the events of a type.
    std::shared_ptr<int> Count(const Ref<NComponent>& source, NComponent::EventType type) {
        // Shared with the handler, so the counter lives as long as either holds it.
        auto count = std::make_shared<int>(0);
        source->Subscribe(type, Bind(this, [count] { ++*count; }));
        return count;
    }

    Ref<NRoot> root;
    Ref<NGroup> page;
};
