#pragma once

#include "net/catalogue/ProtoType.h"
#include "platform/base/Ptr.h"

#include <cstddef>
#include <memory>
#include <utility>

namespace Kavrin::Communication {

// Any message or enumeration value of the protocol, or none. Copies share what it holds.
class ProtoObject {
public:
    ProtoObject() = default;
    ProtoObject(std::nullptr_t) {}
    template <ProtoValue T>
    ProtoObject(T value) : ProtoObject(MakePtr<T>(std::move(value))) {}
    template <ProtoValue T>
    ProtoObject(Ptr<T> value) : type(value ? &ProtoTypeOf<T>() : nullptr), value(std::move(value).Shared()) {}

    static ProtoObject Create(const ProtoType& type);

    explicit operator bool() const { return value != nullptr; }
    // Throw when there is none.
    const ProtoType& Type() const;
    void* Data() const;

    template <ProtoValue T>
    bool Is() const {
        return type == &ProtoTypeOf<T>();
    }
    // None stays none; throws InvalidCastException when it is something else.
    template <ProtoValue T>
    Ptr<T> As() const {
        if (value && !Is<T>())
            ThrowInvalidCast(ProtoTypeOf<T>());
        return Ptr<T>(std::static_pointer_cast<T>(value));
    }

    [[noreturn]] void ThrowInvalidCast(const ProtoType& wanted) const;

private:
    const ProtoType* type = nullptr;
    std::shared_ptr<void> value;
};

} // namespace Kavrin::Communication
