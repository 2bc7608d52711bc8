#include "platform/base/JsonWriter.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <limits>

// Described types from and to JSON.

namespace {

// The way from the document to the value being read, for the texts of errors.
struct Place {
    const Place* parent = nullptr;
    std::string_view key;
    std::size_t index = 0;
    bool isItem = false;

    std::string Path() const {
        if (!parent)
            return {};
        const std::string before = parent->Path();
        if (isItem)
            return before + "[" + std::to_string(index) + "]";
        return before.empty() ? std::string(key) : before + "." + std::string(key);
    }
};

[[noreturn]] void Refuse(const Place& place, const std::string& reason) {
    const std::string path = place.Path();
    throw FormatException("JSON value " + (path.empty() ? "" : "at " + path + " ") + reason);
}

// Holds a value of a type known at run time only.
class Temporary {
public:
    explicit Temporary(const Type& type) : type(type), value(type.Operations().create ? type.Operations().create() : nullptr) {
        if (!value)
            throw InvalidOperationException("A value of type " + type.FullName() + " can't be made");
    }
    Temporary(const Type& type, const void* source) : type(type), value(type.Operations().clone(source)) {}
    Temporary(const Temporary&) = delete;
    ~Temporary() { type.Operations().destroy(value); }

    void* Get() const { return value; }

private:
    const Type& type;
    void* value;
};

bool IsPublicMember(const FieldInfo& field) {
    return field.isPublic && field.isStored;
}

} // namespace

class JsonReader {
public:
    static void Read(const Json& source, const Type& type, void* target, const Place& place) {
        if (type.Text().parse)
            return ReadPrintedValue(source, type, target, place);
        switch (type.Kind()) {
        case TypeKind::Bool:
            if (const bool* flag = std::get_if<bool>(&source.value))
                return type.WriteInteger(target, *flag);
            RefuseKind(source, type, place);
        case TypeKind::Integer: return ReadInteger(source, type, target, place);
        case TypeKind::Float: return ReadFloat(source, type, target, place);
        case TypeKind::Text:
            if (const auto* text = std::get_if<std::string>(&source.value))
                static_cast<std::string*>(target)->assign(*text);
            else if (source.IsNull())
                static_cast<std::string*>(target)->clear();
            else
                RefuseKind(source, type, place);
            return;
        case TypeKind::Enumeration:
            if (const auto* name = std::get_if<std::string>(&source.value))
                return ReadEnumerationName(*name, type, target, place);
            return ReadInteger(source, type, target, place);
        case TypeKind::Record: return ReadRecord(source, type, target, place);
        case TypeKind::List: return ReadList(source, type, target, place);
        case TypeKind::Map: return ReadMap(source, type, target, place);
        case TypeKind::Optional:
        case TypeKind::Pointer:
            if (source.IsNull())
                return type.Holder().reset(target);
            if (!type.Holder().emplace)
                Refuse(place, "is of the abstract type " + type.ElementType().FullName());
            return Read(source, type.ElementType(), type.Holder().emplace(target), place);
        case TypeKind::Void:
        case TypeKind::Reference:
        case TypeKind::Other: Refuse(place, "has the type " + type.FullName() + ", which JSON doesn't hold");
        }
    }

private:
    [[noreturn]] static void RefuseKind(const Json& source, const Type& type, const Place& place) {
        const char* const found = source.IsNull()     ? "null"
                                  : source.IsBool()   ? "true or false"
                                  : source.IsNumber() ? "a number"
                                  : source.IsText()   ? "a text"
                                  : source.IsList()   ? "a list"
                                                      : "an object";
        Refuse(place, "is " + std::string(found) + ", but " + type.SimpleName() + " is wanted");
    }

    static void ReadPrintedValue(const Json& source, const Type& type, void* target, const Place& place) {
        if (source.IsNull())
            return SetToDefault(type, target);
        const auto* text = std::get_if<std::string>(&source.value);
        if (!text)
            RefuseKind(source, type, place);
        if (!type.Text().parse(*text, target))
            Refuse(place, "is no " + type.SimpleName());
    }

    static void ReadInteger(const Json& source, const Type& type, void* target, const Place& place) {
        if (const auto* number = std::get_if<std::int64_t>(&source.value)) {
            if (!Fits(*number, type))
                Refuse(place, "is out of the range of " + type.SimpleName());
            return type.WriteInteger(target, *number);
        }
        if (const auto* number = std::get_if<std::uint64_t>(&source.value)) {
            if (type.IsSigned() || type.Size() < sizeof(*number))
                Refuse(place, "is out of the range of " + type.SimpleName());
            return type.WriteInteger(target, std::int64_t(*number));
        }
        const auto* number = std::get_if<double>(&source.value);
        if (!number)
            RefuseKind(source, type, place);
        // Some peers write 5 as 5.0. Beyond 2^53 a fraction no longer says which integer was meant.
        constexpr double MostExact = 9007199254740992.0;
        if (std::trunc(*number) != *number || std::abs(*number) > MostExact || !Fits(std::int64_t(*number), type))
            Refuse(place, "is no " + type.SimpleName());
        type.WriteInteger(target, std::int64_t(*number));
    }

