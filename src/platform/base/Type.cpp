/*
 * Builds the descriptions of types and answers questions about them. Static registrations leave
 * only getters; the first question to TypeRegistry calls these and fills the lookup tables once.
 * MakeType builds a description under a lock: TypeMaker copies the seed and sets the name, then
 * the seed's callback adds the rest. Finished types and tables are never freed, so pointers to
 * them and their members stay valid. Types are compared by address, which works because each slot
 * holds one description.
 */
#include "platform/base/Type.h"

#include "platform/base/Format.h"
#include "platform/base/Reflect.h"

#include <algorithm>
#include <cstring>
#include <mutex>
#include <typeindex>
#include <unordered_map>

namespace {

// Keeps the getter instead of the type, so that registering describes nothing yet.
struct Registered {
    const Type& (*type)();
    std::type_index runtimeType;
};

// Filled before main, so it must exist at the first call.
std::vector<Registered>& GetRegistered() {
    static std::vector<Registered>& registered = *new std::vector<Registered>;
    return registered;
}

// The text keys are views of the names inside the types, so a listed type must neither move nor
// change its name.
struct Tables {
    std::vector<const Type*> all;
    std::unordered_map<std::string_view, const Type*> byFullName;
    std::unordered_map<std::string_view, const Type*> bySimpleName; // nullptr when several have it
    std::unordered_map<std::type_index, const Type*> byRuntimeType;
};

// The static makes this run once, even with several threads. A type registered after the first
// call stays out of the tables.
const Tables& GetTables() {
    static const Tables& tables = *[] {
        auto* result = new Tables;
        for (const Registered& registered : GetRegistered()) {
            const Type& type = registered.type();
            // A type registered twice is taken once; otherwise it would make its own simple name
            // ambiguous.
            if (!result->byRuntimeType.emplace(registered.runtimeType, &type).second)
                continue;
            result->all.push_back(&type);
            result->byFullName.emplace(type.FullName(), &type);
            const auto [known, isNew] = result->bySimpleName.emplace(type.SimpleName(), &type);
            // The entry stays as nullptr instead of being erased, so a third type of that name
            // can't pass for the only one.
            if (!isNew)
                known->second = nullptr;
        }
        return result;
    }();
    return tables;
}

// Cuts the name of T out of "const Type& CompileTypeOf() [with T = Game::Card]".
std::string_view NameIn(std::string_view signature) {
    const std::size_t start = signature.find("T = ") + 4;
    // A semicolon ends the name when more parameters follow; without one, find gives npos and the
    // last bracket wins. The last, because an array type has brackets of its own.
    const std::size_t end = std::min(signature.find(';', start), signature.rfind(']'));
    return signature.substr(start, end - start);
}

std::string WithDots(std::string_view name) {
    std::string result = ReadableName(name);
    std::replace(result.begin(), result.end(), '+', '.');
    return result;
}

template <class Map, class Key>
const Type* FindIn(const Map& map, const Key& key) {
    const auto found = map.find(key);
    return found == map.end() ? nullptr : found->second;
}

// Looks at the type itself first, then at its bases.
template <class Info>
const Info* FindMember(const Type& type, std::span<const Info> (Type::*members)() const, std::string_view name) {
    for (const Info& member : (type.*members)())
        if (member.name == name)
            return &member;
    // Depth first: the first base and everything above it come before the second base.
    for (const BaseInfo& base : type.Bases())
        if (const Info* found = FindMember(*base.type, members, name))
            return found;
    return nullptr;
}

template <class Info>
void AddMembers(std::vector<const Info*>& members, std::span<const Info> own) {
    for (const Info& member : own) {
        // A name that is already known keeps its place but gets the new member: a, b followed by
        // b, c gives a, the new b, c.
        const auto inherited = std::find_if(members.begin(), members.end(),
                                            [&member](const Info* known) { return known->name == member.name; });
        if (inherited == members.end())
            members.push_back(&member);
        else
            *inherited = &member;
    }
}

template <class T>
std::int64_t ReadAs(const void* source) {
    T value;
    // Copied bytewise, so the address needn't be aligned for T.
    std::memcpy(&value, source, sizeof(T));
    return std::int64_t(value);
}

template <class T>
void WriteAs(void* target, std::int64_t number) {
    // Keeps the low bytes only: 300 written to one byte becomes 44.
    const T value = T(number);
    std::memcpy(target, &value, sizeof(T));
}

} // namespace

