#include "platform/scene/ComponentClass.h"

#include "platform/base/Reflect.h"
#include "platform/scene/Component.h"

#include <algorithm>
#include <typeindex>
#include <unordered_map>

namespace {

// Whether a value of the type may hold a reference to an engine object, or data that a copy must not share.
bool MayRefer(const Type& type, std::vector<const Type*>& seen) {
    if (std::find(seen.begin(), seen.end(), &type) != seen.end())
        return false;
    seen.push_back(&type);
    switch (type.Kind()) {
    case TypeKind::Reference:
    case TypeKind::Pointer:
        return true;
    case TypeKind::List:
    case TypeKind::Optional:
        return MayRefer(type.ElementType(), seen);
    case TypeKind::Map:
        return MayRefer(type.KeyType(), seen) || MayRefer(type.ElementType(), seen);
    case TypeKind::Record:
        return std::any_of(type.Bases().begin(), type.Bases().end(),
                           [&seen](const BaseInfo& base) { return MayRefer(*base.type, seen); }) ||
               std::any_of(type.Fields().begin(), type.Fields().end(),
                           [&seen](const FieldInfo& field) { return field.isStored && MayRefer(field.type(), seen); });
    default:
        return false;
    }
}

bool IsScalar(const Type& type) {
    return type.Kind() == TypeKind::Bool || type.Kind() == TypeKind::Integer || type.Kind() == TypeKind::Float ||
           type.Kind() == TypeKind::Enumeration;
}

} // namespace

class ComponentClasses {
public:
    static const ComponentClass& Of(const Component& component) {
        static auto& known = *new std::unordered_map<std::type_index, ComponentClass>;
        const auto [found, isNew] = known.try_emplace(typeid(component));
        if (isNew)
            Describe(found->second, component);
        return found->second;
    }

    static const ComponentClass& Of(const Type& type) {
        static auto& known = *new std::unordered_map<const Type*, const ComponentClass*>;
        const auto found = known.find(&type);
        if (found != known.end())
            return *found->second;
        if (!type.DerivesFrom(TypeOf<Component>()))
            throw ArgumentException(type.FullName() + " is no component");
        if (type.IsAbstract())
            throw ArgumentException(type.FullName() + " is abstract");
        void* const object = type.Operations().create();
        const std::unique_ptr<Component> sample(static_cast<Component*>(type.Cast(object, TypeOf<Component>())));
        return *known.emplace(&type, &Of(*sample)).first->second;
    }

private:
    static void Describe(ComponentClass& result, const Component& sample) {
        result.callbacks = OverriddenCallbacks(sample);
        result.type = TypeRegistry::FindRuntime(typeid(sample));
        if (!result.type)
            return;
        const auto& marks = result.type->Attributes();
        result.runsAroundOthers = std::any_of(marks.begin(), marks.end(), [](const auto& mark) {
            return dynamic_cast<const RunsAroundOthers*>(mark.get()) != nullptr;
        });
        char* const object = const_cast<char*>(static_cast<const char*>(dynamic_cast<const void*>(&sample)));
        result.componentOffset = reinterpret_cast<const char*>(&sample) - object;
        AddFields(result, *result.type, object, reinterpret_cast<const char*>(&sample));
    }

    static void AddFields(ComponentClass& result, const Type& type, void* part, const char* component) {
        for (const BaseInfo& base : type.Bases())
            AddFields(result, *base.type, base.upcast(part), component);
        for (const FieldInfo& field : type.Fields()) {
            if (!field.isStored)
                continue;
            const Type& fieldType = field.type();
            std::vector<const Type*> seen;
            result.fields.push_back({.type = &fieldType,
                                     .offset = static_cast<const char*>(field.In(part)) - component,
                                     .assign = fieldType.Operations().assign,
                                     .isScalar = IsScalar(fieldType),
                                     .mayRefer = MayRefer(fieldType, seen)});
        }
    }

    // g++ can tell the function that a call through a member pointer would reach. Where the linker folds an empty
    // override with the base's function it counts as not overridden, which does no harm.
#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wpmf-conversions"
    static unsigned OverriddenCallbacks(const Component& sample) {
        using Function = void (*)(Component*);
        using FunctionOfCollider = void (*)(Component*, Collider&);
        Component& component = const_cast<Component&>(sample);
        unsigned callbacks = 0;
        const auto add = [&callbacks](unsigned callback, auto own, auto base) {
            if (own != base)
                callbacks |= callback;
        };
        add(ComponentCallbacks::Update, Function(component.*(&Component::HandleUpdate)), Function(&Component::HandleUpdate));
        add(ComponentCallbacks::LateUpdate, Function(component.*(&Component::HandleLateUpdate)),
            Function(&Component::HandleLateUpdate));
        add(ComponentCallbacks::CollisionEnter, FunctionOfCollider(component.*(&Component::HandleCollisionEnter)),
            FunctionOfCollider(&Component::HandleCollisionEnter));
        add(ComponentCallbacks::TriggerEnter, FunctionOfCollider(component.*(&Component::HandleTriggerEnter)),
            FunctionOfCollider(&Component::HandleTriggerEnter));
        add(ComponentCallbacks::FieldsAnimated, Function(component.*(&Component::HandleFieldsAnimated)),
            Function(&Component::HandleFieldsAnimated));
        add(ComponentCallbacks::WillBeDrawn, Function(component.*(&Component::HandleWillBeDrawn)),
            Function(&Component::HandleWillBeDrawn));
        return callbacks;
    }
#pragma GCC diagnostic pop
};

const ComponentClass& ComponentClass::Of(const Component& component) {
    return ComponentClasses::Of(component);
}

const ComponentClass& ComponentClass::Of(const Type& type) {
    return ComponentClasses::Of(type);
}

std::unique_ptr<Component> ComponentClass::Create() const {
    return std::unique_ptr<Component>(
        reinterpret_cast<Component*>(static_cast<char*>(type->Operations().create()) + componentOffset));
}
