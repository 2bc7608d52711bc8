/*
 * Holds the writer's rarer paths: growing the buffer, making room for a length of several bytes,
 * and refusing numbers without a member.
 */
#include "net/catalogue/ProtoWriter.h"

#include "net/catalogue/TypeModel.h"

#include <algorithm>

namespace Kavrin::Communication {

void ProtoWriter::Grow(std::size_t size) {
    const std::size_t used = Size();
    const std::size_t capacity = std::max(used + size, 4 * std::size_t(limit - start));
    std::unique_ptr<char[]> grown(new char[capacity]);
    // The copy must come first: the assignment below frees the block that start may point into.
    std::memcpy(grown.get(), start, used);
    larger = std::move(grown);
    start = larger.get();
    position = start + used;
    limit = start + capacity;
}

void ProtoWriter::InsertLength(std::size_t begin, std::size_t length) {
    // A length of 300 has 9 bits, and (9 + 6) / 7 gives 2 bytes. One is there already, so the
    // content moves by one.
    const std::size_t lengthSize = (std::size_t(std::bit_width(length)) + 6) / 7;
    Reserve(LongestVarint);
    std::memmove(start + begin + lengthSize - 1, start + begin, length);
    position = PutVarint(start + begin - 1, length) + length;
}

void ProtoWriter::ThrowNoMember(const ProtoType& enumeration, std::int32_t number) const {
    throw ProtoException(std::string(enumeration.name) + " has no member " + std::to_string(number) + " (at byte " +
                         std::to_string(Size()) + ").");
}

} // namespace Kavrin::Communication
