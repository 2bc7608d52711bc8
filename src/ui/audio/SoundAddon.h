#pragma once

#include "ui/components/Addon.h"
#include "ui/components/NComponent.h"

// Sounds of the audio middleware for a finger on a component. An empty name is silent.
class SoundAddon final : public Addon<NComponent> {
public:
    std::string ClickSound;
    std::string PressSound;
    std::string HoverSound;

protected:
    void HandleStart() override;

    REFLECTED(SoundAddon);
};