    static bool Fits(std::int64_t number, const Type& type) {
        if (type.Size() == sizeof(number))
            return type.IsSigned() || number >= 0;
        const int bits = int(type.Size()) * 8;
        if (type.IsSigned())
            return number >= -(std::int64_t(1) << (bits - 1)) && number < std::int64_t(1) << (bits - 1);
        return number >= 0 && number < std::int64_t(1) << bits;
    }

    static void ReadFloat(const Json& source, const Type& type, void* target, const Place& place) {
        if (!source.IsNumber())
            RefuseKind(source, type, place);
        const double number = source.Number();
        if (type.Size() == sizeof(double)) {
            *static_cast<double*>(target) = number;
            return;
        }
        if (std::abs(number) > std::numeric_limits<float>::max())
            Refuse(place, "is out of the range of " + type.SimpleName());
        *static_cast<float*>(target) = float(number);
    }

    static void ReadEnumerationName(const std::string& name, const Type& type, void* target, const Place& place) {
        const EnumerationValue* value = type.FindEnumerationValue(name);
        if (!value)
            Refuse(place, "is no " + type.SimpleName());
        type.WriteInteger(target, value->value);
    }

    static void ReadRecord(const Json& source, const Type& type, void* target, const Place& place) {
        if (source.IsNull())
            return SetToDefault(type, target);
        const auto* members = std::get_if<std::vector<Json::Member>>(&source.value);
        if (!members)
            RefuseKind(source, type, place);

        const std::vector<const FieldInfo*>& fields = type.AllFields();
        std::size_t expected = 0; // members mostly come in declared order
        for (const Json::Member& member : *members) {
            const Place memberPlace{.parent = &place, .key = member.key};
            std::size_t index = expected;
            std::size_t tried = 0;
            for (; tried < fields.size(); ++tried, ++index) {
                if (index >= fields.size())
                    index = 0;
                if (fields[index]->name == member.key)
                    break;
            }
            if (tried == fields.size()) {
                if (const PropertyInfo* property = type.FindProperty(member.key))
                    ReadProperty(member.value, type, *property, target, memberPlace);
                continue;
            }
            expected = index + 1;
            const FieldInfo& field = *fields[index];
            if (IsPublicMember(field))
                Read(member.value, field.type(), field.In(type.Cast(target, *field.declaringType)), memberPlace);
        }
    }

    static void ReadProperty(const Json& source, const Type& type, const PropertyInfo& property, void* target,
                             const Place& place) {
        if (!property.set)
            return;
        const Temporary value(property.type());
        Read(source, property.type(), value.Get(), place);
        property.set(type.Cast(target, *property.declaringType), value.Get());
    }

    static void ReadList(const Json& source, const Type& type, void* target, const Place& place) {
        const auto* items = std::get_if<std::vector<Json>>(&source.value);
        if (!items && !source.IsNull())
            RefuseKind(source, type, place);
        type.List().clear(target);
        if (!items)
            return;
        const Type& elementType = type.ElementType();
        for (std::size_t i = 0; i < items->size(); ++i)
            Read((*items)[i], elementType, type.List().append(target), Place{.parent = &place, .index = i, .isItem = true});
    }

    static void ReadMap(const Json& source, const Type& type, void* target, const Place& place) {
        const auto* members = std::get_if<std::vector<Json::Member>>(&source.value);
        if (!members && !source.IsNull())
            RefuseKind(source, type, place);
        type.Map().clear(target);
        if (!members)
            return;
        for (const Json::Member& member : *members) {
            const Place memberPlace{.parent = &place, .key = member.key};
            const Temporary key(type.KeyType());
            ReadKey(member.key, type.KeyType(), key.Get(), memberPlace);
            Read(member.value, type.ElementType(), type.Map().insert(target, key.Get()), memberPlace);
        }
    }

    static void ReadKey(const std::string& text, const Type& type, void* target, const Place& place) {
        if ((type.Kind() == TypeKind::Integer || type.Kind() == TypeKind::Enumeration) && !type.Text().parse) {
            std::int64_t number = 0;
            const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
            if (error == std::errc() && end == text.data() + text.size())
                return ReadInteger(number, type, target, place);
        }
        Read(text, type, target, place);
    }

    static void SetToDefault(const Type& type, void* target) {
        type.Operations().assign(target, Temporary(type).Get());
    }
};

namespace {

class RecordWriter {
public:
    RecordWriter(JsonForm form, JsonLayout layout) : writer(layout), isDocument(form == JsonForm::Document) {}

