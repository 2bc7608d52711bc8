/*
 * Builds runtime descriptions of C++ types, so that code can create, read, change and call objects
 * it knows only by a Type. TypeOf is the entry: it calls DescribedTypeOf for types that a source
 * describes, and CompileTypeOf for the others. CompileTypeOf keeps one slot per type and passes
 * MakeType a constant TypeSeed, filled by SeedOf with names and type-erased functions. The seed's
 * describe function runs the type's own description against a TypeBuilder, which records bases,
 * fields, properties and methods. Values cross this boundary as void pointers or as Value, which
 * checks its type when read.
 */
#pragma once

#include "platform/base/Exception.h"
#include "platform/base/ForEach.h"
#include "platform/base/Type.h"

#include <bit>

// How types describe themselves.
//
// A record, in its header, all fields public and stored:
//
//     struct CoinMilestone {
//         int coins = 0;
//         int points = 0;
//
//         REFLECT(CoinMilestone, coins, points);
//     };
//     struct GoldMilestone : CoinMilestone { ... REFLECT_DERIVED(GoldMilestone, CoinMilestone, gold); };
//
// A class with behaviour says REFLECTED(Popup) in its header and describes itself in its source:
//
//     DESCRIBE(Popup) {
//         type.Base<Component>().Field("title", &Popup::title).Method<&Popup::Close>("Close");
//     }
//
// An enumeration: REFLECT_ENUM(MatchMode, Single, PvP) behind it, in its namespace; REFLECT_NESTED_ENUM in a class.
// Types of others (and light headers): declare void DescribeType(TypeBuilder<T>&) beside the type, define it in a source.
//
// Programs find by name what a source describes, and records with virtual functions. Other records and enumerations are
// compiled only where a source asks for their description: they stand in headers by the hundred.

template <class T>
const Type& TypeOf();

// An empty argument that carries T into overload resolution. Argument-dependent lookup also
// searches the namespaces and classes that belong to T, so DescribedTypeOf and
// EnumerationEntriesOf are found beside the type, even as friends inside a class.
template <class T>
struct TypeTag {};

// The parts of a description that don't depend on the type, compiled once.
class TypeDescriber {
public:
    explicit TypeDescriber(Type& type) : type(type) {}

protected:
    void AddBase(const Type& base, void* (*upcast)(void* object));
    // Takes a function that returns the field's type, not the type itself. A record that holds a
    // list of its own kind can thus be described without asking for its own description halfway
    // through.
    void AddField(const char* name, const Type& (*fieldType)(), std::size_t offset);
    void AddProperty(const char* name, PropertyInfo property);
    void AddMethod(const char* name, MethodInfo method);
    void AddEnumerationValue(const char* name, std::int64_t value);
    void AddMark(std::shared_ptr<const Attribute> mark);
    void SetText(TextOperations operations) { type.text = operations; }
    void SetShortForm(ShortFormParser parse) { type.shortForm = parse; }
    // Needs a field to have been added before; on an empty list there is no last element to refer
    // to.
    FieldInfo& LastField() { return type.fields.back(); }

private:
    Type& type;
    MemberInfo* last = nullptr;
};

// Holds the part that needs T at compile time: it turns member pointers into offsets and plain
// functions and leaves the bookkeeping to TypeDescriber. Every call returns the builder so that
// calls chain, and the order of the chain counts for the calls that refer back to the last entry.
template <class T>
class TypeBuilder : public TypeDescriber {
public:
    using TypeDescriber::TypeDescriber;

    // A base class or an interface.
    template <class B>
    TypeBuilder& Base() {
        // The pointer must become a T* before it becomes a B*. Only then does the compiler add the
        // offset of a second or later base; a cast straight from void* would keep the address and
        // point at the wrong part.
        AddBase(TypeOf<B>(), [](void* object) -> void* { return static_cast<B*>(static_cast<T*>(object)); });
        return *this;
    }

