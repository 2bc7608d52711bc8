#pragma once

#include "engine/components/BehaviourProxy.h"

// Opens the result of a match of two with a sample.
class GalleryDuels final : public Kavrin::Util::EngineLib::BehaviourProxy {
protected:
    void HandleStart() override;

private:
    std::string what; // won, pack, full, lost, level, friend

    REFLECTED(GalleryDuels);
};