    void Write(const Type& type, const void* value) {
        if (type.Text().print)
            return writer.Text(type.Text().print(value));
        switch (type.Kind()) {
        case TypeKind::Bool: return writer.Bool(type.ReadInteger(value) != 0);
        case TypeKind::Integer:
        case TypeKind::Enumeration:
            if (type.IsSigned())
                return writer.Integer(type.ReadInteger(value));
            return writer.Integer(std::uint64_t(type.ReadInteger(value)));
        case TypeKind::Float:
            if (type.Size() == sizeof(float))
                return writer.Number(*static_cast<const float*>(value));
            return writer.Number(*static_cast<const double*>(value));
        case TypeKind::Text: return writer.Text(*static_cast<const std::string*>(value));
        case TypeKind::Record: return WriteRecord(type, value);
        case TypeKind::List: return WriteList(type, value);
        case TypeKind::Map: return WriteMap(type, value);
        case TypeKind::Optional:
        case TypeKind::Pointer:
            // The operations also serve writing, so they take values that may be changed.
            if (void* held = type.Holder().get(const_cast<void*>(value)))
                return WriteHeld(type.ElementType(), held);
            return WriteMissing(type);
        case TypeKind::Void:
        case TypeKind::Reference:
        case TypeKind::Other: return writer.Null();
        }
    }

    std::string Take() { return writer.Take(); }

private:
    void WriteHeld(const Type& type, void* value) {
        if (!type.Operations().runtime)
            return Write(type, value);
        const RuntimeObject object = type.Operations().runtime(value);
        Write(*object.type, object.object);
    }

    void WriteMissing(const Type& holder) {
        const Type& type = holder.ElementType();
        if (!isDocument && type.Kind() == TypeKind::Text)
            return writer.Text("");
        const bool hasDefaults = type.Kind() == TypeKind::Record && type.Operations().create;
        // Defaults inside a record of their own kind would never end.
        if (isDocument || !hasDefaults || std::find(open.begin(), open.end(), &type) != open.end())
            return writer.Null();
        Write(type, Temporary(type).Get());
    }

    void WriteRecord(const Type& type, const void* value) {
        void* const record = const_cast<void*>(value);
        open.push_back(&type);
        writer.BeginObject();
        if (isDocument)
            for (const PropertyInfo* property : type.AllProperties()) {
                if (!property->get || !property->isPublic)
                    continue;
                writer.Key(property->name);
                const Value content = property->get(type.Cast(record, *property->declaringType));
                Write(content.GetType(), content.Data());
            }
        for (const FieldInfo* field : type.AllFields()) {
            if (!IsPublicMember(*field))
                continue;
            writer.Key(field->name);
            Write(field->type(), field->In(type.Cast(record, *field->declaringType)));
        }
        writer.EndObject();
        open.pop_back();
    }

    void WriteList(const Type& type, const void* value) {
        const std::size_t size = type.List().size(value);
        const Type& elementType = type.ElementType();
        writer.BeginList();
        for (std::size_t i = 0; i < size; ++i)
            Write(elementType, type.List().at(const_cast<void*>(value), i));
        writer.EndList();
    }

    void WriteMap(const Type& type, const void* value) {
        struct Visit {
            RecordWriter& writer;
            const Type& type;
        } visit{*this, type};
        writer.BeginObject();
        type.Map().forEach(
            value,
            [](const void* key, const void* content, void* data) {
                const auto& [writer, type] = *static_cast<Visit*>(data);
                writer.writer.Key(KeyText(type.KeyType(), key));
                writer.Write(type.ElementType(), content);
            },
            &visit);
        writer.EndObject();
    }

    static std::string KeyText(const Type& type, const void* key) {
        if (type.Text().print)
            return type.Text().print(key);
        if (type.Kind() == TypeKind::Text)
            return *static_cast<const std::string*>(key);
        if (type.Kind() != TypeKind::Integer && type.Kind() != TypeKind::Enumeration)
            throw NotSupportedException("JSON has no keys of type " + type.FullName());
        const std::int64_t number = type.ReadInteger(key);
        return type.IsSigned() ? std::to_string(number) : std::to_string(std::uint64_t(number));
    }

    JsonWriter writer;
    bool isDocument;
    std::vector<const Type*> open; // the records being written, from the outermost
};

} // namespace

void ReadJson(std::string_view text, const Type& type, void* target) {
    const Json document = Json::Parse(text);
    const Temporary changed(type, target);
    ReadJsonValue(document, type, changed.Get());
    type.Operations().assign(target, changed.Get());
}

void ReadJsonValue(const Json& document, const Type& type, void* target) {
    JsonReader::Read(document, type, target, Place());
}

std::string WriteJson(const Type& type, const void* value, JsonForm form, JsonLayout layout) {
    RecordWriter writer(form, layout);
    writer.Write(type, value);
    return writer.Take();
}