class TypeMaker {
public:
    // The order matters: SetName needs the kind and the getters of key and element, and the
    // callback comes last, when all else is in place.
    static void Fill(Type& type, const TypeSeed& seed, const char* signature) {
        type.kind = seed.kind;
        type.isSigned = seed.isSigned;
        type.elementType = seed.elementType;
        type.keyType = seed.keyType;
        type.value = seed.value;
        type.list = seed.list;
        type.map = seed.map;
        type.holder = seed.holder;
        type.reference = seed.reference;
        SetName(type, seed.name, signature);
        for (const EnumerationEntry& entry : seed.enumerationValues)
            type.enumerationValues.push_back({entry.name, entry.value});
        if (seed.describe)
            seed.describe(type);
    }

private:
    static void SetName(Type& type, const char* name, const char* signature) {
        // Without a given name, the compiler's signature supplies it. Otherwise containers add
        // their elements, as in "List<Card>", and plain types get "System." before the full name
        // only.
        if (!name) {
            type.fullName = ReadableName(NameIn(signature));
            type.simpleName = SimpleNameOf(type.fullName);
            return;
        }
        type.simpleName = name;
        switch (type.kind) {
        case TypeKind::Map:
            type.simpleName += "<" + type.KeyType().SimpleName() + "," + type.ElementType().SimpleName() + ">";
            break;
        case TypeKind::List:
        case TypeKind::Optional: type.simpleName += "<" + type.ElementType().SimpleName() + ">"; break;
        case TypeKind::Pointer: // may hold the very type that is being described
        case TypeKind::Reference: break;
        default: type.fullName = "System.";
        }
        type.fullName += type.simpleName;
    }
};

const Type& MakeType(TypeSlot& slot, const TypeSeed& seed, const char* signature) {
    // Recursive, because describing one type can ask for another on the same thread, as the name
    // of a list does for its element.
    static auto& mutex = *new std::recursive_mutex;
    const std::lock_guard lock(mutex);
    if (const Type* known = slot.type.load(std::memory_order_acquire))
        return *known;
    auto type = std::make_unique<Type>();
    TypeMaker::Fill(*type, seed, signature);
    // Published only when complete, so no thread sees half a description. Until then the slot is
    // empty: a type that asked for itself while being described would start over without end. If
    // Fill throws, the slot stays empty and the next call tries again.
    slot.type.store(type.get(), std::memory_order_release);
    return *type.release();
}

void TypeDescriber::AddBase(const Type& base, void* (*upcast)(void* object)) {
    type.bases.push_back({&base, upcast});
}

// Takes the getter, not the type, so a record can have fields that lead back to itself.
void TypeDescriber::AddField(const char* name, const Type& (*fieldType)(), std::size_t offset) {
    FieldInfo& field = type.fields.emplace_back();
    field.name = name;
    field.declaringType = &type;
    field.type = fieldType;
    field.offset = offset;
    // Marks added next go to this field. Growing the vector would invalidate the pointer, but each
    // added member sets it anew.
    last = &field;
}

void TypeDescriber::AddProperty(const char* name, PropertyInfo property) {
    property.name = name;
    property.declaringType = &type;
    last = &type.properties.emplace_back(std::move(property));
}

void TypeDescriber::AddMethod(const char* name, MethodInfo method) {
    method.name = name;
    method.declaringType = &type;
    last = &type.methods.emplace_back(std::move(method));
}

