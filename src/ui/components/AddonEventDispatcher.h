#pragma once

#include "ui/components/Addon.h"

// An add-on with events of its own, which go no further.
template <class T>
class AddonEventDispatcher : public Addon<T>, public Kavrin::Util::EventManagement::EventSource {
public:
    using EventSource::EventType;
    using EventSource::IEventDispatcher;

    const Lifetime& GetLifetime() const override { return Component::GetLifetime(); }

protected:
    void HandleDestroy() override {
        Addon<T>::HandleDestroy();
        DropEventDispatcher();
    }

public:
    static void DescribeOwnType(TypeBuilder<AddonEventDispatcher>& type) { type.template Base<Addon<T>>(); }
};
