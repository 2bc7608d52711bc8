#pragma once

#include "ui/components/Addon.h"
#include "ui/components/NComponent.h"

// The ground beneath the top popup. A tap on it is the popup's default action.
class BackgroundDisabler final : public Addon<NComponent> {
protected:
    void HandleStart() override;

private:
    void OnClick(Kavrin::Util::EventManagement::EventManager::EventArgs& args);

    REFLECTED(BackgroundDisabler);
};
