#pragma once

#include "engine/components/BehaviourProxy.h"

// Hints, coach and spotlights, which nothing else shows side by side.
class GalleryHints final : public Kavrin::Util::EngineLib::BehaviourProxy {
protected:
    void HandleStart() override;

private:
    void ShowMenuHints();
    void ShowMatchHints();
    Routine ShowCoachEverywhere();
    Routine ShowSpotlights();

    std::string what;

    REFLECTED(GalleryHints);
};