    // A public stored field.
    template <class F, class C>
    TypeBuilder& Field(const char* name, F C::* member) {
        // The expression &Derived::inherited has the base's member pointer type, and its offset
        // counts from the base. Such a field belongs in the base's description, which Base links
        // to.
        static_assert(std::is_same_v<C, T>, "a field is described by the class that declares it");
        // In the Itanium C++ ABI a data member pointer is stored as the byte offset in its class.
        // With four-byte ints, &CoinMilestone::points holds 4, because coins takes bytes 0 to 3.
        AddField(name, &TypeOf<std::remove_cv_t<F>>, std::size_t(std::bit_cast<std::ptrdiff_t>(member)));
        // Nothing can assign to a const field after construction, so it is described but not
        // marked as stored.
        if constexpr (std::is_const_v<F>)
            LastField().isStored = false;
        return *this;
    }
    // Access is checked where the member pointer is written, not here. The call therefore has to
    // stand in code that may name the field, such as the class's own DescribeOwnType.
    template <class F, class C>
    TypeBuilder& PrivateField(const char* name, F C::* member) {
        Field(name, member);
        LastField().isPublic = false;
        return *this;
    }
    // For the field described last.
    TypeBuilder& NotStored() {
        // Goes by the last field, not the last call: after .Field(...).Method(...) it still
        // changes that field.
        LastField().isStored = false;
        return *this;
    }
    // Adds to the list, so a field that was renamed twice can keep both earlier names.
    TypeBuilder& Formerly(const char* name) {
        LastField().formerNames.emplace_back(name);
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
        // Braces let a mark be a plain aggregate. The shared pointer is made from an A*, so it
        // remembers to delete an A even though it is held as an Attribute.
        AddMark(std::shared_ptr<const Attribute>(new A{std::forward<Arguments>(arguments)...}));
        return *this;
    }

    // Values are kept as signed 64-bit numbers whatever the underlying type is; an unsigned value
    // above the signed maximum comes out negative.
    TypeBuilder& EnumerationValue(const char* name, T value) {
        AddEnumerationValue(name, std::int64_t(value));
        return *this;
    }

    // JSON and scene files write the value as a text.
    TypeBuilder& Text(TextOperations operations) {
        SetText(operations);
        return *this;
    }
    // Scene files may write the value as one word.
    TypeBuilder& ShortForm(ShortFormParser parse) {
        SetShortForm(parse);
        return *this;
    }
};

struct EnumerationEntry {
    const char* name;
    std::int64_t value;
};

// What the compiler knows about a type, as a table: each source that uses a type compiles its own copy, so there is as
// little code in it as possible.
struct TypeSeed {
    // Stays Other unless SeedOf recognizes the type or finds a description for it.
    TypeKind kind = TypeKind::Other;
    bool isSigned = false;
    const char* name = nullptr; // "Int32", "List"; nullptr when it follows from the code's name
    ValueOperations value;
    // Functions instead of references, because the seed is a compile-time constant and a Type
    // exists only at run time. It also lets types refer to each other in a circle.
    const Type& (*elementType)() = nullptr;
    const Type& (*keyType)() = nullptr;
    ListOperations list;
    MapOperations map;
    HolderOperations holder;
    ReferenceOperations reference;
    std::span<const EnumerationEntry> enumerationValues;
    // Null when the type has no description of its own, as for an int or a plain list.
    void (*describe)(Type& type) = nullptr;
};

