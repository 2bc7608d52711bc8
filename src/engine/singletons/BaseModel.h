#pragma once

#include "engine/singletons/GenericSingletonEventDispatcher.h"

namespace Kavrin::BaseMVC {

// Base of the models: what the game knows, held once, with events for those who show it.
template <class T>
class BaseModel : public Util::Singleton::GenericSingletonEventDispatcher<T> {
public:
    virtual ~BaseModel() = default;

    // Here everyone who has subscribed is forgotten.
    virtual void Clear() { this->ClearEventDispatcher(); }
};

} // namespace Kavrin::BaseMVC
