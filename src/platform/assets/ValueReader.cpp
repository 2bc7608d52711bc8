/*
 * Writes parsed values into typed memory with the help of reflection. SetMember finds a field or
 * property by its name and passes its address to Read. Read tries the type's own text forms first
 * and then goes by the kind of the type, calling itself for the parts of lists, tables, records
 * and pointers. What doesn't fit is thrown as a FormatException, and records put the field's name
 * in front of it on its way out. Names behind "@" go to the virtual FindObject, which TreeReader
 * overrides.
 */
#include "platform/assets/ValueReader.h"

#include "platform/assets/AssetStore.h"
#include "platform/base/Reflect.h"
#include "platform/math/Color.h"
#include "platform/math/Quaternion.h"
#include "platform/scene/SceneObject.h"

#include <algorithm>
#include <charconv>
#include <cstring>

namespace {

using Kind = SyntaxValue::Kind;

[[noreturn]] void Fail(const std::string& what) {
    throw FormatException(what);
}

std::string Quoted(const std::string& text) {
    return '"' + text + '"';
}

// A quoted text isn't a word: a number or an enumeration name in quotes is refused here.
const std::string& WordOf(const SyntaxValue& value, const char* wanted) {
    if (value.kind != Kind::Word)
        Fail(std::string(wanted) + " is expected");
    return value.text;
}

// In quotes, "none" is an ordinary text.
bool IsNone(const SyntaxValue& value) {
    return value.kind == Kind::Word && value.text == "none";
}

// The whole text has to be used up: "12px" fails, and so do an empty text and a leading plus.
template <class T>
bool ParseWhole(std::string_view text, T& number) {
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size();
}

void ReadInteger(const Type& type, void* target, const std::string& word) {
    std::int64_t number = 0;
    if (!ParseWhole(word, number))
        Fail(Quoted(word) + " is no whole number");
    // The range is tested by writing and reading back, which works for any width. 300 in an
    // unsigned byte comes back as 44, so the old value is restored and the error thrown.
    const std::int64_t before = type.ReadInteger(target);
    type.WriteInteger(target, number);
    if (type.ReadInteger(target) != number) {
        type.WriteInteger(target, before);
        Fail(word + " doesn't fit");
    }
}

void ReadFloat(const Type& type, void* target, const std::string& word) {
    double number = 0;
    if (!ParseWhole(word, number))
        Fail(Quoted(word) + " is no number");
    // The size alone tells float from double.
    if (type.Size() == sizeof(float))
        *static_cast<float*>(target) = float(number);
    else
        *static_cast<double*>(target) = number;
}

std::string Listed(std::vector<std::string> names) {
    constexpr std::size_t Most = 40;
    // Sorting also brings equal names together, which std::unique needs. They occur when a class
    // and its base have members of the same name.
    std::sort(names.begin(), names.end());
    names.erase(std::unique(names.begin(), names.end()), names.end());
    std::string list;
    for (std::size_t i = 0; i < std::min(names.size(), Most); ++i)
        list += (list.empty() ? "" : ", ") + names[i];
    return names.size() > Most ? list + ", ..." : list;
}

// One name, or several of them that are added up: "Left|Top".
void ReadEnumeration(const Type& type, void* target, const std::string& word) {
    std::int64_t sum = 0;
    // "Left|Top" gives 0 to 4, then 5 to 8, and start = 9 ends the loop. Because of the "<=", an
    // empty word or one that ends in "|" is looked up as an empty name and not passed over.
    for (std::size_t start = 0; start <= word.size();) {
        const std::size_t end = std::min(word.find('|', start), word.size());
        const std::string name = word.substr(start, end - start);
        const EnumerationValue* value = type.FindEnumerationValue(std::string_view(name));
        if (!value) {
            std::vector<std::string> names;
            for (const EnumerationValue& known : type.EnumerationValues())
                names.push_back(known.name);
            Fail(Quoted(name) + " is none of " + Listed(names));
        }
        // Combined bit by bit, so naming a value twice changes nothing. The target is written only
        // when all names are known.
        sum |= value->value;
        start = end + 1;
    }
    type.WriteInteger(target, sum);
}

// Expects the "#" in front to have been checked by the caller.
Color32 ParseColor(const std::string& word) {
    const std::string_view digits = std::string_view(word).substr(1);
    std::uint32_t number = 0;
    const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), number, 16);
    if (error != std::errc() || end != digits.data() + digits.size() || (digits.size() != 6 && digits.size() != 8))
        Fail(Quoted(word) + " is no colour; those are #RRGGBB or #RRGGBBAA");
    // Without alpha the colour is opaque: #FF8800 becomes FF8800FF, which splits into 255, 136, 0
    // and 255.
    if (digits.size() == 6)
        number = number << 8 | 0xFF;
    return {std::uint8_t(number >> 24), std::uint8_t(number >> 16), std::uint8_t(number >> 8), std::uint8_t(number)};
}

