#pragma once

#include "engine/components/BehaviourExtender.h"

class NGroup;

// Gives a group back the size that a scaler above it made larger. It does so once, when it starts.
class ReverseUIScalerV2 final : public Kavrin::Util::EngineLib::BehaviourExtender {
public:
    Ref<NGroup> reversScaleGroup;
    // The group with the scaler. Without one it is the nearest above.
    Ref<NGroup> uiScaler;

protected:
    void HandleStart() override;

    REFLECTED(ReverseUIScalerV2);
};
