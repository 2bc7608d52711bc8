#pragma once

#include "core/injection/AppInitializationAttribute.h"

// Marks on the steps of the start-up that fill the InjectionMapper. They tell readers in which order that happens; no
// code asks for them.
namespace Kavrin::Util::InjectionMapping {

// What comes later replaces what came earlier.
enum class InjectionOrder {
    Util = 10,
    Game = 15,
};

struct InjectInstantiatorAttribute : AppInitialization::AppInitializationAttribute {
    explicit InjectInstantiatorAttribute(InjectionOrder order, const Type* originalType = nullptr)
        : AppInitializationAttribute(int(order), false), originalType(originalType) {}

    const Type* originalType;
};

struct InjectSubstitutionAttribute : AppInitialization::AppInitializationAttribute {
    explicit InjectSubstitutionAttribute(InjectionOrder order, const Type* originalType = nullptr)
        : AppInitializationAttribute(int(order), false), originalType(originalType) {}

    const Type* originalType;
};

struct InjectAnythingAttribute : AppInitialization::ExecuteOnAppInitializationAttribute {
    explicit InjectAnythingAttribute(InjectionOrder order) : ExecuteOnAppInitializationAttribute(int(order), false) {}
};

// From here on the InjectionMapper may be read.
struct InjectingFinishedAttribute : AppInitialization::AppInitializationAttribute {
    static constexpr int OrderValue = 19;

    InjectingFinishedAttribute() : AppInitializationAttribute(OrderValue, false) {}
};

} // namespace Kavrin::Util::InjectionMapping
