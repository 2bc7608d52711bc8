#pragma once

#include "platform/base/Exception.h"
#include "platform/base/ForEach.h"
#include "platform/base/Type.h"

#include <bit>
#include <map>
#include <unordered_map>

// How types describe themselves.
//
// A record, in its header, all fields public and stored:
//
//     struct CoinMilestone {
//         int coins = 0;
//         int points = 0;
//
//         REFLECT(CoinMilestone, coins, points)
//     };
//     struct GoldMilestone : CoinMilestone { ... REFLECT_DERIVED(GoldMilestone, CoinMilestone, gold) };
//
// A class with behaviour says REFLECTED(Popup) in its header and describes itself in its source:
//
//     DESCRIBE(Popup) {
//         type.Base<Component>().Field("title", &Popup::title).Method<&Popup::Close>("Close");
//     }
//
// An enumeration: REFLECT_ENUM(MatchMode, Single, PvP) behind it, in its namespace; REFLECT_NESTED_ENUM in a class.
// Types of others (and light headers): declare void DescribeType(TypeBuilder<T>&) beside the type, define it in a source.

template <class T>
const Type& TypeOf();

template <class T>
class TypeBuilder {
public:
    explicit TypeBuilder(Type& type) : type(type) {}

    // A base class or an interface.
    template <class B>
    TypeBuilder& Base() {
        type.bases.push_back({&TypeOf<B>(), [](void* object) -> void* { return static_cast<B*>(static_cast<T*>(object)); }});
        return *this;
    }

    // A public stored field.
    template <class F, class C>
    TypeBuilder& Field(const char* name, F C::* member) {
        static_assert(std::is_same_v<C, T>, "a field is described by the class that declares it");
        FieldInfo field;
        field.type = &TypeOf<std::remove_cv_t<F>>;
        field.offset = std::size_t(std::bit_cast<std::ptrdiff_t>(member));
        Add(type.fields, std::move(field), name);
        return *this;
    }
    template <class F, class C>
    TypeBuilder& PrivateField(const char* name, F C::* member) {
        Field(name, member);
        last->isPublic = false;
        return *this;
    }
    // For the field described last.
    TypeBuilder& NotStored() {
        type.fields.back().isStored = false;
        return *this;
    }
    TypeBuilder& Formerly(const char* name) {
        type.fields.back().formerNames.emplace_back(name);
        return *this;
    }

    // .Property<&Widget::Width, &Widget::SetWidth>("Width"); either may be nullptr.
    template <auto Getter, auto Setter = nullptr>
    TypeBuilder& Property(const char* name);

    // Callable by name. Static methods, too.
    template <auto M>
    TypeBuilder& Method(const char* name);

    // A mark on what was described last, or on the type when nothing was yet.
    template <class A, class... Arguments>
    TypeBuilder& Mark(Arguments&&... arguments) {
        std::shared_ptr<const Attribute> mark(new A{std::forward<Arguments>(arguments)...});
        (last ? last->attributes : type.attributes).push_back(std::move(mark));
        return *this;
    }

    TypeBuilder& EnumerationValue(const char* name, T value) {
        type.enumerationValues.push_back({name, std::int64_t(value)});
        return *this;
    }

    // JSON and scene files write the value as a text.
    TypeBuilder& Text(TextOperations operations) {
        type.text = operations;
        return *this;
    }

private:
    template <class Info>
    void Add(std::vector<Info>& members, Info info, const char* name) {
        info.name = name;
        info.declaringType = &type;
        last = &members.emplace_back(std::move(info));
    }

    Type& type;
    MemberInfo* last = nullptr;
};

template <class T>
concept DescribesItself = requires(TypeBuilder<T>& builder) { T::DescribeOwnType(builder); };