void TypeDescriber::AddEnumerationValue(const char* name, std::int64_t value) {
    type.enumerationValues.push_back({name, value});
}

// Marks belong to the member added last, or to the type while there is none. So the type's own
// marks must come before its first member.
void TypeDescriber::AddMark(std::shared_ptr<const Attribute> mark) {
    (last ? last->attributes : type.attributes).push_back(std::move(mark));
}

// The list has no lock, so this mustn't run beside another registration or the first question to
// the registry.
TypeRegistration::TypeRegistration(const Type& (*type)(), const std::type_info& runtimeType) {
    GetRegistered().push_back({type, runtimeType});
}

const Type* TypeRegistry::Find(std::string_view fullName) {
    return FindIn(GetTables().byFullName, WithDots(fullName));
}

// The name must match exactly. A shared name and an unknown one both give nullptr.
const Type* TypeRegistry::FindSimple(std::string_view name) {
    return FindIn(GetTables().bySimpleName, name);
}

const std::vector<const Type*>& TypeRegistry::All() {
    return GetTables().all;
}

const Type* TypeRegistry::FindRuntime(const std::type_info& type) {
    return FindIn(GetTables().byRuntimeType, std::type_index(type));
}

const FieldInfo* Type::FindField(std::string_view name) const {
    return FindMember(*this, &Type::Fields, name);
}

const PropertyInfo* Type::FindProperty(std::string_view name) const {
    return FindMember(*this, &Type::Properties, name);
}

const MethodInfo* Type::FindMethod(std::string_view name) const {
    return FindMember(*this, &Type::Methods, name);
}

// Asking the bases through AllFields and AllProperties makes them keep their own lists, too. Own
// members are added last so that they replace inherited ones.
const Type::AllMembers& Type::CollectAllMembers() const {
    auto collected = std::make_unique<AllMembers>();
    for (const BaseInfo& base : bases) {
        for (const FieldInfo* field : base.type->AllFields())
            AddMembers(collected->fields, std::span(field, 1));
        for (const PropertyInfo* property : base.type->AllProperties())
            AddMembers(collected->properties, std::span(property, 1));
    }
    AddMembers(collected->fields, Fields());
    AddMembers(collected->properties, Properties());

    const AllMembers* known = nullptr;
    // Threads may collect at the same time, but only the first result is kept. The loser's is
    // deleted, and known then points to the winner's.
    if (allMembers.compare_exchange_strong(known, collected.get()))
        return *collected.release();
    return *known; // another thread was quicker
}

bool Type::DerivesFrom(const Type& base) const {
    return this == &base ||
           std::any_of(bases.begin(), bases.end(), [&base](const BaseInfo& own) { return own.type->DerivesFrom(base); });
}

// Goes up one base at a time, since each step may change the address: with several bases, only one
// can start where the object does. DerivesFrom is asked first, so only a path that reaches the
// base is taken.
void* Type::Cast(void* object, const Type& base) const {
    if (this == &base)
        return object;
    for (const BaseInfo& own : bases)
        if (own.type->DerivesFrom(base))
            return own.type->Cast(own.upcast(object), base);
    return nullptr;
}

// When several constants have the same number, the first one described is found.
const EnumerationValue* Type::FindEnumerationValue(std::int64_t value) const {
    const auto found = std::find_if(enumerationValues.begin(), enumerationValues.end(),
                                    [value](const EnumerationValue& entry) { return entry.value == value; });
    return found == enumerationValues.end() ? nullptr : &*found;
}

const EnumerationValue* Type::FindEnumerationValue(std::string_view name) const {
    const auto found = std::find_if(enumerationValues.begin(), enumerationValues.end(),
                                    [name](const EnumerationValue& entry) { return entry.name == name; });
    return found == enumerationValues.end() ? nullptr : &*found;
}

