#pragma once

#include "engine/singletons/GenericSingleton.h"

#include <atomic>
#include <mutex>
#include <vector>

namespace Kavrin::Util::Settings {

// Base of the typed settings: each class has one live object. It is never changed; new values come as a new object.
template <class T>
class NSettings {
public:
    static T& Instance() {
        if (T* live = instance)
            return *live;
        const Singleton::Making<T> making;
        SetInstance(Singleton::CreateInjected<T>());
        return *instance;
    }

    // Takes the place of the live object, which stays valid for those who still read it.
    static void SetInstance(Ptr<T> value) {
        T& object = *value;
        static std::mutex& mutex = *new std::mutex;
        static auto& all = *new std::vector<Ptr<T>>;
        const std::lock_guard lock(mutex);
        all.push_back(std::move(value));
        instance = &object;
    }

private:
    inline static std::atomic<T*> instance = nullptr;
};

} // namespace Kavrin::Util::Settings
