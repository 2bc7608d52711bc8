#include "platform/base/Json.h"

#include "platform/base/JsonWriter.h"

#include <algorithm>
#include <nlohmann/json.hpp>

namespace {

// Deeper documents are attacks: walking them would use up the stack.
constexpr std::size_t MostLevels = 256;

// "line 2, column 7: unexpected '}'", without the text read last, which may be a secret.
std::string PlaceAndReason(std::string message) {
    const std::string_view lead = "parse error at ";
    if (const std::size_t start = message.find(lead); start != std::string::npos)
        message.erase(0, start + lead.size());
    const std::size_t quote = message.find("; last read: '");
    if (quote != std::string::npos) {
        const std::size_t expectation = message.rfind("'; expected ");
        message.erase(quote, expectation == std::string::npos ? std::string::npos : expectation + 1 - quote);
    }
    return message;
}

// The first of a character's two halves, "\\uD83D", or the second one.
bool IsHalf(std::string_view escape, std::string_view kinds) {
    return escape.size() >= 6 && escape[0] == '\\' && escape[1] == 'u' && (escape[2] | 0x20) == 'd' &&
           kinds.find(char(escape[3] | 0x20)) != kinds.npos;
}

// Whoever cuts a text to a length may leave half a character, which the library refuses with all the rest.
std::string ReplaceHalves(std::string_view text) {
    std::string whole(text);
    for (std::size_t at = whole.find('\\'); at != whole.npos; at = whole.find('\\', at)) {
        const std::string_view rest = std::string_view(whole).substr(at);
        const bool isFirst = IsHalf(rest, "89ab"), isSecond = IsHalf(rest, "cdef");
        if (isFirst && IsHalf(rest.substr(6), "cdef")) {
            at += 12;
            continue;
        }
        if (isFirst || isSecond)
            whole.replace(at + 2, 4, "FFFD");
        at += 2;
    }
    return whole;
}

template <class T>
const T& EmptyOf() {
    static const T& empty = *new T();
    return empty;
}

} // namespace

// Fills a document while the library reads the text.
class JsonBuilder {
public:
    Json root;

    bool null() { return Put(nullptr); }
    bool boolean(bool value) { return Put(value); }
    bool number_integer(std::int64_t number) { return Put(number); }
    bool number_unsigned(std::uint64_t number) { return Put(Json::MakeInteger(number)); }
    bool number_float(double number, const std::string&) { return Put(number); }
    bool string(std::string& text) { return Put(std::move(text)); }
    bool binary(std::vector<std::uint8_t>&) { return false; }

    bool start_object(std::size_t) { return Open(std::vector<Json::Member>()); }
    bool key(std::string& name) {
        Last().push_back({std::move(name), Json()});
        return true;
    }
    bool end_object() { return Close(); }
    bool start_array(std::size_t) { return Open(std::vector<Json>()); }
    bool end_array() { return Close(); }

    bool parse_error(std::size_t, const std::string&, const nlohmann::detail::exception& error) {
        throw FormatException("The JSON text is broken at " + PlaceAndReason(error.what()));
    }

private:
    std::vector<Json::Member>& Last() { return std::get<std::vector<Json::Member>>(open.back()->value); }

    // Where the next value goes: the document itself, a new item, or the member whose key was read.
    Json& Next() {
        if (open.empty())
            return root;
        if (auto* items = std::get_if<std::vector<Json>>(&open.back()->value))
            return items->emplace_back();
        return Last().back().value;
    }
    bool Put(Json::Value value) {
        Next().value = std::move(value);
        return true;
    }
    bool Open(Json::Value value) {
        if (open.size() == MostLevels)
            throw FormatException("The JSON text nests more than " + std::to_string(MostLevels) + " levels");
        Json& opened = Next();
        opened.value = std::move(value);
        open.push_back(&opened);
        return true;
    }
    bool Close() {
        open.pop_back();
        return true;
    }

    std::vector<Json*> open;
};

Json Json::List(std::vector<Json> items) {
    Json list;
    list.value = std::move(items);
    return list;
}

Json Json::Object() {
    Json object;
    object.value = std::vector<Member>();
    return object;
}