// The sign decides how small sizes widen: the byte 0xFF reads as -1 or 255. Unsigned 8-byte
// numbers above the signed range come out negative, with the same bits.
std::int64_t Type::ReadInteger(const void* source) const {
    switch (value.size) {
    case 1: return isSigned ? ReadAs<std::int8_t>(source) : ReadAs<std::uint8_t>(source);
    case 2: return isSigned ? ReadAs<std::int16_t>(source) : ReadAs<std::uint16_t>(source);
    case 4: return isSigned ? ReadAs<std::int32_t>(source) : ReadAs<std::uint32_t>(source);
    default: return ReadAs<std::int64_t>(source);
    }
}

// Needs no sign, since -1 and 255 leave the same byte.
void Type::WriteInteger(void* target, std::int64_t number) const {
    switch (value.size) {
    case 1: return WriteAs<std::int8_t>(target, number);
    case 2: return WriteAs<std::int16_t>(target, number);
    case 4: return WriteAs<std::int32_t>(target, number);
    default: return WriteAs<std::int64_t>(target, number);
    }
}

Value Value::CopyOf(const Type& type, const void* source) {
    if (!type.Operations().clone)
        throw InvalidOperationException("A value of type " + type.FullName() + " can't be copied");
    Value value;
    value.type = &type;
    // The type's own destroy must be passed along, as a void pointer doesn't know how to delete
    // its object. Copies of this Value share the data.
    value.data = std::shared_ptr<void>(type.Operations().clone(source), type.Operations().destroy);
    return value;
}

std::string Value::ToString() const {
    if (!type)
        return {};
    switch (type->Kind()) {
    case TypeKind::Text:
        return *static_cast<const std::string*>(data.get());
    case TypeKind::Bool:
        return *static_cast<const bool*>(data.get()) ? "True" : "False";
    case TypeKind::Integer:
        return type->IsSigned() ? std::to_string(type->ReadInteger(data.get()))
                                : std::to_string(std::uint64_t(type->ReadInteger(data.get())));
    case TypeKind::Float:
        return type->Size() == sizeof(float) ? Format("{0}", *static_cast<const float*>(data.get()))
                                             : Format("{0}", *static_cast<const double*>(data.get()));
    case TypeKind::Enumeration: {
        const std::int64_t number = type->ReadInteger(data.get());
        const EnumerationValue* known = type->FindEnumerationValue(number);
        // A number without a constant, such as a combination of flags, is printed as a number.
        return known ? known->name : std::to_string(number);
    }
    case TypeKind::Pointer:
        // Names the declared element type, even if the object is of a derived one.
        return type->Holder().get(data.get()) ? type->ElementType().SimpleName() : "";
    case TypeKind::Reference:
        return type->Reference().get(data.get()) ? type->ElementType().SimpleName() : "";
    default:
        return type->SimpleName();
    }
}

bool operator==(const Value& left, const Value& right) {
    if (left.type != right.type)
        return false;
    // Also settles two empty values, which have no type to ask below.
    if (left.data == right.data)
        return true;
    switch (left.type->Kind()) {
    case TypeKind::Pointer:
        return left.type->Holder().get(left.data.get()) == right.type->Holder().get(right.data.get());
    case TypeKind::Reference:
        return left.type->Reference().get(left.data.get()) == right.type->Reference().get(right.data.get());
    case TypeKind::Text:
    case TypeKind::Bool:
    case TypeKind::Integer:
    case TypeKind::Float:
    case TypeKind::Enumeration:
        // Compared as printed, so two floats that print alike are equal.
        return left.ToString() == right.ToString();
    default:
        return false;
    }
}

// A nullptr stands for an empty Value and is reported as "none".
void ThrowWrongValueType(const Type* actual, const Type& wanted) {
    throw InvalidCastException("A value of type " + (actual ? actual->FullName() : "none") + " is no " + wanted.FullName());
}

void ReflectDetail::CheckArgumentCount(std::size_t given, std::size_t wanted) {
    if (given != wanted)
        throw ArgumentException("The method takes " + std::to_string(wanted) + " arguments, not " + std::to_string(given));
}