void CollectFields(const Type& type, void* object, std::vector<std::pair<const FieldInfo*, void*>>& fields) {
    // Fields of the bases come first, and this order decides which item of a tuple goes where.
    // Each base needs its own address, as its fields are located from there.
    for (const BaseInfo& base : type.Bases())
        CollectFields(*base.type, base.upcast(object), fields);
    for (const FieldInfo& field : type.Fields())
        if (field.isStored)
            fields.emplace_back(&field, field.In(object));
}

const FieldInfo* FindStoredField(const Type& type, const std::string& name) {
    // Fields of the class itself hide those of the same name in its bases. Former names keep files
    // readable that were written before a field was renamed.
    for (const FieldInfo& field : type.Fields())
        if (field.isStored && (field.name == name || std::find(field.formerNames.begin(), field.formerNames.end(), name) !=
                                                         field.formerNames.end()))
            return &field;
    for (const BaseInfo& base : type.Bases())
        if (const FieldInfo* found = FindStoredField(*base.type, name))
            return found;
    return nullptr;
}

// Gathers what SetMember would accept, for its error message; former names are left out.
void CollectMemberNames(const Type& type, std::vector<std::string>& names) {
    for (const BaseInfo& base : type.Bases())
        CollectMemberNames(*base.type, names);
    for (const FieldInfo& field : type.Fields())
        if (field.isStored)
            names.push_back(field.name);
    for (const PropertyInfo& property : type.Properties())
        if (property.set)
            names.push_back(property.name);
}

} // namespace

void ValueReader::SetMember(const Type& type, void* object, const SyntaxField& field) const {
    // Stored fields go before properties and are written in place. The cast leads to the base that
    // declares the field.
    if (const FieldInfo* info = FindStoredField(type, field.name))
        return Read(info->type(), info->In(type.Cast(object, *info->declaringType)), field.value);

    const PropertyInfo* property = type.FindProperty(field.name);
    if (!property || !property->set) {
        std::vector<std::string> names;
        CollectMemberNames(type, names);
        Fail("there is no such field; there are " + Listed(names));
    }
    void* const owner = type.Cast(object, *property->declaringType);
    // What a record doesn't say keeps its value.
    Value value = property->get ? property->get(owner) : Value();
    // Without a getter, or when it yields nothing, reading starts from a newly created value. The
    // shared pointer destroys that one even if copying throws.
    if (value.IsNone()) {
        const ValueOperations& operations = property->type().Operations();
        const std::shared_ptr<void> fresh(operations.create(), operations.destroy);
        value = Value::CopyOf(property->type(), fresh.get());
    }
    // Goes into a value of our own first, so the setter never sees a half-read one.
    Read(property->type(), value.Data(), field.value);
    property->set(owner, value.Data());
}

void ValueReader::Read(const Type& type, void* target, const SyntaxValue& value) const {
    // A type that parses text itself has the last word on words and quoted texts: if it refuses,
    // nothing else is tried. Tuples, lists and records go on to the switch.
    if (type.Text().parse && (value.kind == Kind::Word || value.kind == Kind::Text)) {
        if (!type.Text().parse(value.text, target))
            Fail(Quoted(value.text) + " is no " + type.SimpleName());
        return;
    }
    // Only bare words are short forms; a quoted text goes on to the switch.
    if (type.ShortForm() && value.kind == Kind::Word) {
        if (!type.ShortForm()(value.text, target))
            Fail(Quoted(value.text) + " is no " + type.SimpleName());
        return;
    }
    switch (type.Kind()) {
    case TypeKind::Bool: {
        const std::string& word = WordOf(value, "true or false");
        if (word != "true" && word != "false")
            Fail(Quoted(word) + " is neither true nor false");
        *static_cast<bool*>(target) = word == "true";
        break;
    }
    case TypeKind::Integer:
        return ReadInteger(type, target, WordOf(value, "a whole number"));
    case TypeKind::Float:
        return ReadFloat(type, target, WordOf(value, "a number"));
    case TypeKind::Text:
        if (value.kind != Kind::Word && value.kind != Kind::Text)
            Fail("a text is expected");
        *static_cast<std::string*>(target) = value.text;
        break;
    case TypeKind::Enumeration:
        return ReadEnumeration(type, target, WordOf(value, "a name"));
    case TypeKind::Record:
        return ReadRecord(type, target, value);
    case TypeKind::List:
        if (value.kind != Kind::List)
            Fail("a list is expected: [a b c]");
        // The written list replaces the old content and isn't added to it. Each new element is
        // filled before the next is appended, so its address needn't outlast a growing list.
        type.List().clear(target);
        for (const SyntaxValue& item : value.items)
            Read(type.ElementType(), type.List().append(target), item);
        break;
    case TypeKind::Map:
        return ReadMap(type, target, value);
    case TypeKind::Optional:
    case TypeKind::Pointer:
        // "none" empties the holder. Anything else is read as the type inside, at the address that
        // emplace returns.
        if (IsNone(value))
            return type.Holder().reset(target);
        if (!type.Holder().emplace)
            Fail("a " + type.ElementType().SimpleName() + " can't be written in a file");
        return Read(type.ElementType(), type.Holder().emplace(target), value);
    case TypeKind::Reference:
        return ReadReference(type, target, value);
    default:
        Fail("a " + type.SimpleName() + " can't be written in a file");
    }
}

