/*
 * Registers the plain component bases with reflection, each under its direct base, up to
 * Component.
 */
#include "engine/components/BehaviourExtender.h"

namespace Kavrin::Util::EngineLib {

DESCRIBE(BehaviourExtender) {
    type.Base<Component>();
}

DESCRIBE(BehaviourEventDispatcher) {
    type.Base<BehaviourExtender>();
}

} // namespace Kavrin::Util::EngineLib

DESCRIBE(MissingScriptDummy) {
    type.Base<Kavrin::Util::EngineLib::BehaviourExtender>();
}
