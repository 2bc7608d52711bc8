#pragma once

#include "platform/base/Ptr.h"
#include "platform/base/Ref.h"
#include "platform/base/TypeName.h"

#include <atomic>
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

// The one description that every type has. Scenes, JSON, settings, balance tables, injection and messages by name all
// work on it. How types describe themselves: Reflect.h.

class Type;

enum class TypeKind {
    Void,
    Bool,
    Integer, // signed or not, 1 to 8 bytes
    Float,   // 4 or 8 bytes
    Text,
    Enumeration,
    Record, // described by fields and properties: structs, classes, components
    List,
    Map,
    Optional,
    Pointer,   // Ptr
    Reference, // Ref
    Other,     // has a name only
};

// Any value together with its type.
class Value {
public:
    Value() = default;
    template <class T>
    static Value Of(T value);
    // A copy of the value that stands at an address.
    static Value CopyOf(const Type& type, const void* source);

    bool IsNone() const { return !type; }
    const Type& GetType() const { return *type; }
    const void* Data() const { return data.get(); }
    void* Data() { return data.get(); }

    // Throws InvalidCastException when the value is of another type.
    template <class T>
    const T& As() const;

    // A text, a number or a constant as it is read; else what its type is called.
    std::string ToString() const;
    // The same object for what is shared or only referred to, the same value for texts, numbers and constants. Other values
    // equal only copies of the same Value.
    friend bool operator==(const Value& left, const Value& right);

private:
    const Type* type = nullptr;
    std::shared_ptr<void> data;
};

// Marks on types, fields and methods that programs can ask for.
struct Attribute {
    virtual ~Attribute() = default;
};

struct MemberInfo {
    std::string name;
    const Type* declaringType = nullptr;
    bool isPublic = true;
    std::vector<std::shared_ptr<const Attribute>> attributes;

    template <class A>
    const A* FindAttribute() const {
        for (const auto& attribute : attributes)
            if (const auto* found = dynamic_cast<const A*>(attribute.get()))
                return found;
        return nullptr;
    }
};

struct FieldInfo : MemberInfo {
    const Type& (*type)() = nullptr;
    std::size_t offset = 0;
    bool isStored = true; // part of scenes, templates and JSON
    std::vector<std::string> formerNames;

    // The field of an object that has exactly the declaring type; see Type::Cast.
    void* In(void* object) const { return static_cast<char*>(object) + offset; }
    const void* In(const void* object) const { return static_cast<const char*>(object) + offset; }
};

struct PropertyInfo : MemberInfo {
    const Type& (*type)() = nullptr;
    Value (*get)(const void* object) = nullptr;             // nullptr when it can't be read
    void (*set)(void* object, const void* value) = nullptr; // nullptr when it can't be written
};

struct MethodInfo : MemberInfo {
    using TypeGetter = const Type& (*)();

    bool isStatic = false;
    TypeGetter returnType = nullptr;
    std::vector<TypeGetter> parameterTypes;
    // The arguments have the parameter types exactly. A static method ignores the object.
    Value (*invoke)(void* object, std::span<const Value> arguments) = nullptr;
};

struct BaseInfo {
    const Type* type = nullptr;
    void* (*upcast)(void* object) = nullptr;
};

struct EnumerationValue {
    std::string name;
    std::int64_t value = 0;
};

struct RuntimeObject {
    const Type* type = nullptr;
    void* object = nullptr;
};

// What a value can do whatever its type. A missing operation is nullptr.
struct ValueOperations {
    std::size_t size = 0;
    std::size_t alignment = 1;
    void* (*create)() = nullptr; // new T()
    void (*destroy)(void* object) = nullptr;
    void* (*clone)(const void* source) = nullptr; // new T(source)
    void (*assign)(void* target, const void* source) = nullptr;
    // For polymorphic types: the type that the object really has, and where that object starts.
    RuntimeObject (*runtime)(void* object) = nullptr;
    bool (*equals)(const void* left, const void* right) = nullptr;
};

struct ListOperations {
    std::size_t (*size)(const void* list) = nullptr;
    void* (*at)(void* list, std::size_t index) = nullptr;
    void* (*append)(void* list) = nullptr; // a default element, whose address it returns
    void (*clear)(void* list) = nullptr;
};

struct MapOperations {
    std::size_t (*size)(const void* map) = nullptr;
    void (*forEach)(const void* map, void (*visit)(const void* key, const void* value, void* data), void* data) = nullptr;
    void* (*insert)(void* map, const void* key) = nullptr; // the value of the key, a default one when it is new
    void (*clear)(void* map) = nullptr;
};

// Optional and Pointer.
struct HolderOperations {
    void* (*get)(void* holder) = nullptr; // nullptr when it is empty
    void* (*emplace)(void* holder) = nullptr;
    void (*reset)(void* holder) = nullptr;
};

struct ReferenceOperations {
    Object* (*get)(const void* reference) = nullptr;
    // False when the object is not of the referred type; the reference is then unchanged. Nullptr makes it none.
    bool (*set)(void* reference, Object* object) = nullptr;
};

