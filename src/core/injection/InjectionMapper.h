#pragma once

#include "platform/base/Ptr.h"
#include "platform/base/Reflect.h"

#include <any>
#include <functional>
#include <type_traits>
#include <typeindex>
#include <unordered_map>

namespace Kavrin::Util::InjectionMapping {

// Which class the game uses where the framework asks for one. Factories are found by exactly their result and parameter
// types, in order; a later one replaces an earlier one:
//
//     InjectionMapper::RegisterInstantiator<GuiSettings>([] { return MakePtr<FreeKickGuiSettings>(); });
//     InjectionMapper::RegisterInstantiator<ServerTime, Session, SessionSettings>(...);
//
// Filled by the start-up, at the latest when it is first read; only read afterwards.
class InjectionMapper {
public:
    template <class T, class... Parameters>
    using Instantiator = std::function<Ptr<T>(Parameters...)>;

    // How the start-up is reached from here. Without it the mapper holds what was registered.
    struct AppInitializer {
        bool (*isInProgress)();
        void (*initialize)();
    };
    static void SetAppInitializer(AppInitializer value);

    static InjectionMapper& Instance();

    template <class T, class... Parameters>
    static void RegisterInstantiator(std::type_identity_t<Instantiator<T, Parameters...>> instantiator) {
        if (!instantiator)
            throw ArgumentException("Must not be null", "instantiator");
        Instance().allInstantiators[typeid(Instantiator<T, Parameters...>)] = std::move(instantiator);
    }
    template <class Original, class Substitute>
    static void RegisterSubstitution() {
        Instance().allSubstitutionTypes[&TypeOf<Original>()] = &TypeOf<Substitute>();
    }

    // A new object, unless the factory keeps it. Throws when there is no factory.
    template <class T, class... Parameters>
    static Ptr<T> Instantiate(std::type_identity_t<Parameters>... parameters) {
        const auto* instantiator = Find<T, Parameters...>();
        if (!instantiator)
            ThrowNoInstantiator(FullNameOf<T>(), {FullNameOf<Parameters>()...});
        return (*instantiator)(std::forward<Parameters>(parameters)...);
    }
    template <class T, class... Parameters>
    static bool HasInstantiator() {
        return Find<T, Parameters...>() != nullptr;
    }

    // Throws when there is none.
    template <class T>
    static const Type& GetSubstitution() {
        return GetSubstitution(TypeOf<T>());
    }
    template <class T>
    static bool HasSubstitution() {
        return HasSubstitution(TypeOf<T>());
    }

    // The last step of the registrations.
    static void MarkAsInitialized() { Instance().initialized = true; }

    InjectionMapper CreateDeepCopy() const { return *this; }

private:
    InjectionMapper() = default;

    static void EnsureInitialized();
    static const Type& GetSubstitution(const Type& type);
    static bool HasSubstitution(const Type& type);
    [[noreturn]] static void ThrowNoInstantiator(const std::string& type, const std::vector<std::string>& parameters);

    template <class T, class... Parameters>
    static const Instantiator<T, Parameters...>* Find() {
        EnsureInitialized();
        const auto& instantiators = Instance().allInstantiators;
        const auto found = instantiators.find(typeid(Instantiator<T, Parameters...>));
        return found == instantiators.end() ? nullptr
                                            : std::any_cast<Instantiator<T, Parameters...>>(&found->second);
    }

    std::unordered_map<const Type*, const Type*> allSubstitutionTypes;
    std::unordered_map<std::type_index, std::any> allInstantiators; // by the type of the factory
    bool initialized = false;
};

} // namespace Kavrin::Util::InjectionMapping