namespace ReflectDetail {

template <class T>
void SetValueOperations(ValueOperations& operations) {
    if constexpr (!std::is_void_v<T>) {
        operations.size = sizeof(T);
        operations.alignment = alignof(T);
        if constexpr (std::is_default_constructible_v<T> && !std::is_abstract_v<T>)
            operations.create = []() -> void* { return new T(); };
        if constexpr (std::is_destructible_v<T>)
            operations.destroy = [](void* object) { delete static_cast<T*>(object); };
        if constexpr (std::is_copy_constructible_v<T> && !std::is_abstract_v<T>)
            operations.clone = [](const void* source) -> void* { return new T(*static_cast<const T*>(source)); };
        if constexpr (std::is_copy_assignable_v<T>)
            operations.assign = [](void* target, const void* source) {
                *static_cast<T*>(target) = *static_cast<const T*>(source);
            };
        if constexpr (std::is_polymorphic_v<T>)
            operations.runtime = [](void* object) -> RuntimeObject {
                T* const known = static_cast<T*>(object);
                if (const Type* type = TypeRegistry::FindRuntime(typeid(*known)))
                    return {type, dynamic_cast<void*>(known)};
                return {&TypeOf<T>(), object};
            };
    }
}

template <class M>
concept MapLike = requires { typename M::mapped_type; typename M::key_type; };
template <class L>
concept ListLike = requires(L list) {
    typename L::value_type;
    list.emplace_back();
    list.clear();
} && !std::is_same_v<L, std::string>;

template <class T>
struct OptionalOf : std::false_type {};
template <class T>
struct OptionalOf<std::optional<T>> : std::true_type {};
template <class T>
struct PtrOf : std::false_type {};
template <class T>
struct PtrOf<Ptr<T>> : std::true_type {};
template <class T>
struct RefOf : std::false_type {};
template <class T>
struct RefOf<Ref<T>> : std::true_type {
    using Target = T;
};

template <class T>
void SetListOperations(ListOperations& list) {
    static_assert(!std::is_same_v<typename T::value_type, bool>, "use std::vector<char> for flags");
    list.size = [](const void* object) { return static_cast<const T*>(object)->size(); };
    list.at = [](void* object, std::size_t index) -> void* { return &(*static_cast<T*>(object))[index]; };
    list.append = [](void* object) -> void* { return &static_cast<T*>(object)->emplace_back(); };
    list.clear = [](void* object) { static_cast<T*>(object)->clear(); };
}

template <class T>
void SetMapOperations(MapOperations& map) {
    map.size = [](const void* object) { return static_cast<const T*>(object)->size(); };
    map.forEach = [](const void* object, void (*visit)(const void*, const void*, void*), void* data) {
        for (const auto& [key, value] : *static_cast<const T*>(object))
            visit(&key, &value, data);
    };
    map.insert = [](void* object, const void* key) -> void* {
        return &(*static_cast<T*>(object))[*static_cast<const typename T::key_type*>(key)];
    };
    map.clear = [](void* object) { static_cast<T*>(object)->clear(); };
}

template <class T, class E>
void SetHolderOperations(HolderOperations& holder) {
    holder.get = [](void* object) -> void* {
        auto& value = *static_cast<T*>(object);
        return value ? const_cast<std::remove_const_t<E>*>(&*value) : nullptr;
    };
    if constexpr (std::is_default_constructible_v<E> && !std::is_abstract_v<E>)
        holder.emplace = [](void* object) -> void* {
            auto& value = *static_cast<T*>(object);
            if constexpr (PtrOf<T>::value)
                value = MakePtr<E>();
            else
                value.emplace();
            return const_cast<std::remove_const_t<E>*>(&*value);
        };
    holder.reset = [](void* object) { *static_cast<T*>(object) = T(); };
}

template <class T>
void SetReferenceOperations(ReferenceOperations& reference) {
    using Target = typename RefOf<T>::Target;
    reference.get = [](const void* object) -> Object* {
        Target* target = static_cast<const T*>(object)->Get();
        if constexpr (std::is_convertible_v<Target*, Object*>)
            return target;
        else if constexpr (std::is_polymorphic_v<Target>)
            return dynamic_cast<Object*>(target);
        else
            return nullptr;
    };
    reference.set = [](void* object, Object* value) {
        Target* target = nullptr;
        if constexpr (std::is_same_v<Target, Object>)
            target = value;
        else
            target = dynamic_cast<Target*>(value);
        if (value && !target)
            return false;
        *static_cast<T*>(object) = T(target);
        return true;
    };
}

// A char is a flag, too: lists of flags are std::vector<char>.
template <class T>
constexpr bool IsFlag = std::is_same_v<T, bool> || std::is_same_v<T, char>;

template <class T>
constexpr const char* ScalarName() {
    if constexpr (std::is_void_v<T>)
        return "Void";
    else if constexpr (IsFlag<T>)
        return "Boolean";
    else if constexpr (std::is_same_v<T, std::string>)
        return "String";
    else if constexpr (std::is_same_v<T, float>)
        return "Single";
    else if constexpr (std::is_same_v<T, double>)
        return "Double";
    else if constexpr (std::is_integral_v<T>) {
        constexpr const char* Signed[] = {"SByte", "Int16", "Int32", "Int64"};
        constexpr const char* Unsigned[] = {"Byte", "UInt16", "UInt32", "UInt64"};
        constexpr int index = sizeof(T) == 1 ? 0 : sizeof(T) == 2 ? 1 : sizeof(T) == 4 ? 2 : 3;
        return std::is_signed_v<T> ? Signed[index] : Unsigned[index];
    } else
        return nullptr;
}

} // namespace ReflectDetail