// Takes {name=value} by name, #RRGGBB for the two colour types and (1 2 3) by position.
void ValueReader::ReadRecord(const Type& type, void* target, const SyntaxValue& value) const {
    if (value.kind == Kind::Record) {
        for (const SyntaxField& field : value.fields) {
            try {
                SetMember(type, target, field);
            } catch (const FormatException& exception) {
                // Nested records add their names from the inside out, which gives a path such as
                // "border: width: ...".
                Fail(field.name + ": " + exception.Message());
            }
        }
        return;
    }
    if (value.kind == Kind::Word && value.text.starts_with('#')) {
        if (type == TypeOf<Color32>())
            *static_cast<Color32*>(target) = ParseColor(value.text);
        else if (type == TypeOf<Color>())
            *static_cast<Color*>(target) = ToColor(ParseColor(value.text));
        else
            Fail("a " + type.SimpleName() + " is expected, not a colour");
        return;
    }
    if (value.kind != Kind::Tuple)
        Fail("a " + type.SimpleName() + " is expected: (1 2 3) or {name=value}");
    // Three numbers for a rotation are angles in degrees. Any other count is taken as the fields
    // of the quaternion itself.
    if (type == TypeOf<Quaternion>() && value.items.size() == 3) {
        Vector3 degrees;
        ReadRecord(TypeOf<Vector3>(), &degrees, value);
        *static_cast<Quaternion*>(target) = Quaternion::Euler(degrees);
        return;
    }
    std::vector<std::pair<const FieldInfo*, void*>> fields;
    CollectFields(type, target, fields);
    // Fewer items than fields are allowed, and the remaining fields keep their values: (1 2)
    // leaves the third one of a vector alone.
    if (value.items.size() > fields.size())
        Fail("a " + type.SimpleName() + " has " + std::to_string(fields.size()) + " values, not " +
             std::to_string(value.items.size()));
    for (std::size_t i = 0; i < value.items.size(); ++i)
        Read(fields[i].first->type(), fields[i].second, value.items[i]);
}

void ValueReader::ReadMap(const Type& type, void* target, const SyntaxValue& value) const {
    if (value.kind != Kind::Record)
        Fail("a table is expected: {key=value}");
    // As with lists, the old entries go first.
    type.Map().clear(target);
    const ValueOperations& keys = type.KeyType().Operations();
    for (const SyntaxField& field : value.fields) {
        // A key is read like any other word, so numbers and enumeration names work as keys too.
        // The shared pointer frees it even if reading throws.
        const std::shared_ptr<void> key(keys.create(), keys.destroy);
        Read(type.KeyType(), key.get(), {.kind = Kind::Word, .text = field.name});
        Read(type.ElementType(), type.Map().insert(target, key.get()), field.value);
    }
}

void ValueReader::ReadReference(const Type& type, void* target, const SyntaxValue& value) const {
    const ReferenceOperations& reference = type.Reference();
    if (IsNone(value)) {
        reference.set(target, nullptr);
        return;
    }
    const std::string& wanted = type.ElementType().SimpleName();
    // The object itself, or the first of its components that fits.
    const auto refer = [&](Object& object) {
        // set returns false for an object of the wrong type, so trying is the test and success has
        // already written the target.
        if (reference.set(target, &object))
            return true;
        const auto* sceneObject = dynamic_cast<const SceneObject*>(&object);
        if (!sceneObject)
            return false;
        for (const Ref<Component>& component : sceneObject->GetComponents<Component>())
            if (reference.set(target, component.Get()))
                return true;
        return false;
    };
    if (value.kind == Kind::Object) {
        // The object found may not be filled yet; only its identity and its components matter
        // here.
        if (!refer(FindObject(value.text)))
            Fail(Quoted(value.text) + " has no " + wanted);
        return;
    }
    if (value.kind != Kind::Word && value.kind != Kind::Text)
        Fail("an object (@name) or the path of an asset is expected");
    AssetStore& store = AssetStore::Get();
    // The store offers its objects to refer, which takes the first that fits. Only after a failure
    // is it asked whether the asset exists at all, to tell a wrong type from a wrong path.
    if (!store.Visit(value.text, type.ElementType(), refer))
        Fail((store.Contains(value.text) ? "the asset " + Quoted(value.text) + " has no " : "there is no asset " + Quoted(value.text) + " with a ") +
             wanted);
}

// Applies to readers that have no objects around them to search.
Object& ValueReader::FindObject(const std::string& name) const {
    Fail("there is no object " + Quoted(name) + " here");
}