// How a value that JSON and scene files write as a text reads and prints itself.
struct TextOperations {
    bool (*parse)(std::string_view text, void* value) = nullptr; // false when the text is none
    std::string (*print)(const void* value) = nullptr;
};

using ShortFormParser = bool (*)(std::string_view word, void* value);

class Type {
public:
    const std::string& FullName() const { return fullName; }     // "Kavrin.Util.Logger.NLoggerSettings"
    const std::string& SimpleName() const { return simpleName; } // "NLoggerSettings"
    TypeKind Kind() const { return kind; }
    std::size_t Size() const { return value.size; }
    bool IsAbstract() const { return !value.create; }
    bool IsSigned() const { return isSigned; }

    // Records. Own members only; the Find functions also look in the bases, the derived class first.
    std::span<const BaseInfo> Bases() const { return bases; }
    std::span<const FieldInfo> Fields() const { return fields; }
    std::span<const PropertyInfo> Properties() const { return properties; }
    std::span<const MethodInfo> Methods() const { return methods; }
    const FieldInfo* FindField(std::string_view name) const;
    const PropertyInfo* FindProperty(std::string_view name) const;
    const MethodInfo* FindMethod(std::string_view name) const;
    // Inherited members too, those of the bases first. A member declared again stands once, as the derived class has it.
    const std::vector<const FieldInfo*>& AllFields() const { return GetAllMembers().fields; }
    const std::vector<const PropertyInfo*>& AllProperties() const { return GetAllMembers().properties; }
    std::span<const std::shared_ptr<const Attribute>> Attributes() const { return attributes; }

    // Whether an object of this type is one of the other type, too.
    bool DerivesFrom(const Type& base) const;
    // The part of an object of this type that is the given base; nullptr when it has none.
    void* Cast(void* object, const Type& base) const;

    // Enumerations.
    std::span<const EnumerationValue> EnumerationValues() const { return enumerationValues; }
    const EnumerationValue* FindEnumerationValue(std::int64_t value) const;
    const EnumerationValue* FindEnumerationValue(std::string_view name) const;
    std::int64_t ReadInteger(const void* source) const; // Integer and Enumeration, any size
    void WriteInteger(void* target, std::int64_t number) const;

    // List elements, map keys and values, what an Optional, Pointer or Reference holds.
    const Type& ElementType() const { return elementType(); }
    const Type& KeyType() const { return keyType(); }

    const ValueOperations& Operations() const { return value; }
    const ListOperations& List() const { return list; }
    const MapOperations& Map() const { return map; }
    const HolderOperations& Holder() const { return holder; }
    const ReferenceOperations& Reference() const { return reference; }
    const TextOperations& Text() const { return text; }
    // How a scene file may write the value as one word, beside its fields; false when the word is none. JSON doesn't know it.
    ShortFormParser ShortForm() const { return shortForm; }

    friend bool operator==(const Type& left, const Type& right) { return &left == &right; }

private:
    friend class TypeDescriber;
    friend class TypeMaker;

    using Getter = const Type& (*)();
    struct AllMembers {
        std::vector<const FieldInfo*> fields;
        std::vector<const PropertyInfo*> properties;
    };

    const AllMembers& GetAllMembers() const {
        const AllMembers* known = allMembers.load(std::memory_order_acquire);
        return known ? *known : CollectAllMembers();
    }
    const AllMembers& CollectAllMembers() const;

    std::string fullName;
    std::string simpleName;
    TypeKind kind = TypeKind::Other;
    bool isSigned = false;
    std::vector<BaseInfo> bases;
    std::vector<FieldInfo> fields;
    std::vector<PropertyInfo> properties;
    std::vector<MethodInfo> methods;
    std::vector<std::shared_ptr<const Attribute>> attributes;
    std::vector<EnumerationValue> enumerationValues;
    Getter elementType = nullptr;
    Getter keyType = nullptr;
    ValueOperations value;
    ListOperations list;
    MapOperations map;
    HolderOperations holder;
    ReferenceOperations reference;
    TextOperations text;
    ShortFormParser shortForm = nullptr;
    mutable std::atomic<const AllMembers*> allMembers = nullptr; // made at the first question
};

// All types that describe themselves with the macros of Reflect.h, whether anything names them in code or not.
namespace TypeRegistry {

// By full name; "+" and "::" count as ".". Nullptr when there is none.
const Type* Find(std::string_view fullName);
// By the name without namespaces; nullptr when there is none, or more than one.
const Type* FindSimple(std::string_view name);
const std::vector<const Type*>& All();
// The type that an object really has; nullptr when it isn't described.
const Type* FindRuntime(const std::type_info& type);

} // namespace TypeRegistry

// Says, before main runs, that a type exists. Its description is built at the first question.
class TypeRegistration {
public:
    TypeRegistration(const Type& (*type)(), const std::type_info& runtimeType);
};