// Makes the description of one type.
template <class T>
struct TypeStorage {
    static const Type& Get() {
        static const Type& type = *[] {
            auto* made = new Type;
            Fill(*made);
            return made;
        }();
        return type;
    }

    static void Fill(Type& type) {
        using namespace ReflectDetail;
        SetValueOperations<T>(type.value);
        if constexpr (constexpr const char* name = ScalarName<T>(); name != nullptr) {
            type.simpleName = name;
            type.fullName = std::string("System.") + name;
            type.kind = std::is_void_v<T>                ? TypeKind::Void
                        : IsFlag<T>                    ? TypeKind::Bool
                        : std::is_same_v<T, std::string> ? TypeKind::Text
                        : std::is_floating_point_v<T>    ? TypeKind::Float
                                                         : TypeKind::Integer;
            type.isSigned = std::is_signed_v<T>;
        } else if constexpr (MapLike<T>) {
            type.kind = TypeKind::Map;
            type.keyType = &TypeOf<typename T::key_type>;
            type.elementType = &TypeOf<typename T::mapped_type>;
            SetMapOperations<T>(type.map);
            SetGenericName(type, "Dictionary", {type.keyType, type.elementType});
        } else if constexpr (ListLike<T>) {
            type.kind = TypeKind::List;
            type.elementType = &TypeOf<typename T::value_type>;
            SetListOperations<T>(type.list);
            SetGenericName(type, "List", {type.elementType});
        } else if constexpr (OptionalOf<T>::value) {
            type.kind = TypeKind::Optional;
            type.elementType = &TypeOf<typename T::value_type>;
            SetHolderOperations<T, typename T::value_type>(type.holder);
            SetGenericName(type, "Nullable", {type.elementType});
        } else if constexpr (PtrOf<T>::value) {
            type.kind = TypeKind::Pointer;
            type.elementType = &TypeOf<typename T::element_type>;
            SetHolderOperations<T, typename T::element_type>(type.holder);
            SetGenericName(type, "Ptr", {});
        } else if constexpr (RefOf<T>::value) {
            type.kind = TypeKind::Reference;
            type.elementType = &TypeOf<typename RefOf<T>::Target>;
            SetReferenceOperations<T>(type.reference);
            SetGenericName(type, "Ref", {});
        } else {
            type.fullName = FullNameOf<T>();
            type.simpleName = SimpleNameOf(type.fullName);
            TypeBuilder<T> builder(type);
            if constexpr (std::is_enum_v<T>) {
                type.kind = TypeKind::Enumeration;
                type.isSigned = std::is_signed_v<std::underlying_type_t<T>>;
            } else if constexpr (DescribesItself<T>)
                type.kind = TypeKind::Record;
            if constexpr (DescribesItself<T>) {
                T::DescribeOwnType(builder);
            } else if constexpr (requires { DescribeType(builder); }) {
                if constexpr (!std::is_enum_v<T>)
                    type.kind = TypeKind::Record;
                DescribeType(builder);
            }
        }
    }

private:
    static void SetGenericName(Type& type, const char* name, std::initializer_list<const Type& (*)()> arguments) {
        type.simpleName = name;
        std::string list;
        for (const auto argument : arguments)
            list += (list.empty() ? "" : ",") + argument().SimpleName();
        if (!list.empty())
            type.simpleName += "<" + list + ">";
        type.fullName = type.simpleName;
    }
};

