#pragma once

#include "platform/base/Ptr.h"

// Base of what a phone offers beside its system: sign-in, advertising, messages and so on. Each class answers by itself
// as a device without that service would. Another one can take its place:
//
//     class TestMessages : public PushMessages { void RequestPermission() override { ... } };
//     PushMessages::Set(MakePtr<TestMessages>());
template <class T>
class DeviceService {
public:
    virtual ~DeviceService() = default;

    static T& Get() {
        if (!InUse())
            InUse() = MakePtr<T>();
        return *InUse();
    }
    static void Set(Ptr<T> service) { InUse() = std::move(service); }
    // Or was asked for.
    static bool IsSet() { return bool(InUse()); }

private:
    static Ptr<T>& InUse() {
        static auto& service = *new Ptr<T>;
        return service;
    }
};
