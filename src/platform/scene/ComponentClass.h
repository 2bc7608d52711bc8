#pragma once

#include "platform/base/Type.h"

#include <cstddef>
#include <memory>
#include <vector>

class Component;

// The callbacks that a class of components may override, as bits.
struct ComponentCallbacks {
    enum : unsigned {
        Update = 1,
        LateUpdate = 2,
        CollisionEnter = 4,
        TriggerEnter = 8,
        FieldsAnimated = 16,
        WillBeDrawn = 32,
    };
};

// A mark for a class of components whose updates run before all others, and whose late updates run after them.
struct RunsAroundOthers : Attribute {};

// What the engine knows of a class of components, worked out once per class.
struct ComponentClass {
    struct StoredField {
        const Type* type;
        std::ptrdiff_t offset; // from the component
        void (*assign)(void* target, const void* source);
        bool isScalar;
        bool mayRefer; // holds references to engine objects, or shared data, somewhere inside
    };

    const Type* type = nullptr; // nullptr when the class doesn't describe itself: it can't be cloned or stored then
    unsigned callbacks = 0;
    bool runsAroundOthers = false;
    std::vector<StoredField> fields;

    bool Overrides(unsigned callback) const { return callbacks & callback; }
    std::unique_ptr<Component> Create() const;

    static const ComponentClass& Of(const Component& component);
    // Throws when the type is no component or abstract.
    static const ComponentClass& Of(const Type& type);

private:
    friend class ComponentClasses;
    std::ptrdiff_t componentOffset = 0; // from the object to its Component part
};