namespace ReflectDetail {

// Type-erased operations on a single object. Every void pointer passed in must be the address of a
// T exactly, not of one of its bases, because the casts adjust nothing.
template <class T>
struct ValueFunctions {
    static void* Create() { return new T(); }
    static void Destroy(void* object) { delete static_cast<T*>(object); }
    static void* Clone(const void* source) { return new T(*static_cast<const T*>(source)); }
    static void Assign(void* target, const void* source) { *static_cast<T*>(target) = *static_cast<const T*>(source); }
    static RuntimeObject Runtime(void* object) {
        T* const known = static_cast<T*>(object);
        // The dynamic_cast to void* yields the start of the most derived object, which is the
        // address that fits the type found by typeid. When that type isn't registered, the static
        // type goes with the unchanged pointer. The object must not be null: typeid would throw.
        if (const Type* type = TypeRegistry::FindRuntime(typeid(*known)))
            return {type, dynamic_cast<void*>(known)};
        return {&TypeOf<T>(), object};
    }

    // Sets an operation only when T supports it, so callers have to look before they call. The
    // constexpr conditions also keep the unsupported functions from being compiled at all: an
    // abstract class gets no create and no clone.
    static constexpr ValueOperations Operations() {
        ValueOperations operations;
        operations.size = sizeof(T);
        operations.alignment = alignof(T);
        if constexpr (std::is_default_constructible_v<T> && !std::is_abstract_v<T>)
            operations.create = &Create;
        if constexpr (std::is_destructible_v<T>)
            operations.destroy = &Destroy;
        if constexpr (std::is_copy_constructible_v<T> && !std::is_abstract_v<T>)
            operations.clone = &Clone;
        if constexpr (std::is_copy_assignable_v<T>)
            operations.assign = &Assign;
        if constexpr (std::is_polymorphic_v<T>)
            operations.runtime = &Runtime;
        return operations;
    }
};

// Asks for mapped_type, which sets lack. A std::set has no emplace_back either, so it is neither
// map nor list and stays Other unless it is described.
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
struct ListFunctions {
    // std::vector<bool> packs its flags into bits and returns proxies, so At and Append would have
    // no element address to return.
    static_assert(!std::is_same_v<typename T::value_type, bool>, "use std::vector<char> for flags");

    static std::size_t Size(const void* list) { return static_cast<const T*>(list)->size(); }
    // There is no range check, so the index must be below Size. With a vector the address is good
    // only until the list grows, since Append may move all elements.
    static void* At(void* list, std::size_t index) { return &(*static_cast<T*>(list))[index]; }
    // Adds a default-constructed element and returns its address for the caller to fill in.
    static void* Append(void* list) { return &static_cast<T*>(list)->emplace_back(); }
    static void Clear(void* list) { static_cast<T*>(list)->clear(); }
};

template <class T>
struct MapFunctions {
    static std::size_t Size(const void* map) { return static_cast<const T*>(map)->size(); }
    // The data pointer is passed through to the visitor untouched and takes the place of a
    // lambda's captures. The entries come in the container's own order, and the visitor must not
    // change the map during the loop.
    static void ForEach(const void* map, void (*visit)(const void*, const void*, void*), void* data) {
        for (const auto& [key, value] : *static_cast<const T*>(map))
            visit(&key, &value, data);
    }
    // Uses operator[], so a key that is already there gives its present value, not a fresh one. A
    // new key is copied in with a default-constructed value, whose address is returned to be
    // filled.
    static void* Insert(void* map, const void* key) {
        return &(*static_cast<T*>(map))[*static_cast<const typename T::key_type*>(key)];
    }
    static void Clear(void* map) { static_cast<T*>(map)->clear(); }
};

template <class T, class E>
struct HolderFunctions {
    // Returns null for an empty holder. The const is cast away because the operations use one
    // plain pointer type for holders of const objects, too.
    static void* Get(void* holder) {
        auto& value = *static_cast<T*>(holder);
        return value ? const_cast<std::remove_const_t<E>*>(&*value) : nullptr;
    }
    static void* Emplace(void* holder) {
        auto& value = *static_cast<T*>(holder);
        // A Ptr gets a newly allocated object. Other holders of the previous object keep it and
        // don't see what is written into the new one.
        if constexpr (PtrOf<T>::value)
            value = MakePtr<E>();
        else
            value.emplace();
        return const_cast<std::remove_const_t<E>*>(&*value);
    }
    static void Reset(void* holder) { *static_cast<T*>(holder) = T(); }

