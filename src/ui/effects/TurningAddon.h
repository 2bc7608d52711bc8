#pragma once

#include "ui/components/Addon.h"
#include "ui/components/NComponent.h"

// Turns a picture slowly about the middle of the group it lies in, as rays of light do behind what was won.
class TurningAddon final : public Addon<NComponent> {
protected:
    void HandleUpdate() override;

private:
    float speed = 12; // degrees in a second, clockwise
    float angle = 0;

    REFLECTED(TurningAddon);
};
