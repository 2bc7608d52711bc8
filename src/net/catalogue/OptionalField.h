#pragma once

#include <string>
#include <type_traits>
#include <utility>

// A field that travels exactly when it was set, whatever its value. Until then it reads as its default.
template <class T, auto Default = 0>
class OptionalField {
public:
    OptionalField() = default;
    template <class U>
        requires(std::is_convertible_v<U, T> && !std::is_same_v<std::remove_cvref_t<U>, OptionalField>)
    OptionalField(U&& value) : value(std::forward<U>(value)), isSpecified(true) {}

    const T& operator*() const { return value; }
    const T* operator->() const { return &value; }
    operator const T&() const { return value; }

    bool IsSpecified() const { return isSpecified; }
    void SetSpecified(bool specified) {
        if (specified != isSpecified)
            value = DefaultValue();
        isSpecified = specified;
    }

private:
    static T DefaultValue() {
        if constexpr (std::is_same_v<T, std::string>)
            return {};
        else
            return T(Default);
    }

    T value = DefaultValue();
    bool isSpecified = false;
};
