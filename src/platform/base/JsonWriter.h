#pragma once

#include "platform/base/Json.h"

#include <string>
#include <string_view>

// Puts a JSON text together, piece by piece.
class JsonWriter {
public:
    explicit JsonWriter(JsonLayout layout) : isIndented(layout == JsonLayout::Indented) {}

    void BeginObject() { Begin('{'); }
    void EndObject() { End('}'); }
    void BeginList() { Begin('['); }
    void EndList() { End(']'); }
    void Key(std::string_view key);

    void Null() { Scalar("null"); }
    void Bool(bool value) { Scalar(value ? "true" : "false"); }
    void Integer(std::int64_t number);
    void Integer(std::uint64_t number);
    // The shortest text that reads as the same number. Throws on what JSON has no text for.
    void Number(float number);
    void Number(double number);
    void Text(std::string_view value);

    // The finished text, in valid UTF-8.
    std::string Take();

private:
    void Begin(char bracket);
    void End(char bracket);
    void BeforeValue();
    void NewLine();
    void Scalar(std::string_view written);
    void Quoted(std::string_view value);
    template <class T>
    void ShortestNumber(T number);

    std::string text;
    bool isIndented;
    int depth = 0;
    bool isFirst = true;  // nothing stands in the list or object yet
    bool isAfterKey = false;
};
