#pragma once

#include "core/injection/InjectionMapper.h"

#include <type_traits>

// Services, models and settings that exist once, from their first use to the end of the process. The start-up may have
// registered another class to be used in their place.
namespace Kavrin::Util::Singleton {

// The registered factory's object, else a T. Throws when T can't be made without a factory.
template <class T>
Ptr<T> CreateInjected() {
    using InjectionMapping::InjectionMapper;
    if constexpr (std::is_default_constructible_v<T> && !std::is_abstract_v<T>)
        if (!InjectionMapper::HasInstantiator<T>())
            return MakePtr<T>();
    return InjectionMapper::Instantiate<T>();
}

//     class PopupManager : public GenericSingleton<PopupManager> { ... };
//     PopupManager::Instance().Show(popup);
//
// With a second type that one is what Instance gives, and T what implements it.
template <class T, class I = T>
class GenericSingleton {
public:
    static I& Instance() {
        static const Ptr<I>& instance = *new Ptr<I>(Create());
        return *instance;
    }

private:
    static Ptr<I> Create() {
        if constexpr (!std::is_same_v<T, I>)
            if (InjectionMapping::InjectionMapper::HasInstantiator<I>())
                return InjectionMapping::InjectionMapper::Instantiate<I>();
        return CreateInjected<T>();
    }
};

} // namespace Kavrin::Util::Singleton
