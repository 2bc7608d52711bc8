#pragma once

#include "platform/base/Reflect.h"

#include <concepts>
#include <functional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace Kavrin::Util::BaseLib {

// Which members an operation looks at.
enum class BindingFlags { DeclaredOnly = 2, Instance = 4, Static = 8, Public = 16, NonPublic = 32 };

constexpr BindingFlags operator|(BindingFlags left, BindingFlags right) {
    return BindingFlags(int(left) | int(right));
}
constexpr bool Has(BindingFlags flags, BindingFlags flag) {
    return (int(flags) & int(flag)) != 0;
}

// Any described object, together with the type that it really has. For the length of a call. Where an operation needs an
// object and there is none, it throws.
class ObjectReference {
public:
    ObjectReference(std::nullptr_t) {}
    template <class T>
        requires(!std::same_as<std::remove_cv_t<T>, ObjectReference>)
    ObjectReference(T& object) : ObjectReference(TypeOf<T>(), const_cast<std::remove_cv_t<T>*>(&object)) {}
    ObjectReference(const Type& type, void* object);

    bool IsNone() const { return !object; }
    const Type& GetType() const {
        if (IsNone())
            ThrowNoneReference();
        return *type;
    }
    // The part of the object that declares the member.
    void* PartOf(const MemberInfo& member) const { return GetType().Cast(object, *member.declaringType); }

private:
    const Type* type = nullptr;
    void* object = nullptr;
};

// Types, fields and methods by name, over the descriptions of Reflect.h.
class ReflectionHelper {
public:
    static constexpr BindingFlags StaticBindingFlags = BindingFlags::Static | BindingFlags::Public | BindingFlags::NonPublic;
    static constexpr BindingFlags NonStaticBindingFlags =
        BindingFlags::Instance | BindingFlags::Public | BindingFlags::NonPublic;
    static constexpr BindingFlags DefaultBindingFlags = StaticBindingFlags | BindingFlags::Instance;

    class FieldNameNotFoundException : public NullReferenceException {
    public:
        FieldNameNotFoundException(const Type& type, std::string fieldName);
        const ::Type& Type() const { return type; }
        const std::string& FieldName() const { return fieldName; }

    private:
        const ::Type& type;
        std::string fieldName;
    };
    class MethodNotFoundException : public NullReferenceException {
    public:
        MethodNotFoundException(const Type& type, std::string methodName);
        const ::Type& Type() const { return type; }
        const std::string& MethodName() const { return methodName; }

    private:
        const ::Type& type;
        std::string methodName;
    };
    DEFINE_EXCEPTION(AmbiguousMatchException, Exception);
    // Holds the error of a method that was called by name.
    DEFINE_EXCEPTION(TargetInvocationException, Exception);

    using Types = std::vector<const Type*>;
    using Fields = std::vector<const FieldInfo*>;
    using Methods = std::vector<const MethodInfo*>;

    // Types.
    static const Types& AllNonEditorTypes() { return TypeRegistry::All(); }
    static const Types& AllTypes() { return AllNonEditorTypes(); }
    // One program holds the game and its framework; what stands in for a module is a namespace. Empty when there is none.
    static Types TryLoadAssembly(std::string_view name);
    // By full name, whatever separates its parts, also with a module behind a comma. Nullptr when there is none.
    static const Type* GetType(std::string_view name);
    static const std::string& GetFullQualifiedName(const Type& type) { return type.FullName(); }
    static const std::string& GenerateClassNameForType(const Type& type) { return type.SimpleName(); }
    static bool HasParameterlessConstructor(const Type& type) { return !type.IsAbstract(); }
    // Descriptions stand outside of the classes, so they reach public types only.
    static bool IsPublicRecursive(const Type& type) { return type.Kind() != TypeKind::Other; }
    static Types GetAllTypesThatExtend(const Type& baseType, bool includeAbstract);
    template <class A>
    static Types GetAllTypesWithAttribute(bool inherit);
    template <class A>
    static Methods GetAllMethodsWithAttribute(BindingFlags flags = DefaultBindingFlags);

    // Fields and methods, the class first, then its bases.
    static Fields GetAllFields(const Type* type, BindingFlags flags = DefaultBindingFlags);
    template <class A>
    static Fields GetFieldsWithAttribute(const Type* type, BindingFlags flags = DefaultBindingFlags);
    static const FieldInfo* GetFieldRecursive(const Type& type, std::string_view fieldName,
                                              BindingFlags flags = DefaultBindingFlags);
    // Throws an AmbiguousMatchException when a class has several of that name.
    static const MethodInfo* GetMethodRecursive(const Type& type, std::string_view methodName,
                                                BindingFlags flags = DefaultBindingFlags);

    // Numbers also go into fields of a wider kind.
    static void SetFieldValue(ObjectReference object, std::string_view fieldName, const Value& value,
                              BindingFlags flags = DefaultBindingFlags);
    static Value GetFieldValue(ObjectReference object, std::string_view fieldName,
                               BindingFlags flags = DefaultBindingFlags);
    static Value CallMethod(ObjectReference object, std::string_view methodName, std::span<const Value> parameters = {},
                            BindingFlags flags = DefaultBindingFlags);
    // Static methods of the type itself, not of its bases.
    static Value CallStaticMethod(const Type& type, std::string_view methodName, std::span<const Value> parameters = {},
                                  BindingFlags flags = StaticBindingFlags);
    // What an object's own Clone makes; without one, the value itself. Lists and maps go on sharing their elements.
    template <class T>
    static T CloneIfPossible(const T& value);

