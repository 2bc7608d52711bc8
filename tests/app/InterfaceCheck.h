#pragma once

#include "platform/base/Ref.h"

#include <string>
#include <vector>

struct Device;
class NComponent;
class SceneObject;

// Finds what a player would take for broken on the screen that is shown now: a text that is cut, a sprite that is missing, a
// label or a button beyond the edge, a button that is too small, covered by another one or under the notch. What is hidden
// or clipped away doesn't count.
class InterfaceCheck {
public:
    explicit InterfaceCheck(const Device& device) : device(device) {}

    // Each fault with the object's path.
    std::vector<std::string> FindFaults();

private:
    void CheckLabel(const NComponent& component);
    void CheckSprite(const NComponent& component);
    void CheckButton(const NComponent& component);
    void CheckOverlaps();
    void Note(const NComponent& component, const std::string& what);

    const Device& device;
    std::vector<const NComponent*> buttons;
    std::vector<std::string> faults;
};
