#pragma once

#include "platform/base/Reflect.h"

#include <string>
#include <string_view>
#include <variant>
#include <vector>

// JSON texts to described types and back, and documents of any shape. A text that can't be read whole throws a
// FormatException that says where, and changes nothing.

enum class JsonLayout { Compact, Indented };

// Matches public fields and settable properties by their exact names; skips unknown members, and what is missing keeps
// its default. Enumerations are read by number or by name. Null empties texts, lists, records and whatever can be none.
template <class T>
T ReadJson(std::string_view text);
// Changes only what the text names.
template <class T>
void ReadJson(std::string_view text, T& target);

// For requests: all public fields, those of the base class first; enumerations as numbers, a missing text as "", a
// missing record with its defaults.
template <class T>
std::string WriteRecordJson(const T& value, JsonLayout layout = JsonLayout::Compact);
// The readable properties, then the public fields; what is missing as null.
template <class T>
std::string WriteDocumentJson(const T& value, JsonLayout layout = JsonLayout::Compact);

// A document of any shape that keeps the order of its members.
//
//     const Json answer = Json::Parse(text);
//     const std::string price = answer["coins_1"]["price"].Text("?");
//     const std::string body = Json::Object().Set("productId", id).Set("amount", 3).Write();
class Json {
public:
    struct Member;

    Json() = default; // null
    Json(std::nullptr_t) {}
    Json(bool value) : value(value) {}
    template <std::integral I>
    Json(I number) : value(MakeInteger(number)) {}
    Json(double number) : value(number) {}
    Json(std::string text) : value(std::move(text)) {}
    Json(std::string_view text) : value(std::string(text)) {}
    Json(const char* text) : value(std::string(text)) {}
    static Json List(std::vector<Json> items = {});
    static Json Object();

    static Json Parse(std::string_view text);
    std::string Write(JsonLayout layout = JsonLayout::Compact) const;
    void WriteTo(class JsonWriter& writer) const;

    bool IsNull() const { return value.index() == 0; }
    bool IsBool() const { return std::holds_alternative<bool>(value); }
    bool IsInteger() const { return std::holds_alternative<std::int64_t>(value) || std::holds_alternative<std::uint64_t>(value); }
    bool IsNumber() const { return IsInteger() || std::holds_alternative<double>(value); }
    bool IsText() const { return std::holds_alternative<std::string>(value); }
    bool IsList() const { return std::holds_alternative<std::vector<Json>>(value); }
    bool IsObject() const { return std::holds_alternative<std::vector<Member>>(value); }

    // The value, or the fallback when it is of another kind or doesn't fit.
    bool Bool(bool fallback = false) const;
    std::int64_t Integer(std::int64_t fallback = 0) const;
    double Number(double fallback = 0) const;
    std::string Text(std::string_view fallback = {}) const;

    // As a described type, by the rules of ReadJson.
    template <class T>
    T As() const;

    // Null when there is no such member or item.
    const Json& operator[](std::string_view key) const;
    const Json& operator[](const char* key) const { return (*this)[std::string_view(key)]; }
    const Json& operator[](std::size_t index) const;
    bool Contains(std::string_view key) const { return Find(key); }
    // Empty when it is no list or no object.
    const std::vector<Json>& Items() const;
    const std::vector<Member>& Members() const;

    // Make a list or an object of a null.
    Json& Add(Json item);
    Json& Set(std::string_view key, Json member);

    friend bool operator==(const Json& left, const Json& right);

private:
    friend class JsonBuilder;
    friend class JsonReader;

    using Value = std::variant<std::nullptr_t, bool, std::int64_t, std::uint64_t, double, std::string, std::vector<Json>,
                               std::vector<Member>>;

    // Unsigned numbers are only those beyond the signed ones.
    template <std::integral I>
    static Value MakeInteger(I number) {
        if (std::in_range<std::int64_t>(number))
            return std::int64_t(number);
        return std::uint64_t(number);
    }
    const Json* Find(std::string_view key) const;

    Value value;
};

struct Json::Member {
    std::string key;
    Json value;

    friend bool operator==(const Member&, const Member&) = default;
};

// The same for a type known at run time only.
enum class JsonForm { Record, Document };
void ReadJson(std::string_view text, const Type& type, void* target);
void ReadJsonValue(const Json& document, const Type& type, void* target); // a failure leaves the target half read
std::string WriteJson(const Type& type, const void* value, JsonForm form, JsonLayout layout = JsonLayout::Compact);

template <class T>
T Json::As() const {
    T result{};
    ReadJsonValue(*this, TypeOf<T>(), &result);
    return result;
}

template <class T>
T ReadJson(std::string_view text) {
    return Json::Parse(text).As<T>();
}

template <class T>
void ReadJson(std::string_view text, T& target) {
    ReadJson(text, TypeOf<T>(), &target);
}

template <class T>
std::string WriteRecordJson(const T& value, JsonLayout layout) {
    return WriteJson(TypeOf<T>(), &value, JsonForm::Record, layout);
}

template <class T>
std::string WriteDocumentJson(const T& value, JsonLayout layout) {
    return WriteJson(TypeOf<T>(), &value, JsonForm::Document, layout);
}
