/*
 * Registers the component with reflection as a kind of BehaviourProxy.
 */
#include "engine/components/KeepAcrossScenes.h"

namespace Kavrin::Util::EngineLib {

DESCRIBE(KeepAcrossScenes) {
    type.Base<BehaviourProxy>();
}

} // namespace Kavrin::Util::EngineLib
