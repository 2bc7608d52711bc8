#pragma once

#include "core/injection/InjectionMapper.h"

#include <atomic>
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

// Stands while the one T is made. Throws when that asks for itself meanwhile, since it would wait for ever.
template <class T>
class Making {
public:
    Making() {
        if (isUnderWay)
            throw InvalidOperationException(FullNameOf<T>() + " asks for itself while it is being made");
        isUnderWay = true;
    }
    Making(const Making&) = delete;
    Making& operator=(const Making&) = delete;
    ~Making() { isUnderWay = false; }

private:
    inline static thread_local bool isUnderWay = false;
};

//     class PopupManager : public GenericSingleton<PopupManager> { ... };
//     PopupManager::Instance().Show(popup);
//
// With a second type that one is what Instance gives, and T what implements it.
template <class T, class I = T>
class GenericSingleton {
public:
    static I& Instance() {
        if (I* const made = instance)
            return *made;
        const Making<I> making;
        static const Ptr<I>& created = *new Ptr<I>(Create());
        instance = created.Get();
        return *created;
    }

private:
    inline static std::atomic<I*> instance = nullptr;

    static Ptr<I> Create() {
        if constexpr (!std::is_same_v<T, I>)
            if (InjectionMapping::InjectionMapper::HasInstantiator<I>())
                return InjectionMapping::InjectionMapper::Instantiate<I>();
        return CreateInjected<T>();
    }
};

} // namespace Kavrin::Util::Singleton
