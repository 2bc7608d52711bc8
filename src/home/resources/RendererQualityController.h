#pragma once

#include "engine/components/BehaviourProxy.h"

// Marks what templates draw in several qualities. It does nothing by itself.
class RendererQualityController final : public Kavrin::Util::EngineLib::BehaviourProxy {
    REFLECTED(RendererQualityController);
};
