#pragma once

#include "engine/components/BehaviourProxy.h"

// Takes its object away where the quality settings want fewer details.
class ObjectDetailController final : public Kavrin::Util::EngineLib::BehaviourProxy {
public:
    int DetaiReductionlIndex = 1; // from this reduction on

protected:
    void HandleWake() override;

    REFLECTED(ObjectDetailController);
};
