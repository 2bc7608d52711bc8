#pragma once

#include "engine/components/BehaviourProxy.h"

// Opens a popup of the events with its sample.
class GalleryEvents final : public Kavrin::Util::EngineLib::BehaviourProxy {
protected:
    void HandleStart() override;

private:
    std::string what;
    bool hasPrices = true;

    REFLECTED(GalleryEvents);
};
