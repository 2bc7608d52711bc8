#pragma once

#include "net/catalogue/Nested.h"
#include "net/catalogue/OptionalField.h"
#include "net/catalogue/ProtoType.h"

#include <bit>
#include <cstring>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Kavrin::Communication {

// How the value behind a key is encoded.
enum class WireType : std::uint32_t { Varint = 0, Fixed64 = 1, Length = 2, StartGroup = 3, EndGroup = 4, Fixed32 = 5 };

// Writes fields in the Protocol Buffers format. What was written before an exception stays.
class ProtoWriter {
public:
    ProtoWriter() = default;
    ProtoWriter(const ProtoWriter&) = delete;

    std::string_view Written() const { return {start, Size()}; }

    // Numbers, truth values and enumerations. The default is left out. Inlined, which makes keys and defaults constants.
    template <class T>
    [[gnu::always_inline]] void Write(std::uint32_t number, T value, std::type_identity_t<T> defaultValue = {}) {
        if (value != defaultValue)
            WriteField(number, value);
    }
    void Write(std::uint32_t number, const std::string& text) {
        if (!text.empty())
            WriteField(number, text);
    }
    // Bytes and required texts: written when there are any, also when they are empty.
    void Write(std::uint32_t number, const std::optional<std::string>& bytes) {
        if (bytes)
            WriteField(number, *bytes);
    }
    template <class T, auto Default>
    void Write(std::uint32_t number, const OptionalField<T, Default>& field) {
        if (field.IsSpecified())
            WriteField(number, *field);
    }
    template <class T>
    void Write(std::uint32_t number, const std::vector<T>& list) {
        for (const T& element : list)
            WriteField(number, element);
    }

    template <class Model, class T>
    void WriteMessage(std::uint32_t number, const Nested<T>& message) {
        if (message)
            WriteNested<Model>(number, *message);
    }
    template <class Model, class T>
    void WriteMessages(std::uint32_t number, const std::vector<T>& list) {
        for (const T& element : list)
            WriteNested<Model>(number, element);
    }

    // Whole fields that an earlier read met and didn't know.
    void WriteUnknown(const Nested<std::string>& fields) {
        if (fields)
            PutBytes(*fields);
    }

    template <class T>
    [[gnu::always_inline]] void WriteField(std::uint32_t number, const T& value) {
        Reserve(LongestKey + LongestVarint);
        if constexpr (std::is_same_v<T, std::string>) {
            position = PutVarint(PutKey(position, number, WireType::Length), value.size());
            PutBytes(value);
        } else if constexpr (std::is_same_v<T, float>) {
            position = PutFixed(PutKey(position, number, WireType::Fixed32), std::bit_cast<std::uint32_t>(value));
        } else if constexpr (std::is_same_v<T, double>) {
            position = PutFixed(PutKey(position, number, WireType::Fixed64), std::bit_cast<std::uint64_t>(value));
        } else {
            if constexpr (std::is_enum_v<T>)
                if (!IsMember(value)) [[unlikely]] {
                    position = PutKey(position, number, WireType::Varint);
                    ThrowNoMember(ProtoTypeOf<T>(), std::int32_t(value));
                }
            // The sign is extended: negative numbers take ten bytes.
            position = PutVarint(PutKey(position, number, WireType::Varint), std::uint64_t(value));
        }
    }

private:
    static constexpr std::size_t LongestKey = 5;
    static constexpr std::size_t LongestVarint = 10;

    template <class Model, class T>
    void WriteNested(std::uint32_t number, const T& message) {
        Reserve(LongestKey + 1);
        position = PutKey(position, number, WireType::Length) + 1; // most lengths fit into one byte
        const std::size_t begin = Size();
        Model::Write(message, *this);
        const std::size_t length = Size() - begin;
        if (length < 0x80) [[likely]]
            start[begin - 1] = char(length);
        else
            InsertLength(begin, length);
    }

    std::size_t Size() const { return std::size_t(position - start); }
    void Reserve(std::size_t size) {
        if (std::size_t(limit - position) < size) [[unlikely]]
            Grow(size);
    }
    void Grow(std::size_t size);
    void InsertLength(std::size_t begin, std::size_t length);

    // These need reserved space, and return where the next byte goes.
    [[gnu::always_inline]] static char* PutKey(char* to, std::uint32_t number, WireType type) {
        std::uint32_t key = number << 3 | std::uint32_t(type);
        for (; key >= 0x80; key >>= 7)
            *to++ = char(key | 0x80);
        *to++ = char(key);
        return to;
    }
    [[gnu::always_inline]] static char* PutVarint(char* to, std::uint64_t value) {
        for (; value >= 0x80; value >>= 7) [[unlikely]]
            *to++ = char(value | 0x80);
        *to++ = char(value);
        return to;
    }
    template <class T>
    static char* PutFixed(char* to, T bits) {
        static_assert(std::endian::native == std::endian::little);
        std::memcpy(to, &bits, sizeof bits);
        return to + sizeof bits;
    }
    void PutBytes(std::string_view bytes) {
        Reserve(bytes.size());
        std::memcpy(position, bytes.data(), bytes.size());
        position += bytes.size();
    }

    [[noreturn]] void ThrowNoMember(const ProtoType& enumeration, std::int32_t number) const;

    // Most messages are small: the heap is asked only for the others.
    char first[2048];
    std::unique_ptr<char[]> larger;
    char* start = first;
    char* position = first;
    char* limit = first + sizeof first;
};

} // namespace Kavrin::Communication
