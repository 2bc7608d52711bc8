#pragma once

#include "engine/components/EventSource.h"
#include "platform/base/Reflect.h"
#include "platform/scene/SceneObject.h"

namespace Kavrin::Util::EngineLib {

// Plain base of components that own neither subscriptions nor timers nor tweens. See BehaviourProxy for those that do.
class BehaviourExtender : public Component {
    REFLECTED(BehaviourExtender);
};

// The same as an event source.
class BehaviourEventDispatcher : public BehaviourExtender, public EventManagement::EventSource {
public:
    const Lifetime& GetLifetime() const override { return Component::GetLifetime(); }

protected:
    void HandleDestroy() override { DropEventDispatcher(); }

    REFLECTED(BehaviourEventDispatcher);
};

} // namespace Kavrin::Util::EngineLib

// Stands where a component's code is missing, and removes itself.
class MissingScriptDummy final : public Kavrin::Util::EngineLib::BehaviourExtender {
protected:
    void HandleStart() override { DestroyImmediate(this); }

    REFLECTED(MissingScriptDummy);
};