template <class T>
const Type& TypeOf() {
    return TypeStorage<std::remove_cv_t<T>>::Get();
}

// The type that a polymorphic object really has; the static one when that isn't described.
template <class T>
const Type& RuntimeTypeOf(const T& object) {
    if constexpr (std::is_polymorphic_v<T>)
        if (const Type* type = TypeRegistry::FindRuntime(typeid(object)))
            return *type;
    return TypeOf<T>();
}

template <class T>
Value Value::Of(T value) {
    Value result;
    result.type = &TypeOf<T>();
    result.data = std::make_shared<T>(std::move(value));
    return result;
}

[[noreturn]] void ThrowWrongValueType(const Type* actual, const Type& wanted);

template <class T>
const T& Value::As() const {
    if (type != &TypeOf<T>())
        ThrowWrongValueType(type, TypeOf<T>());
    return *static_cast<const T*>(data.get());
}

namespace ReflectDetail {

template <class C, auto Getter>
struct GetterOf {
    static Value Get(const void* object) {
        return Value::Of<std::remove_cvref_t<decltype((static_cast<const C*>(object)->*Getter)())>>(
            (static_cast<const C*>(object)->*Getter)());
    }
};

template <class M>
struct SetterArgument;
template <class R, class C, class A>
struct SetterArgument<R (C::*)(A)> {
    using Type = std::remove_cvref_t<A>;
};

template <class M>
struct MethodShape;
template <class R, class... A>
struct MethodShape<R (*)(A...)> {
    template <class C, auto M, std::size_t... I>
    static Value Invoke(void*, std::span<const Value> arguments, std::index_sequence<I...>) {
        return Return([&]() -> R { return M(const_cast<std::remove_cvref_t<A>&>(arguments[I].As<std::remove_cvref_t<A>>())...); });
    }
    template <class Call>
    static Value Return(Call call) {
        if constexpr (std::is_void_v<R>) {
            call();
            return {};
        } else {
            return Value::Of<std::remove_cvref_t<R>>(call());
        }
    }
    static constexpr bool IsStatic = true;
    static constexpr std::size_t Count = sizeof...(A);
    static constexpr MethodInfo::TypeGetter ReturnType = &TypeOf<std::remove_cvref_t<R>>;
    static std::vector<MethodInfo::TypeGetter> ParameterTypes() { return {&TypeOf<std::remove_cvref_t<A>>...}; }
};
template <class R, class C, class... A>
struct MethodShape<R (C::*)(A...)> : MethodShape<R (*)(A...)> {
    template <class T, auto M, std::size_t... I>
    static Value Invoke(void* object, std::span<const Value> arguments, std::index_sequence<I...>) {
        return MethodShape<R (*)(A...)>::Return([&]() -> R {
            return (static_cast<T*>(object)->*M)(
                const_cast<std::remove_cvref_t<A>&>(arguments[I].template As<std::remove_cvref_t<A>>())...);
        });
    }
    static constexpr bool IsStatic = false;
};
template <class R, class C, class... A>
struct MethodShape<R (C::*)(A...) const> : MethodShape<R (C::*)(A...)> {};

void CheckArgumentCount(std::size_t given, std::size_t wanted);

} // namespace ReflectDetail

