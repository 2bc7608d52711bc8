/*
 * Reads, writes and calls members by name on objects whose type is known only at run time. Lookups
 * walk from a type to its bases and filter by binding flags; the field or method found is then
 * applied to the object through its ObjectReference. Values written by name pass through Assign,
 * which allows a few widening conversions, while calls pass through Invoke, which allows none. On
 * top of these stand the copying of fields between objects, implicit casts and the setting of a
 * property in place of its field.
 */
#include "core/reflection/ReflectionHelper.h"

#include "core/text/MyFieldAttribute.h"
#include "core/text/StringExtensions.h"
#include "platform/base/Log.h"

#include <algorithm>

namespace Kavrin::Util::BaseLib {

namespace {

bool IsNumber(const Type& type) {
    return type.Kind() == TypeKind::Integer || type.Kind() == TypeKind::Float;
}

// Only for values that pass IsNumber. The cast to std::uint64_t keeps large unsigned values
// positive: with all 64 bits set, a signed reading would be -1. Integers beyond 2^53 may be
// rounded.
double ReadNumber(const Value& value) {
    const Type& type = value.GetType();
    if (type.Kind() == TypeKind::Integer)
        return type.IsSigned() ? double(type.ReadInteger(value.Data())) : double(std::uint64_t(type.ReadInteger(value.Data())));
    return type == TypeOf<float>() ? value.As<float>() : value.As<double>();
}

// Any type other than float is written as a double, so the caller must make sure that the target
// is one of the two.
void WriteFloat(const Type& type, void* target, double number) {
    if (type == TypeOf<float>())
        *static_cast<float*>(target) = float(number);
    else
        *static_cast<double*>(target) = number;
}

// Whether every value of one integer type exists in the other.
bool IsWider(const Type& wide, const Type& narrow) {
    if (wide.IsSigned() == narrow.IsSigned())
        return wide.Size() >= narrow.Size();
    // With different signs only a larger signed type will do: a signed type of 4 bytes holds every
    // unsigned value of 2 bytes, but not every one of 4. No unsigned type holds negative values.
    return wide.IsSigned() && wide.Size() > narrow.Size();
}

// Writes a value into a target of the given type, trying the same type first, then a wider
// integer, then a float type. A float target takes any integer, even if digits are lost, but
// refuses a double. Whatever is left, an empty value included, throws before the target is
// touched.
void Assign(const Type& type, void* target, const Value& value) {
    if (!value.IsNone()) {
        const Type& own = value.GetType();
        if (own == type && type.Operations().assign)
            return type.Operations().assign(target, value.Data());
        if (type.Kind() == TypeKind::Integer && own.Kind() == TypeKind::Integer && IsWider(type, own))
            return type.WriteInteger(target, own.ReadInteger(value.Data()));
        if (type.Kind() == TypeKind::Float && IsNumber(own) && (own.Kind() == TypeKind::Integer || own.Size() <= type.Size()))
            return WriteFloat(type, target, ReadNumber(value));
    }
    throw ArgumentException("Object of type '" + (value.IsNone() ? "none" : value.GetType().FullName()) +
                            "' cannot be converted to type '" + type.FullName() + "'.");
}

// Whether a value of the one type can be held where the other is wanted.
bool IsAssignable(const Type& wanted, const Type& type) {
    if (type.DerivesFrom(wanted))
        return true;
    // References and pointers are compared by what they refer to. A pointer to a derived type fits
    // a pointer to its base, but a pointer never fits a reference this way.
    const bool refers = type.Kind() == TypeKind::Reference || type.Kind() == TypeKind::Pointer;
    return refers && type.Kind() == wanted.Kind() && type.ElementType().DerivesFrom(wanted.ElementType());
}

// Parameters must have exactly the declared types; not even an int is widened here. These checks
// stand outside the try, so a wrong argument gives an ArgumentException, while whatever leaves the
// call itself comes out as a TargetInvocationException that carries the original.
Value Invoke(const MethodInfo& method, void* object, std::span<const Value> parameters) {
    ReflectDetail::CheckArgumentCount(parameters.size(), method.parameterTypes.size());
    for (std::size_t i = 0; i < parameters.size(); ++i)
        if (parameters[i].IsNone() || !(parameters[i].GetType() == method.parameterTypes[i]()))
            throw ArgumentException("Parameter " + std::to_string(i + 1) + " of " + method.name + " must be of type " +
                                    method.parameterTypes[i]().FullName());
    try {
        return method.invoke(object, parameters);
    } catch (...) {
        throw ReflectionHelper::TargetInvocationException("Exception has been thrown by the target of an invocation.",
                                                          std::current_exception());
    }
}

template <class Info>
bool MatchesVisibility(const Info& member, BindingFlags flags) {
    // Flags with neither Public nor NonPublic match no member.
    return Has(flags, member.isPublic ? BindingFlags::Public : BindingFlags::NonPublic);
}

} // namespace

// Swaps the declared type and address for those of the real object, so that a reference given as a
// base type also finds the members of the derived one. The address is replaced together with the
// type, since a base part need not lie at the start of its object. A null object, or a type
// without the runtime operation, stays as given.
ObjectReference::ObjectReference(const Type& type, void* object) : type(&type), object(object) {
    if (!object || !type.Operations().runtime)
        return;
    const RuntimeObject real = type.Operations().runtime(object);
    this->type = real.type;
    this->object = real.object;
}

// The message is built in the base class, which is initialised before the members, so moving the
// name afterwards does not empty it.
ReflectionHelper::FieldNameNotFoundException::FieldNameNotFoundException(const ::Type& type, std::string fieldName)
    : NullReferenceException("The requested fieldname (" + fieldName + ") not found in type " + type.FullName()), type(type),
      fieldName(std::move(fieldName)) {}

ReflectionHelper::MethodNotFoundException::MethodNotFoundException(const ::Type& type, std::string methodName)
    : NullReferenceException("The requested method name (" + methodName + ") not found in type " + type.FullName()),
      type(type), methodName(std::move(methodName)) {}

// Loads nothing: it picks the known types whose full name starts with the given name and a dot.
// Because of the dot, "Game" finds "Game.Unit" but not "GameTools.Unit".
ReflectionHelper::Types ReflectionHelper::TryLoadAssembly(std::string_view name) {
    Types found;
    const std::string prefix = std::string(name) + ".";
    std::copy_if(AllTypes().begin(), AllTypes().end(), std::back_inserter(found),
                 [&prefix](const Type* type) { return type->FullName().starts_with(prefix); });
    return found;
}

const Type* ReflectionHelper::GetType(std::string_view name) {
    // The whole name goes first, so a generic type is found with its commas. Only then is the rest
    // cut off: "Game.Unit, Game" is looked up as "Game.Unit". Null when both fail.
    if (const Type* type = TypeRegistry::Find(name))
        return type;
    const std::size_t comma = name.find(','); // a generic type has commas of its own
    return comma == std::string_view::npos ? nullptr : TypeRegistry::Find(name.substr(0, comma));
}

ReflectionHelper::Types ReflectionHelper::GetAllTypesThatExtend(const Type& baseType, bool includeAbstract) {
    Types found;
    for (const Type* type : AllTypes())
        if (type != &baseType && type->DerivesFrom(baseType) && (includeAbstract || !type->IsAbstract()))
            found.push_back(type);
    return found;
}

// Fields count as instance members here, so flags without Instance match none.
bool ReflectionHelper::Matches(const FieldInfo& field, BindingFlags flags) {
    return Has(flags, BindingFlags::Instance) && MatchesVisibility(field, flags);
}

bool ReflectionHelper::Matches(const MethodInfo& method, BindingFlags flags) {
    return Has(flags, method.isStatic ? BindingFlags::Static : BindingFlags::Instance) && MatchesVisibility(method, flags);
}

// The type's own fields come first, then those of each base in order, with their bases in turn. A
// null type gives an empty list.
ReflectionHelper::Fields ReflectionHelper::GetAllFields(const Type* type, BindingFlags flags) {
    Fields fields;
    if (!type)
        return fields;
    for (const FieldInfo& field : type->Fields())
        if (Matches(field, flags))
            fields.push_back(&field);
    for (const BaseInfo& base : type->Bases()) {
        const Fields inherited = GetAllFields(base.type, flags);
        fields.insert(fields.end(), inherited.begin(), inherited.end());
    }
    return fields;
}

// A field of the type itself hides one of the same name in a base, and among several bases the
// first with a match wins.
const FieldInfo* ReflectionHelper::GetFieldRecursive(const Type& type, std::string_view fieldName, BindingFlags flags) {
    for (const FieldInfo& field : type.Fields())
        if (field.name == fieldName && Matches(field, flags))
            return &field;
    for (const BaseInfo& base : type.Bases())
        if (const FieldInfo* field = GetFieldRecursive(*base.type, fieldName, flags))
            return field;
    return nullptr;
}

const MethodInfo* ReflectionHelper::GetMethodRecursive(const Type& type, std::string_view methodName, BindingFlags flags) {
    const MethodInfo* found = nullptr;
    for (const MethodInfo& method : type.Methods()) {
        if (method.name != methodName || !Matches(method, flags))
            continue;
        // Parameters play no part in the lookup, so two matching overloads in one type cannot be
        // told apart. An overload in a base causes no conflict, as the search ends at the first
        // type with a match.
        if (found)
            throw AmbiguousMatchException(type.FullName() + " has several methods " + std::string(methodName));
        found = &method;
    }
    if (found || Has(flags, BindingFlags::DeclaredOnly))
        return found;
    for (const BaseInfo& base : type.Bases())
        if (const MethodInfo* method = GetMethodRecursive(*base.type, methodName, flags))
            return method;
    return nullptr;
}

// The lookup uses the real type of the object, and Assign decides which values fit the field.
void ReflectionHelper::SetFieldValue(ObjectReference object, std::string_view fieldName, const Value& value,
                                     BindingFlags flags) {
    const FieldInfo* field = GetFieldRecursive(object.GetType(), fieldName, flags);
    if (!field)
        throw FieldNameNotFoundException(object.GetType(), std::string(fieldName));
    Assign(field->type(), field->In(object.PartOf(*field)), value);
}

Value ReflectionHelper::GetFieldValue(ObjectReference object, std::string_view fieldName, BindingFlags flags) {
    const FieldInfo* field = GetFieldRecursive(object.GetType(), fieldName, flags);
    if (!field)
        throw FieldNameNotFoundException(object.GetType(), std::string(fieldName));
    return Value::CopyOf(field->type(), field->In(object.PartOf(*field)));
}

Value ReflectionHelper::CallMethod(ObjectReference object, std::string_view methodName, std::span<const Value> parameters,
                                   BindingFlags flags) {
    // With Static among the flags this may also find a static method.
    const MethodInfo* method = GetMethodRecursive(object.GetType(), methodName, flags);
    if (!method)
        throw MethodNotFoundException(object.GetType(), std::string(methodName));
    return Invoke(*method, object.PartOf(*method), parameters);
}

Value ReflectionHelper::CallStaticMethod(const Type& type, std::string_view methodName, std::span<const Value> parameters,
                                         BindingFlags flags) {
    // DeclaredOnly keeps the search out of the bases, so a static method must be asked for on the
    // type that declares it.
    const MethodInfo* method = GetMethodRecursive(type, methodName, flags | BindingFlags::DeclaredOnly);
    // The flags may let an instance method through, which could not run on the null object passed
    // below.
    if (!method || !method->isStatic)
        throw MethodNotFoundException(type, std::string(methodName));
    return Invoke(*method, nullptr, parameters);
}

ReflectionHelper::Fields ReflectionHelper::GetAllSerializableFields(const Type& type, bool includeBaseTypes) {
    Fields fields = GetAllFields(&type, NonStaticBindingFlags);
    // The fields of the bases are always gathered first; without includeBaseTypes only those that
    // the type itself declares remain.
    std::erase_if(fields, [&](const FieldInfo* field) {
        return !IsSerializable(field) || (!includeBaseTypes && field->declaringType != &type);
    });
    return fields;
}

// Finds the present field for data stored under an earlier name. A name claimed by two fields
// throws, as the choice would be arbitrary, and a blank name gives null.
const FieldInfo* ReflectionHelper::GetSerializableFieldFormerlySerializedAs(const Type& type, const std::string& oldName,
                                                                            bool includeBaseTypes) {
    const FieldInfo* found = nullptr;
    for (const FieldInfo* field : GetAllSerializableFields(type, includeBaseTypes)) {
        if (std::find(field->formerNames.begin(), field->formerNames.end(), oldName) == field->formerNames.end())
            continue;
        if (found)
            throw ArgumentException("Two fields of " + type.FullName() + " were formerly " + oldName);
        found = field;
    }
    return StringExtensions::IsNullOrWhiteSpace(oldName) ? nullptr : found;
}

void ReflectionHelper::OverwriteSerializedFields(ObjectReference target, ObjectReference source,
                                                 const std::function<bool(const FieldInfo&)>& shouldOverwrite,
                                                 const Type* typeForGettingFields) {
    if (target.IsNone() || source.IsNone())
        return;
    // By default the source decides which fields are copied, so a source of a base type can fill
    // that part of a derived target. Unrelated types are passed over in silence.
    const Type& type = typeForGettingFields ? *typeForGettingFields : source.GetType();
    if (!target.GetType().DerivesFrom(type) || !source.GetType().DerivesFrom(type))
        return;
    for (const FieldInfo* field : GetAllSerializableFields(type))
        if (!shouldOverwrite || shouldOverwrite(*field))
            field->type().Operations().assign(field->In(target.PartOf(*field)), field->In(source.PartOf(*field)));
}

void ReflectionHelper::OverwriteFieldsOfType(const Type& wanted, ObjectReference target, ObjectReference source,
                                             const std::function<bool(const Value&)>& shouldOverwrite, BindingFlags flags) {
    if (target.IsNone() || source.IsNone())
        return;
    // Stricter than OverwriteSerializedFields: both objects must have exactly the same type,
    // because the fields listed for the source are written into the target as well.
    if (!(target.GetType() == source.GetType())) {
        EngineLog::Error("Tried to clone references between unequal types: " + target.GetType().FullName() + ", " +
                         source.GetType().FullName());
        return;
    }
    for (const FieldInfo* field : GetAllFields(&source.GetType(), flags)) {
        if (!IsAssignable(wanted, field->type()))
            continue;
        // The filter sees the value and not the field, so the value is taken out before the
        // decision.
        const Value value = Value::CopyOf(field->type(), field->In(source.PartOf(*field)));
        if (!shouldOverwrite || shouldOverwrite(value))
            field->type().Operations().assign(field->In(target.PartOf(*field)), value.Data());
    }
}

// Either of the two types may declare the conversion; that of fromType is preferred. Both types
// must match exactly, so a conversion declared for a base is not found.
const MethodInfo* ReflectionHelper::GetImplicitCast(const Type& fromType, const Type& toType) {
    for (const Type* type : {&fromType, &toType})
        for (const MethodInfo& method : type->Methods())
            if (method.isStatic && method.name == "op_Implicit" && method.parameterTypes.size() == 1 &&
                method.parameterTypes[0]() == fromType && method.returnType() == toType)
                return &method;
    return nullptr;
}

// True means that value can now be stored as toType; when it already could, it stays untouched. On
// false it is unchanged too. fromType must be the type of value, since the number is read, or the
// cast called, on that assumption.
bool ReflectionHelper::MakeAssignableIfPossible(Value& value, const Type* fromType, const Type* toType) {
    if (!fromType || !toType)
        return false;
    if (IsAssignable(*toType, *fromType))
        return true;
    // Of the number types only float is a target here, and one-byte integers are left out. An int
    // 7 becomes 7.0f.
    if (*toType == TypeOf<float>() && fromType->Kind() == TypeKind::Integer && fromType->Size() > 1) {
        value = Value::Of(float(ReadNumber(value)));
        return true;
    }
    const MethodInfo* cast = GetImplicitCast(*fromType, *toType);
    if (!cast)
        return false;
    value = Invoke(*cast, nullptr, std::span(&value, 1));
    return true;
}

// Makes a change to a field take effect through its property: the old value goes back into the
// field, then the setter receives the new one and can notice the difference. Does nothing without
// a property that has a setter, or without an old value to put back.
void ReflectionHelper::SetPropertyForFieldValue(ObjectReference object, const std::string& fieldName,
                                                const Value& oldValue, const Value& newValue) {
    const auto& properties = object.GetType().AllProperties();
    // A property marked with the field's name takes precedence over one found by spelling.
    const auto marked = std::find_if(properties.begin(), properties.end(), [&fieldName](const PropertyInfo* property) {
        const auto* mark = property->FindAttribute<MyFieldAttribute>();
        return mark && mark->FieldName() == fieldName;
    });
    std::string propertyName = fieldName;
    // Without a mark, the field "speed" belongs to the property "Speed". Only a to z are raised.
    if (!propertyName.empty() && propertyName[0] >= 'a' && propertyName[0] <= 'z')
        propertyName[0] = char(propertyName[0] - 'a' + 'A');
    const PropertyInfo* property = marked != properties.end() ? *marked : object.GetType().FindProperty(propertyName);
    if (!property || !property->set || oldValue.IsNone())
        return;

    const Type& wanted = property->type();
    // The cast is chosen by the type of the old value. If the new value has another type, Invoke
    // throws, and the catch below deals with it.
    const MethodInfo* cast = newValue.IsNone() ? nullptr : GetImplicitCast(oldValue.GetType(), wanted);
    if (!cast && !(oldValue.GetType() == wanted))
        return;
    try {
        const Value converted = cast ? Invoke(*cast, nullptr, std::span(&newValue, 1)) : newValue;
        SetFieldValue(object, fieldName, oldValue);
        // The setter gets a bare pointer to the data, so the type must be exact before the call.
        if (converted.IsNone() || !(converted.GetType() == wanted))
            throw ArgumentException("The new value is no " + wanted.FullName());
        property->set(object.PartOf(*property), converted.Data());
    } catch (const std::exception& exception) {
        // The field may hold the old value by now, so the new one is written directly and the
        // change is kept even though the setter failed.
        SetFieldValue(object, fieldName, newValue);
        // Only the platform's own Exception carries a stack; for other exceptions that part stays
        // blank.
        const auto* own = dynamic_cast<const Exception*>(&exception);
        EngineLog::Error("Exception " + property->name + "\n" + exception.what() + "\n" + (own ? own->Stack().ToString() : ""));
    }
}

} // namespace Kavrin::Util::BaseLib
