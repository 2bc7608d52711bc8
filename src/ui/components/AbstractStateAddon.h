#pragma once

#include "ui/components/Addon.h"
#include "ui/components/NComponent.h"

// All that follow the state of their component. One whose subscriptions are ended goes on showing the last state.
class StateAddon : public Addon<NComponent> {
public:
    static void DescribeOwnType(TypeBuilder<StateAddon>& type) { type.Base<Addon<NComponent>>(); }
};

// Shows the state of its component on something: a sprite, a colour, a place. T is what it changes.
template <class T>
class AbstractStateAddon : public StateAddon {
public:
    using UIState = NComponent::UIState;

    // From now on it shows this state, whatever the component does.
    void ActLikeInState(UIState state) {
        fakeState = true;
        stateToFake = state;
        UpdateState(state);
    }
    void DontAct() {
        fakeState = false;
        UpdateState(MyComponent()->CurrentUIState());
    }

    virtual Ref<T> Target() const = 0;
    virtual void SetTarget(const Ref<T>& value) = 0;

protected:
    virtual void OnAwake() {}
    virtual void OnStart() {}
    virtual void OnStateChangedHandler(IEventDispatcher::EventArgs& args) {
        const auto* change = dynamic_cast<const NComponent::UIStateChangedEventArgs*>(&args);
        UpdateState(fakeState || !change ? stateToFake : change->NewState);
    }
    virtual void UpdateState(UIState state) = 0;

    // Takes another value for a state, and shows it when the component is in that state.
    template <class V>
    void ChangeValue(V& field, const std::type_identity_t<V>& value, UIState state) {
        if (field == value)
            return;
        field = value;
        if (MyComponent()->CurrentUIState() == state)
            UpdateState(state);
    }
    // Shows the current state on another target.
    void ChangeTarget(Ref<T>& field, const Ref<T>& value) {
        if (field == value)
            return;
        field = value;
        UpdateState(MyComponent()->CurrentUIState());
    }

    void HandleWake() override { OnAwake(); }
    void HandleStart() override {
        if (Target())
            UpdateState(fakeState ? stateToFake : MyComponent()->CurrentUIState());
        SafeSubscribe(MyComponent(), NComponent::UIStateChanged, Bind<&AbstractStateAddon::OnStateChangedHandler>(this));
        OnStart();
    }

private:
    bool fakeState = false;
    UIState stateToFake = UIState::Normal;

public:
    static void DescribeOwnType(TypeBuilder<AbstractStateAddon>& type) { type.template Base<StateAddon>(); }
};