template <class T>
template <auto Getter, auto Setter>
TypeBuilder<T>& TypeBuilder<T>::Property(const char* name) {
    PropertyInfo property;
    if constexpr (!std::is_null_pointer_v<decltype(Setter)>) {
        using Argument = typename ReflectDetail::SetterArgument<decltype(Setter)>::Type;
        property.type = &TypeOf<Argument>;
        property.set = [](void* object, const void* value) {
            (static_cast<T*>(object)->*Setter)(*static_cast<const Argument*>(value));
        };
    }
    if constexpr (!std::is_null_pointer_v<decltype(Getter)>) {
        using Result = std::remove_cvref_t<decltype((std::declval<const T&>().*Getter)())>;
        property.type = &TypeOf<Result>;
        property.get = &ReflectDetail::GetterOf<T, Getter>::Get;
    }
    Add(type.properties, std::move(property), name);
    return *this;
}

template <class T>
template <auto M>
TypeBuilder<T>& TypeBuilder<T>::Method(const char* name) {
    using Shape = ReflectDetail::MethodShape<decltype(M)>;
    MethodInfo method;
    method.isStatic = Shape::IsStatic;
    method.returnType = Shape::ReturnType;
    method.parameterTypes = Shape::ParameterTypes();
    method.invoke = [](void* object, std::span<const Value> arguments) {
        ReflectDetail::CheckArgumentCount(arguments.size(), Shape::Count);
        return Shape::template Invoke<T, M>(object, arguments, std::make_index_sequence<Shape::Count>());
    };
    Add(type.methods, std::move(method), name);
    return *this;
}

template <class T>
TypeRegistration RegistrationOf() {
    return TypeRegistration(&TypeOf<T>, typeid(T));
}

// What follows it in the class is private until the class says otherwise.
#define REFLECTED(Class) \
public: \
    static void DescribeOwnType(TypeBuilder<Class>& type); \
\
private: \
    inline static const TypeRegistration typeRegistration = RegistrationOf<Class>()

#define DESCRIBE(Class) void Class::DescribeOwnType([[maybe_unused]] TypeBuilder<Class>& type)

#define REFLECT_FIELD(Class, field) .Field(#field, &Class::field)

// The registration is inline static, so a record costs nothing but its registration until it is asked for.
#define REFLECT(Class, ...) \
    static void DescribeOwnType([[maybe_unused]] TypeBuilder<Class>& type) { \
        type FOR_EACH(REFLECT_FIELD, Class, __VA_ARGS__); \
    } \
    inline static const TypeRegistration typeRegistration = RegistrationOf<Class>()

#define REFLECT_DERIVED(Class, Parent, ...) \
    static void DescribeOwnType([[maybe_unused]] TypeBuilder<Class>& type) { \
        type.template Base<Parent>() FOR_EACH(REFLECT_FIELD, Class, __VA_ARGS__); \
    } \
    inline static const TypeRegistration typeRegistration = RegistrationOf<Class>()

#define REFLECT_ENUM_VALUE(Enumeration, name) .EnumerationValue(#name, Enumeration::name)

#define REFLECT_ENUM(Enumeration, ...) \
    inline void DescribeType([[maybe_unused]] TypeBuilder<Enumeration>& type) { \
        type FOR_EACH(REFLECT_ENUM_VALUE, Enumeration, __VA_ARGS__); \
    } \
    inline const TypeRegistration enumerationRegistration##Enumeration = RegistrationOf<Enumeration>()

#define REFLECT_NESTED_ENUM(Enumeration, ...) \
    friend void DescribeType([[maybe_unused]] TypeBuilder<Enumeration>& type) { \
        type FOR_EACH(REFLECT_ENUM_VALUE, Enumeration, __VA_ARGS__); \
    }
