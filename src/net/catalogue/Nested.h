#pragma once

#include "platform/base/Ref.h"

#include <cstddef>
#include <utility>

// A message inside another one, or none. Copies with what it stands in, and throws when it is used while there is none.
template <class T>
class Nested {
public:
    Nested() = default;
    Nested(std::nullptr_t) {}
    Nested(T message) : message(new T(std::move(message))) {}
    Nested(const Nested& other) : message(other.message ? new T(*other.message) : nullptr) {}
    Nested(Nested&& other) noexcept : message(std::exchange(other.message, nullptr)) {}
    ~Nested() { delete message; }

    Nested& operator=(Nested other) noexcept {
        std::swap(message, other.message);
        return *this;
    }

    explicit operator bool() const { return message != nullptr; }
    T& operator*() { return *Checked(); }
    const T& operator*() const { return *Checked(); }
    T* operator->() { return Checked(); }
    const T* operator->() const { return Checked(); }

    // What it holds, made new when there was none.
    T& GetOrCreate() {
        if (!message)
            message = new T();
        return *message;
    }

private:
    T* Checked() const {
        if (!message) [[unlikely]]
            ThrowNoneReference();
        return message;
    }

    T* message = nullptr;
};
