#pragma once

#include "ui/components/Addon.h"
#include "ui/components/NComponent.h"

#include <vector>

// Puts other components into the state of its own, so that one touch moves the looks of several.
class StateSyncAddon final : public Addon<NComponent> {
public:
    const std::vector<Ref<NComponent>>& ComponentsToSync() const { return componentsToSync; }
    void SetComponentsToSync(std::vector<Ref<NComponent>> value) { componentsToSync = std::move(value); }

protected:
    void HandleStart() override;

private:
    void OnStateChanged(IEventDispatcher::EventArgs& args);

    std::vector<Ref<NComponent>> componentsToSync;

    REFLECTED(StateSyncAddon);
};
