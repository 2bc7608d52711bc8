#pragma once

#include "platform/base/Culture.h"
#include "platform/base/DateTime.h"
#include "platform/base/Ptr.h"
#include "platform/base/Reflect.h"

#include <concepts>
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <variant>

// Numbers, dates and other values as texts.
//
//     Format("{0} of {1:N0} ({2,6:0.00})", name, 1234, 0.5)  ->  "name of 1,234 (  0.50)"
//
// Doubled braces stand for single ones. A part without a format gives the plain text of its value: "True", "1.5", the
// name of an enumeration's value, nothing for none. Formats of numbers are D, F, G, N, P and X with a number of digits, or
// pictures such as "0.00", "#,##0" and "00%"; those of dates stand at DateTime::ToString.

// A value as Format takes it. May be kept: texts are copied.
class FormatArgument {
public:
    FormatArgument() = default; // none
    FormatArgument(std::nullptr_t) {}
    FormatArgument(bool value) : value(value) {}
    template <std::integral T>
        requires(!std::is_same_v<T, bool>)
    FormatArgument(T number) {
        if constexpr (std::is_same_v<T, char> || std::is_same_v<T, char16_t> || std::is_same_v<T, char32_t>)
            value = CharacterText(char32_t(std::make_unsigned_t<T>(number)));
        else
            value = Integer{number < T(0), number < T(0) ? 0 - std::uint64_t(number) : std::uint64_t(number), sizeof(T)};
    }
    FormatArgument(float number) : value(number) {}
    FormatArgument(double number) : value(number) {}
    FormatArgument(std::string text) : value(std::move(text)) {}
    FormatArgument(std::string_view text) : value(std::string(text)) {}
    FormatArgument(const char* text) {
        if (text)
            value = std::string(text);
    }
    FormatArgument(DateTime moment) : value(moment) {}
    FormatArgument(TimeSpan span) : value(span.ToString()) {}
    template <class T>
        requires std::is_enum_v<T>
    FormatArgument(T constant) : value(Enumeration{&TypeOf<T>(), std::int64_t(constant)}) {}
    template <class T>
    FormatArgument(const std::optional<T>& held) : FormatArgument(held ? FormatArgument(*held) : FormatArgument()) {}
    template <class T>
    FormatArgument(const Ptr<T>& held) : FormatArgument(held ? FormatArgument(*held) : FormatArgument()) {}
    template <class T>
        requires requires(const T& object) { { object.ToString() } -> std::convertible_to<std::string>; } &&
                 (!std::is_same_v<T, DateTime> && !std::is_same_v<T, TimeSpan>)
    FormatArgument(const T& object) : value(std::string(object.ToString())) {}

    // Throws FormatException for a format that doesn't fit the value.
    std::string ToString(std::string_view format = {}, const Culture& culture = Culture::Current()) const;

private:
    struct Integer {
        bool isNegative;
        std::uint64_t size; // without the sign
        std::size_t bytes;
    };
    struct Enumeration {
        const Type* type;
        std::int64_t number;
    };
    static std::string CharacterText(char32_t character);

    std::variant<std::monostate, bool, Integer, float, double, std::string, DateTime, Enumeration> value;
};

// Throws FormatException for a format with broken braces or without a value for one of its parts.
std::string FormatValues(const Culture& culture, std::string_view format, std::span<const FormatArgument> values);

// In the current culture: for texts that the player reads.
template <class... T>
std::string Format(std::string_view format, const T&... values) {
    const FormatArgument list[] = {FormatArgument(values)..., FormatArgument()};
    return FormatValues(Culture::Current(), format, std::span(list, sizeof...(T)));
}

// The same everywhere: for keys, addresses and what programs read.
template <class... T>
std::string FormatInvariant(std::string_view format, const T&... values) {
    const FormatArgument list[] = {FormatArgument(values)..., FormatArgument()};
    return FormatValues(Culture::Invariant(), format, std::span(list, sizeof...(T)));
}

// One value, in the current culture.
template <class T>
std::string ToText(const T& value, std::string_view format = {}) {
    return FormatArgument(value).ToString(format);
}

template <class T>
std::string ToInvariantText(const T& value, std::string_view format = {}) {
    return FormatArgument(value).ToString(format, Culture::Invariant());
}
