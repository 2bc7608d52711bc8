#pragma once

#include "platform/base/Lifetime.h"
#include "platform/base/Object.h"

#include <cstddef>
#include <functional>
#include <type_traits>

[[noreturn]] void ThrowNoneReference();
[[noreturn]] void ThrowMissingReference();

// Where an object keeps its lifetime. Interfaces have none of their own; the engine object behind them has.
template <class T>
Link LinkTo(const T* object) {
    if (!object)
        return {};
    if constexpr (requires { object->GetLifetime(); })
        return object->GetLifetime().GetLink();
    else if (const auto* engineObject = dynamic_cast<const Object*>(object))
        return engineObject->GetLifetime().GetLink();
    else
        ThrowMissingReference();
}

// A reference that owns nothing: it reads as none from the moment its object is destroyed, and throws when it is used
// then. For engine objects and for event sources.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* object) : object(object), link(LinkTo(object)) {}

    template <class U>
        requires std::is_convertible_v<U*, T*>
    Ref(const Ref<U>& other) : object(other.Get()), link(object ? other.GetLink() : Link()) {}

    T* operator->() const { return Checked(); }
    T& operator*() const { return *Checked(); }

    // The object, or nullptr when there is none or it was destroyed.
    T* Get() const { return link.IsAlive() ? object : nullptr; }
    explicit operator bool() const { return link.IsAlive(); }

    // The same object seen as another type, or none when it is not one.
    template <class U>
    Ref<U> As() const {
        return Ref<U>(dynamic_cast<U*>(Get()));
    }

    const Link& GetLink() const { return link; }
    // Stays the same after the object was destroyed: the key of maps and sets.
    std::uint64_t Identity() const { return link.Identity(); }

    template <class U>
    friend bool operator==(const Ref& left, const Ref<U>& right) {
        return left.Get() == right.Get();
    }
    friend bool operator==(const Ref& left, const T* right) { return left.Get() == right; }
    friend bool operator==(const Ref& left, std::nullptr_t) { return !left; }

private:
    T* Checked() const {
        if (!link.IsAlive()) [[unlikely]] {
            if (!object)
                ThrowNoneReference();
            ThrowMissingReference();
        }
        return object;
    }

    T* object = nullptr;
    Link link;
};

template <class T>
struct std::hash<Ref<T>> {
    std::size_t operator()(const Ref<T>& reference) const { return std::hash<std::uint64_t>()(reference.Identity()); }
};

template <class T>
struct std::equal_to<Ref<T>> {
    bool operator()(const Ref<T>& left, const Ref<T>& right) const { return left.Identity() == right.Identity(); }
};