    static constexpr HolderOperations Operations() {
        HolderOperations operations{.get = &Get, .reset = &Reset};
        // A Ptr to an interface has no emplace, since the element type alone doesn't tell which
        // class to create.
        if constexpr (std::is_default_constructible_v<E> && !std::is_abstract_v<E>)
            operations.emplace = &Emplace;
        return operations;
    }
};

template <class T>
struct ReferenceFunctions {
    using Target = typename RefOf<T>::Target;

    // A destroyed object reads as null, because Ref::Get checks the link. An interface isn't
    // convertible to Object, so dynamic_cast looks for the engine object behind it; a target
    // without virtual functions can't be searched and gives null.
    static Object* Get(const void* reference) {
        Target* target = static_cast<const T*>(reference)->Get();
        if constexpr (std::is_convertible_v<Target*, Object*>)
            return target;
        else if constexpr (std::is_polymorphic_v<Target>)
            return dynamic_cast<Object*>(target);
        else
            return nullptr;
    }
    // Null is a valid value and clears the reference. An object of the wrong type returns false
    // and leaves the reference as it was, so the target is worked out before anything is assigned.
    static bool Set(void* reference, Object* value) {
        Target* target = nullptr;
        if constexpr (std::is_same_v<Target, Object>)
            target = value;
        else
            target = dynamic_cast<Target*>(value);
        if (value && !target)
            return false;
        *static_cast<T*>(reference) = T(target);
        return true;
    }
};

// A char is a flag, too: lists of flags are std::vector<char>.
template <class T>
constexpr bool IsFlag = std::is_same_v<T, bool> || std::is_same_v<T, char>;

// The number of trailing zero bits turns the size into an index: an int of 4 bytes, binary 100,
// gives 2 and so Int32. The name follows from size and sign alone, so long and long long share
// Int64 where both have 8 bytes.
template <class T>
constexpr const char* IntegerName() {
    constexpr const char* Signed[] = {"SByte", "Int16", "Int32", "Int64"};
    constexpr const char* Unsigned[] = {"Byte", "UInt16", "UInt32", "UInt64"};
    constexpr int index = std::countr_zero(sizeof(T));
    return std::is_signed_v<T> ? Signed[index] : Unsigned[index];
}

// Also true for a struct that merely inherits a REFLECT description, as that one takes any
// builder. Its fields then fail the assertion in Field, so a derived record needs its own
// REFLECT_DERIVED. REFLECTED classes take only their own builder and don't pass this on.
template <class T>
concept DescribesItself = requires(TypeBuilder<T>& builder) { T::DescribeOwnType(builder); };
template <class T>
concept DescribedBesideIt = requires(TypeBuilder<T>& builder) { DescribeType(builder); };
// The compiler settles the answer for a type at the first check. REFLECT_ENUM must therefore come
// before the first use of TypeOf for that enumeration.
template <class T>
concept HasEnumerationEntries = requires { EnumerationEntriesOf(TypeTag<T>()); };
// Its description is compiled in one source, by DESCRIBE.
template <class T>
concept DescribedInSource = requires { DescribedTypeOf(TypeTag<T>()); };

// Sorts T into a kind at compile time; the first matching branch wins. Void leaves early, since it
// has neither size nor values. Flags come before integers because bool and char are integral
// types, too.
template <class T>
constexpr TypeSeed SeedOf() {
    TypeSeed seed;
    if constexpr (std::is_void_v<T>) {
        seed.kind = TypeKind::Void;
        seed.name = "Void";
        return seed;
    } else {
        seed.value = ValueFunctions<T>::Operations();
        if constexpr (IsFlag<T>) {
            seed.kind = TypeKind::Bool;
            seed.name = "Boolean";
        } else if constexpr (std::is_integral_v<T>) {
            seed.kind = TypeKind::Integer;
            seed.isSigned = std::is_signed_v<T>;
            seed.name = IntegerName<T>();
        } else if constexpr (std::is_floating_point_v<T>) {
            seed.kind = TypeKind::Float;
            seed.isSigned = true;
            seed.name = sizeof(T) == sizeof(float) ? "Single" : "Double";
        } else if constexpr (std::is_same_v<T, std::string>) {
            seed.kind = TypeKind::Text;
            seed.name = "String";
        } else if constexpr (std::is_enum_v<T>) {
            seed.kind = TypeKind::Enumeration;
            seed.isSigned = std::is_signed_v<std::underlying_type_t<T>>;
        } else if constexpr (MapLike<T>) {
            using Functions = MapFunctions<T>;
            seed.kind = TypeKind::Map;
            seed.name = "Dictionary";
            seed.keyType = &TypeOf<typename T::key_type>;
            seed.elementType = &TypeOf<typename T::mapped_type>;
            seed.map = {&Functions::Size, &Functions::ForEach, &Functions::Insert, &Functions::Clear};
        } else if constexpr (ListLike<T>) {
            using Functions = ListFunctions<T>;
            seed.kind = TypeKind::List;
            seed.name = "List";
            seed.elementType = &TypeOf<typename T::value_type>;
            seed.list = {&Functions::Size, &Functions::At, &Functions::Append, &Functions::Clear};
        } else if constexpr (OptionalOf<T>::value) {
            seed.kind = TypeKind::Optional;
            seed.name = "Nullable";
            seed.elementType = &TypeOf<typename T::value_type>;
            seed.holder = HolderFunctions<T, typename T::value_type>::Operations();
        } else if constexpr (PtrOf<T>::value) {
            seed.kind = TypeKind::Pointer;
            seed.name = "Ptr";
            seed.elementType = &TypeOf<typename T::element_type>;
            seed.holder = HolderFunctions<T, typename T::element_type>::Operations();
        } else if constexpr (RefOf<T>::value) {
            using Functions = ReferenceFunctions<T>;
            seed.kind = TypeKind::Reference;
            seed.name = "Ref";
            seed.elementType = &TypeOf<typename Functions::Target>;
            seed.reference = {&Functions::Get, &Functions::Set};
        }
        if constexpr (HasEnumerationEntries<T>)
            seed.enumerationValues = EnumerationEntriesOf(TypeTag<T>());
        // A type that describes itself becomes a Record whatever was found above. A description
        // beside the type replaces only Other, so an enumeration or a list keeps its kind and
        // merely gains the description. When both exist, the type's own one is used.
        if constexpr (DescribesItself<T>) {
            seed.kind = TypeKind::Record;
            seed.describe = [](Type& type) {
                TypeBuilder<T> builder(type);
                T::DescribeOwnType(builder);
            };
        } else if constexpr (DescribedBesideIt<T>) {
            if (seed.kind == TypeKind::Other)
                seed.kind = TypeKind::Record;
            seed.describe = [](Type& type) {
                TypeBuilder<T> builder(type);
                DescribeType(builder);
            };
        }
        return seed;
    }
}

} // namespace ReflectDetail

