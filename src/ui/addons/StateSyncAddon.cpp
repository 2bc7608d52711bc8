/*
 * Hands its component's state on to a list of others: HandleStart subscribes to the state event,
 * and OnStateChanged sets each new state on every listed component.
 */
#include "ui/addons/StateSyncAddon.h"

DESCRIBE(StateSyncAddon) {
    type.Base<Addon<NComponent>>().PrivateField("componentsToSync", &StateSyncAddon::componentsToSync);
}

void StateSyncAddon::HandleStart() {
    SafeSubscribe(MyComponent(), NComponent::UIStateChanged, Bind<&StateSyncAddon::OnStateChanged>(this));
}

void StateSyncAddon::OnStateChanged(IEventDispatcher::EventArgs& args) {
    // Arguments of another type give null here and are ignored.
    const auto* const change = dynamic_cast<NComponent::UIStateChangedEventArgs*>(&args);
    if (!change)
        return;
    const NComponent::UIState state = change->NewState;
    // Handlers may change the list.
    const std::vector<Ref<NComponent>> synced = componentsToSync;
    for (const Ref<NComponent>& component : synced)
        if (component)
            component->SetCurrentUIState(state);
}
