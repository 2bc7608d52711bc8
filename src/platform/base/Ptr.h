/*
 * Wraps std::shared_ptr so that using an empty pointer throws through ThrowNoneReference instead
 * of being undefined behaviour. Both dereferencing operators go through Checked, while Get and
 * Shared hand out what is held without a check. MakePtr builds new objects, and equality and the
 * hash both go by address, so two equal objects at different addresses are different keys.
 */
#pragma once

#include <cstddef>
#include <functional>
#include <memory>
#include <type_traits>
#include <utility>

[[noreturn]] void ThrowNoneReference();

// Shared ownership of data that several holders change. Throws when it is none.
template <class T>
class Ptr {
public:
    using element_type = T;

    Ptr() = default;
    Ptr(std::nullptr_t) {}
    Ptr(std::shared_ptr<T> object) : object(std::move(object)) {}
    template <class U>
        requires std::is_convertible_v<U*, T*>
    Ptr(const Ptr<U>& other) : object(other.Shared()) {}
    // Calls the rvalue overload of Shared, so ownership moves over without touching the reference
    // count and the source is left empty.
    template <class U>
        requires std::is_convertible_v<U*, T*>
    Ptr(Ptr<U>&& other) : object(std::move(other).Shared()) {}

    T* operator->() const { return Checked(); }
    T& operator*() const { return *Checked(); }

    T* Get() const { return object.get(); }
    explicit operator bool() const { return object != nullptr; }

    // The same object seen as another type, or none when it is not one.
    template <class U>
    Ptr<U> As() const {
        return Ptr<U>(std::dynamic_pointer_cast<U>(object));
    }

    const std::shared_ptr<T>& Shared() const& { return object; }
    std::shared_ptr<T> Shared() && { return std::move(object); }

    template <class U>
    friend bool operator==(const Ptr& left, const Ptr<U>& right) {
        return left.Get() == right.Get();
    }
    friend bool operator==(const Ptr& left, std::nullptr_t) { return !left; }

private:
    T* Checked() const {
        if (!object) [[unlikely]]
            ThrowNoneReference();
        return object.get();
    }

    std::shared_ptr<T> object;
};

template <class T, class... Arguments>
Ptr<T> MakePtr(Arguments&&... arguments) {
    // Types that can't be constructed from these arguments in parentheses are built with braces
    // first, then moved or copied into the shared allocation.
    if constexpr (std::is_constructible_v<T, Arguments&&...>)
        return Ptr<T>(std::make_shared<T>(std::forward<Arguments>(arguments)...));
    else
        return Ptr<T>(std::make_shared<T>(T{std::forward<Arguments>(arguments)...}));
}

template <class T>
struct std::hash<Ptr<T>> {
    std::size_t operator()(const Ptr<T>& pointer) const { return std::hash<const void*>()(pointer.Get()); }
};