// Where a type's description stands once someone has asked for it.
struct TypeSlot {
    std::atomic<const Type*> type = nullptr;
};
// The signature is the spelling of a function template that holds the type's name.
const Type& MakeType(TypeSlot& slot, const TypeSeed& seed, const char* signature);

template <class T>
const Type& CompileTypeOf() {
    // Initialized at compile time, so it is ready even when a static initializer in another source
    // asks for the type first.
    static constinit TypeSlot slot;
    // Later calls cost one atomic load. Acquire order, paired with a release store, makes the
    // whole description visible to a thread that sees the pointer.
    if (const Type* known = slot.type.load(std::memory_order_acquire))
        return *known;
    static constexpr TypeSeed seed = ReflectDetail::SeedOf<T>();
    // The signature has to be taken here, where T is part of it; GCC writes something like
    // "CompileTypeOf() [with T = Popup]".
    return MakeType(slot, seed, __PRETTY_FUNCTION__);
}

template <class T>
const Type& TypeOf() {
    // For these types other sources compile just a call, and the seed with its tables is compiled
    // once, beside DESCRIBE.
    if constexpr (ReflectDetail::DescribedInSource<T>)
        return DescribedTypeOf(TypeTag<T>());
    else
        return CompileTypeOf<T>();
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

// Compares the addresses of descriptions, so the type must match exactly and nothing is converted.
// A Value made from the int 5 throws when read as float or long, and a derived record can't be
// read as its base.
template <class T>
const T& Value::As() const {
    if (type != &TypeOf<T>())
        ThrowWrongValueType(type, TypeOf<T>());
    return *static_cast<const T*>(data.get());
}

namespace ReflectDetail {

template <class C, auto Getter>
struct GetterOf {
    // References are stripped from the result type, so a getter that returns const std::string&
    // yields a Value with its own copy. The getter has to be callable on a const object.
    static Value Get(const void* object) {
        return Value::Of<std::remove_cvref_t<decltype((static_cast<const C*>(object)->*Getter)())>>(
            (static_cast<const C*>(object)->*Getter)());
    }
};

template <class M>
struct SetterArgument;
// Matches member functions with exactly one parameter. A const or noexcept setter has another type
// and doesn't compile here.
template <class R, class C, class A>
struct SetterArgument<R (C::*)(A)> {
    using Type = std::remove_cvref_t<A>;
};

// Takes a method's signature apart. The version for function pointers serves static methods and
// holds the shared parts; the one for member functions inherits them and replaces Invoke and
// IsStatic, and const methods reuse that one.
template <class M>
struct MethodShape;
template <class R, class... A>
struct MethodShape<R (*)(A...)> {
    template <class C, auto M, std::size_t... I>
    static Value Invoke(void*, std::span<const Value> arguments, std::index_sequence<I...>) {
        // As returns a const reference, and the const_cast lets it bind to parameters that are
        // non-const references. Such a method writes straight into the caller's Value. Parameters
        // taken by value get a copy.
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
        // The void pointer is the address of a T, while M may be declared by a base of T. Casting
        // to T first lets the compiler adjust the address for that base.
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
    // With both functions given, the getter decides the type that is reported, but set still reads
    // its input as the setter's argument type. The two must be the same once const and references
    // are removed.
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
    AddProperty(name, std::move(property));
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
        // Comes first because Invoke reads one argument for each parameter without checking the
        // span's length itself.
        ReflectDetail::CheckArgumentCount(arguments.size(), Shape::Count);
        return Shape::template Invoke<T, M>(object, arguments, std::make_index_sequence<Shape::Count>());
    };
    AddMethod(name, std::move(method));
    return *this;
}

template <class T>
TypeRegistration RegistrationOf() {
    // Passes TypeOf as a function and doesn't call it, so registering a type at program start
    // doesn't build its description.
    return TypeRegistration(&TypeOf<T>, typeid(T));
}

// Registers a record if it has virtual functions: only then may an object be more than the code that holds it knows.
template <class T>
struct RecordRegistration {
    RecordRegistration() {
        if constexpr (std::is_polymorphic_v<T>)
            RegistrationOf<T>();
    }
};

// What follows it in the class is private until the class says otherwise.
#define REFLECTED(Class) \
public: \
    static void DescribeOwnType(TypeBuilder<Class>& type); \
    friend const ::Type& DescribedTypeOf(TypeTag<Class>); \
\
private: \
    static_assert(true)

// Needs three steps: the middle one has __COUNTER__ replaced by its number before ## joins it to a
// name. With 7 the variable is typeRegistration7, so one source can describe several classes.
#define DESCRIBE(Class) DESCRIBE_NUMBERED(Class, __COUNTER__)
#define DESCRIBE_NUMBERED(Class, number) DESCRIBE_NOW(Class, number)
// Has to stand in the namespace of the class, where REFLECTED declared the friend function. It
// ends in an open function head, and the braces written behind the macro become the body.
#define DESCRIBE_NOW(Class, number) \
    static const TypeRegistration typeRegistration##number = RegistrationOf<Class>(); \
    const Type& DescribedTypeOf(TypeTag<Class>) { \
        return CompileTypeOf<Class>(); \
    } \
    void Class::DescribeOwnType([[maybe_unused]] TypeBuilder<Class>& type)

// Begins with a dot so that the results join into one chain: coins, points becomes .Field("coins",
// &CoinMilestone::coins).Field("points", &CoinMilestone::points). The described name is the
// field's spelling, so renaming a field changes it as well.
#define REFLECT_FIELD(Class, field) .Field(#field, &Class::field)

#define REFLECT_PRIVATE_FIELD(Class, field) .PrivateField(#field, &Class::field)

// In DESCRIBE, for fields that files know by their own names:
//
//     type.Base<Popup>() PRIVATE_FIELDS(ShopPopup, title, buyButton, prices);
#define FIELDS(Class, ...) FOR_EACH(REFLECT_FIELD, Class, __VA_ARGS__)
#define PRIVATE_FIELDS(Class, ...) FOR_EACH(REFLECT_PRIVATE_FIELD, Class, __VA_ARGS__)

// A template, so that it is compiled only where it is used.
#define REFLECT(Class, ...) \
    template <class Builder> \
    static void DescribeOwnType([[maybe_unused]] Builder& type) { \
        static_cast<void>(type FOR_EACH(REFLECT_FIELD, Class, __VA_ARGS__)); \
    } \
    inline static const RecordRegistration<Class> typeRegistration

// The builder's type is a template parameter here, so Base needs the word template in front;
// otherwise the compiler would read the angle bracket as a comparison.
#define REFLECT_DERIVED(Class, Parent, ...) \
    template <class Builder> \
    static void DescribeOwnType([[maybe_unused]] Builder& type) { \
        type.template Base<Parent>() FOR_EACH(REFLECT_FIELD, Class, __VA_ARGS__); \
    } \
    inline static const RecordRegistration<Class> typeRegistration

#define REFLECT_ENUM_VALUE(Enumeration, name) {#name, std::int64_t(Enumeration::name)},

// The name is pasted into an identifier, so it must be unqualified. For MatchMode the table holds
// {"Single", 0} and {"PvP", 1} when the enumeration counts from zero. The closing static_assert
// takes the semicolon behind the macro.
#define REFLECT_ENUM(Enumeration, ...) \
    inline constexpr EnumerationEntry EnumerationEntries##Enumeration[] = { \
        FOR_EACH(REFLECT_ENUM_VALUE, Enumeration, __VA_ARGS__)}; \
    constexpr std::span<const EnumerationEntry> EnumerationEntriesOf(TypeTag<Enumeration>) { \
        return EnumerationEntries##Enumeration; \
    } \
    static_assert(true)

// The function is a friend defined inside the class, so lookup finds it only through the TypeTag
// of the nested enumeration.
#define REFLECT_NESTED_ENUM(Enumeration, ...) \
    static constexpr EnumerationEntry EnumerationEntries##Enumeration[] = { \
        FOR_EACH(REFLECT_ENUM_VALUE, Enumeration, __VA_ARGS__)}; \
    friend constexpr std::span<const EnumerationEntry> EnumerationEntriesOf(TypeTag<Enumeration>) { \
        return EnumerationEntries##Enumeration; \
    } \
    static_assert(true)
