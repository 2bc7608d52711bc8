#pragma once

#include "engine/components/BehaviourProxy.h"

namespace Kavrin::Util::EngineLib {

// Its scene object survives scene changes. For root objects.
class KeepAcrossScenes final : public BehaviourProxy {
protected:
    void HandleWake() override { GetSceneObject().KeepAcrossScenes(); }

    REFLECTED(KeepAcrossScenes);
};

} // namespace Kavrin::Util::EngineLib
