#pragma once

#include "core/containers/NLazy.h"
#include "engine/components/BehaviourProxy.h"

// Extends a component on the same scene object: what draws it, its panel, what follows its state.
template <class T>
class Addon : public Kavrin::Util::EngineLib::BehaviourProxy {
public:
    // Throws when there is none.
    Ref<T> MyComponent() const {
        if (IsLookupNeeded()) {
            LookUp();
            if (!myComponent.Value())
                throw Exception("Must have NComponent.");
        }
        return myComponent.Value();
    }
    bool MyComponentExists() const {
        if (!IsDestroyed() && IsLookupNeeded())
            LookUp();
        return bool(myComponent.Value());
    }

protected:
    void HandleStart() override {}
    void HandleDestroy() override {
        BehaviourProxy::HandleDestroy();
        myComponent.ClearValue();
    }

private:
    // One that found nothing isn't made again.
    bool IsLookupNeeded() const { return !myComponent.IsAssigned() || myComponent.Value().GetLink().IsDead(); }
    void LookUp() const { myComponent = GetComponent<T>(); }

    mutable Kavrin::Util::BaseLib::NLazy<Ref<T>> myComponent;

public:
    static void DescribeOwnType(TypeBuilder<Addon>& type) { type.template Base<BehaviourProxy>(); }
};
