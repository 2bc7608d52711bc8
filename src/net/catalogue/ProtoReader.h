/*
 * Walks a cursor over a borrowed buffer and decodes one field at a time. A caller first calls
 * ReadFieldHeader, which remembers the wire type, then the Read method that fits the field; that
 * method relies on the remembered wire type and leaves the cursor behind the field. Nested
 * messages and blocks of numbers narrow the end pointer for a while, so that a loop running to the
 * end stops at the end of its block.
 */
#pragma once

#include "net/catalogue/ProtoWriter.h"
#include "platform/base/Utf8.h"

#include <algorithm>

namespace Kavrin::Communication {

// Reads fields in the Protocol Buffers format. Throws ProtoException at damaged input.
class ProtoReader {
public:
    // Keeps pointers into the input and copies nothing, so the input must outlive the reader.
    explicit ProtoReader(std::string_view input) : position(input.data()), end(input.data() + input.size()) {}

    // The number of the next field, or 0 at the end of the message.
    [[gnu::always_inline]] std::uint32_t ReadFieldHeader() {
        if (position == end)
            return 0;
        fieldStart = position;
        const auto key = std::uint8_t(*position);
        // Below 8 the number would be 0, which callers take for the end; from 0x80 on, the key
        // goes on in further bytes.
        if (key < 8 || key >= 0x80) [[unlikely]]
            return ReadLongFieldHeader();
        ++position;
        // A key of 0x12 is 18: 18 & 7 gives 2, which is Length, and 18 >> 3 gives field number 2.
        wireType = WireType(key & 7);
        return key >> 3;
    }

    // Numbers, truth values, enumerations and texts: the last value counts.
    template <class T>
    void Read(T& value) {
        if constexpr (std::is_same_v<T, std::string>)
            ReplaceInvalidUtf8(value.assign(ReadBytes()));
        else
            value = ReadNumber<T>();
    }
    template <class T, auto Default>
    void Read(OptionalField<T, Default>& field) {
        // The field is assigned only after the read has succeeded, so an exception leaves its old
        // value.
        T value;
        Read(value);
        field = std::move(value);
    }
    void Read(std::optional<std::string>& text) { ReplaceInvalidUtf8(text.emplace(ReadBytes())); }
    // Bytes that arrive in pieces are joined.
    void ReadBytes(std::optional<std::string>& bytes) {
        const std::string_view more = ReadBytes();
        bytes ? bytes->append(more) : bytes.emplace(more);
    }

    // Takes the fields that follow with the same number, too. Numbers may also arrive as one block, but not directly
    // behind single ones.
    template <class T>
    void Read(std::uint32_t number, std::vector<T>& list) {
        if constexpr (std::is_same_v<T, std::string>) {
            do
                ReplaceInvalidUtf8(list.emplace_back(ReadBytes()));
            while (TryReadFieldHeader(number));
        } else if (wireType == WireType::Length) {
            const char* const outerEnd = EnterBlock();
            // Elements of a block have no keys of their own, so the wire type would still say
            // Length and must be set for ReadNumber. An empty block adds nothing.
            for (wireType = WireType::Varint; position != end;)
                list.push_back(ReadNumber<T>());
            end = outerEnd;
        } else {
            do
                list.push_back(ReadNumber<T>());
            while (TryReadFieldHeader(number));
        }
    }

    // A message that arrives in pieces is merged.
    template <class Model, class T>
    void ReadMessage(Nested<T>& message) {
        ReadInto<Model>(message.GetOrCreate());
    }
    template <class Model, class T>
    void ReadMessages(std::uint32_t number, std::vector<T>& list) {
        // Counting the run first lets the list grow once. With 2 elements present and a run of 3,
        // it gets 5, and the places 2 to 4 are filled.
        const std::size_t first = list.size();
        list.resize(first + CountRun(number));
        for (std::size_t i = first; i < list.size(); ++i) {
            if (i > first)
                ReadFieldHeader();
            ReadInto<Model>(list[i]);
        }
    }

