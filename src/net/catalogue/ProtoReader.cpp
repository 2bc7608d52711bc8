#include "net/catalogue/ProtoReader.h"

#include "net/catalogue/TypeModel.h"

#include <array>
#include <cmath>
#include <limits>

namespace Kavrin::Communication {

std::uint32_t ProtoReader::ReadLongFieldHeader() {
    const std::uint64_t key = ReadVarint();
    const std::uint64_t number = key >> 3;
    if (number == 0 || number > LargestNumber)
        Throw("A field has no valid number");
    wireType = WireType(key & 7);
    return std::uint32_t(number);
}

std::uint64_t ProtoReader::ReadLongVarint() {
    std::uint64_t value = 0;
    const char* at = position;
    for (int shift = 0; shift < 64; shift += 7) {
        if (at == end)
            Throw("The input ends inside a number");
        const auto byte = std::uint8_t(*at++);
        value |= std::uint64_t(byte & 0x7F) << shift;
        if (byte < 0x80) {
            if (shift == 63 && byte > 1)
                break;
            position = at;
            return value;
        }
    }
    Throw("A number is longer than 64 bits");
}

std::int32_t ProtoReader::ReadUnsignedAsInt32(std::int64_t value) const {
    if (wireType != WireType::Varint || value < 0 || value > std::numeric_limits<std::uint32_t>::max())
        Throw("A number is longer than 32 bits");
    return std::int32_t(value);
}

std::int64_t ProtoReader::ReadFixedInteger() {
    if (wireType == WireType::Fixed32)
        return ReadFixed<std::int32_t>();
    if (wireType == WireType::Fixed64)
        return ReadFixed<std::int64_t>();
    ThrowWireType();
}

std::uint64_t ProtoReader::ReadFixedUnsigned() {
    if (wireType == WireType::Fixed32)
        return ReadFixed<std::uint32_t>();
    if (wireType == WireType::Fixed64)
        return ReadFixed<std::uint64_t>();
    ThrowWireType();
}

bool ProtoReader::ReadBool() {
    const std::uint64_t value = ReadNumber<std::uint64_t>();
    if (value > 1)
        Throw("A truth value is neither 0 nor 1");
    return value == 1;
}

float ProtoReader::ReadNarrowedFloat() {
    if (wireType != WireType::Fixed64)
        ThrowWireType();
    const double value = ReadFixed<double>();
    if (std::isfinite(value) && std::abs(value) > std::numeric_limits<float>::max())
        Throw("A number is too large");
    return float(value);
}

double ProtoReader::ReadWidenedDouble() {
    if (wireType != WireType::Fixed32)
        ThrowWireType();
    return ReadFixed<float>();
}

std::size_t ProtoReader::CountRun(std::uint32_t number) const {
    ProtoReader ahead = *this;
    std::size_t count = 0;
    do {
        ahead.ReadBytes();
        ++count;
    } while (ahead.TryReadFieldHeader(number));
    return count;
}

void ProtoReader::ReadUnknown(std::uint32_t number, Nested<std::string>& fields) {
    const char* const start = fieldStart;
    SkipValue(number);
    fields.GetOrCreate().append(start, position);
}

// A group holds fields up to its end mark. No message has one, and input full of them must not exhaust the stack.
void ProtoReader::SkipValue(std::uint32_t number) {
    std::array<std::uint32_t, 100> openGroups;
    std::size_t depth = 0;
    while (true) {
        switch (wireType) {
        case WireType::Varint:
            ReadVarint();
            break;
        case WireType::Fixed64:
            ReadFixed<std::uint64_t>();
            break;
        case WireType::Length:
            ReadBytes();
            break;
        case WireType::Fixed32:
            ReadFixed<std::uint32_t>();
            break;
        case WireType::StartGroup:
            if (depth == openGroups.size())
                Throw("Too many groups are nested");
            openGroups[depth++] = number;
            break;
        case WireType::EndGroup:
            if (depth == 0 || openGroups[--depth] != number)
                Throw("A group ends that was not open");
            break;
        default:
            Throw("A field is encoded in an unknown way");
        }
        if (depth == 0)
            return;
        number = ReadFieldHeader();
        if (number == 0)
            Throw("The input ends inside a group");
    }
}

void ProtoReader::Throw(const char* what) const {
    throw ProtoException(std::string(what) + ".");
}

void ProtoReader::ThrowWireType() const {
    Throw("A field is encoded in another way than its type allows");
}

} // namespace Kavrin::Communication