    // What scenes, templates and data files store.
    static bool IsSerializable(const FieldInfo* field) { return field && field->isStored; }
    static Fields GetAllSerializableFields(const Type& type, bool includeBaseTypes = true);
    static const FieldInfo* GetSerializableFieldFormerlySerializedAs(const Type& type, const std::string& oldName,
                                                                     bool includeBaseTypes = true);
    template <class A>
    static const A* GetFirstAttribute(const MemberInfo& member) {
        return member.FindAttribute<A>();
    }

    // Copying. All do nothing when an object is none.
    static void OverwriteSerializedFields(ObjectReference target, ObjectReference source,
                                          const std::function<bool(const FieldInfo&)>& shouldOverwrite = nullptr,
                                          const Type* typeForGettingFields = nullptr);
    template <class T>
    static void OverwriteFieldsOfType(ObjectReference target, ObjectReference source,
                                      const std::function<bool(const Value&)>& shouldOverwrite = nullptr,
                                      BindingFlags flags = DefaultBindingFlags) {
        OverwriteFieldsOfType(TypeOf<T>(), target, source, shouldOverwrite, flags);
    }
    // References and pointers of the target that lead to the old object lead to the new one.
    template <class T>
    static void ChangeReferences(ObjectReference target, const T& oldReference, const T& newReference,
                                 BindingFlags flags = DefaultBindingFlags);

    // Converts a value when it doesn't fit as it is: integers to float, and through a static method "op_Implicit" of
    // either type. False when there is no way.
    static bool MakeAssignableIfPossible(Value& value, const Type* fromType, const Type* toType);
    // Lets the property of a field see a change that was made to the field directly: puts the old value back and calls
    // the property's setter with the new one.
    static void SetPropertyForFieldValue(ObjectReference object, const std::string& fieldName, const Value& oldValue,
                                         const Value& newValue);

private:
    static const MethodInfo* GetImplicitCast(const Type& fromType, const Type& toType);
    static void OverwriteFieldsOfType(const Type& wanted, ObjectReference target, ObjectReference source,
                                      const std::function<bool(const Value&)>& shouldOverwrite, BindingFlags flags);
    static bool Matches(const FieldInfo& field, BindingFlags flags);
    static bool Matches(const MethodInfo& method, BindingFlags flags);
};

template <class A>
ReflectionHelper::Types ReflectionHelper::GetAllTypesWithAttribute(bool inherit) {
    const auto isMarked = [inherit](const auto& self, const Type& type) -> bool {
        for (const auto& attribute : type.Attributes())
            if (dynamic_cast<const A*>(attribute.get()))
                return true;
        if (inherit)
            for (const BaseInfo& base : type.Bases())
                if (self(self, *base.type))
                    return true;
        return false;
    };
    Types found;
    for (const Type* type : AllTypes())
        if (isMarked(isMarked, *type))
            found.push_back(type);
    return found;
}

template <class A>
ReflectionHelper::Methods ReflectionHelper::GetAllMethodsWithAttribute(BindingFlags flags) {
    Methods found;
    for (const Type* type : AllTypes())
        for (const MethodInfo& method : type->Methods())
            if (Matches(method, flags) && method.FindAttribute<A>())
                found.push_back(&method);
    return found;
}

template <class A>
ReflectionHelper::Fields ReflectionHelper::GetFieldsWithAttribute(const Type* type, BindingFlags flags) {
    Fields fields = GetAllFields(type, flags);
    std::erase_if(fields, [](const FieldInfo* field) { return !field->FindAttribute<A>(); });
    return fields;
}

template <class T>
T ReflectionHelper::CloneIfPossible(const T& value) {
    if constexpr (requires { { value->Clone() } -> std::convertible_to<T>; })
        return value ? T(value->Clone()) : value;
    else if constexpr (requires { { value.Clone() } -> std::convertible_to<T>; })
        return value.Clone();
    else
        return value;
}

template <class T>
void ReflectionHelper::ChangeReferences(ObjectReference target, const T& oldReference, const T& newReference,
                                        BindingFlags flags) {
    if (target.IsNone() || !oldReference)
        return;
    for (const FieldInfo* field : GetAllFields(&target.GetType(), flags)) {
        const Type& type = field->type();
        void* const held = field->In(target.PartOf(*field));
        if constexpr (requires { oldReference.GetLink(); }) {
            if (type.Kind() == TypeKind::Reference && type.Reference().get(held) == static_cast<Object*>(oldReference.Get()))
                type.Reference().set(held, newReference.Get());
        } else if (type == TypeOf<T>() && *static_cast<const T*>(held) == oldReference) {
            *static_cast<T*>(held) = newReference;
        }
    }
}

} // namespace Kavrin::Util::BaseLib