    // Keeps the whole field as it stands in the input.
    void ReadUnknown(std::uint32_t number, Nested<std::string>& fields);

private:
    static constexpr std::uint32_t LargestNumber = (1u << 29) - 1;

    // Model::Read must use up the block: the cursor isn't moved to the block's end here, so bytes
    // left over would be read as fields of the outer message.
    template <class Model, class T>
    void ReadInto(T& message) {
        const char* const outerEnd = EnterBlock();
        Model::Read(message, *this);
        end = outerEnd;
    }

    std::string_view ReadBytes() {
        if (wireType != WireType::Length) [[unlikely]]
            ThrowWireType();
        const std::uint64_t length = ReadVarint();
        // The length is compared with what is left before it is added, since a huge one would
        // carry the pointer past the buffer.
        if (length > std::size_t(end - position)) [[unlikely]]
            Throw("The input ends inside a field");
        return {std::exchange(position, position + length), std::size_t(length)};
    }
    // Limits reading to the block that starts here, and returns where reading ended before.
    const char* EnterBlock() {
        const std::string_view block = ReadBytes();
        // ReadBytes has already passed the block, so the cursor goes back to its start.
        position = block.data();
        return std::exchange(end, position + block.size());
    }

    std::uint32_t ReadLongFieldHeader();
    bool TryReadFieldHeader(std::uint32_t number) {
        const char* const before = position;
        if (ReadFieldHeader() == number)
            return true;
        // Only the cursor goes back. The wire type and fieldStart may still be those of the other
        // field until the next ReadFieldHeader sets them again.
        position = before;
        return false;
    }
    // How many fields with this number follow each other, the current one included.
    std::size_t CountRun(std::uint32_t number) const;

    std::uint64_t ReadVarint() {
        if (position != end && !(*position & 0x80)) [[likely]]
            return std::uint64_t(*position++);
        return ReadLongVarint();
    }
    std::uint64_t ReadLongVarint();
    template <class T>
    T ReadFixed() {
        if (std::size_t(end - position) < sizeof(T)) [[unlikely]]
            Throw("The input ends inside a number");
        T value;
        std::memcpy(&value, position, sizeof value);
        position += sizeof value;
        return value;
    }

    template <class T>
    T ReadNumber() {
        if constexpr (std::is_enum_v<T>)
            return MemberOf<T>(ReadInt32());
        else if constexpr (std::is_same_v<T, std::int32_t>)
            return ReadInt32();
        else if constexpr (std::is_same_v<T, std::int64_t>)
            return wireType == WireType::Varint ? std::int64_t(ReadVarint()) : ReadFixedInteger();
        else if constexpr (std::is_same_v<T, std::uint64_t>)
            return wireType == WireType::Varint ? ReadVarint() : ReadFixedUnsigned();
        else if constexpr (std::is_same_v<T, bool>)
            return ReadBool();
        else if constexpr (std::is_same_v<T, float>)
            return wireType == WireType::Fixed32 ? ReadFixed<float>() : ReadNarrowedFloat();
        else
            return wireType == WireType::Fixed64 ? ReadFixed<double>() : ReadWidenedDouble();
    }

    std::int32_t ReadInt32() {
        const std::int64_t value = wireType == WireType::Varint ? std::int64_t(ReadVarint()) : ReadFixedInteger();
        // A -1 written in ten bytes comes back as -1 and fits. An unsigned 4294967295 doesn't, and
        // takes the other way.
        if (value != std::int32_t(value)) [[unlikely]]
            return ReadUnsignedAsInt32(value);
        return std::int32_t(value);
    }
    std::int32_t ReadUnsignedAsInt32(std::int64_t value) const;
    std::int64_t ReadFixedInteger();
    std::uint64_t ReadFixedUnsigned();
    bool ReadBool();
    float ReadNarrowedFloat();
    double ReadWidenedDouble();
    void SkipValue(std::uint32_t number);

    [[noreturn]] void Throw(const char* what) const;
    [[noreturn]] void ThrowWireType() const;

    const char* position;
    const char* end;
    const char* fieldStart = nullptr;
    WireType wireType = WireType::Varint;
};

} // namespace Kavrin::Communication
