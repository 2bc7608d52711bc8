#pragma once

#include "engine/components/BehaviourProxy.h"

// Opens a popup by its own sample, which developers can also call by name: `GallerySample command=GiftBoxPopup.ShowTest`.
class GallerySample final : public Kavrin::Util::EngineLib::BehaviourProxy {
protected:
    void HandleStart() override;

private:
    std::string command;
    std::vector<std::int32_t> numbers; // for the command

    REFLECTED(GallerySample);
};