Json Json::Parse(std::string_view text) {
    if (text.find('\0') != text.npos) // the library would take it for the end
        throw FormatException("The JSON text is broken: it holds a zero byte");
    JsonBuilder builder;
    if (text.find("\\ud") == text.npos && text.find("\\uD") == text.npos)
        nlohmann::json::sax_parse(text, &builder);
    else
        nlohmann::json::sax_parse(ReplaceHalves(text), &builder);
    return std::move(builder.root);
}

std::string Json::Write(JsonLayout layout) const {
    JsonWriter writer(layout);
    WriteTo(writer);
    return writer.Take();
}

void Json::WriteTo(JsonWriter& writer) const {
    struct Visitor {
        JsonWriter& writer;

        void operator()(std::nullptr_t) const { writer.Null(); }
        void operator()(bool value) const { writer.Bool(value); }
        void operator()(std::int64_t number) const { writer.Integer(number); }
        void operator()(std::uint64_t number) const { writer.Integer(number); }
        void operator()(double number) const { writer.Number(number); }
        void operator()(const std::string& text) const { writer.Text(text); }
        void operator()(const std::vector<Json>& items) const {
            writer.BeginList();
            for (const Json& item : items)
                item.WriteTo(writer);
            writer.EndList();
        }
        void operator()(const std::vector<Member>& members) const {
            writer.BeginObject();
            for (const Member& member : members) {
                writer.Key(member.key);
                member.value.WriteTo(writer);
            }
            writer.EndObject();
        }
    };
    std::visit(Visitor{writer}, value);
}

bool Json::Bool(bool fallback) const {
    const auto* known = std::get_if<bool>(&value);
    return known ? *known : fallback;
}

std::int64_t Json::Integer(std::int64_t fallback) const {
    const auto* known = std::get_if<std::int64_t>(&value);
    return known ? *known : fallback;
}

double Json::Number(double fallback) const {
    if (const auto* number = std::get_if<double>(&value))
        return *number;
    if (const auto* number = std::get_if<std::int64_t>(&value))
        return double(*number);
    if (const auto* number = std::get_if<std::uint64_t>(&value))
        return double(*number);
    return fallback;
}

std::string Json::Text(std::string_view fallback) const {
    const auto* known = std::get_if<std::string>(&value);
    return known ? *known : std::string(fallback);
}

const Json& Json::operator[](std::string_view key) const {
    const Json* found = Find(key);
    return found ? *found : EmptyOf<Json>();
}

const Json& Json::operator[](std::size_t index) const {
    const std::vector<Json>& items = Items();
    return index < items.size() ? items[index] : EmptyOf<Json>();
}

const std::vector<Json>& Json::Items() const {
    const auto* items = std::get_if<std::vector<Json>>(&value);
    return items ? *items : EmptyOf<std::vector<Json>>();
}

const std::vector<Json::Member>& Json::Members() const {
    const auto* members = std::get_if<std::vector<Member>>(&value);
    return members ? *members : EmptyOf<std::vector<Member>>();
}

Json& Json::Add(Json item) {
    if (IsNull())
        value = std::vector<Json>();
    if (!IsList())
        throw InvalidOperationException("Only a list takes items");
    std::get<std::vector<Json>>(value).push_back(std::move(item));
    return *this;
}

Json& Json::Set(std::string_view key, Json member) {
    if (IsNull())
        value = std::vector<Member>();
    if (!IsObject())
        throw InvalidOperationException("Only an object takes the member \"" + std::string(key) + "\"");
    if (const Json* known = Find(key))
        const_cast<Json&>(*known) = std::move(member);
    else
        std::get<std::vector<Member>>(value).push_back({std::string(key), std::move(member)});
    return *this;
}

// Of a key that a text names twice, the later one counts.
const Json* Json::Find(std::string_view key) const {
    const std::vector<Member>& members = Members();
    const auto found = std::find_if(members.rbegin(), members.rend(), [key](const Member& member) { return member.key == key; });
    return found == members.rend() ? nullptr : &found->value;
}

bool operator==(const Json& left, const Json& right) {
    return left.value == right.value;
}
